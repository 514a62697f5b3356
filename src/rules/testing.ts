import { registerClass } from "#engine";
import { Controller } from "#framework";
import { type MessageFields, type MessageHead, type MessageName, type MessageTypes, messageType } from "#protocol";
import { Game, GameMessage, Socket } from "#runtime";

/** For tests: tables of a few rows, server messages, and what the rules send and show. */

export { byId, useTables } from "#runtime/testing/tables";

/** Display texts by section. */
export function useTexts(language: typeof Game.language): void {
  Game.language = language;
}

/** A server message arrives: it goes to the store, the global handlers and the listeners. */
export function receive<N extends MessageName>(
  head: MessageHead<N>,
  fields: MessageFields<MessageTypes[N]> = {},
): MessageTypes[N] {
  if (!isListening) GameMessage.Init();
  isListening = true;
  const message = messageType(head.name).fromObject(fields);
  Controller.SendName(Socket.SocketMessageEvent, [String(head.id), head.name, message]);
  return message;
}
let isListening = false;

/** The requests sent since the last call, as [name, fields that were set]. */
export function sent(): [name: string, fields: object][] {
  return requests.splice(0);
}
const requests: [string, object][] = [];
Game.SocketC.Send = (_id, message) => {
  const type = messageType(message.constructor.name);
  requests.push([message.constructor.name, type?.toObject(message) ?? {}]);
  return true;
};

/** Puts a class with such members in the place of one of a room above; `Ins` is its shared object. */
export function standIn(name: string, members: object): void {
  registerClass(name, Object.assign(class {}, members));
}

/** What was told in floating texts since the last call: texts, and refusals as [code, arguments, message id, type]. */
export function told(): (string | unknown[])[] {
  return texts.splice(0);
}
const texts: (string | unknown[])[] = [];
standIn("game.ui.alert.FloatUI", {
  Ins: {
    addText: (text: string) => texts.push(text),
    addIdByText: (...refusal: unknown[]) => {
      texts.push(refusal.slice(0, refusal.findLastIndex((part) => part !== undefined) + 1));
    },
  },
});
