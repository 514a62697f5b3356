/*
 * Plays whole fights through FightLoop on a game whose time the tests move forward, and compares
 * what happened with one line of words. In that line a name is an action being shown, "?" with a
 * number is a request to the server, ":" adds the grade of a cast, and "end" means that run() has
 * settled. Replies go straight into receive(), and time has to pass afterwards before the loop's
 * reaction can be read.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Clock } from "#engine";
import { type BattleAction, type DseBattleOpt, type MessageFields, messageType } from "#protocol";
import { BattleOpt } from "#protocol/requests/battle";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { FightLoop } from "./loop";
import { FightTime } from "./time";

const { Start, Next, Skip, FuryDue } = BattleOpt;

/**
 * The round trip through the encoder fills in the fields that a test leaves out. FightLoop reads
 * `res` and `action.length` unchecked, so a bare object would break it.
 */
function decoded<T>(name: "DseBattleOpt" | "DseBattleStart", fields: object): T {
  const type = messageType(name);
  return type.decode(type.encode(fields).finish()) as T;
}

let game: TestGame;
beforeEach(() => {
  game = createTestGame();
  vi.spyOn(console, "warn").mockReturnValue();
});

/** Actions bear the name of their attacker; each takes 100 ms to show. */
const act = (attackid: string): MessageFields<BattleAction> => ({ attackid });

/**
 * Without `recorded` the action list is empty and the loop takes the fight for a live one; a
 * single name makes it a replay.
 */
function fight(recorded: string[] = []) {
  const log: string[] = [];
  const time = new FightTime();
  const show = {
    time,
    async action({ attackid }: BattleAction) {
      log.push(attackid);
      await time.wait(100);
    },
    cast: async (id: string) => (id === "a1" ? 4 : undefined),
  };
  const loop = new FightLoop(decoded("DseBattleStart", { battleinfo: { actionlist: recorded.map(act) } }), show);
  loop.run().then(() => log.push("end"));
  // 150 ms outlast one action of 100 ms, so the request that follows it falls into the same pass.
  // Requests are logged after the wait, hence behind the actions of that pass.
  const pass = async (ms = 150) => {
    await game.stage.wait(ms);
    for (const [, fields] of game.sent() as [string, { opt_type: number; param?: number }][]) {
      log.push(`?${fields.opt_type}${fields.param ? `:${fields.param}` : ""}`);
    }
  };
  return {
    loop,
    show,
    pass,
    /** What happened since the last call. */
    log: () => log.splice(0).join(" "),
    async reply(fields: MessageFields<DseBattleOpt>) {
      loop.receive(decoded("DseBattleOpt", fields));
      await pass();
    },
  };
}

const next = (...names: string[]) => ({ opt_type: Next, action: names.map(act) });
/**
 * "z" never shows up in a log: play() returns as soon as it gets the closing reply.
 */
const last = { ...next("z"), isover: true };
const due = { opt_type: FuryDue, id: "a1" };

// In the timed cast, "b" still waits at index 1 when "c" arrives as index 2; its `transparam` of 1
// moves the index to the end, so "b" is never shown.
test.each<[string, MessageFields<DseBattleOpt>[], string]>([
  ["one action after the other", [{ opt_type: Start }, next("a"), next("b"), last], "?1 ?2 a ?2 b ?2 end"],
  [
    "several at once are shown one for each reply",
    [{ opt_type: Start }, next("a", "b"), next(), last],
    "?1 ?2 a ?2 b ?2 end",
  ],
  ["no more actions", [{ opt_type: Start }, next()], "?1 ?2 end"],
  [
    "a timed cast goes before what waits",
    [{ opt_type: Start }, next("a", "b"), { opt_type: FuryDue, id: "a1" }, { ...next("c"), transparam: 1 }, last],
    "?1 ?2 a ?2 ?2:4 c ?2 end",
  ],
  ["a cast of nobody", [{ opt_type: Start }, { opt_type: FuryDue, id: "x" }, last], "?1 ?2 ?2 end"],
  [
    "answers that come twice",
    [{ opt_type: Start }, next("a"), due, next("b"), due, next("c"), last].flatMap((reply) => [reply, reply]),
    "?1 ?2 a ?2 ?2:4 b ?2 ?2:4 c ?2 end",
  ],
  ["the server has forgotten the fight", [{ opt_type: Start }, { opt_type: Next, res: 104 }], "?1 ?2 end"],
  [
    "a refusal, and a second try",
    [{ opt_type: Start }, { res: 2 }, next("a"), { res: 2 }, { res: 2 }],
    "?1 ?2 ?2 a ?2 ?2 end",
  ],
  ["a refused skip", [{ opt_type: Start }, { opt_type: Skip, res: 2 }, next("a"), last], "?1 ?2 a ?2 end"],
])("%s", async (_name, replies, expected) => {
  const { pass, reply, log } = fight();
  await pass();
  for (const fields of replies) await reply(fields);
  expect(log()).toBe(expected);
});

test("a silent server is asked once more; late actions all count", async () => {
  const { pass, reply, log, loop } = fight();
  // late rounds are shown faster, and the server has as long as ever
  Clock.rate = 2;
  // At rate 2 the loop waits 16000 ms of fight time, which pass in 8000 here; 8100 is just enough
  // for the second request.
  await pass();
  await reply({ opt_type: Start });
  await pass(8100);
  expect(log()).toBe("?1 ?2 ?2");
  loop.receive(decoded("DseBattleOpt", next("a")));
  // "b" is in the inbox before "a" has been shown, so no request goes out between them.
  await reply(next("b"));
  await pass(100);
  expect(log()).toBe("a b ?2");
  await pass(8100);
  await pass(8100);
  expect(log()).toBe("?2 end");
  expect(loop.closing).toBeNull();
});

test("a skip ends the fight at once, and no later reply takes the place of the one that closed it", async () => {
  const { pass, reply, log, loop, show } = fight();
  await pass();
  await reply({ opt_type: Start });
  loop.receive(decoded("DseBattleOpt", next("a")));
  await reply({ opt_type: Skip, battleinfo: { score: 2, actionlist: [act("a"), act("b")] } });
  await reply(next("c"));
  expect(log()).toBe("?1 ?2 end");
  expect(loop.closing?.battleinfo?.score).toBe(2);
  // The closing reply has no `action` of its own, so `last` falls back to the record that replaced
  // the actions.
  expect(loop.last?.attackid).toBe("b");
  const again = new FightLoop(decoded("DseBattleStart", {}), show, loop);
  expect([again.isReplay, again.allActions.length, again.closing?.battleinfo?.score]).toEqual([true, 2, 2]);
});

test("a recorded fight asks for nothing; its skip lets the running action finish", async () => {
  const { pass, log, loop } = fight(["a", "b", "c"]);
  await pass();
  // At 150 ms "b" is halfway, from 100 to 200: nothing happens by 190, and by 250 the loop has
  // ended without starting "c".
  loop.end();
  expect(log()).toBe("a b");
  await pass(40);
  expect(log()).toBe("");
  await pass(60);
  expect(log()).toBe("end");
});

test("a fight that the server has ended already closes with the result that it tells", async () => {
  const { pass, reply, loop } = fight();
  await pass();
  await reply({ opt_type: Start });
  // Unlike the forgotten fight in the table, this refusal carries a `battleinfo`, which makes it
  // the closing reply.
  await reply({ opt_type: Next, res: 104, battleinfo: { score: 2, actionlist: [act("a")] } });
  await pass(500);
  expect(loop.closing?.battleinfo?.score).toBe(2);
});
