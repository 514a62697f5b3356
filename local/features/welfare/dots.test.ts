/*
 * Checks against a running server that each red dot has an icon on the home screen and goes out at
 * the right moment. Each row of the table names a dot, how to make it due, a request that must be
 * refused and the claims that settle it. The test logs in a player for the row, prepares it, sends
 * the refused request, then the claims. All the while it gathers the dot news from the answers in
 * one map, which must read lit after the refusal and unlit after the last claim.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { ClientMessage } from "../../game/frames";
import { rows } from "../../game/tables";
import { last, type TestClient } from "../../testing/client";
import { TestServers } from "../../testing/servers";

/**
 * One set of servers serves all rows, so rows must not rely on each other's players.
 */
const servers = new TestServers();
beforeAll(() => servers.start());
afterAll(() => servers.stop());

/** In the skin of the home screen. */
const FIRST_GIFTS = 21001;
const GUIDE = 3;
const FREE_PLACE = 36;

/**
 * The name of a message and the fields to send with it.
 */
type Request = [ClientMessage, Record<string, number>];

/**
 * Without a param the request carries 0, as for the operations that need no choice.
 */
const centre = (type: number, param = 0): Request => ["DceDailyActivityOpt", { type, param }];
const days = (type: number, param: number): Request => ["DceSevenDayGoals", { type, day: 1, param }];
const first = (param: number): Request => ["DceNewplayerSevendayOpt", { optype: 2, param }];
const night = (param: number): Request => ["DceAnniversarySign", { type: 2, param }];
const stand = (pos1: number): Request => ["DceSwitchFormation", { pos1, tid: 30600 }];
const tonight = (taskid: number): Request => ["DceTonightTaskOpt", { type: 2, taskid }];
const guide = (param: number): Request => ["DceModuleGuide", { type: 2, param }];
const growth = (param: number): Request => ["DceGrowUpOpt", { type: 2, param }];
const stamina = (taskid: number): Request => ["DceBuyVitalityRepayOpt", { optype: 2, taskid }];
const sweeps = (taskid: number): Request => ["DceSweepRepayOpt", { optype: 2, taskid }];

/**
 * One row of the table: how a dot becomes due and how it is settled.
 */
interface Gift {
  /**
   * The index under which the server reports the dot.
   */
  dot: number;
  /** Lines of the GM console that make it due. */
  gm?: string[];
  /** Bought before. */
  goods?: number;
  /**
   * Must be answered with a res other than 0. Rows whose own feature offers no handy refusal
   * borrow one from the welfare centre, such as centre(4, 60).
   */
  refused: Request;
  /**
   * Sent in this order; together they must take everything that keeps the dot lit.
   */
  claims: Request[];
  /**
   * Picks the prefix of the login name, new or old.
   */
  newcomer?: boolean;
}

/** An icon of the home screen shows the dot: its own, that of the welfare centre, or that of all events. */
const isAtHome = (dot: number) =>
  [FIRST_GIFTS, GUIDE, FREE_PLACE].includes(dot) ||
  rows("main_activity").some(({ dots = "" }) => String(dots).split(",").includes(String(dot))) ||
  rows("funcswitch_client").some(({ id }) => Math.floor(id / 10_000) * 10_000 === dot);

test.each<[string, Gift]>([
  ["a meal", { dot: 25, gm: ["sethour,13"], refused: centre(4, 60), claims: [centre(2)] }],
  ["the day's lamp", { dot: 26, refused: centre(4, 60), claims: [centre(3)] }],
  ["a level", { dot: 27, refused: centre(4, 50), claims: [centre(4, 45)] }],
  ["the free gift of the investment", { dot: 28, refused: centre(6, 1), claims: [centre(7)] }],
  ["a recharge", { dot: 38, gm: ["settally,100"], refused: centre(8, 2), claims: [centre(8, 0)] }],
  ["what all get of the fund", { dot: 41, refused: centre(9, 4), claims: [1, 2, 3].map((id) => centre(9, id)) }],
  [
    "what those get who joined it",
    { dot: 45, goods: 9001, refused: centre(9, 14), claims: [11, 12, 13].map((id) => centre(9, id)) },
  ],
  [
    "what they get for their level",
    { dot: 46, goods: 9001, refused: centre(9, 26), claims: [21, 22, 23, 24].map((id) => centre(9, id)) },
  ],
  ["a task of the seven days", { dot: 20000, newcomer: true, refused: days(3, 1101), claims: [days(2, 101)] }],
  ["the first gifts", { dot: FIRST_GIFTS, newcomer: true, refused: first(2), claims: [first(1)] }],
  [
    "a free place of the line-up",
    { dot: FREE_PLACE, newcomer: true, gm: ["adddrop,5,30600,1"], refused: stand(7), claims: [stand(3)] },
  ],
  ["a night", { dot: 90000, gm: ["setevent,90001,7"], refused: night(2), claims: [night(1)] }],
  ["the visit of the day", { dot: 110000, refused: centre(4, 60), claims: [["DceEverydayLoginOpt", { type: 2 }]] }],
  [
    "a task of the evening",
    { dot: 120000, gm: ["sethour,20", "settally,1"], refused: tonight(1), claims: [2, 4].map(tonight) },
  ],
  ["a task of the guide", { dot: GUIDE, refused: guide(607), claims: [601, 603, 604, 605, 606, 608, 609].map(guide) }],
  ["growing together", { dot: 220000, refused: growth(6), claims: [growth(1)] }],
  ["a story", { dot: 400000, refused: centre(4, 60), claims: [["DceStoryRewardOpt", { optype: 2 }]] }],
  [
    "bought stamina",
    { dot: 10010000, gm: ["setevent,10010001,7", "settally,5"], refused: stamina(2), claims: [stamina(1)] },
  ],
  [
    "swept stages",
    { dot: 10020000, gm: ["setevent,10020001,7", "settally,25"], refused: sweeps(2), claims: [sweeps(1)] },
  ],
])("%s lights its icon at home until it is taken, also after a refusal", async (name, gift) => {
  const client = await servers.connect();
  // The last state heard for each dot; the server's news are laid over it one by one, so a dot
  // that is not mentioned keeps its state.
  const known = new Map<number, boolean>();
  // Takes in the news and returns the state of this row's dot, which is undefined as long as the
  // server has never mentioned it.
  const look = (news: Awaited<ReturnType<TestClient["logIn"]>>) => {
    for (const { name, message } of news) {
      if (name !== "DseRedDotInfo") continue;
      // Dots of functions and of activities come in two lists but share one numbering here.
      for (const { index, state } of [...message.reddotfunclist, ...message.reddotactivelist]) known.set(index, state);
    }
    return known.get(gift.dot);
  };
  // Gives back the result code and the state of the dot after the request.
  const ask = async ([name, fields]: Request) => {
    const news = await client.ask(name, fields);
    // The answer proper is expected as the last message of the news, since its res is read from
    // there.
    const { res } = news[news.length - 1].message as { res: number };
    // what a request has changed may follow its answer
    return [res, look([...news, ...(await client.ask("DceDailyOlineAwardData", {}))])];
  };

  // The row "a meal" with dot 25 logs in as oldlamp625. Length and dot together differ from row to
  // row, so no row meets what another has claimed.
  const login = await client.logIn(`${gift.newcomer ? "new" : "old"}lamp${name.length}${gift.dot}`);
  look(login);
  const { uid } = last(login, "DseAuthState");
  for (const line of gift.gm ?? []) {
    // Only the first comma is replaced, which puts the player right behind the command: for uid 7,
    // "setevent,90001,7" becomes "gm,setevent,u7,90001,7".
    client.line(`gm,${line.replace(",", `,u${uid},`)}`);
    // the server notices what the line has changed before the next one
    look(await client.ask("DceDailyOlineAwardData", {}));
  }
  // The order is signed first, because the till needs its billno. Then the test waits for the
  // message that the centre sends when the fund is sold; goods of another kind would need another
  // message to wait for.
  if (gift.goods) {
    const at = `http://127.0.0.1:${servers.port}`;
    const order = await fetch(`${at}/marlux/sign?uid=${uid}&itemid=${gift.goods}`, { method: "post" });
    await fetch(`${at}/till?uid=${uid}&order=${(await order.json()).content.billno}&seconds=0`, { method: "post" });
    look(await client.until("DseDailyActivityOpt"));
  }
  const [refusal, isStillLit] = await ask(gift.refused);
  // Comparing with true also fails a dot that was never reported, because undefined is not true.
  expect([refusal !== 0, isStillLit]).toEqual([true, true]);
  let isLit: unknown = true;
  // Only the state after the last claim is kept; in between the dot may stay lit for what is left.
  for (const claim of gift.claims) [, isLit] = await ask(claim);
  expect(isLit).toBe(false);
  // An id of the client's functions is rounded down to its ten thousand, so 90001 would vouch for
  // dot 90000.
  expect(isAtHome(gift.dot)).toBe(true);
  client.close();
});
