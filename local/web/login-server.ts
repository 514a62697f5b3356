import type { IncomingMessage, ServerResponse } from "node:http";
import type { World } from "../game/world";
import { recordOf } from "../own/record";
import { redeem } from "./gift-codes";

/** The envelope of every answer. */
interface WebReply {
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

const REGION = { id: 1, name: "灵灯镇", hot: 0 };

const succeed = (content: unknown = null): WebReply => ({ code: 0, msg: "", content });
const fail = (code: number, msg: string): WebReply => ({ code, msg, content: null });

function version({ host, ip }: Call): WebReply {
  const home = `http://${host}`;
  return succeed({ active: home, pay: home, url: home, cdns: home, ip, isLimit: false, type: 0 });
}

/** Any account may come in; its name is its id. */
function logIn({ world, query, host }: Call): WebReply {
  const account = query.get("openid") || query.get("uid");
  if (!account) return fail(2, "an account is missing");
  const { hostname, port } = new URL(`http://${host}`);
  return succeed({ uid: world.byAccount(account).uid, secret: "local", server: hostname, port: port || "80" });
}

const notices = [
  { title: "长街告示", content: "长明灯灭了三百年，今晚有人来点灯。<br/>欢迎来到灵灯镇。", imageurl: "" },
  { title: "守灯人须知", content: "一、灯油省着用。<br/>二、灵怪饿了要喂。<br/>三、别怕黑。", imageurl: "" },
];

const paths: Record<string, (call: Call) => unknown> = {
  "/version": version,
  "/common/region/list": () => succeed({ regionList: [REGION], lastLoginGameRegion: REGION.id }),
  "/common/rolelist"({ world, query }) {
    const player = world.byAccount(query.get("openid") ?? "");
    return succeed([{ regionId: REGION.id, account: recordOf(player).name }]);
  },
  "/common/notice": () => succeed(notices),
  "/cdkey"({ world, query }) {
    const player = world.byUid(query.get("uid") ?? "");
    const code = player ? redeem(player, query.get("key") ?? "") : 4;
    return code ? fail(code, "refused") : succeed();
  },
  "/marlux/h5login": logIn,
  "/marlux/login": logIn,
  "/marlux/ios/login": logIn,
  "/QQMiniApp/login": logIn,
  "/marlux/sign": () => succeed({ billno: `${Date.now()}`, time: Math.floor(Date.now() / 1000), sign: "local" }),
  "/checkChatV2.php": () => 1,
};

/** The login web server and its sister services. Reports are accepted and dropped. */
export class LoginServer {
  constructor(private readonly world: World) {}

  handle(request: IncomingMessage, response: ServerResponse, next: () => void): void {
    const { host = "localhost" } = request.headers;
    const { pathname, searchParams } = new URL(request.url ?? "/", `http://${host}`);
    const answer = pathname.startsWith("/log/") ? () => succeed() : Object.hasOwn(paths, pathname) && paths[pathname];
    if (!answer) {
      next();
      return;
    }
    const ip = request.socket.remoteAddress ?? "";
    const reply = answer({ world: this.world, query: searchParams, host, ip });
    response.writeHead(200, { "content-type": "application/json; charset=utf-8", "access-control-allow-origin": "*" });
    response.end(JSON.stringify(reply));
  }
}
