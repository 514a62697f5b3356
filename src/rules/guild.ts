/*
 * Answers questions about the player's guild and others from the last messages and the config
 * tables, and reacts to guild messages with notices. Guild records are worked out at each call;
 * only the player's membership and his request for help are kept here, both set by the handlers
 * below. Rights are checked against that kept membership, so they change when a guild or player
 * message arrives. Names written by players are escaped before they go into a text.
 */
import { Maths, Strings } from "#framework";
import {
  CfgHead,
  type DseGuildData,
  type GuildBaseInfo,
  type GuildHelp,
  type GuildMemberData,
  MsgHead,
  type TableRow,
} from "#protocol";
import { GuildHelp as HelpOpt } from "#protocol/requests/guild";
import { InstituteOpt } from "#protocol/requests/institute";
import { confirm, floatError, floatText, Game, onMessage, send, text } from "#runtime";
import { getDropItem } from "./drop";
import { DropType } from "./drop-type";
import { rowsBy } from "./lookup";
import { User } from "./player/record";

export interface GuildRecord<Data = GuildBaseInfo> {
  data: Data;
  gulidLevel?: TableRow<"guild_level">;
  /** Experience to the next level; 0 at the highest. */
  expMax: number;
  /** The two parts of its badge. */
  flagIconIdx: number;
  flagBgIdx: number;
}

export interface MyGuild extends GuildRecord<DseGuildData> {
  flagIconImgUrl: string;
  flagBgImgUrl: string;
}

export interface GuildFlagPart {
  id: number;
  config?: TableRow<"guild_icon">;
  imgUrl: string;
}

/**
 * The values of the `type` column in `guild_icon`.
 */
const EMBLEM = 1;
const BACKGROUND = 2;

/** The player as a member of his guild. */
export let cacheUserGuildInfo: GuildMemberData | null = null;
/** What the player asks his guild for. */
export let myGuildHelp: GuildHelp | undefined;

const myGuildData = () => Game.GameData.getValue(MsgHead.DseGuildData);

/**
 * The id is text, and "0" means no guild. Before any guild message the parse gives NaN, which
 * isn't above 0 either.
 */
export function isGuild(): boolean {
  return Number.parseInt(myGuildData()?.id ?? "", 10) > 0;
}

export function getMyGuild(): MyGuild | null {
  const data = myGuildData();
  if (!data || !isGuild()) return null;
  // Writes into the message itself, so whoever reads that message afterwards finds the default as
  // well.
  data.notify ||= text("guild.defaultDeclaration");
  const record = guildRecord(data);
  return {
    ...record,
    flagIconImgUrl: getFlagPartData(record.flagIconIdx).imgUrl,
    flagBgImgUrl: getFlagPartData(record.flagBgIdx).imgUrl,
  };
}

/** The pictures of a guild's badge; messages tell it as "emblem|ground". */
export function badgeParts(badge: string): { emblem: GuildFlagPart; ground: GuildFlagPart } {
  // "3|12" gives emblem 3 and background 12; the order matters, as nothing checks the kind of a
  // part.
  const [emblem, ground] = badge.split("|").map(Number);
  return { emblem: getFlagPartData(emblem), ground: getFlagPartData(ground) };
}

/**
 * A level's row holds the experience needed to reach it, so the next row is read: at level 2 that
 * is the `exp` of level 3. Without a next row it is 0.
 */
function guildRecord<Data extends { level: number; badge: string }>(data: Data): GuildRecord<Data> {
  const { emblem, ground } = badgeParts(data.badge);
  return {
    data,
    gulidLevel: Game.ConfigData.getValue(CfgHead.guild_level, data.level),
    expMax: Game.ConfigData.getValue(CfgHead.guild_level, data.level + 1)?.exp ?? 0,
    flagIconIdx: emblem.id,
    flagBgIdx: ground.id,
  };
}

/**
 * Null also when the list doesn't hold the player, as it may be while his uid isn't known yet.
 */
export function getMyUserGuildInfo(): GuildMemberData | null {
  if (!isGuild()) return null;
  const { uid } = User().info;
  return myGuildData()?.memberlist.find((member) => member.uid === uid) ?? null;
}

/** Whether the player's rank allows an action, by its number in `guild_permissions`. */
export function isUserPermissions(action: number): boolean {
  // Compared with undefined, so that a rank of 0 would still be looked up. A rank without a row
  // allows nothing.
  const grade = cacheUserGuildInfo?.grade;
  if (grade === undefined) return false;
  return Game.ConfigData.getValue(CfgHead.guild_permissions, grade)?.permissions.includes(action) ?? false;
}

/** The guilds that the player was last told of. */
export function getJoinArray(): GuildRecord[] {
  return Game.GameData.getValue(MsgHead.DseGuildList)?.guildlist.map(guildRecord) ?? [];
}

/**
 * An id without a row keeps its number and gets an empty picture path.
 */
export function getFlagPartData(id: number): GuildFlagPart {
  const config = Game.ConfigData.getValue(CfgHead.guild_icon, id);
  return { id, config, imgUrl: config ? `assets/icon/gulid/${config.icon}.png` : "" };
}

const flagParts = (type: number) => rowsBy(CfgHead.guild_icon, "type", type).map(({ id }) => getFlagPartData(id));

export const getFlagIconArray = () => flagParts(EMBLEM);
export const getFlagBgArray = () => flagParts(BACKGROUND);

/** A background and an emblem for a new badge. The last of each kind is never drawn. */
export function getRandomFlagData(): [background: number, emblem: number] {
  // Draws a number between the first and the last id, not an index. The ids of a kind must
  // therefore follow each other without gaps, in ascending order, and each kind needs at least one
  // row, or reading `id` throws. Backgrounds 11 to 13 give 11 or 12.
  const draw = (parts: GuildFlagPart[]) => Maths.randomInt(parts[0].id, parts[parts.length - 1].id);
  return [draw(getFlagBgArray()), draw(getFlagIconArray())];
}

// a login may tell of the guild before it tells who the player is
for (const message of [MsgHead.DseGuildData, MsgHead.DseUserInfo]) {
  // Both messages run the same look-up, so whichever comes second finds the member.
  onMessage(message, () => {
    cacheUserGuildInfo = getMyUserGuildInfo();
  });
}

onMessage(MsgHead.DseGuildHelp, (_id, { res, type, helpdata }) => {
  const { uid } = User().info;
  // The last matching request wins, and a list without one keeps the former. This has to stay
  // above the return below, because lists of other types carry requests too.
  if (res === 0) myGuildHelp = helpdata?.helplist.findLast(({ requestuid }) => requestuid === uid) ?? myGuildHelp;
  // a refusal may not say what it refuses
  const isNameless = res !== 0 && !type && isGuild();
  // Other types end here without a notice. A refusal without a type goes on only while the player
  // is in a guild.
  if (type !== HelpOpt.Ask && !isNameless) return;
  // An accepted request for help is followed by asking for the institute's data again.
  if (res === 0) send(MsgHead.DceInstituteOpt, { type: InstituteOpt.InstituteOptData });
  floatError(res, MsgHead.DseGuildHelp, type);
});

onMessage(MsgHead.DseGuildHelpNotify, (_id, { name }) => {
  floatText(text("study.studyWhoHelpedMe", Strings.escapeText(name)));
});

onMessage(MsgHead.DseGuildBeKick, (_id, { kickname, guildname }) => {
  const names = [kickname, guildname].map(Strings.escapeText);
  confirm({ text: text("guild.beKickTip", names), isNotice: true });
});

onMessage(MsgHead.DseGuildGift, (_id, { res, guildgift }) => {
  if (res !== 0) return;
  const { name: ownName } = User().info;
  for (const { isnewget, fromname, tblid } of guildgift?.giftlist ?? []) {
    // Skips gifts that were told before and those the player gave himself. The names are compared
    // unescaped, as both sides hold them.
    if (!isnewget || fromname === ownName) continue;
    const { name, param } = getDropItem(DropType.GuildGift, tblid);
    // Gifts of type 2 are announced without their giver; for the others the giver's name comes
    // first.
    if (param?.type === 2) floatText(text("common.reward_content", name));
    else floatText(text("guild.guildGiftSamll", Strings.escapeText(fromname), name));
  }
});
