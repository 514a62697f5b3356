import { CfgHead, type DseSlotMachine, MsgHead } from "#protocol";
import { SlotMachine } from "#protocol/requests/games";
import { Drop, type DropDescriptor } from "#rules";
import { Game, keepWhen, keepWhenRefused, text } from "#runtime";

const REELS = 3;

keepWhenRefused(MsgHead.DseSlotMachine, "score", "freetimes", "ranklist", "droplist", "doubletimes");
// what came last stands there until the next spin
keepWhen(MsgHead.DseSlotMachine, ({ optype }) => optype === SlotMachine.State, "param", "droplist", "doubletimes");

export const lastAnswer = () => Game.GameData.getValue(MsgHead.DseSlotMachine);

export const prices = () =>
  Game.ConfigData.getValue(CfgHead.luck_double_base, 1) ?? { freetime: 0, normalcost: 0, luxarycost: 0 };

export interface Spun {
  drops: DropDescriptor[];
  times: number;
}

/** The spins of an answer, each with its three things. */
export function spinsOf({ droplist, doubletimes }: DseSlotMachine): Spun[] {
  const drops = Drop.dropsIn(droplist).map(({ type, index, amount }) => Drop.getDropItem(type, index, amount, false));
  return doubletimes.map((times, i) => ({ times, drops: drops.slice(i * REELS, (i + 1) * REELS) }));
}

/** Of ten spins the best one is shown. */
export const bestOf = (spins: readonly Spun[]) =>
  spins.find(({ times }) => times === Math.max(...spins.map((spin) => spin.times)));

/** How many are the same, and what that brings; nothing for a plain spin. */
export const matchText = (times: number) => (times > 1 ? text("activity.luckyDouble", times === 2 ? 2 : 3, times) : "");
