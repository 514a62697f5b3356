import { type Platform, platform } from "#framework";
import type { LoginTicket, RoleEntry, ServerList } from "../web-api/replies";
import type { WebReply } from "../web-api/reply";

type Done = (result?: unknown) => void;

/** Everything in which the distribution channels differ. */
export interface EditionMembers {
  /** Bases of the activity and log service, the payment service and the login service, as the version reply names them. */
  activeUrl: string;
  payUrl: string;
  url: string;
  cdns: string;
  /** The account at the publisher, and its token. Never shown or logged. */
  openid: string;
  openkey: string;
  channel: string;
  /** The chosen game server. */
  region: number;
  copyright: string;
  qqInfo: string;
  questionnaires: string[];
  osType: string;
  /** The last good replies of the web server. */
  cacheData: { version?: WebReply; regionList?: WebReply<ServerList>; rolelist?: WebReply<RoleEntry[]> };

  /** Start data; completes also without an answer, which is then asked for in the background. */
  initUserInfo(text: string): Promise<unknown>;
  /** Calls back once the list of packaged files is ready. */
  initFileCacheList(done: () => void): void;
  regionList(): Promise<WebReply<ServerList> | null>;
  rolelist(): Promise<WebReply<RoleEntry[]> | null>;
  /** Shows the notices, or that there are none. */
  notice(): Promise<WebReply | null>;
  /** Proves the account; nothing if that failed or if the edition has opened the game connection itself. */
  verify(login: string | number): Promise<WebReply<LoginTicket> | null>;
  /** Redeems a gift code and tells the player what came of it. */
  cdkey(code: string): Promise<WebReply | null>;
  pay(rechargeId: string, count: number, amount: number, channelId: string): unknown;
  shareMessage(done: Done, owner?: unknown, kind?: number): void;
  addShortcut(done: Done, owner?: unknown): void;
  openHelp(address?: string): void;
  setLogOut(): void;
  setUserCloudStorage(key: string, value: string): void;
  log(text: string): void;

  /** The publisher's product and package; editions without them send no lists, notices and marks. */
  getPlatformData?(): Promise<PlatformData> | PlatformData;
  /** Reports to the publisher: a word in browsers, a number in apps. */
  statistics?(moment: string): void;
  report?(moment: number): void;
  /** The publisher's own login, and word of a logout there. */
  setLogin?(done: (result: string | null) => void, owner?: unknown): void;
  addLogoutListener?(): void;
  /** The app's model of device. */
  deviceModel?: string;
}

export interface PlatformData {
  pId: string;
  pkgName: string;
}

declare module "#framework/util/platform" {
  /** `platform` has these from the moment on at which the start-up has chosen the edition. */
  interface Platform extends Partial<EditionMembers> {}
}

export type Edition = Platform & EditionMembers;

/** The one edition of this run. */
export const edition = () => platform as Edition;
