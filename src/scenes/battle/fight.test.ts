/*
 * Runs battles by sending the scene server messages, stepping the stage by hand and looking at
 * what is drawn, sent back or left over. `recordOf` makes the data, `begin` sends them, and
 * `watch` steps the stage until the way home is taken. `until` merely waits, so a `watch` has to
 * be running beside it. Tests of single parts build a `Field`, `Hud` or `Face` directly and need
 * no scene. `game` and `hasFigures` are shared by the tests and set anew before each of them.
 */
import { beforeAll, beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { Armature, Clock, Component, type Image, type Node, registered, UIEvent } from "#engine";
import { BaseControl, Config, Controller, DragonBones, ObjectState, Scenes } from "#framework";
import { Fight } from "#local/fight/fight";
import { recordOfFight } from "#local/fight/record";
import { refreshTables, rows } from "#local/game/tables";
import { opponentTeam, spiritTeam } from "#local/testing/teams";
import {
  type BattleAction,
  type BattleInfo,
  type BattleSpirits,
  type MessageFields,
  MsgHead,
  messageType,
} from "#protocol";
import { BattleOpt, FightType } from "#protocol/requests/battle";
import { Game, text } from "#runtime";
import { createTestGame, type TestGame, useTables } from "#runtime/testing/index";
import { FloatUI } from "#uikit";
import "#uikit/testing";
import "#rules";
import { realTables, useRealFiles } from "../testing";
import { ActionShow } from "./action-show";
import { wound } from "./acts/wound";
import { BattleScenes } from "./battle-scenes";
import { timeCast } from "./cast";
import { Face } from "./face";
import { Field } from "./field";
import { Hud } from "./hud";
import { resultPanelOf } from "./outcome";
import type { Unit } from "./unit";

type BattleInfoFields = MessageFields<BattleInfo>;

/** More of them when somebody asks: FIGHTS=200 npx vitest run … */
const FIGHTS = Number(process.env.FIGHTS ?? 5);

const tables = [
  "npc_data",
  "spirits_data",
  "spirits_model",
  "skill_data",
  "skill_cartoon",
  "npc_name",
  "first_battle_dialog",
  "buff_battle_event",
  "err_code",
] as const;
/** A player's spirits against those of a stage, or of another player. */
function recordOf(n: number): BattleInfoFields {
  // Every third n brings two teams of spirits together: n = 3 sets spiritTeam(3) against
  // spiritTeam(33), n = 4 sets spiritTeam(4) against opponentTeam(34).
  const fight = new Fight(spiritTeam(n), (n % 3 ? opponentTeam : spiritTeam)(n + 30), n);
  fight.finish();
  return recordOfFight(fight, { uid: "1" }, { uid: "2" }, { battleid: `${++records}`, battletype: 7 });
}
/**
 * Counts up over the whole run, so that two records of the same n still have different battle ids
 * and the second is a new fight to the scene.
 */
let records = 0;

let game: TestGame;
/**
 * While this is false, files with "/db/" in their path are not there, which is how a test takes
 * the figures away.
 */
let hasFigures = true;

beforeAll(refreshTables);
beforeEach(() => {
  game = createTestGame(realTables(...tables));
  hasFigures = true;
  // The function reads the flag when it is called, so a test can still change `hasFigures` after
  // this setup has run.
  useRealFiles((name) => hasFigures || !name.includes("/db/"));
  // nobody sees the figures move
  Armature.prototype.show = () => {};
  // One test raises this static value, so it is put back before each test. It is also the clock's
  // rate that the test of late rounds expects during a cast.
  BattleScenes.PLAYFRAMES = 6;
  // Keeps the output quiet, and the recorded calls let a test search the warnings afterwards.
  vi.spyOn(console, "warn").mockReturnValue();
});

/** Ten minutes of a hurried fight. */
const LONGEST = 6000;
/**
 * A turn of the event loop, not just of the promise queue: callbacks of promises that are already
 * settled have run before this one resolves.
 */
const nextTick = () => new Promise((resolve) => setImmediate(resolve));

/** The server sends a fight, and on a bad line it comes twice. */
function begin(battleinfo?: BattleInfoFields): void {
  for (let times = 0; times < 2; times++) game.receive(MsgHead.DseBattleStart, { battleinfo });
}

/** Looks after each tick of a fight that plays, so that nothing passes unseen on a busy machine. */
async function until(isThere: () => unknown): Promise<void> {
  // Nothing here moves the stage. Without a `watch` that was started before and not awaited yet,
  // the condition would wait for a picture that doesn't come.
  for (let ticks = 0; !isThere(); ticks++) {
    // Fails with a clear message after 6000 ticks instead of hanging until the runner's timeout.
    expect(ticks).toBeLessThan(LONGEST);
    await nextTick();
  }
}

/** Lets a fight play, `ms` from picture to picture; false if it doesn't lead home. */
async function watch(battleinfo?: BattleInfoFields, ms?: number): Promise<boolean> {
  const home = vi.spyOn(Scenes, "openMainScene").mockReturnValue();
  // A second `watch` in the same test may get the spy of the first one back. Its old calls would
  // end the loop below before the new fight had begun.
  home.mockClear();
  begin(battleinfo);
  // All up to the first tick runs at once, so a caller that keeps the promise without awaiting it
  // can rely on the fight having been sent.
  for (let ticks = 0; !home.mock.calls.length && ticks < LONGEST; ticks++) {
    game.stage.step(ms);
    await nextTick();
  }
  // Running out of ticks gives no call and so false; two calls in the last turn count as a failure
  // as well.
  return home.mock.calls.length === 1 && Scenes.getCurScene()?.State === ObjectState.Ready;
}

test("fights between random teams come to their end", async () => {
  // The message names n, so that a fight that fails can be played again alone with `recordOf(n)`.
  for (let n = 0; n < FIGHTS; n++) expect(await watch(recordOf(n)), `fight ${n}`).toBe(true);
}, 3_600_000);

test("the shows of skills keep time with their blows where pictures are few", async () => {
  BattleScenes.PLAYFRAMES = 8;
  // Steps of 100 ms are ten pictures a second. Whether the fights lead home is not asked here;
  // what counts are the warnings.
  for (let n = 0; n < 2; n++) await watch(recordOf(n), 100);
  // The pattern depends on the wording of the warning and has to follow when that text changes.
  expect(vi.mocked(console.warn).mock.calls.filter(([words]) => /cartoon.*doesn't end/.test(words))).toEqual([]);
});

test("with 200 of them, each opponent, spirit and skill has been there", () => {
  const fights = Array.from({ length: 200 }, (_, n) => recordOf(n));
  // Reserves count too, whether or not they came to stand in the fight.
  const fighters = fights.flatMap(({ attackTac, defendTac }) =>
    [attackTac, defendTac].flatMap((side) => [...(side?.spiritslist ?? []), ...(side?.reserverspiritslist ?? [])]),
  );
  const seen = new Set([
    ...fighters.map(({ spiritsid }) => spiritsid),
    ...fights.flatMap(({ actionlist }) => actionlist?.map(({ skillid }) => skillid) ?? []),
  ]);
  const all = [...rows("npc_data"), ...rows("spirits_data"), ...rows("skill_data")].map(({ id }) => id);
  // Comparing lists instead of counts makes a failure print the ids that no record contains. A row
  // added to one of the three tables has to turn up in these 200 records as well.
  expect(all.filter((id) => !seen.has(id))).toEqual([]);
});

test("a fight that can't be set up ends, and the next one plays", async () => {
  // Only the first call throws; the fight at the end of the test gets the real method again.
  vi.spyOn(Field.prototype, "setUp").mockImplementationOnce(() => {
    throw new Error("spoilt");
  });
  vi.spyOn(console, "error").mockReturnValue();
  const failed = vi.fn();
  Controller.once(Scenes.SceneFailedEvent, failed);
  begin(recordOf(1));
  // `watch` waits for the way home, but here the failure event is what ends the wait, so the stage
  // is stepped by hand.
  for (let ticks = 0; !failed.mock.calls.length && ticks < 1000; ticks++) {
    game.stage.step();
    await nextTick();
  }
  expect(failed).toHaveBeenCalledOnce();
  expect(await watch(recordOf(1))).toBe(true);
});

// Without `actionlist` the fight is live: the scene asks the server how to go on, and this test
// leaves the question unanswered.
test("a live fight that the server has forgotten meanwhile leads home", async () => {
  const { actionlist, ...live } = recordOf(1);
  const home = watch(live);
  for (let n = 0; n < 400; n++) await nextTick();
  expect(game.sent()[0]).toEqual(["DceBattleOpt", { battleid: live.battleid, opt_type: 1 }]);
  (Scenes.getCurScene() as BattleScenes).testBattleEnd();
  expect(await home).toBe(true);
  // `splice(0)` also empties the shared list, so that these words don't show up in a later look at
  // it.
  expect(FloatUI.Ins.showArr.splice(0).map(({ content }) => content.text)).toEqual([text("battle.brokenOff")]);
});

test("a fight that was told whole has its result after a new login, too", async () => {
  // Registers a plain panel under the name by which the result of an arena fight is opened, so
  // that its state and data can be read without the real one.
  @registered("game.ui.battle.ResultsArena")
  class Result extends BaseControl {}
  begin({ ...recordOf(1), battletype: FightType.Arena, score: 2 });
  // Hides the outer `until` on purpose of need: no `watch` runs in this test, so the waiting
  // itself has to step the stage.
  const until = async (isSo: () => boolean) => {
    for (; !isSo(); game.stage.step()) await nextTick();
  };
  const show = vi.spyOn(ActionShow.prototype, "show");
  await until(() => show.mock.calls.length > 0);
  (Scenes.getCurScene() as BattleScenes).testBattleEnd();
  await until(() => Game.Module.Get(Result).State === ObjectState.Ready);
  // The spy lets the real method run. One call means that the action on show was the last one: the
  // rest of the record is not played after the new login.
  expect(show).toHaveBeenCalledOnce();
  expect(Game.Module.Get(Result).data).toMatchObject([{ type: FightType.Arena, info: { score: 2 } }]);
});

test("a new login while a second fight loads leads home, whatever the first one was at", async () => {
  const { actionlist, ...live } = recordOf(1);
  const home = watch(live);
  await until(() => game.sent().length > 0);
  // The first fight is still waiting for its answer when the second arrives, so the scene has to
  // drop one while it loads the other.
  begin({ ...live, battleid: "second" });
  const scene = Scenes.getCurScene() as BattleScenes;
  await until(() => scene.State === ObjectState.Loading);
  // Set up only now, so that figures which the first fight loaded don't count and the break falls
  // into the loading of the second.
  const warmUp = vi.spyOn(DragonBones.prototype, "Load");
  await until(() => warmUp.mock.calls.length > 0);
  scene.testBattleEnd();
  expect(await home).toBe(true);
  // The question of the first fight was taken out by the wait above; the second must not have got
  // as far as asking.
  expect(game.sent()).toEqual([]);
});

test("a fight that is skipped in the middle of a cast ends with the cards in their places, also in a lower window", async () => {
  const slide = vi.spyOn(Hud.prototype, "slide");
  const battleinfo = recordOf(1);
  const { actionlist, ...live } = battleinfo;
  const home = watch(live);
  // `sent()` hands out what has gone to the server since its last call, so each wait is for a new
  // question and uses it up.
  const asked = () => until(() => game.sent().length > 0);
  await asked();
  game.receive(MsgHead.DseBattleOpt, { opt_type: BattleOpt.Start });
  await asked();
  // The id "0" marks an empty place, which can't cast.
  const caster = battleinfo.attackTac?.spiritslist?.find(({ id }) => id !== "0");
  game.receive(MsgHead.DseBattleOpt, { opt_type: BattleOpt.FuryDue, id: caster?.id });
  // The first argument of `slide` is true when the controls go away for a cast, so from here on
  // the cast is under way.
  await until(() => slide.mock.lastCall?.[0]);
  const { GameHeight } = Config;
  // `Config` is shared by all tests in this file; the old height comes back even if an expectation
  // fails.
  onTestFinished(() => void Object.assign(Config, { GameHeight }));
  game.stage.height = Config.GameHeight = 1300;
  game.receive(MsgHead.DseBattleOpt, { opt_type: BattleOpt.Skip, battleinfo });
  expect(await home).toBe(true);
  const [hud] = slide.mock.contexts as Hud[];
  expect(hud.downGroup.bottom).toBeGreaterThanOrEqual(0);
  expect(hud.height).toBe(1300);
});

test("the next fight begins with everybody on their feet, and controls that work", async () => {
  // This is the spy's own array, which goes on growing: its length is the number of resets so far.
  const fights = vi.spyOn(Hud.prototype, "reset").mock.calls;
  const standing: Record<number, number> = {};
  const { arrange } = Field.prototype;
  vi.spyOn(Field.prototype, "arrange").mockImplementation(function (this: Field) {
    // `??=` keeps the first count after each reset, so later losses in the same fight don't
    // overwrite it. `standing[2]` belongs to the second reset.
    standing[fights.length] ??= this.standing.length;
    arrange.call(this);
  });
  // as each action leaves them: a fight begins with ordinary blows
  const touchable: boolean[] = [];
  vi.spyOn(Hud.prototype, "showRound").mockImplementation(function (this: Hud) {
    touchable.push(this.touchChildren);
  });
  BattleScenes.isSkipTime = 5000;
  await watch(recordOf(1));
  expect(BattleScenes.isSkipTime).toBe(0);
  await watch(recordOf(1));
  expect([standing[2], touchable[4]]).toEqual([10, true]);
});

test("a cast takes its time in late rounds too, and gives the controls back; one of them switches to automatic", async () => {
  const slide = vi.spyOn(Hud.prototype, "slide");
  const battleinfo = recordOf(1);
  const { actionlist, ...live } = battleinfo;
  const home = watch({ ...live, isauto: false });
  const asked = () => until(() => game.sent().length > 0);
  await asked();
  // The context of a recorded call is the object it was called on, which gives the test the
  // scene's own `Hud`.
  const hud = slide.mock.contexts.at(-1) as Hud;
  hud.btnHandy.emit(UIEvent.Tap);
  expect(game.sent()).toEqual([["DceBattleOpt", { battleid: live.battleid, opt_type: BattleOpt.Auto, param: 1 }]]);
  // An answer with just a result code, and no option, has to make the button usable again.
  game.receive(MsgHead.DseBattleOpt, { res: 2 });
  expect(hud.btnHandy.enabled).toBe(true);
  await asked();
  game.receive(MsgHead.DseBattleOpt, { opt_type: BattleOpt.Start });
  await asked();
  // Round 9 makes it a late round before the cast begins; the rate is checked during that cast.
  game.receive(MsgHead.DseBattleOpt, { opt_type: BattleOpt.Next, action: [{ ...actionlist?.[0], nowround: 9 }] });
  await asked();
  const caster = battleinfo.attackTac?.spiritslist?.find(({ id }) => id !== "0");
  game.receive(MsgHead.DseBattleOpt, { opt_type: BattleOpt.FuryDue, id: caster?.id });
  await until(() => slide.mock.lastCall?.[0]);
  expect(Clock.rate).toBe(BattleScenes.PLAYFRAMES);
  await asked();
  expect(slide.mock.calls.map(([out]) => out).slice(-2)).toEqual([true, false]);
  // The whole record ends the fight, so that `home` settles soon instead of using up all its
  // ticks.
  game.receive(MsgHead.DseBattleOpt, { opt_type: BattleOpt.Skip, battleinfo });
  await home;
});

test("controls, cards and bars tell what is", () => {
  const hud = new Hud();
  const skippable = [0, 3000].map((left) => {
    hud.showSkip(left);
    return hud.btnSkip.visible;
  });
  expect(skippable).toEqual([true, false]);
  hud.showEdges([{ place: 0 } as Unit], 3);
  expect([hud.leftDefHp, hud.rightDefHp].map(({ children }) => children.length)).toEqual([1, 0]);

  const face = new Face(hud.card(0));
  face.setDead();
  face.setHead("", 1);
  // One cast takes 100, so 150 is a full lower bar, `imgMp2`, and 50 of 100 on `imgMp` above it,
  // which is therefore shorter.
  face.setFury(150);
  const { groupHp, imgMp, imgMp2 } = face.parts;
  expect([groupHp?.visible, imgMp.width < imgMp2.width]).toEqual([true, true]);
  const panels = [1, 8].map((type) => resultPanelOf({ type, isReview: true }));
  expect(panels).toEqual(["game.ui.battle.ResultsAgain", undefined]);
});

test("who stands beside the picture loses his life at the screen's edge with the blow", () => {
  const { units, hud } = new Field();
  const enemy = units[5];
  const bar = new Component();
  bar.skinName = "ui_battle_def_hp";
  enemy.face = new Face(bar);
  enemy.face.setHp(100, 100);
  hud.showEdges([enemy], 3);
  const life = (hud.leftDefHp.children[0] as Component).getPart("imgHp") as Node;
  const before = life.width;
  wound(enemy, 75);
  // 75 of 100 points are gone, so a quarter of the width is left. One digit of precision allows a
  // difference below 0.05, enough for the edge of the bar.
  expect(life.width / before).toBeCloseTo(0.25, 1);
});

test("the beast of all players has what is left for all, whatever one fight does to it", async () => {
  const { time, hud } = new Field();
  const beast = { BossMaxHP: 10000, GetBossHPRatio: () => 5000 };
  const face = new Face(hud.card(0));
  // Draws 5000 of 10000 before its first wait, and from then on `setHp` changes nothing. The
  // method's result is taken as points, whatever its name says.
  face.follow(beast, time);
  face.setHp(1, 100);
  expect(face.points).toBe(5000);
  beast.GetBossHPRatio = () => 4000;
  // The next reading is due after 1000 ms; the tick that follows lets the code behind the wait
  // run.
  game.stage.step(1100);
  await nextTick();
  expect(face.points).toBe(4000);
});

test("the sign on an empty place tells whether the player's level allows somebody there", () => {
  useTables({ global_options: { 11: { Num: 1 }, 12: { Num: 1 }, 13: { Num: 20 }, 14: { Num: 30 }, 15: { Num: 40 } } });
  // Level 20 equals the third number in the table and is below the fourth, so place 2 is just open
  // and place 3 still closed.
  game.receive(MsgHead.DseUserInfo, { info: { level: 20 } });
  const hud = new Hud();
  game.stage.addChild(hud);
  hud.reset(false);
  const says = [2, 3].map((place) => {
    hud.emptyCard(place, false);
    game.stage.step();
    game.stage.tap(hud.card(place).getPart("formationImg") as Node);
    return FloatUI.Ins.showArr.splice(0).map(({ content }) => content.text);
  });
  expect(says).toEqual([[text("battle.formationTip")], [text("battle.formationTip1")]]);
});

test("empty places have their signs in an own fight that was told whole, too", async () => {
  const emptyCard = vi.spyOn(Hud.prototype, "emptyCard");
  await watch({ actionlist: [{}] });
  expect(emptyCard.mock.calls[0]).toEqual([0, false]);
});

test("only spirits show how far they have grown", () => {
  const field = new Field();
  const stars = [rows("npc_data")[0], rows("spirits_data")[0]].map(({ id }, i) => {
    const fighter = messageType("BattleSpirits").create({ id: String(i + 1), spiritsid: id, break: 2 });
    // Both stand on the enemies' side, because an opponent of the tables loses its stars only
    // there; on the player's own side it would show both.
    return field.enter(fighter as BattleSpirits, 5 + i).face?.parts.starGroup.children.length;
  });
  expect(stars).toEqual([0, 2]);
});

const decoded = <T>(name: "BattleSpirits" | "BattleAction", fields: object): T => {
  // Goes through the wire format and back, so that fields left out here look as they do in a
  // message that was received.
  const type = messageType(name);
  return type.decode(type.encode(fields).finish()) as T;
};

const NAMELESS = 100_000;
/** Two against two: who cuts and who heals, a frog and a cat. They have 1000 hit points each. */
function twoAgainstTwo(): Field {
  const field = new Field();
  game.stage.addChild(field.view);
  const ids = { 0: 31200, 1: 31300, 5: NAMELESS + 32900, 6: NAMELESS + 32700 };
  for (const [slot, spiritsid] of Object.entries(ids)) {
    const fighter = { id: slot, spiritsid, hp: 1000, maxhp: 1000, furypoint: 100 };
    // The second `id` wins over the one in `fighter`. Slot 0 would otherwise have the id "0",
    // which `Field.unit` takes for nobody.
    field.enter(decoded<BattleSpirits>("BattleSpirits", { ...fighter, id: `at${slot}` }), Number(slot));
  }
  return field;
}

/** The pictures of the battle that stand there, by whom they are about: digits as numbers, words by their names. */
function wordsIn({ top, over }: Field) {
  return [top, over].flatMap((layer) =>
    layer.children.flatMap((node) => {
      // A word may be a picture itself or a group with one picture for each sign, so the node and
      // its children are both read. "damage_minus", "damage_3", "damage_0", "damage_0" becomes
      // "-300".
      const names = [node, ...node.children].map(
        (part) => /battle_(\w+)\.png/.exec(String((part as Image).source))?.[1],
      );
      const signs = names.filter((name) => name !== undefined).map((name) => name.replace(/^(damage|crit)_/, ""));
      const text = signs.join("").replace("minus", "-");
      return text ? [{ text, x: node.x, y: node.y }] : [];
    }),
  );
}

// Lives are those of slots 0, 1, 5 and 6. In the first case 300 leaves 700 and the 90 that come
// back leave 910. The cast splits 500 into 150, 200 and 150, and 100 into 30, 40 and 30. In the
// fall the number still tells all 1200, though there were just 1000 to lose.
test.each<[string, MessageFields<BattleAction>, lives: number[], words: string]>([
  [
    "a blow that hits one, misses another and comes back",
    {
      attackid: "at0",
      skillid: 312001,
      targetlist: [{ id: "at5", hit: true, damage: 300 }, { id: "at6" }],
      effectlist: [
        { id: "at5", effectinfo: { type: 6, param: 90 } },
        { id: "at5", effectinfo: { type: 107, param: 15 } },
      ],
    },
    [910, 1000, 700, 1000],
    "-300 miss -90 return mark_hitdown",
  ],
  [
    "a cast, in three strikes on each",
    {
      attackid: "at0",
      skillid: 312003,
      skillparam: 5,
      targetlist: [
        { id: "at5", hit: true, damage: 500 },
        { id: "at6", hit: true, damage: 100 },
      ],
    },
    [1000, 1000, 500, 900],
    "-150 -30 -200 -40",
  ],
  [
    "a fall",
    { attackid: "at5", skillid: 329001, targetlist: [{ id: "at1", hit: true, cri: true, damage: 1200 }] },
    [1000, 0, 1000, 1000],
    "-1200",
  ],
])("%s: what everybody has left, and what is told", async (_what, fields, lives, words) => {
  const field = twoAgainstTwo();
  const slots = [0, 1, 5, 6];
  const allspiritslist = Array.from({ length: 10 }, (_, slot) => {
    // For a slot that isn't listed `indexOf` gives -1, and `lives[-1]` is undefined, hence the 0.
    const hp = lives[slots.indexOf(slot)] ?? 0;
    return slots.includes(slot) ? { id: `at${slot}`, hp, maxhp: 1000, furypoint: 100 } : { id: "0" };
  });
  const deadspiritslist = allspiritslist.flatMap(({ id, hp }) => (hp === 0 ? [{ id, reserverpos: -1 }] : []));
  const action = decoded<BattleAction>("BattleAction", { nowround: 1, ...fields, allspiritslist, deadspiritslist });
  let isOver = false;
  new ActionShow(field, null, []).show(action, undefined, true).then(() => {
    isOver = true;
  });
  // A word stays for many pictures but counts once, in the order of its first appearance. That is
  // why the third strike of the cast, with the same numbers as the first, adds nothing.
  const seen = new Set<string>();
  while (!isOver) {
    game.stage.step();
    await nextTick();
    const now = wordsIn(field);
    for (const { text } of now) seen.add(text);
    // Words at the same x must be at least 20 px apart in height to be readable; the one entry
    // that remains is the word itself.
    for (const { x, y } of now)
      expect(now.filter((other) => other.x === x && Math.abs(other.y - y) < 20)).toHaveLength(1);
  }
  const cards = [0, 1].map((place) => String((field.hud.card(place).getPart("imgFace") as Image).source));
  expect(cards.map((source) => source.includes("died"))).toEqual([false, lives[1] === 0]);
  expect(slots.map((slot) => field.units[slot].face?.points)).toEqual(lives);
  expect([...seen].join(" ")).toBe(words);
});

test.each([
  [60, 2, ["good"]],
  [400, 5, ["perfect"]],
  [9999, 1, []],
])("a touch when the marker has run %i px is worth grade %i, and praised so: %j", async (way, grade, praise) => {
  const field = twoAgainstTwo();
  const effect = vi.spyOn(field, "effect");
  let got: number | undefined;
  timeCast(field, field.units[0]).then((grade) => {
    got = grade;
  });
  // The marker starts at x = 56, so a way of 60 means a touch from x = 116 on. With 9999 no touch
  // comes, and the cast has to settle for grade 1 by itself.
  for (; got === undefined; await nextTick()) {
    game.stage.step();
    // Not everything in this layer is a component with parts, hence the optional call; what has no
    // `faceGroup` drops out.
    const [marker] = field.front.children.flatMap((part) => (part as Component).getPart?.("faceGroup") ?? []);
    if (marker && marker.x >= 56 + way) field.front.getChildByName("castTouch")?.emit(UIEvent.TouchBegin);
  }
  const praises = effect.mock.calls.filter(([name]) => name === "shanghaibaoji").map(([, , clip]) => clip);
  expect([got, praises]).toEqual([grade, praise]);
});

interface Spoilt {
  /** Set in each action. */
  action?: MessageFields<BattleAction>;
  /** Set in each of the own fighters. */
  fighter?: MessageFields<BattleSpirits>;
  fight?: BattleInfoFields;
  figures?: boolean;
}

test.each<[string, Spoilt]>([
  ["skills", { action: { skillid: 404 } }],
  ["attackers", { action: { attackid: "x" } }],
  ["targets", { action: { targetlist: [{ id: "x", hit: true, damage: 5 }] } }],
  ["effects", { action: { effectlist: [{ id: "1", effectinfo: { type: 99, param: 5 } }, { id: "2" }] } }],
  ["reserves", { action: { deadspiritslist: [{ id: "11", reserverpos: 7 }] } }],
  ["states", { action: { allspiritslist: [] } }],
  ["fighters", { fighter: { spiritsid: 7 } }],
  ["figures", { figures: false }],
  ["sides", { fight: { attackTac: undefined, defendTac: undefined } }],
])("a fight goes on when its data speak of unknown %s", async (_what, { action, fighter, fight, figures = true }) => {
  const record = recordOf(3);
  hasFigures = figures;
  // Eight actions are enough to meet the spoilt data, and the fields of the case replace those of
  // each action.
  const actionlist = record.actionlist?.slice(0, 8).map((each) => ({ ...each, ...action }));
  const attackTac = {
    ...record.attackTac,
    spiritslist: record.attackTac?.spiritslist?.map((unit) => ({ ...unit, ...fighter })),
  };
  // `fight` comes last, so that its undefined sides also replace the `attackTac` built above.
  expect(await watch({ ...record, attackTac, actionlist, ...fight })).toBe(true);
});
