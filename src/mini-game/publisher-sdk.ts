import { settings } from "#boot/settings";

/** Who plays, as the publisher's SDK says. */
export interface LoginData {
  uid: string;
  guid: string;
  appid: string;
  app_ext: string;
  game_id: number;
  referer: string;
}

/** An order that the payment service has registered. */
export interface PreOrder {
  billno: string;
  time: number;
  sign: string;
  ip: string;
}

export interface PublisherSdk {
  login(done: (result: { code: number; data?: { data: LoginData } } | null) => void, kind: "xcx" | "test_xcx"): void;
  pay(order: object): void;
  /** Hears how the player's role stands. */
  log(role: object, moment: string): void;
}

/** The package brings the SDK along. */
export function createSdk(): PublisherSdk {
  const Sdk = (globalThis as Record<string, unknown>)[settings.pageSdk] as new () => PublisherSdk;
  return new Sdk();
}
