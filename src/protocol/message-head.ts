import * as generated from "../generated/protocol";
import type { MessageName } from "./message-type";

/** Names a message on the wire; its `name` also stands for its type. */
export interface MessageHead<N extends MessageName = MessageName> {
  readonly id: number;
  readonly name: N;
  /** Never there: it lets others infer the message's type from its head. */
  readonly message?: generated.MessageTypes[N];
}

/** The messages that travel by themselves; the others are records inside them. */
export type HeadName = keyof typeof generated.messageIds;
type MessageHeads = { readonly [N in HeadName]: MessageHead<N> } & {
  /** The way back from an id: "z2095" holds "DceHeartbeat". */
  readonly [id: `z${number}`]: HeadName | undefined;
};

const heads: Record<string, MessageHead | HeadName> = Object.create(null);
for (const [name, id] of Object.entries(generated.messageIds) as [HeadName, number][]) {
  heads[name] = { id, name };
  heads[`z${id}`] = name;
}

export const MsgHead = heads as MessageHeads;

export function IdByClassName(id: number): HeadName | undefined {
  return MsgHead[`z${id}`];
}
