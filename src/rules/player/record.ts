import { classByName } from "#engine";
import {
  CfgHead,
  type DseUserInfo,
  MsgHead,
  messageType,
  type PlayerBaseInfo,
  type PlayerCurrency,
  type TableRow,
} from "#protocol";
import { Game, onMessage, text } from "#runtime";

export let Uid = "";
export let ServerID = 0;
export let ServerName = "";

/** The server that the player has chosen. */
export function setServer(id: number, name: string): void {
  ServerID = id;
  ServerName = name;
}

export interface UserLevelData {
  json?: TableRow<"level_data">;
  /** Highest level of the player's spirits and equipment. */
  spiritMaxLevel: number;
  equipMaxLevel: number;
  expMax?: number;
  /** Pictures of what the level opens. */
  imgArray: string[];
}

export interface CachedUser {
  info: PlayerBaseInfo;
  currency: PlayerCurrency;
  levelData?: UserLevelData;
}

/** The player as the server last told. The two records are the server's own. */
export interface UserSnapshot extends CachedUser {
  levelData: UserLevelData;
  faceIconUrl: string;
}

/** The previous and the current record. */
export let cacheDseUserInfo: DseUserInfo[] = [];
export let cacheUser: CachedUser | undefined;

/** Before the login a player without a name at level 0. */
export function User(): UserSnapshot {
  const { info, currency } = recordsOf(Game.GameData.getValue(MsgHead.DseUserInfo));
  if (info.headframe === 0) info.headframe = 1;
  return { info, currency, levelData: getLevelData(info.level), faceIconUrl: getFaceIconUrl(info.head) };
}

function recordsOf(message: DseUserInfo | undefined): CachedUser {
  return {
    info: message?.info ?? messageType("PlayerBaseInfo").create(),
    currency: message?.currency ?? messageType("PlayerCurrency").create(),
  };
}

export function getFaceIconUrl(head: number): string {
  return `assets/icon/head_face/head_face_${head || 101}.png`;
}

export function getLevelData(level: number): UserLevelData {
  const json = Game.ConfigData.getValue(CfgHead.level_data, level);
  return {
    json,
    spiritMaxLevel: level,
    equipMaxLevel: 3 * level,
    expMax: json?.exp,
    imgArray: (json?.desc_img ?? []).filter(Boolean).map((name) => `assets/icon/levelup/${name}.png`),
  };
}

export function getCacheUser(): CachedUser | undefined {
  if (cacheUser) cacheUser.levelData = getLevelData(cacheUser.info.level);
  return cacheUser;
}

/** The player has risen since the record before. */
export function isLevelup(): boolean {
  return !!cacheUser && cacheUser.info.level < User().info.level;
}

export function getUserInfo() {
  const [old, cur] = cacheDseUserInfo;
  return {
    old,
    cur,
    oldLvData: getLevelData(old?.info?.level ?? 0),
    curLvData: getLevelData(cur?.info?.level ?? 0),
  };
}

/** Keeps a new record and shows what has changed. */
export function setCacheUser(message: DseUserInfo): void {
  cacheDseUserInfo = [cacheDseUserInfo[1] ?? message, message];
  const old = getCacheUser();
  if (old) showChanges(old, User());
  cacheUser = recordsOf(message);
}

function showChanges(old: CachedUser, { info }: UserSnapshot): void {
  if (info.level > old.info.level) {
    showLevelup("game.ui.user.UserLevelup", old);
    classByName("PlatformRuntimeSdkSupport")?.levelUp(info.level);
  }
  if (info.vipLevel > old.info.vipLevel) showLevelup("game.ui.user.UserVIPLevelup", old);
  const change = info.power - old.info.power;
  if (change) {
    const icon = "assets/common/common_power_ts.png";
    const messages = classByName("game.ui.alert.MessageUI")?.Ins;
    messages?.addText(text("MessageUI.power"), change > 0, Math.abs(change), old.info.power, info.power, icon);
  }
}

function showLevelup(name: "game.ui.user.UserLevelup" | "game.ui.user.UserVIPLevelup", old: CachedUser): void {
  const panel = classByName(name)?.Ins;
  if (!panel) return;
  panel.cacheUser = old;
  panel.isShow = false;
  // a battle shows it with its result
  if (!Game.Scene().isStringScene("game.scene.BattleScenes")) panel.show();
}

onMessage(MsgHead.DseAuthState, (_id, { pass, uid }) => {
  if (pass) Uid = uid;
});

onMessage(MsgHead.DseUserInfo, (_id, message) => setCacheUser(message));
