import type { HttpRequestItem } from "../loading/http-request-item";

export enum PlatformType {
  Browser = 0,
  App = 1,
  /** A runtime that no edition has. */
  OtherMiniGame = 2,
  MiniGame = 4,
}

/** What the framework asks of the edition that the client runs as. The editions add their own members. */
export interface Platform {
  /** The user id; empty until the login. */
  uid: string;
  platformType: PlatformType;
  /** A mini-game runtime's own words on its system, such as "iOS 17.1". */
  system?: string;
  /** Where a native shell keeps the packaged files, "www/" included; without it they lie beside the page. */
  appFolder?: string;
  /** The edition's packaged or cached copy of a file, if it has one. */
  getFile(item: HttpRequestItem): unknown;
  /** Called with every file that came over the network. */
  saveFile(item: HttpRequestItem): unknown;
}

/** The current edition: a plain browser until the start-up chooses one. */
export let platform: Platform = {
  uid: "",
  platformType: PlatformType.Browser,
  getFile: () => null,
  saveFile: () => {},
};

export function setPlatform(edition: Platform): void {
  platform = edition;
}
