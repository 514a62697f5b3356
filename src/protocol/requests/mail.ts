export enum MailOpt {
  List = 1,
  Claim = 2,
  Send = 3,
  Read = 4,
  SendToGuild = 5,
  Delete = 7,
}

/** The kinds of mail. */
export enum MailBox {
  Rewards = 1,
  Notices = 2,
  Battles = 3,
  Received = 4,
  Sent = 5,
}

export enum MailRefusal {
  NoSuchPerson = 1102,
  /** The writer is still too young. */
  LowLevel = 1105,
  Empty = 1000027,
}

/** From these levels on a player may write to friends, and to anybody. */
export const WRITING_LEVEL = 15;
export const STRANGERS_LEVEL = 40;
