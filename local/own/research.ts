import type { MessageFields, MessageTypes } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { kept, type Player } from "../game/player";
import { refuse } from "../game/refusal";
import { row } from "../game/tables";
import type { Bonus } from "./bonus";

/** Research levels, and the one that runs. */
export const researchOf = kept("institute", ({ isBeginner }) => ({
  levels: (isBeginner ? {} : { 1001: 3, 1002: 2, 1003: 1 }) as Record<number, number>,
  running: 0,
  endsAt: 0,
  /** Who of the guild has helped; nothing before the guild was asked. */
  helpers: null as string[] | null,
}));

/** What research of trade and hunting adds to, and by which rows of `study_data`. */
export const researchFor = {
  /** Shares, in hundredths of a percent. */
  gold: [2001, 2006],
  experience: [2002, 2007],
  arenaPoints: [20601],
  march: [3001, 3004],
  beasts: [3002, 3005],
  /** Numbers. */
  dailyStamina: [2003],
  freeMinutes: [2004],
  dailyChests: [2005],
  actionPower: [3003, 3006],
};

export function researchBonus(player: Player, purpose: keyof typeof researchFor): number {
  const { levels } = researchOf(player);
  return researchFor[purpose].reduce((sum, id) => {
    return sum + (row("study_data", id)?.AdditionNumber[levels[id] ?? 0] ?? 0);
  }, 0);
}

/** A value with what research adds to it. */
export const raised = (player: Player, value: number, purpose: keyof typeof researchFor) =>
  Math.floor(value * (1 + researchBonus(player, purpose) / 10000));

/** So many seconds before its end a research may be finished free of charge. */
export const freeTime = (player: Player) => 300 + 60 * researchBonus(player, "freeMinutes");

export function institute(player: Player): MessageFields<MessageTypes["InstituteData"]> {
  const { levels, running, endsAt, helpers } = researchOf(player);
  const institutelist = Object.entries(levels).map(([id, level]) => ({ id: Number(id), level }));
  return {
    allinstitute: [{ institutelist }],
    instituteid: running,
    finishtime: String(endsAt),
    freesec: freeTime(player),
    sendhelp: !!helpers,
    helpinstitute: helpers ? running : 0,
  };
}

/** @param take takes what saves the time, once it is clear that something runs */
export function speedUp(player: Player, seconds: number, take: () => void): void {
  const research = researchOf(player);
  if (!research.running) refuse(Refusal.ConditionMissing);
  take();
  research.endsAt -= seconds;
}

/** What research gives to all spirits. */
export const researchBonuses = (player: Player): Bonus[] =>
  Object.entries(researchOf(player).levels).flatMap(([id, level]): Bonus[] => {
    const { Type = 0, DevelopBuffType = 0, DevelopBuffValue = [] } = row("study_data", id) ?? {};
    return Type === 1 ? [[DevelopBuffType, DevelopBuffValue[level]]] : [];
  });
