/*
 * Keeps each player's incanters and works out what those worn at a place in the line-up add to the
 * stats. Every incanter brings a bonus for its level and one for its refinement; suits are judged
 * over the whole place afterwards. Ids come from one counter in the kept state, so it must only
 * ever rise.
 */
import type { IncanterInfo } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { kept, type Player } from "../game/player";
import { refuse } from "../game/refusal";
import { row } from "../game/tables";
import type { Bonus } from "./bonus";
import { recordOf } from "./record";

export const incantersOf = kept("incanters", ({ isBeginner }) => {
  const tids = isBeginner ? [] : [501, 502, 503, 401, 402, 403, 301, 302, 303, 304, 101, 102, 201, 202];
  // The first three go to place 1 in parts 0, 1 and 2; the others stay free with `pos` 0.
  const list = tids.map((tid, i) => ({ ...newIncanter(String(i + 1), tid), pos: i < 3 ? 1 : 0, part: i < 3 ? i : 0 }));
  return { list, nextId: list.length + 1, layer: 0 };
});

function newIncanter(oid: string, tid: number): IncanterInfo {
  return { oid, tid, level: 1, remouldlevel: 0, pos: 0, part: 0 };
}

export function addIncanter(player: Player, tid: number): void {
  const incanters = incantersOf(player);
  incanters.list.push(newIncanter(String(incanters.nextId++), tid));
}

/** How many incanters a spirit can wear. */
export function openSlots(player: Player): number {
  const { level } = recordOf(player);
  // Each slot has its own level: with needed levels 10, 20 and 30, a player of level 25 has two.
  // Without the row there are none.
  return row("incanter_base", 1)?.openlevel.filter((needed) => needed <= level).length ?? 0;
}

/** An owned incanter; others are refused. */
export function incanterOf(player: Player, oid: string): IncanterInfo {
  return incantersOf(player).list.find((incanter) => incanter.oid === oid) ?? refuse(Refusal.Invalid);
}

/** So many incanters of a suit bring its bonus. */
const FOUR = 4;

/** What the incanters of a place in the line-up give: their levels, their refinement, and their suits. */
export function incanterBonuses(player: Player, place: number): Bonus[] {
  const worn = incantersOf(player).list.filter(({ pos }) => pos === place);
  const suits = worn.map(({ tid }) => row("incanter_data", tid)?.suit ?? 0);
  const together = [...new Set(suits)].flatMap((suit): Bonus[] => {
    const data = row("incanter_suit_data", suit);
    // The suit's bonus comes once, with four or more pieces; three bring nothing.
    const isTogether = suits.filter((other) => other === suit).length >= FOUR;
    return data && isTogether ? [[data.fourBuffType, data.fourBuffNumber]] : [];
  });
  return [...worn.flatMap(ownBonuses), ...together];
}

function ownBonuses({ tid, level, remouldlevel }: IncanterInfo): Bonus[] {
  // An unknown id falls back to zeros here instead of being refused, so one bad entry doesn't stop
  // the whole sum.
  const { incanterType = 0, quality = 0, levelBuffId = 0 } = row("incanter_data", tid) ?? {};
  // Each colour has its own block of rows, a thousand apart: start group 3 and level 12 lead to
  // row 3012.
  const growth = row("incanter_growup", 1000 * (row("incanter_color", quality)?.startGroup ?? 0) + level);
  // The list of values begins with refinement 1, so level 1 reads entry 0. Level 0 finds no entry
  // and gives 0.
  const { remouldType = 0, remouldValue = [] } = row("incanter_type", incanterType) ?? {};
  return [
    [levelBuffId, growth?.[`startBuff_${incanterType}`] ?? 0],
    [remouldType, remouldValue[remouldlevel - 1] ?? 0],
  ];
}
