import { attempt } from "#engine";
import {
  type BaseControl,
  busySpinner,
  Controller,
  NewLogin,
  type Notification,
  ObjectState,
  PanelEvent,
} from "#framework";
import { type HeadName, type MessageHead, MsgHead } from "#protocol";
import { answeredOperation, readRequest } from "#protocol/requests/kinds";
import { whenSceneIsFree } from "../scene-switch";

export const ActEvent = {
  /** On the bus: an act has left, another one of its kind is still under way, one has come to its end. The body is its key. */
  Left: "ActLeft",
  Held: "ActHeld",
  /** On the bus: one that wants something else than the one of its kind that is under way, and won't get it. The body is its key. */
  Refused: "ActRefused",
  /** On the bus: its answer is there, and whoever is open plays on until it is shown. The body is its key. */
  Played: "ActPlayed",
  Ended: "ActEnded",
  /** On the bus: whoever is open has shown what came of an act. The body is its answer. */
  Shown: "ActShown",
  /** On the bus: a question has left. Its end is told, too. The body is its key. */
  Asked: "ActAsked",
} as const;

/** Hears the answer to one request, a refusal too, whatever is open by then. */
// biome-ignore lint/suspicious/noExplicitAny: the type of the answer follows from the request
export type Told = (answer: any) => void;

interface Request {
  name: HeadName;
  message: object;
  key: string;
  operation: number;
  isAct: boolean;
  isAnswered?: boolean;
  told?: Told;
  lost?: () => void;
  patience?: ReturnType<typeof setTimeout>;
}

/** A server that answers others but not this one keeps the player no longer than this. */
const PATIENCE = 30_000;

const heads = MsgHead as Readonly<Record<string, MessageHead | undefined>>;
export const answerTo = (request: string): MessageHead | undefined => heads[request.replace("Dce", "Dse")];

interface Wire {
  readonly Connected: boolean;
  Send(id: number, message: object, told?: Told, lost?: () => void): unknown;
  SendMsgHead(head: MessageHead, force: boolean): void;
}

/**
 * Knows what has been asked and done, and what of it waits for its answer. An act leaves once, whoever wants it: the next
 * one of its kind follows when the answer stands on the screen. After a new login questions are asked again, unless nobody
 * hears their answers any more.
 */
export class UnderWay {
  /** Something that the player did never reached the server, or its answer was lost; known while a login is told. */
  hasLost = false;

  /** In the order in which they left, which is that of the answers. */
  private waiting: Request[] = [];
  /** Acts whose answer is on its way to the screen. */
  private readonly showing = new Set<string>();
  private questions = new Map<string, Request>();
  private telling: Telling | undefined;

  constructor(private readonly socket: Wire) {}

  /** Whether the request may leave now, which is taken as done. An act is `lost` when its answer won't come any more. */
  leave(name: HeadName, message: object, told?: Told, lost?: () => void): boolean {
    const { kind, operation } = readRequest(name, message);
    if (kind === "tells") return true;
    const isAct = kind === "acts";
    const key = `${name} ${operation}`;
    const request: Request = { name, message, key, operation, isAct, told, lost };
    if (isAct && !this.socket.Connected) {
      this.hasLost = true;
      return false;
    }
    if (isAct && this.holds(key)) {
      const wish = JSON.stringify(message);
      const isOther = this.waiting.some((one) => one.isAct && one.key === key && JSON.stringify(one.message) !== wish);
      Controller.SendName(isOther ? ActEvent.Refused : ActEvent.Held, key);
      return false;
    }
    if (isAct) request.patience = setTimeout(() => this.lookAgain(request), PATIENCE);
    else {
      // the last time may never be answered
      const last = this.questions.get(key);
      this.waiting = this.waiting.filter((one) => one !== last || one.told);
      this.questions.set(key, request);
    }
    this.waiting.push(request);
    Controller.SendName(isAct ? ActEvent.Left : ActEvent.Asked, key);
    return true;
  }

  /** Whether one of these acts is under way. */
  has(name: HeadName, message: object): boolean {
    return this.holds(`${name} ${readRequest(name, message).operation}`);
  }

  /** Whether an act waits for its answer. */
  get isActing(): boolean {
    return this.waiting.some(({ isAct }) => isAct);
  }

  holds(key: string): boolean {
    return this.showing.has(key) || this.waiting.some((one) => one.isAct && one.key === key);
  }

  /** Tells a message of the server to everybody, and to whoever waits for it. */
  hear(name: HeadName, message: object, tell: () => void): void {
    if (name === MsgHead.DseMainScreenReady.name) {
      this.beginAnew(tell);
      return;
    }
    const request = this.answered(name, message);
    if (!request) {
      tell();
      return;
    }
    const { key, told, isAct } = request;
    this.drop(request);
    Object.assign(request, { isAnswered: true, told: undefined });
    if (!isAct) {
      tell();
      told?.(message);
      return;
    }
    this.showing.add(key);
    const end = () => {
      this.showing.delete(key);
      Controller.SendName(ActEvent.Ended, key);
    };
    this.telling = new Telling(key, () =>
      new Telling(key, end).during(() => Controller.SendName(ActEvent.Shown, message)),
    );
    this.telling.during(() => {
      // what follows from the answer isn't a second tap
      this.showing.delete(key);
      tell();
      attempt(() => told?.(message));
      this.showing.add(key);
    });
    this.telling = undefined;
  }

  /** Some don't say what they answer: the server keeps to the order, and refuses acts rather than questions. */
  private answered(name: HeadName, answer: { res?: number; code?: number }): Request | undefined {
    const mine = this.waiting.filter((request) => answerTo(request.name)?.name === name);
    if (!mine.length) return undefined;
    const operation = answeredOperation(mine[0].name, answer);
    if (operation) return mine.find((request) => request.operation === operation);
    return ((answer.res || answer.code) && mine.find(({ isAct }) => isAct)) || mine[0];
  }

  private drop(request: Request): void {
    clearTimeout(request.patience);
    this.waiting = this.waiting.filter((one) => one !== request);
    if (!request.isAct) Controller.SendName(ActEvent.Ended, request.key);
  }

  untilShown(): (show?: () => void) => void {
    const { telling } = this;
    const end = telling?.wait();
    if (telling) Controller.SendName(ActEvent.Played, telling.key);
    return (show = () => {}) => {
      if (telling) telling.during(show);
      else show();
      end?.();
    };
  }

  /** The server may have done it: its state comes before the player can try once more. */
  private lookAgain(request: Request): void {
    // else the next login tells
    if (!this.socket.Connected) return;
    this.askAgain([...this.questions.values()].filter(({ name }) => name === request.name));
    this.socket.SendMsgHead(MsgHead.DceHeartbeat, true);
    Controller.once(MsgHead.DseHeartbeat.id, () => {
      // answered after all, or ended by a new login
      if (!this.waiting.includes(request)) return;
      this.drop(request);
      busySpinner()?.stopLoading();
      this.lose(request);
    });
  }

  private lose({ key, lost }: Request): void {
    Controller.SendName(ActEvent.Ended, key);
    if (lost) attempt(lost);
  }

  /** No answer of the last connection comes any more. */
  private beginAnew(tell: () => void): void {
    const { questions, waiting } = this;
    this.forget();
    this.hasLost ||= waiting.some(({ isAct }) => isAct);
    tell();
    this.hasLost = false;
    Controller.SendName(NewLogin);
    for (const request of waiting) if (request.isAct) this.lose(request);
    this.askAgain([...questions.values()].filter(({ key }) => !this.questions.has(key)));
  }

  /** Unless nobody shows the answers any more. */
  private askAgain(questions: readonly Request[]): void {
    for (const { name, message, told, isAnswered } of questions) {
      const isHeard = !isAnswered || Controller.EventDispatcher.has(String(answerTo(name)?.id));
      if (isHeard) this.socket.Send(MsgHead[name].id, message, told);
    }
  }

  forget(): void {
    for (const request of this.waiting) this.drop(request);
    this.showing.clear();
    this.questions = new Map();
  }
}

const PANEL_EVENTS = [PanelEvent.Open, PanelEvent.LoadComplete];

/** How an answer gets on the screen: panels load their files, a scene changes, something waits for its moment. */
class Telling {
  private waits = 0;
  private readonly opening = new Set<BaseControl>();
  /** Files that never come keep nobody from the next act. */
  private readonly patience = setTimeout(() => {
    this.waits = 0;
    this.opening.clear();
    this.check();
  }, PATIENCE);

  constructor(
    readonly key: string,
    private readonly end: () => void,
  ) {}

  during(tell: () => void): void {
    const over = this.wait();
    for (const event of PANEL_EVENTS) Controller.Add(event, this.notePanel, this);
    tell();
    whenSceneIsFree(over);
  }

  wait(): () => void {
    this.waits++;
    let isOver = false;
    return () => {
      if (isOver) return;
      isOver = true;
      this.waits--;
      this.check();
    };
  }

  private notePanel({ Name, Body: panel }: Notification<BaseControl>): void {
    if (panel.State === ObjectState.Loading) this.opening.add(panel);
    // whoever is ready only begins to draw
    else if (panel.State === ObjectState.Ready && Name === PanelEvent.Open) return;
    else if (this.opening.delete(panel)) this.check();
  }

  private check(): void {
    if (this.waits || this.opening.size) return;
    clearTimeout(this.patience);
    for (const event of PANEL_EVENTS) Controller.Remove(event, this.notePanel, this);
    this.end();
  }
}
