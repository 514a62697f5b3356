/*
 * Answers the client's web calls, such as login, server list, orders and gift codes, with JSON.
 * `LoginServer.handle` parses the address, finds a handler in `paths` by the exact path, checks
 * which page is asking, and passes the world, the query, the host and the client's address on.
 * Handlers wrap their result with `succeed` or `fail`. The uid that a login returns names the
 * player in later calls for orders, codes and shares.
 */
import type { IncomingMessage, ServerResponse } from "node:http";
import { isBanned, isVeteran } from "../game/player";
import type { World } from "../game/world";
import { awaitPayment, openOrder } from "../own/payments";
import { recordOf } from "../own/record";
import { invited } from "../people/invitations";
import { redeem } from "./gift-codes";
import { notices } from "./notices";
import { addressOf, isFromOwnPage } from "./own-page";
import { roles, towns, visit } from "./towns";

/** The envelope of every answer. */
interface WebReply {
  /**
   * 0 is success, anything else a refusal. The HTTP status stays 200 either way, so the client has
   * to look here.
   */
  code: number;
  msg: string;
  content: unknown;
}

interface Call {
  world: World;
  query: URLSearchParams;
  /** The page's own host and port, which is the game server's too. */
  host: string;
  /** The client's address. */
  ip: string;
}

const succeed = (content: unknown = null): WebReply => ({ code: 0, msg: "", content });
const fail = (code: number, msg: string): WebReply => ({ code, msg, content: null });

/**
 * Every service address is the host the client asked for, so it keeps to a name it can already
 * reach.
 */
function version({ host, ip }: Call): WebReply {
  const home = `http://${host}`;
  return succeed({ active: home, pay: home, url: home, cdns: home, ip, isLimit: false, type: 0 });
}

/** Any account may come in; its name is its id, and on Apple's phones the publisher's pass as well. */
function logIn({ world, query, host }: Call): WebReply {
  // `||` rather than `??`, so that an empty parameter also falls through to the next name.
  const openid = query.get("openid") || query.get("uid") || query.get("clientid");
  if (!openid || isBanned(openid)) return fail(2, "no such account");
  // From "localhost:5173" come "localhost" and 5173. `URL` drops the default port of http, leaving
  // an empty string that counts as 0, so 80 is put back.
  const { hostname, port } = new URL(`http://${host}`);
  // Without a region the number is 0, which is no town's id, and `visit` falls back to the first
  // town.
  const { uid } = visit(world, openid, Number(query.get("region")));
  const channel = query.get("channel");
  return succeed({ uid, secret: "local", server: hostname, port: Number(port) || 80, openid, channel });
}

function openOrderFor({ world, query, ip }: Call): WebReply {
  const player = world.byUid(query.get("uid") ?? "");
  // An unknown uid and an order that yields no number end in the same refusal, code 4.
  const billno = player && openOrder(player, Number(query.get("itemid")));
  return billno ? succeed({ billno, time: world.now(), sign: "local", ip }) : fail(4, "no such goods");
}

function serverList({ world, query }: Call): WebReply {
  const account = query.get("openid") ?? "";
  // `roles` puts the latest visit first; an account that has never played leaves `last` undefined.
  const [last] = roles(world, account);
  // a client without a last server starts the game by itself
  return succeed({ regionList: towns, lastLoginGameRegion: last?.town.id ?? (isVeteran(account) ? 1 : 0) });
}

/**
 * Keys are compared with the whole pathname, without the query. A handler's result is serialised
 * as it is, so one may return something other than the envelope, as the chat check does with its
 * bare 1.
 */
const paths: Record<string, (call: Call) => unknown> = {
  "/version": version,
  "/common/region/list": serverList,
  "/common/rolelist": ({ world, query }) =>
    succeed(
      roles(world, query.get("openid") ?? "").map(({ town, player }) => ({
        regionId: town.id,
        account: recordOf(player).name,
      })),
    ),
  "/common/notice": () => succeed(notices),
  "/cdkey"({ world, query }) {
    const player = world.byUid(query.get("uid") ?? "");
    // 4 stands for an unknown player; otherwise it is the number from `redeem`, where 0 means that
    // the gift was sent.
    const code = player ? redeem(player, query.get("key") ?? "") : 4;
    return code ? fail(code, "refused") : succeed();
  },
  "/marlux/h5login": logIn,
  "/marlux/login": logIn,
  "/marlux/ios/login": logIn,
  "/QQMiniApp/login": logIn,
  "/marlux/ios/getOpenid": ({ query }) => succeed(query.get("clientid")),
  "/marlux/sign": openOrderFor,
  "/marlux/ios/sign": openOrderFor,
  "/QQMiniApp/preorder": openOrderFor,
  "/till"({ world, query }) {
    const player = world.byUid(query.get("uid") ?? "");
    if (!player) return fail(4, "no such player");
    awaitPayment(player, query.get("order") ?? "", Number(query.get("seconds")) || 0);
    return succeed();
  },
  "/shared"({ world, query }) {
    const player = world.byUid(query.get("uid") ?? "");
    if (!player) return fail(4, "no such player");
    invited(player);
    return succeed();
  },
  "/checkChatV2.php": () => 1,
};

/** The login web server and its sister services. Reports are accepted and dropped. */
export class LoginServer {
  constructor(private readonly world: World) {}

  handle(request: IncomingMessage, response: ServerResponse, next: () => void): void {
    const address = addressOf(request);
    if (!address) {
      response.writeHead(400).end();
      return;
    }
    const { pathname, searchParams, host } = address;
    // A path that isn't a key of `paths` gives false and is left to `next`, before the asking page
    // is looked at.
    const answer = pathname.startsWith("/log/") ? () => succeed() : Object.hasOwn(paths, pathname) && paths[pathname];
    if (!answer) {
      next();
      return;
    }
    // Must come before the handler runs: even a plain GET may create a player, use up a code or
    // open an order.
    if (!isFromOwnPage(request)) {
      response.writeHead(403).end();
      return;
    }
    const ip = request.socket.remoteAddress ?? "";
    const reply = answer({ world: this.world, query: searchParams, host, ip });
    response.writeHead(200, { "content-type": "application/json; charset=utf-8" });
    response.end(JSON.stringify(reply));
  }
}
