/** What the login web server sends as the content of its replies. */

export interface ServerEntry {
  id: number;
  name: string;
  /** 0 open and offered to new accounts, 1 open, 2 closed. */
  hot: number;
}

export interface ServerList {
  regionList: ServerEntry[];
  /** Where the account played last; 0 if it never did. */
  lastLoginGameRegion: number;
}

export interface RoleEntry {
  regionId: number;
  /** The role's name. */
  account: string;
}

export interface Notice {
  title: string;
  content: string;
  /** Host and path of a background picture. */
  imageurl?: string;
}

/** What opens the connection to the game server. */
export interface LoginTicket {
  uid: number | string;
  secret: string;
  server: string;
  port: number;
  /** The same with transport security; goes first. */
  serverhttps?: string;
  porthttps?: number;
  /** App editions are told the account at the publisher, and the channel that it belongs to. */
  openid?: string;
  channel?: string;
}

export interface VersionContent {
  active: string;
  pay: string;
  url: string;
  cdns: string;
  ip?: string;
  isLimit: boolean;
  type: number;
}
