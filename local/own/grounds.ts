import { DugeonOpt } from "#protocol/requests/challenges";
import { Refusal } from "#protocol/requests/common";
import { Option } from "#protocol/requests/options";
import { kept, keptToday, type Player } from "../game/player";
import { refuse } from "../game/refusal";
import { option, rows } from "../game/tables";

const AREA_TRIES = 2;
const MOST_BOUGHT = 5;
const FIRST_PRICE = 20;

type Counts = Record<number, number>;

/** Steps passed and tries used, by kind: of the five practice grounds, and of the ladder with its four paths. */
const passedOf = kept("grounds", ({ isBeginner }) => ({
  areas: (isBeginner ? {} : { 1: 5, 2: 4, 3: 3, 4: 4, 5: 2 }) as Counts,
  ladder: (isBeginner ? {} : { 1: 4, 2: 2, 3: 1 }) as Counts,
}));
const today = keptToday("grounds-today", () => ({ areas: {} as Counts, ladder: {} as Counts, bought: 0 }));

/** One of the two, as its fights and its panel need it. */
export class Grounds {
  constructor(
    private readonly name: "areas" | "ladder",
    private readonly op: DugeonOpt,
    private readonly tries: () => number,
    /** The steps of all kinds. */
    private readonly steps: () => { id: number; kind: number }[],
  ) {}

  private stages(kind: number): number[] {
    return this.steps().flatMap((step) => (step.kind === kind ? [step.id] : []));
  }

  passed = (player: Player, kind: number): number => passedOf(player)[this.name][kind] ?? 0;

  triesLeft(player: Player, kind: number): number {
    const used = Object.entries(today(player)[this.name]);
    const extra = this.name === "ladder" ? today(player).bought : 0;
    // bought tries serve whichever path needs them
    const spent = used.reduce((sum, [, count]) => sum + Math.max(0, count - this.tries()), 0);
    return Math.max(0, this.tries() - (today(player)[this.name][kind] ?? 0)) + extra - spent;
  }

  /** Refuses a step that isn't open yet. Returns its number in its kind, from 1. */
  demand(player: Player, kind: number, id: number): number {
    const step = this.stages(kind).indexOf(id) + 1;
    if (step === 0 || step > this.passed(player, kind) + 1) refuse(Refusal.StageLocked);
    if (this.triesLeft(player, kind) <= 0) refuse(Refusal.NoFightsLeft);
    return step;
  }

  win(player: Player, kind: number, step: number): void {
    const passed = passedOf(player)[this.name];
    passed[kind] = Math.max(passed[kind] ?? 0, step);
    const used = today(player)[this.name];
    used[kind] = (used[kind] ?? 0) + 1;
  }

  tell(player: Player, type = this.op): void {
    const kinds = [...new Set(this.steps().map(({ kind }) => kind))];
    const alldugeon = kinds.map((kind) => ({
      process: this.passed(player, kind),
      remaintimes: this.triesLeft(player, kind),
      totaltimes: this.tries(),
      stageids: this.stages(kind),
    }));
    const { bought } = today(player);
    const dugeondata = { alldugeon, buycost: tryPrice(bought), remainbuy: MOST_BOUGHT - bought };
    player.send("DseDugeonOpt", { type, dugeondata });
  }
}

const tryPrice = (bought: number) => FIRST_PRICE * (bought + 1);

/** Counts a further try on the ladder and returns its price. */
export function buyLadderTry(player: Player): number {
  const { bought } = today(player);
  if (bought >= MOST_BOUGHT) refuse(Refusal.NoPurchasesLeft);
  today(player).bought++;
  return tryPrice(bought);
}

export const areas = new Grounds(
  "areas",
  DugeonOpt.Grounds,
  () => AREA_TRIES,
  () => rows("dungeons_data").map(({ id, sort }) => ({ id, kind: sort })),
);
export const ladder = new Grounds(
  "ladder",
  DugeonOpt.Ladder,
  () => option(Option.AwakenTries),
  () => rows("awaken_data").map(({ id, type }) => ({ id, kind: type })),
);
