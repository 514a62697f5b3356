/*
 * Checks a running server over real connections: which pages may open a WebSocket or read web
 * answers, and what login, gift codes and roles return. The tests share one `TestServers`, so
 * accounts made by one test are still there for the next. That is why the last test logs in under
 * a name of its own: it expects an account without any role at first.
 */
import { type IncomingMessage, request } from "node:http";
import { connect } from "node:net";
import { text } from "node:stream/consumers";
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import { last } from "../testing/client";
import { TestServers } from "../testing/servers";

const servers = new TestServers();

beforeAll(() => servers.start());
afterAll(() => servers.stop());

describe("a page", () => {
  test.each<[origin: string | undefined, host: string, isWelcome: boolean]>([
    [undefined, "localhost:5173", true],
    ["http://localhost:5173", "localhost:5173", true],
    ["http://web.localhost:5173", "web.localhost:5173", true],
    // a phone in the same network, and a developer who plays on a neighbour's machine
    ["http://192.168.0.7:5173", "192.168.0.7:5173", true],
    ["http://localhost:5173", "192.168.0.7:5173", true],
    ["http://elsewhere.test", "localhost:5173", false],
    ["http://localhost.elsewhere.test:5173", "localhost:5173", false],
    ["http://6.6.6.6", "127.0.0.1:5173", false],
    ["null", "localhost:5173", false],
    // another site's name that leads to this machine
    ["http://elsewhere.test:5173", "elsewhere.test:5173", false],
    [undefined, "elsewhere.test:5173", false],
    [undefined, "[", false],
  ])("from %s that asks %s: %s", async (origin, host, isWelcome) => {
    // A missing origin leaves the header out altogether, while the string "null" is sent as it
    // stands. `host` is only a header here: the connection goes to this machine whatever it says.
    const headers = { host, ...(origin && { origin }) };
    // Node reports an accepted handshake as "upgrade" and a refused one as "response", so both
    // have to settle the promise. `destroy()` returns the socket, which is truthy, so the
    // expression closes the connection and still yields the 101.
    const status = new Promise<number | undefined>((resolve, reject) => {
      const upgrade = { connection: "Upgrade", upgrade: "websocket", "sec-websocket-version": "13" };
      const key = { "sec-websocket-key": "AAAAAAAAAAAAAAAAAAAAAA==" };
      const socket = request({ port: servers.port, headers: { ...headers, ...upgrade, ...key } });
      socket.on("upgrade", ({ statusCode }, connection) => resolve(connection.destroy() && statusCode));
      socket
        .on("response", ({ statusCode }) => resolve(statusCode))
        .on("error", reject)
        .end();
    });
    expect(await status).toBe(isWelcome ? 101 : 403);
    const page = await new Promise<IncomingMessage>((resolve, reject) => {
      request({ port: servers.port, path: "/common/notice", headers }, resolve).on("error", reject).end();
    });
    // Even a welcome page gets no allow-origin header, so a browser won't let scripts of another
    // origin read the answer.
    expect([page.statusCode === 200, page.headers["access-control-allow-origin"]]).toEqual([isWelcome, undefined]);
    // Drains the unread body, which would otherwise keep the connection occupied.
    page.resume();
  });
});

// Images send no Origin, so the verdict rests on the referer, or without one on `sec-fetch-site`
// alone, as in the last row.
test.each([
  [{ referer: "http://localhost:5173/?as=anna", "sec-fetch-site": "same-origin" }, 200],
  [{ referer: "http://elsewhere.test/" }, 403],
  [{ "sec-fetch-site": "cross-site" }, 403],
])("a picture's request with %j is answered with %i", async (headers, status) => {
  const page = await new Promise<IncomingMessage>((resolve, reject) => {
    const path = "/marlux/h5login?openid=anna";
    request({ port: servers.port, path, headers: { host: "localhost:5173", ...headers } }, resolve)
      .on("error", reject)
      .end();
  });
  page.resume();
  expect(page.statusCode).toBe(status);
});

test("an address that makes no sense ends in an answer", async () => {
  const raw = connect(servers.port).end("GET http://[ HTTP/1.1\r\nHost: localhost\r\nConnection: close\r\n\r\n");
  expect(await text(raw)).toContain("400 Bad Request");
});

describe("the login web server", () => {
  // Gives the parsed body of a successful answer, but the bare status number of any other, so a
  // missing page compares as 404.
  const call = async (path: string, method = "GET") => {
    const response = await fetch(`http://127.0.0.1:${servers.port}${path}`, { method });
    return response.ok ? response.json() : response.status;
  };

  test("gives a ticket for the game server, and gift codes once", async () => {
    const { content: ticket } = await call("/marlux/h5login?openid=web&region=1", "POST");
    const client = await servers.connect();
    client.line(`ul,${ticket.uid},${ticket.secret}`);
    expect(last(await client.until("DseAuthState"), "DseAuthState")).toMatchObject({ pass: true, uid: ticket.uid });
    client.close();
    // The port is taken from the Host header, which `fetch` fills with the address it called.
    expect(ticket.port).toBe(servers.port);
    const codes = [];
    // One after another, as the order matters: "lantern" is accepted in lower case (0), is used up
    // the second time (12), and "nonsense" is unknown (29).
    for (const key of ["lantern", "lantern", "nonsense"])
      codes.push((await call(`/cdkey?uid=${ticket.uid}&key=${key}`)).code);
    expect(codes).toEqual([0, 12, 29]);
    expect(await call("/index.html")).toBe(404);
  });

  test("knows the account's roles, and the town of the last one", async () => {
    const lastTown = async () => (await call("/common/region/list?openid=newcomer")).content.lastLoginGameRegion;
    expect(await lastTown()).toBe(0);
    const uids = [];
    // Town 1 keeps the plain account name and town 3 adds its own to it, hence two players with
    // different uids. After each login the town just visited must be the last one.
    for (const region of [1, 3]) {
      uids.push((await call(`/marlux/h5login?openid=newcomer&region=${region}`, "POST")).content.uid);
      expect(await lastTown()).toBe(region);
    }
    expect(uids[0]).not.toBe(uids[1]);
    const { content: roles } = await call("/common/rolelist?openid=newcomer");
    expect(roles.map(({ regionId }: { regionId: number }) => regionId).sort()).toEqual([1, 3]);
  });
});
