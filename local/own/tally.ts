import { kept, keptToday, type Player } from "../game/player";

/** What a player does, counted from the first day on. */
export const tallyOf = kept("tally", () => ({
  /** Days on which the player was here. */
  days: 0,
  /** Points of the tasks of the day. */
  activeness: 0,
  wins: 0,
  eliteWins: 0,
  /** Of stages, each time they are won. */
  stars: 0,
  swept: 0,
  awakenFights: 0,
  beasts: 0,
  arenaFights: 0,
  meals: 0,
  summoned: 0,
  grown: 0,
  enhancements: 0,
  /** Tries to refine, pieces of equipment that came, and points for stars of spirits. */
  refinings: 0,
  geared: 0,
  starScore: 0,
  explored: 0,
  diceThrown: 0,
  researched: 0,
  bought: 0,
  /** 灵玉 spent, and paid for. */
  spent: 0,
  recharged: 0,
  staminaBought: 0,
  gifts: 0,
  donated: 0,
  /** Attacks on beasts of the guilds' land, those that it helped to fell, and the damage in hundredths of a percent. */
  hunted: 0,
  felled: 0,
  hurt: 0,
  said: 0,
}));

export type Tally = ReturnType<typeof tallyOf>;
export type Deed = keyof Tally;

const thisMorning = keptToday("this-morning", (player) => ({ tally: { ...tallyOf(player) } as Partial<Tally> }));

/** The one place where deeds are counted. Tasks, goals and events only look how much has come since they began. */
export function did(player: Player, deed: Deed, times = 1): void {
  thisMorning(player);
  tallyOf(player)[deed] += times;
}

export const since = (before: Partial<Tally> | null | undefined, now: Partial<Tally>, deed: Deed) =>
  (now[deed] ?? 0) - (before?.[deed] ?? 0);

/** The counts as they were when the day began. */
export const morningOf = (player: Player) => thisMorning(player).tally;

export const doneToday = (player: Player, deed: Deed) => since(morningOf(player), tallyOf(player), deed);
