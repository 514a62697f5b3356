import type { IncanterInfo } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { kept, type Player } from "../game/player";
import { refuse } from "../game/refusal";
import { row } from "../game/tables";
import { recordOf } from "./record";

export const incantersOf = kept("incanters", ({ isBeginner }) => {
  const tids = isBeginner ? [] : [501, 502, 503, 401, 402, 403, 301, 302, 303, 304, 101, 102, 201, 202];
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
  return row("incanter_base", 1)?.openlevel.filter((needed) => needed <= level).length ?? 0;
}

/** An owned incanter; others are refused. */
export function incanterOf(player: Player, oid: string): IncanterInfo {
  return incantersOf(player).list.find((incanter) => incanter.oid === oid) ?? refuse(Refusal.Invalid);
}
