import { classByName, Emitter, registered } from "#engine";
import { type Component, Dates, Strings } from "#framework";
import { type BlackContactData, CfgHead, type DseChatMsg, MsgHead, messageType, type TableRow } from "#protocol";
import { ChatRefusal } from "#protocol/requests/chat";
import { confirm, floatError, Game, GlobalSystem, onMessage, send, text } from "#runtime";
import { rowBy } from "../lookup";
import { hasName } from "../player/name";
import { Uid, User } from "../player/record";
import { broadcastText } from "./broadcast";

export { explainBroadcastWords, formatBroadcastMsg } from "./broadcast";

/** The channels. */
export enum ChatMsgType {
  ChatMsgSystem = 1,
  ChatMsgWorld = 2,
  ChatMsgGuild = 3,
}

/** A broadcast whose content is its text. */
const PLAIN_BROADCAST = -1;
/** Broadcasts of this target also run over the screen. */
const MARQUEE = 4;

/** A row of a chat panel. */
export type ChatView = Component & { SetData(message: DseChatMsg): void };

/** What each kind of message is shown by. */
type ViewName = `game.ui.chat.views.${"Broadcast" | "TalkSelf" | "TalkOther" | "Time"}View`;

const secondsOf = ({ chattime }: DseChatMsg) => Number.parseInt(chattime, 10) || 0;

/** The chat as the server has sent it, and the way of the player's own messages. Emits the two events below. */
@registered("game.classData.Chat")
export class Chat extends Emitter {
  /** A message from somebody who isn't on the black list; the listener gets it. */
  static readonly UPDATE_CHAT_MESSAGE = "UPDATE_CHAT_MESSAGE";
  static readonly UPDATE_BLACK_CONTACT = "UPDATE_BLACK_CONTACT";

  /** Messages that a channel keeps, and rows that a panel shows. */
  static readonly MAX_MSG_COUNT = 30;
  static readonly MAX_MSG_VIEW_COUNT = 100;
  /** Seconds of silence after which a panel shows the time. */
  static readonly NEED_TIMESTAMP_TIME = 300;
  static readonly MAX_MSG_LENGTH = 60;

  private static instance?: Chat;

  static get Instance(): Chat {
    Chat.instance ??= new Chat();
    return Chat.instance;
  }

  private readonly channels = new Map<number, DseChatMsg[]>();
  private blackList: BlackContactData[] = [];

  /** The newest message of all channels. */
  get LastChatTip(): DseChatMsg | undefined {
    const messages = [...this.channels.keys()].flatMap((type) => this.GetChatMsgs(type));
    return messages.reduce<DseChatMsg | undefined>(
      (newest, message) => (newest && secondsOf(newest) >= secondsOf(message) ? newest : message),
      undefined,
    );
  }

  UpdateChatMsgs(messages: readonly DseChatMsg[], reset = false): void {
    if (reset) this.Release();
    for (const message of messages) this.processUpdateChatMsg(message);
  }

  UpdateChatSingleMsg(message: DseChatMsg): void {
    this.processUpdateChatMsg(message);
    if (!this.CheckInsideBlackContacts(message.uid)) this.emit(Chat.UPDATE_CHAT_MESSAGE, message);
    const { broadcastid, content } = message;
    if (broadcastid === PLAIN_BROADCAST) this.addBroadcastShow(content);
    else if (Game.ConfigData.getValue(CfgHead.broadcast, broadcastid)?.Target === MARQUEE) {
      this.addBroadcastShow(this.FormatChatMsg(message));
    }
  }

  processUpdateChatMsg(message: DseChatMsg): void {
    const { chattype } = message;
    if (!chattype) return;
    const messages = [...(this.channels.get(chattype) ?? []), message];
    this.channels.set(chattype, messages.slice(-Chat.MAX_MSG_COUNT));
  }

  addBroadcastShow(content: string): void {
    classByName("game.ui.alert.NoticeUI")?.Ins.addText(content);
  }

  /** The messages of a channel, without those of black-listed players. */
  GetChatMsgs(type: number): DseChatMsg[] {
    return (this.channels.get(type) ?? []).filter(({ uid }) => !this.CheckInsideBlackContacts(uid));
  }

  /** The row that shows a message. */
  GetViewByChatMsg(message: DseChatMsg): ChatView | undefined {
    if (message.broadcastid) return createView("game.ui.chat.views.BroadcastView", message);
    if (!(Number.parseInt(message.uid, 10) > 0)) return undefined;
    return createView(`game.ui.chat.views.${message.uid === Uid ? "TalkSelfView" : "TalkOtherView"}`, message);
  }

  GetTimeTips(message: DseChatMsg): ChatView | undefined {
    return createView("game.ui.chat.views.TimeView", message);
  }

  /** What a message says, as styled text: what players write shows as typed. */
  FormatChatMsg({ content, broadcastid, params }: DseChatMsg): string {
    if (content) return broadcastid ? content : Strings.escapeText(content);
    const row = broadcastid ? Game.ConfigData.getValue(CfgHead.broadcast, broadcastid) : undefined;
    return row ? broadcastText(row, params) : "";
  }

  /** The emote that a message stands for, if it is nothing else. */
  GetEmote(content: string): TableRow<"chat_look"> | undefined {
    return content.startsWith("#") ? rowBy(CfgHead.chat_look, "Symbol", content) : undefined;
  }

  /** The line of a message on the main screen, in styled texts. */
  GenerateChatTip(message: DseChatMsg): { title: string; content: string } | undefined {
    const said = this.FormatChatMsg(message);
    const look = this.GetEmote(said);
    const words = look ? `#${look.Meaning_l}` : said;
    const withName = () => text("chat.nameAndMessageFormat", Strings.escapeText(message.name), words);
    switch (message.chattype) {
      case ChatMsgType.ChatMsgSystem:
        return { title: text("chat.systemTipTitle"), content: words };
      case ChatMsgType.ChatMsgWorld:
        return { title: text("chat.worldTipTitle"), content: message.broadcastid ? words : withName() };
      case ChatMsgType.ChatMsgGuild:
        return { title: text("chat.guildTipTitle"), content: withName() };
      default:
        return undefined;
    }
  }

  /** Sends what the player has written, or tells why not: then it is false, and the words are still theirs. */
  async SendChatMessage(type: number, written: string): Promise<boolean> {
    if (!hasName()) return false;
    const { info } = User();
    if (info.freechattimes <= 0) {
      confirm({ text: text("chat.levelLimitTip", this.GetMaxChatCountForLevel()), isNotice: true });
      return false;
    }
    if (written.length > Chat.MAX_MSG_LENGTH) {
      floatError(ChatRefusal.TooLong);
      return false;
    }
    const stripped = Strings.Stripscript(written);
    const isUnknownEmote = stripped.startsWith("#") && !this.GetEmote(stripped);
    const content = isUnknownEmote ? stripped.slice(1) : stripped;
    if (!content) {
      floatError(ChatRefusal.Empty);
      return false;
    }
    if (!isUnknownEmote && (await classByName("PlatformCommon")?.chatMarluxCheck?.(content, "", type))) {
      console.log("res=true Block Chat!!!");
      this.GenerateFakeMsg(content, type);
      return true;
    }
    send(MsgHead.DceChat, { type, content: GlobalSystem.contentCheck(content) });
    return true;
  }

  /** Shows a message to the player alone, as if it had been sent. */
  GenerateFakeMsg(content: string, chattype: number): void {
    const { uid, head, name, level, vipLevel: viplevel, headframe } = User().info;
    const sender = { uid, head, name, level, viplevel, headframe };
    const chattime = String(Dates.GetServerTime());
    this.UpdateChatSingleMsg(messageType("DseChatMsg").create({ ...sender, content, chattime, chattype }));
  }

  UpdateBlackContact(blackList: BlackContactData[]): void {
    this.blackList = blackList;
    this.emit(Chat.UPDATE_BLACK_CONTACT);
  }

  GetBlackContacts(): BlackContactData[] {
    return this.blackList;
  }

  // the list itself changes when the server sends the new one

  AddToBlackContacts(uid: string): void {
    sendBlackList(1, uid);
  }

  RemoveFromBlackContacts(uid: string): void {
    sendBlackList(2, uid);
  }

  CheckInsideBlackContacts(uid: string): boolean {
    return !!uid && this.blackList.some((contact) => contact.uid === uid);
  }

  /** Messages that the player's level allows in a day. */
  GetMaxChatCountForLevel(): number {
    const { level } = User().info;
    const limits = Game.ConfigData.getTableArray(CfgHead.chat_limits);
    return limits.find(({ Startlevel, Endlevel }) => Startlevel <= level && level <= Endlevel)?.Limittimes ?? 0;
  }

  /** What was said in a guild stays there. */
  forgetGuild(): void {
    this.channels.delete(ChatMsgType.ChatMsgGuild);
  }

  Release(): void {
    this.channels.clear();
    this.blackList = [];
  }
}

function createView(name: ViewName, message: DseChatMsg): ChatView | undefined {
  const View = classByName(name);
  const view = View && new View();
  view?.SetData(message);
  return view;
}

function sendBlackList(type: number, uid: string): void {
  send(MsgHead.DceBlackListOpt, { type, uid });
}

onMessage(MsgHead.DseChatMsgAll, (_id, { type, chatmsg, blacklist }) => {
  if (type === 1) Chat.Instance.UpdateChatMsgs(chatmsg, true);
  if (type === 2) Chat.Instance.UpdateBlackContact(blacklist);
});

let lastGuild: string | undefined;

onMessage(MsgHead.DseGuildData, (_id, { id }) => {
  if (lastGuild !== undefined && lastGuild !== id) Chat.Instance.forgetGuild();
  lastGuild = id;
});

onMessage(MsgHead.DseChatMsg, (_id, message) => Chat.Instance.UpdateChatSingleMsg(message));
