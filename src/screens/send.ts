import type { MessageHead, MessageName, MessageTypes } from "#protocol";
import { Game } from "#runtime";

/** Sends a request: `send(MsgHead.DceSetRole, { type: SetRole.Head, param: id })`. */
export function send<N extends MessageName>(head: MessageHead<N>, fields: Partial<MessageTypes[N]> = {}): void {
  Object.assign(Game.getNewMsg(head), fields).send();
}
