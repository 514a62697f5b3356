import { Clock } from "#engine";
import { type BattleAction, type DseBattleOpt, type DseBattleStart, MsgHead } from "#protocol";
import { BattleOpt, BattleRefusal } from "#protocol/requests/battle";
import { Game } from "#runtime";
import type { FightTime } from "./time";

/** A reply that takes longer is asked for once more. */
const PATIENCE = 8000;

/** What the loop shows a fight with. */
export interface FightShow {
  readonly time: FightTime;
  action(action: BattleAction): Promise<void>;
  /** Lets the player time a cast; no grade for a fighter who isn't there. */
  cast(id: string): Promise<number | undefined>;
}

interface Cast {
  id: string;
  param: number;
  transparam: number;
}

/**
 * Walks through a fight: a live one is asked for from the server action by action, a recorded one is there already.
 * Whatever goes wrong on the way, it comes to its end.
 */
export class FightLoop {
  readonly isReplay: boolean;
  /** What has been shown and what is to come. */
  private actions: readonly BattleAction[];
  private index = 0;
  private asked = 0;
  /** What was told: on a bad line it comes twice. */
  private readonly heard = new Set<string>();
  /** Replies that nobody has taken yet. */
  private inbox: DseBattleOpt[] = [];
  private arrived?: () => void;
  private isOver = false;
  private breakOff!: () => void;
  private readonly brokenOff = new Promise<void>((resolve) => {
    this.breakOff = resolve;
  });

  /** The reply that closed a live fight, with its record and what it brought. */
  closing: DseBattleOpt | null;

  /** `again`: the fight that was just shown, to see it once more. */
  constructor(
    private readonly start: DseBattleStart,
    private readonly show: FightShow,
    again?: Pick<FightLoop, "allActions" | "closing">,
  ) {
    this.actions = again?.allActions ?? start.battleinfo?.actionlist ?? [];
    this.closing = again?.closing ?? null;
    this.isReplay = again !== undefined || this.actions.length > 0;
  }

  get allActions(): readonly BattleAction[] {
    return this.actions;
  }

  /** How it ends doesn't depend on the server any more. */
  get isKnown(): boolean {
    return this.isReplay || this.closing !== null;
  }

  /** The action before the one that is shown. */
  get before(): BattleAction | undefined {
    return this.actions[this.index - 1];
  }

  /** It tells how everybody stands at the end. */
  get last(): BattleAction | undefined {
    return this.closing?.action.at(-1) ?? this.actions.at(-1);
  }

  /** Settles when the fight is over; the last action may be under way still if it was broken off. */
  async run(): Promise<void> {
    if (this.isOver) return;
    await Promise.race([this.isReplay ? this.replay() : this.play(), this.brokenOff]);
    this.isOver = true;
  }

  private async replay(): Promise<void> {
    for (; this.index < this.actions.length && !this.isOver; this.index++) {
      await this.show.action(this.actions[this.index]);
    }
  }

  private async play(): Promise<void> {
    if (!(await this.ask(BattleOpt.Start))) return;
    for (; !this.isOver; this.index++) {
      const reply = await this.next();
      if (!reply || reply === this.closing || this.isOver) return;
      if (reply.transparam === 1) this.index = this.actions.length - 1;
      const action = this.actions[this.index];
      if (!action) return;
      await this.show.action(action);
    }
  }

  /** The reply with the next action, after the casts that the server leaves to the player. */
  private async next(): Promise<DseBattleOpt | undefined> {
    let cast: Cast | undefined;
    for (;;) {
      const reply = await this.ask(BattleOpt.Next, cast);
      if (reply?.opt_type !== BattleOpt.FuryDue) return reply;
      const param = await this.show.cast(reply.id);
      cast = param === undefined ? undefined : { id: reply.id, param, transparam: 1 };
    }
  }

  /** Nothing when the server knows no more of the fight, or is silent. */
  private async ask(opt_type: number, cast?: Cast): Promise<DseBattleOpt | undefined> {
    this.asked = opt_type;
    for (let attempt = 1; attempt <= 2; attempt++) {
      // an action that came late or twice still counts; other replies answer only their own question
      this.inbox = this.inbox.filter((reply) => reply.action.length > 0 || reply === this.closing);
      if (this.inbox.length === 0) {
        this.send({ opt_type, ...cast });
        const arrival = new Promise<void>((resolve) => {
          this.arrived = resolve;
        });
        // late rounds hurry, the server doesn't
        await Promise.race([arrival, this.show.time.wait(PATIENCE * Clock.rate)]);
      }
      const reply = this.inbox.shift();
      // a fight that is over may say so with a code, and have its record all the same
      if (reply?.res === 0 || reply?.battleinfo) return reply;
      console.warn(reply ? `battle: step refused with ${reply.res}` : "battle: no reply to a step");
      if (reply?.res === BattleRefusal.Over) break;
    }
    return undefined;
  }

  send(fields: { opt_type: number; param?: number; id?: string; transparam?: number }): void {
    const request = Game.getNewMsg(MsgHead.DceBattleOpt);
    Object.assign(request, { battleid: this.start.battleinfo?.battleid ?? "", ...fields });
    request.send();
  }

  receive(reply: DseBattleOpt): void {
    const { opt_type, res } = reply;
    if (this.isOver || this.isReplay) return;
    if (opt_type === BattleOpt.Skip) {
      if (res === 0 || reply.battleinfo) this.close(reply);
      return;
    }
    if (opt_type === BattleOpt.Start && this.asked !== BattleOpt.Start) return;
    if (!reply.isover && this.hasHeard(reply)) return;
    if (reply.isover || (res === BattleRefusal.Over && reply.battleinfo)) this.closing = reply;
    else this.actions = [...this.actions, ...reply.action];
    this.inbox.push(reply);
    this.arrived?.();
  }

  /** No two actions are alike: rounds and hit points go on. Somebody may cast again after another action. */
  private hasHeard({ opt_type, id, action }: DseBattleOpt): boolean {
    if (opt_type !== BattleOpt.FuryDue && action.length === 0) return false;
    const news = action.length > 0 ? JSON.stringify(action) : `${id} after ${this.actions.length}`;
    if (this.heard.has(news)) return true;
    this.heard.add(news);
    return false;
  }

  private close(reply: DseBattleOpt): void {
    this.closing = reply;
    if (reply.battleinfo?.actionlist.length) this.actions = reply.battleinfo.actionlist;
    this.end();
  }

  /** A live fight ends at once, a recorded one when its running action has been shown. */
  end(isNow = !this.isReplay): void {
    this.isOver = true;
    if (isNow) this.breakOff();
  }
}
