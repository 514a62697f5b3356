import { Refusal } from "#protocol/requests/common";
import { kept, type Player } from "../game/player";
import { refuse } from "../game/refusal";
import { row } from "../game/tables";

export interface Spirit {
  tid: number;
  level: number;
  exp: number;
  totalexp: number;
  reformed: number;
  breakthrough: number;
  upgraded: number;
  awakened: number;
  star: number;
  skin: number;
  fate: number[];
}

export const spiritsOf = kept("spirits", ({ isBeginner }) => ({ list: isBeginner ? [newSpirit(30200)] : veterans() }));

/** The line-up: spirits by position, 1 to 7. */
export const lineUpOf = kept("line-up", ({ isBeginner }) => ({
  places: (isBeginner
    ? { 2: 30200 }
    : { 1: 31000, 2: 30100, 3: 31300, 4: 31400, 5: 31200, 6: 30900, 7: 32700 }) as Record<number, number>,
}));

/** The places from the front to the back, in which most people fill them. */
export const FROM_THE_FRONT = [3, 2, 4, 1, 5, 6, 7];

/** The one reform that runs; without a spirit none does. */
export const reformOf = kept("reform", () => ({ tid: 0, endsAt: 0 }));

export function newSpirit(tid: number): Spirit {
  const skin = row("spirits_data", tid)?.SpiritsModelId ?? tid;
  const growth = { reformed: 0, breakthrough: 0, upgraded: 0, awakened: 0, star: 0 };
  return { tid, level: 1, exp: 0, totalexp: 0, ...growth, skin, fate: [] };
}

function veterans(): Spirit[] {
  const grown = (tid: number, level: number, breakthrough: number, star: number) => ({
    ...newSpirit(tid),
    level,
    totalexp: level * 400,
    breakthrough,
    star,
  });
  return [
    grown(31000, 45, 5, 5),
    grown(30100, 44, 4, 4),
    grown(31300, 42, 4, 3),
    grown(31400, 40, 3, 3),
    grown(31200, 40, 3, 2),
    grown(30900, 36, 2, 2),
    grown(32700, 32, 2, 1),
    grown(30200, 20, 1, 0),
    grown(30600, 15, 1, 0),
    grown(31700, 12, 0, 0),
    ...[32400, 33800, 33900, 34000, 32800, 30300].map(newSpirit),
  ];
}

/** An owned spirit; others are refused. */
export function spiritOf(player: Player, tid: number): Spirit {
  return spiritsOf(player).list.find((spirit) => spirit.tid === tid) ?? refuse(Refusal.Invalid);
}

export function placeOf(player: Player, tid: number): number {
  const [place = 0] = Object.entries(lineUpOf(player).places).find((entry) => entry[1] === tid) ?? [];
  return Number(place);
}

/** What the spirit's stage of growth gives, and what the next one costs. */
export const ratesOf = ({ awakened, upgraded, breakthrough }: Spirit) =>
  row("break_rate", 1000 + 100 * awakened + 10 * upgraded + breakthrough) ?? refuse(Refusal.Invalid);
