import type { BaseControl } from "#framework";
import type { HeadName, MDropList, MessageHead, MessageTypes } from "#protocol";
import type { DropDescriptor } from "#rules";
import { type AnswerTo, send, untilShown } from "#runtime";
import { afterFight, showGained } from "#uikit";

interface Play<A> {
  /** Answer and motion are there: it leads to `end`. */
  land(answer: A): void;
  /** The panel stands still again: it is over, it was refused, or the answer was lost with the connection. */
  rest(): void;
  /** What is shown to whoever has left before the end. */
  gained(answer: A): MDropList | DropDescriptor[] | null | undefined;
}

interface Turn<A> {
  answer?: A;
  shown: ReturnType<typeof untilShown>;
  isReady?: boolean;
}

/**
 * A turn of a game, from the tap that pays until what it has brought is shown. Nothing else that the server tells meanwhile
 * ends it: the panel draws that when it rests.
 */
export class Suspense<N extends HeadName> {
  private turn: Turn<AnswerTo<N>> | undefined;

  constructor(
    private readonly panel: BaseControl,
    private readonly head: MessageHead<N>,
    private readonly play: Play<AnswerTo<N>>,
  ) {}

  get isOn(): boolean {
    return !!this.turn;
  }

  /** The motion runs for so long at least. False when nothing was paid: the last turn isn't over yet. */
  begin(fields: Partial<MessageTypes[N]>, ms: number): boolean {
    const turn: Turn<AnswerTo<N>> = { shown: () => {} };
    const told = (answer: AnswerTo<N>) => this.answered(turn, answer);
    if (this.turn || !send(this.head, fields, told, () => turn === this.turn && this.end())) return false;
    this.turn = turn;
    this.panel.own(() => this.leave(), this);
    this.panel.after(ms, () => turn === this.turn && this.ready());
    return true;
  }

  /** Who doesn't want to wait has it sooner, if the answer is there. */
  ready(): void {
    const { turn } = this;
    if (!turn || turn.isReady) return;
    turn.isReady = true;
    if (turn.answer) this.play.land(turn.answer);
  }

  private answered(turn: Turn<AnswerTo<N>>, answer: AnswerTo<N>): void {
    const { res, code } = answer as { res?: number; code?: number };
    if (res || code) {
      if (turn === this.turn) this.end();
      return;
    }
    Object.assign(turn, { answer, shown: untilShown() });
    if (turn !== this.turn) this.give(turn);
    else if (turn.isReady) this.play.land(answer);
  }

  /** The panel rests, and shows what came. */
  end(show?: () => void): void {
    const { turn } = this;
    this.turn = undefined;
    this.play.rest();
    if (turn) turn.shown(show);
    else show?.();
  }

  private leave(): void {
    const { turn } = this;
    this.turn = undefined;
    if (turn) this.give(turn);
  }

  private give({ answer, shown }: Turn<AnswerTo<N>>): void {
    if (answer) afterFight(() => shown(() => showGained(this.play.gained(answer))));
  }
}
