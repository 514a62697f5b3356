import { settings } from "../settings";
import { payAtTill } from "./till";

export type Done = (result?: unknown) => void;

export interface PageOrder {
  appid: string;
  game_id: number;
  uid: string;
  sid: number;
  actor_id: string;
  order_no: string;
  money: number;
  game_coin: number;
  product_id: string;
  subject: string;
  time: number;
  ext: string;
  sign: string;
  order_ip: string;
  referer: string;
}

/** What the publisher's site offers the games that it hosts. */
export interface PageSdk {
  pay(order: PageOrder): void;
  share(text: string, title: string, icon: string, done: Done, log: Done): void;
  /** Hears how the player's role stands. */
  log(role: object, moment: string): void;
  saveToDesktop(done: Done): void;
  subscribe(done: Done): void;
  verify(done: Done): void;
  download_wd(done: Done): void;
  switchAccount(): void;
}

const page = globalThis as Record<string, unknown>;

/** The hosting page brings the SDK along. */
export function createPageSdk(): PageSdk | null {
  const Sdk = page[settings.pageSdk] as (new () => PageSdk) | undefined;
  if (Sdk) return new Sdk();
  console.error("Nobody can pay: the page has no", settings.pageSdk);
  return null;
}

/**
 * Takes the place of the publisher's site on one's own machine. The account is "guest", or the one in the address:
 * "?uid=anna".
 */
export function standInForSite(): void {
  const address = new URL(globalThis.location.href);
  const account = { uid: "guest", appid: "1", game_id: "1" };
  for (const [name, value] of Object.entries(account)) {
    if (!address.searchParams.has(name)) address.searchParams.set(name, value);
  }
  history.replaceState(null, "", address);
  page[settings.pageSdk] ??= LocalPageSdk;
}

/** Grants everything at once. */
class LocalPageSdk implements PageSdk {
  pay({ order_no, actor_id, subject, money }: PageOrder): void {
    payAtTill({ number: order_no, uid: actor_id, subject, money });
  }
  share(_text: string, _title: string, _icon: string, done: Done): void {
    done(1);
  }
  log(_role: object, moment: string): void {
    console.log("page SDK:", moment);
  }
  saveToDesktop(done: Done): void {
    done(1);
  }
  subscribe(done: Done): void {
    done(1);
  }
  verify(done: Done): void {
    done(1);
  }
  download_wd(done: Done): void {
    done(1);
  }
  switchAccount(): void {
    const uid = prompt("uid")?.trim();
    if (uid) globalThis.location.search = `?uid=${encodeURIComponent(uid)}`;
  }
}
