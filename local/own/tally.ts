import { kept } from "../game/player";

/** What events count. It only grows; how much came during one event, `during` of events.ts says. */
export const tallyOf = kept("tally", () => ({
  /** 勾玉 spent, and paid for. */
  spent: 0,
  recharged: 0,
  staminaBought: 0,
  swept: 0,
  /** Points of the tasks of the day. */
  activeness: 0,
  /** Days on which the player was here. */
  days: 0,
}));

export type Tally = ReturnType<typeof tallyOf>;
