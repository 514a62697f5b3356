/** Rows of the tables about the chat; further columns are added as in ./things. */

export interface BroadcastRow {
  id: number;
  /** 4: it also runs over the screen. */
  Target: number;
  /** Places of the message's parameters, and how each is put into words. */
  Inputs?: number[];
  Explains?: number[];
  content_l: string;
  /** 1: there is a battle to watch; 2: a place to go to. */
  Isvideo: number;
}

export interface BroadcastExplainRow {
  /** "table.column" or "table.column.field" of the row that the parameter names. */
  Explain?: string;
  /** 2: the word is a quality and stands for its colour. */
  Result: number | string;
}

/** An emote: a player writes its symbol. */
export interface ChatLookRow {
  Symbol: string;
  Image: string;
  Meaning_l: string;
}

export interface ChatLimitsRow {
  Startlevel: number;
  Endlevel: number;
  /** Messages a day. */
  Limittimes: number;
}

declare module "#protocol/table-head" {
  interface TableRows {
    broadcast: BroadcastRow;
    broadcast_explain: BroadcastExplainRow;
    chat_look: ChatLookRow;
    chat_limits: ChatLimitsRow;
  }
}
