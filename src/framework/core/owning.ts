import { type AnyClass, Component, type Listener, type Node, Tween, type TweenOptions, UIEvent } from "#engine";
import { reportFailure } from "../util/failure";
import { Controller } from "./controller";
import type { Notification } from "./notification";

/** An entry of the message table; `T` is the type of the message that travels under its id. */
export interface MessageEntry<T = any> {
  readonly id: number;
  readonly name: string;
  readonly message?: T;
}

/** Follows each login. */
const MainScreenReady: MessageEntry = { id: 578, name: "DseMainScreenReady" };

interface EventSource {
  on(type: string, handler: Listener, owner?: unknown): unknown;
  off(type: string, handler: Listener, owner?: unknown): unknown;
}

const bodyReaders = new WeakMap<Listener, (note: Notification) => void>();

/** One reader for each handler, so that the bus still recognises a handler that is added twice. */
function readingBody(handler: Listener): (note: Notification) => void {
  let reader = bodyReaders.get(handler);
  if (!reader) {
    reader = function (this: unknown, note: Notification) {
      // one panel's failure must not keep a message from the others
      try {
        handler.call(this, note.Body);
      } catch (error) {
        reportFailure(error);
      }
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
      for (const end of ending?.values() ?? []) end();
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

    /**
     * Sends a request that spends something, unless the last one still waits for its answer; false if it does.
     * A refusal comes as the same message. After a new login the old answer won't come any more.
     */
    requestOnce(answer: MessageEntry, send: () => void): boolean {
      const key = `answer ${answer.id}`;
      if (this.belongings?.has(key)) return false;
      const ears = [answer, MainScreenReady].map((message) => this.listen(message, () => arrived()));
      const arrived = this.own(() => {
        for (const stop of ears) stop();
      }, key);
      send();
      return true;
    }

    /** Hears an event of one object: a part, the stage, an animation. */
    listenTo(source: EventSource, type: string, handler: Listener): void {
      source.on(type, handler, this);
      this.own(() => source.off(type, handler, this));
    }

    onTap(part: Node, handler: Listener): void {
      // components take touches by themselves, unless they are disabled
      if (!(part instanceof Component)) part.touchEnabled = true;
      this.listenTo(part, UIEvent.Tap, handler);
    }

    /** The result cancels the call. */
    after(ms: number, call: () => void): () => void {
      const timer = setTimeout(() => {
        this.belongings?.delete(stop);
        call.call(this);
      }, ms);
      const stop = () => clearTimeout(timer);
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
