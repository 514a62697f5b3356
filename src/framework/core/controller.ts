import { Emitter } from "#engine";
import { Notification } from "./notification";

type Listener<T> = (event: Notification<T>) => void;

const EventDispatcher = new Emitter();

/**
 * The one event bus, also known as `Game.Controll`. Sends are synchronous; a message id and its
 * decimal text are the same name. A listener is held once for its name, callback and owner.
 */
export const Controller = {
  EventDispatcher,

  SendName(name: string | number, body?: unknown): void {
    Controller.Send(new Notification(String(name), body));
  },

  Send(event: Notification): void {
    EventDispatcher.emit(event.Name, event);
  },

  Add<T = any>(name: string | number, callback: Listener<T>, owner?: unknown): void {
    EventDispatcher.on(String(name), callback, owner);
  },

  Remove<T = any>(name: string | number, callback: Listener<T>, owner?: unknown): void {
    EventDispatcher.off(String(name), callback, owner);
  },

  /** Hears the next event of that name only. */
  once<T = any>(name: string | number, callback: Listener<T>, owner?: unknown): void {
    EventDispatcher.once(String(name), callback, owner);
  },
};
