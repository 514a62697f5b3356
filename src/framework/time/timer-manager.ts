import { attempt, Clock, registered } from "#engine";

type Callback = (elapsed: number) => void;

type Schedule = [
  delay: number,
  repeatCount: number,
  method: Callback,
  methodObj: unknown,
  complateMethod?: () => void,
  complateMethodObj?: unknown,
];

interface TimerHandler {
  delay: number;
  /** Calls still to come; endless for `Infinity`. */
  repeatCount: number;
  userFrame: boolean;
  exeTime: number;
  method: Callback;
  methodObj: unknown;
  complateMethod?: () => void;
  complateMethodObj?: unknown;
  dealTime: number;
}

/**
 * Repeated callbacks, counted in ms or in frames. A callback and its owner have one schedule: registering them again
 * starts it anew. One that fell behind is called once a frame until it has caught up.
 */
@registered("fw.core.TimerManager")
export class TimerManager {
  private static instance?: TimerManager;

  private _handlers: TimerHandler[] = [];
  private _currTime = Clock.now();
  private _currFrame = 0;
  private _timeScale = 1;

  static get Ins(): TimerManager {
    TimerManager.instance ??= new TimerManager();
    return TimerManager.instance;
  }

  constructor() {
    Clock.onFrame(this.onFrame, this);
  }

  get count(): number {
    return this._handlers.length;
  }

  /** `repeatCount` 0 repeats without end. The callback gets the scaled ms since its last call. */
  doTimer(...schedule: Schedule): void {
    this.register(false, ...schedule);
  }

  /** As `doTimer`, with a delay in frames. */
  doFrame(...schedule: Schedule): void {
    this.register(true, ...schedule);
  }

  remove(method: Callback, methodObj: unknown): void {
    this._handlers = this._handlers.filter((item) => item.method !== method || item.methodObj !== methodObj);
  }

  removeAll(methodObj: unknown): void {
    this._handlers = this._handlers.filter((item) => item.methodObj !== methodObj);
  }

  isExists(method: Callback, methodObj: unknown): boolean {
    return this._handlers.some((item) => item.method === method && item.methodObj === methodObj);
  }

  setTimeScale(scale: number): void {
    this._timeScale = scale;
  }

  getTimeScale(): number {
    return this._timeScale;
  }

  private register(
    userFrame: boolean,
    ...[delay, repeatCount, method, methodObj, complateMethod, complateMethodObj]: Schedule
  ): void {
    if (!(delay >= 0) || !(repeatCount >= 0) || !method) return;
    this.remove(method, methodObj);
    this._handlers.push({
      delay,
      repeatCount: repeatCount || Number.POSITIVE_INFINITY,
      userFrame,
      exeTime: delay + (userFrame ? this._currFrame : this._currTime),
      method,
      methodObj,
      complateMethod,
      complateMethodObj,
      dealTime: this._currTime,
    });
  }

  private onFrame(): void {
    this._currFrame++;
    this._currTime = Clock.now();
    for (const item of [...this._handlers]) {
      // an earlier callback of this frame may have removed or replaced it
      if (this._handlers.includes(item) && !attempt(() => this.run(item))) this.drop(item);
    }
  }

  private drop(item: TimerHandler): void {
    this._handlers = this._handlers.filter((other) => other !== item);
  }

  private run(item: TimerHandler): void {
    if ((item.userFrame ? this._currFrame : this._currTime) < item.exeTime) return;
    const elapsed = (this._currTime - item.dealTime) * this._timeScale;
    item.dealTime = this._currTime;
    item.exeTime += item.delay;
    item.repeatCount--;
    if (item.repeatCount === 0) this.drop(item);
    item.method.call(item.methodObj, elapsed);
    if (item.repeatCount === 0) item.complateMethod?.call(item.complateMethodObj);
  }
}
