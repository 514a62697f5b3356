import {
  type AnyClass,
  attempt,
  type Button,
  Component,
  type ItemRenderer,
  type ItemTapEvent,
  type List,
  type Listener,
  type Node,
  type TouchEvent,
  Tween,
  type TweenOptions,
  UIEvent,
  type WheelMove,
} from "#engine";
import { later } from "../time/later";
import { Controller } from "./controller";
import type { Notification } from "./notification";

/** An entry of the message table; `T` is the type of the message that travels under its id. */
export interface MessageEntry<T = any> {
  readonly id: number;
  readonly name: string;
  readonly message?: T;
}

/** On the bus: a later login has told everything anew. */
export const NewLogin = "NewLogin";

interface EventSource {
  on(type: string, handler: Listener, owner?: unknown): unknown;
  off(type: string, handler: Listener, owner?: unknown): unknown;
}

/** What comes with the events of the display that carry something. */
interface EventArgs {
  touchBegin: [TouchEvent];
  touchMove: [TouchEvent];
  touchEnd: [TouchEvent];
  touchReleaseOutside: [TouchEvent];
  touchCancel: [TouchEvent];
  touchTap: [TouchEvent];
  wheel: [WheelMove];
  itemTap: [ItemTapEvent<any>];
}
type ArgsOf<E extends string> = E extends keyof EventArgs ? EventArgs[E] : any[];

/** What taps on parts of a row do, by the parts' names. */
export type RowTaps<R extends ItemRenderer<any>> = {
  [Part in keyof R as R[Part] extends Node ? Part : never]?: (item: R["data"], row: R) => void;
};

/** Components take touches by themselves, unless they are disabled. */
function makeTouchable(part: Node): void {
  if (!(part instanceof Component)) part.touchEnabled = true;
}

const bodyReaders = new WeakMap<Listener, (note: Notification) => void>();

/** One reader for each handler, so that the bus still recognises a handler that is added twice. */
function readingBody(handler: Listener): (note: Notification) => void {
  let reader = bodyReaders.get(handler);
  if (!reader) {
    reader = function (this: unknown, note: Notification) {
      handler.call(this, note.Body);
    };
    bodyReaders.set(handler, reader);
  }
  return reader;
}

/**
 * Gives a class listeners, timers and tweens of its own: whatever an object adds through these methods
 * ends at its release, so no class keeps a list of what to undo. Add them from `OnPreLoad` or `OnLoad` on.
 */
export function owning<B extends AnyClass<object>>(Base: B) {
  abstract class Owning extends Base {
    declare private belongings: Map<unknown, () => void> | undefined;

    /** Runs `end` at the release, once for each key. The result ends it earlier. */
    own(end: () => void, key: unknown = end): () => void {
      this.belongings ??= new Map();
      const belongings = this.belongings.set(key, end);
      return () => {
        if (belongings.delete(key)) end();
      };
    }

    endBelongings(): void {
      const ending = this.belongings;
      this.belongings = undefined;
      for (const end of ending?.values() ?? []) attempt(end);
    }

    /** Hears a server message or a named event of the bus; the handler gets the body. */
    listen<T>(event: MessageEntry<T>, handler: (message: T) => void): () => void;
    listen(event: string, handler: (body: any) => void): () => void;
    listen(event: MessageEntry | string, handler: Listener): () => void {
      const name = typeof event === "string" ? event : event.id;
      const reader = readingBody(handler);
      Controller.Add(name, reader, this);
      return this.own(() => Controller.Remove(name, reader, this));
    }

    /** Hears an event of one object: a part, the stage, an animation. */
    listenTo<E extends string>(source: EventSource, type: E, handler: (...args: ArgsOf<E>) => void): void {
      source.on(type, handler, this);
      this.own(() => source.off(type, handler, this));
    }

    onTap(part: Node, handler: (event: TouchEvent) => void): void {
      makeTouchable(part);
      this.listenTo(part, UIEvent.Tap, handler);
    }

    /** Draws now, and again after each of these messages and after each new login. */
    drawOn(draw: () => void, ...news: MessageEntry[]): void {
      for (const message of news) this.listen(message, () => draw.call(this));
      this.listen(NewLogin, () => draw.call(this));
      draw.call(this);
    }

    /**
     * Makes tabs of buttons and shows one: the chosen button is disabled, which is its selected look. `show` gets the
     * place of the tab, from 0. The result chooses a tab from code.
     */
    tabButtons(buttons: readonly Button[], show: (tab: number) => void, first = 0): (tab: number) => void {
      const choose = (tab: number) => {
        for (const [place, button] of buttons.entries()) button.enabled = place !== tab;
        show.call(this, tab);
      };
      for (const [place, button] of buttons.entries()) this.onTap(button, () => choose(place));
      choose(buttons[first] ? first : 0);
      return choose;
    }

    /**
     * Gives a list its rows, and says what taps on their parts do: `{ useBtn: this.use }`. `onRow` hears of the taps
     * elsewhere on a row. Both get the row's item.
     */
    listRows<R extends ItemRenderer<any>>(
      list: List<any>,
      Row: new () => R,
      taps: RowTaps<R> = {},
      onRow?: (item: R["data"], row: R) => void,
    ): void {
      const parts = Object.keys(taps) as (keyof RowTaps<R>)[];
      this.listenTo(list, UIEvent.ChildAdded, (row: R) => {
        for (const part of parts) makeTouchable(row[part] as Node);
      });
      list.renderer = Row;
      this.listenTo(list, UIEvent.Tap, ({ target }) => {
        const row = (list.rows as R[]).find((one) => one.contains(target));
        if (!row) return;
        const part = parts.find((name) => (row[name] as Node).contains(target));
        (part ? taps[part] : onRow)?.call(this, row.data, row);
      });
    }

    /** The result cancels the call. */
    after(ms: number, call: () => void): () => void {
      const stop = later(ms, () => {
        this.belongings?.delete(stop);
        call.call(this);
      });
      return this.own(stop);
    }

    /** The result ends the repetition. */
    every(ms: number, call: () => void): () => void {
      const timer = setInterval(() => call.call(this), ms);
      return this.own(() => clearInterval(timer));
    }

    tween<T extends object>(target: T, options?: TweenOptions<T>): Tween<T> {
      this.own(() => Tween.stopAll(target), target);
      return Tween.of(target, options);
    }
  }
  return Owning;
}
