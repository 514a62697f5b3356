import { Config } from "../util/config";
import { callShell } from "./shell";

type ReplyHandler = (payload: string) => void;

/** Calls to native code by name. They reach nothing until `NativeDelegator` takes them over. */
export const ExternalInterface = {
  call(_name: string, _argument: string): void {},
  /** Without a handler the one of that name goes. */
  addCallback(_name: string, _handler?: ReplyHandler | null): void {},
};

const callbackList = new Map<string, ReplyHandler>();

/** Sends native calls through the shell's system plugin. A reply is its name, a colon and the payload. */
export const NativeDelegator = {
  callbackList,

  Execute(): void {
    ExternalInterface.call = call;
    ExternalInterface.addCallback = addCallback;
    console.log("native bridge initialised");
  },
};

function call(name: string, argument: string): void {
  if (Config.IsDebug) console.log("native call:", name);
  callShell(route, null, "Tarvel", name, [argument]);
}

function addCallback(name: string, handler?: ReplyHandler | null): void {
  if (handler) callbackList.set(name, handler);
  else callbackList.delete(name);
}

function route(reply: string): void {
  const colon = reply.indexOf(":");
  if (colon < 0) return;
  const name = reply.slice(0, colon);
  if (Config.IsDebug) console.log("native reply:", name);
  callbackList.get(name)?.(reply.slice(colon + 1));
}
