import type { IncomingMessage } from "node:http";

/** This machine's own names, and addresses: no other site can lead its own name here and pass for the game's page. */
const isOwnName = (name: string) => /(^|\.)localhost$/.test(name) || /^[\d.]+$|^\[.*\]$/.test(name);

/** The request's address; nothing when it makes no sense. */
export function addressOf({ url = "/", headers }: IncomingMessage): URL | null {
  const host = `http://${headers.host ?? "localhost"}`;
  return URL.canParse(url, host) ? new URL(url, host) : null;
}

/**
 * Whether a request comes from the game's own page, from another page of this machine, or from no page at all. Pages of
 * other sites may not play as the players here. Their pictures name no origin, but mostly the page.
 */
export function isFromOwnPage({ headers }: IncomingMessage): boolean {
  const { host = "localhost", origin = headers.referer, "sec-fetch-site": site } = headers;
  if (!URL.canParse(`http://${host}`) || !isOwnName(new URL(`http://${host}`).hostname)) return false;
  if (origin === undefined) return site !== "cross-site";
  if (!URL.canParse(origin)) return false;
  const page = new URL(origin);
  return page.host === host || /(^|\.)localhost$/.test(page.hostname);
}
