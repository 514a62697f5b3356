/*
 * Plays the guild map through a simulated game: server messages go in through game.receive, the
 * stage's clock is stepped by hand, and the checks look at the scene, the pop-up, the territory
 * and the messages sent. Before each test a fresh game stands in Home, with a user, a guild and
 * the lesson behind him. Getting onto the map takes a request by World.EnterWorld, an answer from
 * answerMap and time for the change of scene; enter does all three. Reading the sent messages
 * empties their list, so a check sees what was sent since the last reading.
 */
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import { type Component, type Label, type Listeners, type Node, registerClass } from "#engine";
import { Controller, DragonBones, Scene, Scenes } from "#framework";
import { refreshTables } from "#local/game/tables";
import { MsgHead } from "#protocol";
import { EarthOpt, EarthRefusal } from "#protocol/requests/world-map";
import { WorldMap } from "#rules";
import { Game, openPanel } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { answer } from "#screens/testing";
import { BuyAndUseUI, MultipleRewards } from "#uikit";
import "#screens/hunting/world-boss-info-ui";
import "#screens/world/world-building-move";
import "#screens/world/world-land-option-ui";
import "#screens/world/world-main-ui";
import "#screens/world/world-player-option-ui";
import { realTables, useRealFiles } from "#scenes/testing";
import { WorldArmature } from "#scenes/world/armature";
import { World } from "#scenes/world/world-scene";

const { territory, worldView } = WorldMap;

class Home extends Scene {
  static LoadMainSceneRes = () => [];
}
// Registered under the main scene's name, so that the way home ends in this light class and
// Scenes.isScene(Home) can tell it from a fight.
registerClass("game.scene.MainScene", Home);
class Fight extends Scene {}
registerClass("game.scene.BattleScenes", Fight);

const HOME = 500;
const BEAST = 503;
/**
 * The guild's id equals the "7" that DseGuildData brings before each test, which makes this the
 * player's own hall.
 */
const hall = { guildid: "7", cityno: HOME, name: "灯下", badge: "1|11", guildlevel: 1 };
const beast = { bossid: "b", tblid: 1, cityno: BEAST, maxhp: "100", nowhp: "60", expiretime: "0" };
let game: TestGame;

beforeAll(refreshTables);
beforeEach(() => {
  game = createTestGame(
    realTables(
      "item",
      "shop_data",
      "guild_world_base",
      "guild_world_boss",
      "guild_world_boss_direction",
      "guild_icon",
      "err_code",
    ),
  );
  useRealFiles();
  vi.spyOn(console, "warn").mockReturnValue();
  Scenes.Open(Home, []);
  game.stage.step(4000);
  game.receive(MsgHead.DseUserInfo, { info: { uid: "me", name: "我" } });
  game.receive(MsgHead.DseGuildData, { id: "7" });
  // Type 12 with "1" says that the lesson is done. Tests of the lesson send "0" before they enter.
  game.receive(MsgHead.DseUserSingleData, { type: 12, param: "1" });
  // Drops what the set-up itself has sent, so that a test counts its own messages only.
  game.sent();
});

/**
 * The fields in more come last and win: { res: 1000032 } turns the answer into a refusal, {
 * bosslist: [] } empties the land.
 */
const answerMap = (more = {}) =>
  game.receive(MsgHead.DseGuildBigEarthData, { res: 0, guildlist: [hall], bosslist: [beast], ...more });

/**
 * The request has to come before the answer, since land that nobody has asked for opens no map.
 * The four seconds let the change of scene finish.
 */
function enter(more = {}): void {
  World.EnterWorld();
  answerMap(more);
  game.stage.step(4000);
}

function leave(): void {
  Scenes.openMainScene();
  game.stage.step(4000);
}

const mainUI = () => Game.Module.GetModule("game.scene.world.WorldMainUI");
/**
 * Whatever isn't the map counts as "home" here, a fight too; a test that must tell these two apart
 * asks Scenes.isScene itself.
 */
const where = () => (Scenes.isScene(World) ? "map" : "home");
const names = () => game.sent().map(([name]) => name);

/**
 * Times are whole seconds, sent as text. With 20 seconds and a start at 1000, the attack is at
 * 1020 and the finish at 1043.
 */
function marchOf(uid: string, seconds = 20) {
  const now = Math.floor(Date.now() / 1000);
  const [starttime, attacktime, finishtime] = [now, now + seconds, now + 2 * seconds + 3].map(String);
  return { uid, name: uid, homecity: HOME, targetcity: BEAST, starttime, attacktime, finishtime };
}
const march = (uid: string) => game.receive(MsgHead.DseGuildBigEarthUpdatePlayer, { playerdata: marchOf(uid) });

/** Everything that could pile up. */
function remains() {
  // Counts the node itself, by the 1 that the sum starts from, and then everything below it.
  const count = (node: Node): number => (node.children as Node[]).reduce((sum, child) => sum + count(child), 1);
  const bus = Controller.EventDispatcher as unknown as { listeners: Listeners };
  return {
    nodes: count(Game.Layer),
    timers: vi.getTimerCount(),
    animations: DragonBones.GetFactory().clock.running.length,
    listeners: bus.listeners.count(),
  };
}

test("ten visits leave nothing behind", () => {
  const visit = () => {
    enter();
    expect(where()).toBe("map");
    march("me");
    march("other");
    game.receive(MsgHead.DseGuildBigEarthPlayerAttack, { uid: "other", dmgrate: 500 });
    game.receive(MsgHead.DseGuildBigEarthDelBuilding, { type: 2, cityno: BEAST, bossdead: true });
    leave();
  };
  // Two visits go first, because what is made once and then kept is no leak. Only growth during
  // the ten visits after them fails the test.
  for (let i = 0; i < 2; i++) visit();
  const before = remains();
  for (let i = 0; i < 10; i++) visit();
  expect(remains()).toEqual(before);
});

test.each<[string, () => void]>([
  ["loses the guild", () => game.receive(MsgHead.DseGuildData, { id: "0" })],
  ["gets a new session", () => game.receive(MsgHead.DseMainScreenReady)],
  ["goes home", () => game.stage.tap(mainUI().btnExit)],
])("whoever %s on the map ends at home, with nothing left open", (_what, happen) => {
  // The session's first ready message, so that the one in the second row means a new session.
  game.receive(MsgHead.DseMainScreenReady);
  enter();
  march("me");
  openPanel("game.scene.world.WorldBossInfoUI", { data: BEAST });
  game.stage.step(400);
  Game.Module.GetModule("game.scene.world.WorldBossInfoUI").Release();
  happen();
  game.stage.step(4000);
  // The march began on the map, so an empty list of marches shows that the territory was cleared
  // and not just hidden.
  expect([where(), worldView.popUp, mainUI().onStage, territory.marches.size]).toEqual(["home", null, false, 0]);
  expect(game.sent()).toContainEqual(["DceGuildBigEarthOpt", { type: EarthOpt.Leave }]);
});

test("an operation that comes too late for a member leads home after a word", async () => {
  enter();
  game.receive(MsgHead.DseGuildBigEarthOpt, { res: EarthRefusal.LeftGuild, type: EarthOpt.Attack });
  // The refusal by itself doesn't change the scene. The player sees the word first, and even false
  // as his answer leads home.
  expect(where()).toBe("map");
  await answer(game, false);
  game.stage.step(4000);
  expect(where()).toBe("home");
});

test("neither a refusal nor silence locks the map", () => {
  World.EnterWorld();
  World.EnterWorld();
  // One request is two messages. The second EnterWorld adds none while the first still waits for
  // its answer.
  expect(names()).toEqual(["DceGuildBigEarthBossTypeData", "DceGuildBigEarthData"]);
  answerMap({ res: 1000032 });
  // A refusal ends the waiting at once, so this request goes out without any time passing.
  World.EnterWorld();
  expect(names()).toHaveLength(2);
  // Sixteen seconds without an answer count as silence and allow a third request. The land that
  // comes nine seconds after that one is still accepted.
  game.stage.step(16_000);
  World.EnterWorld();
  expect(names()).toHaveLength(2);
  // a slow line isn't silence
  game.stage.step(9000);
  answerMap();
  game.stage.step(4000);
  expect(where()).toBe("map");
});

test("a fight's end that finds no map leads home", () => {
  Scenes.Open(Fight, []);
  game.stage.step(4000);
  World.EnterWorld();
  answerMap({ res: 1000032 });
  game.stage.step(4000);
  // Asks for Home itself, because where() would say "home" even if the player were stuck in the
  // fight.
  expect(Scenes.isScene(Home)).toBe(true);
});

test("a map that comes late or twice leads nobody away from where he is", () => {
  World.EnterWorld();
  Scenes.Open(Fight, []);
  game.stage.step(4000);
  // This answer belongs to a real request, but the player has gone into a fight since; it must not
  // pull him out.
  answerMap();
  game.stage.step(4000);
  expect(Scenes.isScene(Fight)).toBe(true);
  Scenes.openMainScene();
  game.stage.step(4000);
  enter();
  leave();
  // A second answer to a request that was already used up, arriving after the player has left.
  answerMap();
  game.stage.step(4000);
  expect(where()).toBe("home");
});

const player = () => Game.Module.GetModule("game.scene.world.component.WorldPlayerOptionUI");

/** The labels of a name that are on the map. */
function labels(name: string): Label[] {
  // Walks the whole tree below the scene layer. Nodes without getPart are passed over, but their
  // children are still searched.
  const find = (node: Node): Label[] => {
    const label = (node as Component).getPart?.<Label>(name);
    return [...(label ? [label] : []), ...(node.children as Node[]).flatMap(find)];
  };
  return find(Game.Layer.Scenelayout);
}

test("another beast in an old one's place is seen as what it is", () => {
  enter();
  worldView.lookAtCity(BEAST);
  game.stage.step(100);
  expect(labels("labelLevel").map(({ text }) => text)).toEqual(["Lv.1"]);
  // The city stays the same while bossid and tblid change. A view that compared cities only would
  // go on showing "Lv.1"; comparing the whole list also proves that the old label is gone.
  answerMap({ bosslist: [{ ...beast, bossid: "c", tblid: 2 }] });
  expect(labels("labelLevel").map(({ text }) => text)).toEqual(["Lv.2"]);
});

test("only the own march's beginning calls the player, and its name has a colour of its own", () => {
  enter();
  march("me");
  expect(worldView.popUp).toBe(player());
  worldView.closePopUp();
  // The same march again, this time as part of the land. It is already known, so it must not open
  // the pop-up that was just closed.
  answerMap({ playerlist: [marchOf("me")] });
  march("other");
  expect(worldView.popUp).toBe(null);
  // Beasts carry a labelName too; without the filter the beast's name would stand among the
  // players'.
  const names = labels("labelName").filter(({ text }) => text !== "吞灯兽");
  // The own name's colour is the measure, so the first pair holds by itself once "me" comes first.
  // The second pair is the real check.
  expect(names.map(({ text, color }) => [text, color === names[0].color])).toEqual([
    ["me", true],
    ["other", false],
  ]);
  game.receive(MsgHead.DseGuildBigEarthDelPlayer, { uid: "other" });
  game.stage.step(100);
  expect(labels("labelName").map(({ text }) => text)).not.toContain("other");
});

test("the own march is gone along with once more, and a tap on its goal looks there", () => {
  enter();
  march("me");
  // Turns the view away from the march, so that the button has something to bring back.
  worldView.lookAtCity(HOME);
  game.stage.step(400);
  game.stage.tap(mainUI().btnFollowPlayer);
  game.stage.step(100);
  expect([worldView.followed, player().onStage]).toEqual(["me", true]);
  game.stage.tap(player().groupTarget);
  game.stage.step(100);
  expect([worldView.followed, worldView.centre]).toEqual(["", territory.grid.placeOfCity(BEAST)]);
});

test("whoever has no flute to recall the march buys one with the recall, once, and isn't told that he has received it", async () => {
  game.receive(MsgHead.DseUserInfo, { info: { uid: "me" }, currency: { cash: 5000 } });
  enter();
  march("me");
  // Empties the list of sent messages, so that the first recall returns its own only.
  names();
  const recall = async () => {
    worldView.lookAtCity(HOME);
    game.stage.step(400);
    game.stage.tap(mainUI().btnFollowPlayer);
    game.stage.step(400);
    game.stage.tap(player().btnCall);
    game.stage.step(400);
    game.stage.tap(Game.Module.Get(BuyAndUseUI).btnConfirm);
    await game.stage.wait();
    return names();
  };
  // The second recall comes before the server has answered the first. It must send nothing, or the
  // player would pay twice.
  expect([await recall(), await recall()]).toEqual([["DceCombineProto"], []]);
  const droplist = { drops: [{ type: 1, index: 1, amount: 1 }] };
  // Purchase and recall are answered separately. The drop list would normally be a reason to show
  // rewards, but the flute is used up at once, so the panel stays shut.
  game.receive(MsgHead.DseShopOpt, { type: 2, droplist });
  game.receive(MsgHead.DseGuildBigEarthOpt, { type: EarthOpt.Recall });
  game.stage.step(400);
  expect(Game.Module.Get(MultipleRewards).onStage).toBe(false);
  // Both answers have come, so the lock is off and a later recall buys again.
  expect(await recall()).toEqual(["DceCombineProto"]);
});

test("nothing that opens on the map covers the line about the own march", () => {
  enter();
  march("me");
  worldView.lookAt({ x: 1, y: 1 });
  game.stage.step(400);
  const { board } = player();
  const { groupAtk } = mainUI();
  // Both points are turned into stage coordinates, where y grows downwards: the pop-up's lower
  // edge has to lie above the line's upper edge.
  expect(board.localToGlobal(0, board.height).y).toBeLessThan(groupAtk.localToGlobal(0, 0).y);
});

test("a hall doesn't move onto a beast", () => {
  enter();
  // Place 502, right beside the beast on 503. One of the marks stays hidden and another shows, and
  // a single taken field is enough to disable the button.
  openPanel("game.scene.world.component.WorldBuildingMove", { data: BEAST - 1 });
  const { btnConfirm, invalid00, invalid10 } = Game.Module.GetModule("game.scene.world.component.WorldBuildingMove");
  expect([btnConfirm.enabled, invalid00.visible, invalid10.visible]).toEqual([false, false, true]);
});

test("a march and a drag: whoever moves the map no longer follows, and taps nothing", () => {
  enter();
  march("me");
  game.stage.step(1000);
  expect(worldView.followed).toBe("me");
  const before = worldView.centre;
  game.stage.down(360, 1000);
  // Fifteen moves of 20, from 1000 down to 720, before the finger is lifted at 700: far too long a
  // way for a tap.
  for (let y = 1000; y > 700; y -= 20) game.stage.move(360, y);
  game.stage.up(360, 700);
  game.stage.step(400);
  // The march had opened the player's pop-up. Null means that the drag has closed it and that
  // lifting the finger opened no other.
  expect([worldView.followed, worldView.popUp]).toEqual(["", null]);
  expect(worldView.centre.y).toBeGreaterThan(before.y);
});

test("a map that is let go in motion comes to rest, or stops where somebody looks", () => {
  enter();
  const swipe = () => {
    game.stage.down(360, 1000);
    for (let y = 1000; y > 700; y -= 30) {
      game.stage.move(360, y);
      // Time has to pass between the moves, as the map's speed at release comes from way and time.
      game.stage.step(16);
    }
    game.stage.up(360, 700);
    return worldView.centre.y;
  };
  const released = swipe();
  game.stage.step(2000);
  const rest = worldView.centre.y;
  game.stage.step(1000);
  // The map glides on after the release, and one more second after its rest moves it no further.
  expect(rest).toBeGreaterThan(released);
  expect(worldView.centre.y).toBe(rest);
  swipe();
  // Called while the second swipe still glides. Any motion left over would carry the centre off
  // HOME within the next second.
  worldView.lookAtCity(HOME);
  game.stage.step(1000);
  expect(worldView.centre).toEqual(territory.grid.placeOfCity(HOME));
});

test("a touch that closes a pop-up opens no other", () => {
  enter();
  const tap = () => {
    game.stage.tap(360, 1150);
    game.stage.step(400);
    return !!worldView.popUp;
  };
  // The first touch opens a pop-up, the second only closes it, and the third opens one again.
  expect([tap(), tap(), tap()]).toEqual([true, false, true]);
});

test.each([true, false])("a tap on a beast opens its panel, marked: %s", (isMarked) => {
  enter();
  worldView.lookAtCity(BEAST);
  // With the mark open, this tap would by the rule of the test above only close it. A beast is the
  // exception: its panel opens with the same touch.
  if (isMarked) openPanel("game.scene.world.component.WorldLandOptionUI", { data: BEAST });
  game.stage.step(400);
  game.stage.tap(360, 730);
  game.stage.step(400);
  expect(worldView.popUp).toBe(null);
  expect(Game.Module.GetModule("game.scene.world.WorldBossInfoUI").onStage).toBe(true);
});

test("the lesson sends nothing but its end, and the land comes back", () => {
  game.receive(MsgHead.DseUserSingleData, { type: 12, param: "0" });
  enter();
  const panel = Game.Module.GetModule("game.scene.world.WorldBossInfoUI");
  openPanel("game.scene.world.WorldBossInfoUI", { data: [...territory.bosses.keys()][1] });
  game.stage.step(400);
  game.sent();
  // Begins the attack within the lesson. The march arises in the client, without a message to the
  // server.
  Controller.SendName("WorldGuildOnKillEvent", panel);
  panel.Release();
  const [march] = territory.marches.values();
  // what the server says meanwhile isn't heard
  game.receive(MsgHead.DseGuildBigEarthDelBuilding, { type: 2, cityno: BEAST, bossdead: true });
  expect([territory.isLesson, march.uid, territory.bosses.size, names()]).toEqual([true, "me", 2, []]);
  // Start and arrival are in seconds, so 2000 times their difference is twice the way in
  // milliseconds: 10 seconds to the goal give 20,000.
  game.stage.step(2000 * (march.arrival - march.start));
  // The end of the lesson is reported first, and then the real land is asked for in place of the
  // practice one.
  expect(names()).toEqual(["DceGuildBigEarthGuide", "DceGuildBigEarthBossTypeData", "DceGuildBigEarthData"]);
  answerMap({ bosslist: [] });
  expect([territory.isLesson, territory.bosses.size, territory.marches.size, where()]).toEqual([false, 0, 0, "map"]);
});

test("whoever leaves when the lesson has just ended isn't led back by the land's news", () => {
  game.receive(MsgHead.DseUserSingleData, { type: 12, param: "0" });
  enter();
  Controller.SendName("WorldGuildOnKillEvent");
  const [march] = territory.marches.values();
  game.stage.step(2000 * (march.arrival - march.start));
  expect(territory.isLesson).toBe(false);
  // Leaves between the request that the lesson's end has sent and its answer, which comes with the
  // next line.
  leave();
  answerMap();
  game.stage.step(4000);
  expect(where()).toBe("home");
});

test("a beast that is hit while it looks round goes on doing so", () => {
  // Spying on the prototype records the calls of every armature, and the real method still runs.
  const play = vi.spyOn(WorldArmature.prototype, "play");
  enter();
  const looksRound = () => {
    play.mockClear();
    // Waits up to 110 steps of 100 ms, which is 11 seconds, and stops as soon as the clip has
    // begun.
    for (let i = 0; i < 110 && !play.mock.calls.some(([clip]) => clip === "standby2"); i++) game.stage.step(100);
    return play.mock.calls.some(([clip]) => clip === "standby2");
  };
  const first = looksRound();
  // The contexts are the objects on which play was called since the last clearing; the first of
  // them is taken as the beast.
  const [beast] = play.mock.contexts as WorldArmature[];
  // The entries are evaluated in order: the hit comes in the middle of looking round, and the clip
  // has to come again after it.
  expect([first, beast.play("hit", 2), looksRound()]).toEqual([true, true, true]);
  leave();
});

test("in the lesson a tap reaches the beast also when somebody runs past", () => {
  game.receive(MsgHead.DseUserSingleData, { type: 12, param: "0" });
  enter();
  const [, city] = territory.bosses.keys();
  const now = Math.floor(Date.now() / 1000);
  // Set out 30 seconds ago and arrives in 30, so the runner is exactly halfway now.
  const [starttime, attacktime, finishtime] = [now - 30, now + 30, now + 93].map(String);
  // The goal lies as far beyond the beast as HOME lies before it. For a beast on 503 it is 506,
  // and halfway from 500 is 503, right on the beast.
  const beyond = { homecity: HOME, targetcity: 2 * city - HOME };
  const neighbour = { uid: "n", name: "n", ...beyond, starttime, attacktime, finishtime };
  territory.march({ ...neighbour, isattack: false, logos: [] });
  game.stage.step(100);
  game.stage.tap(400, 700);
  game.stage.step(400);
  expect(Game.Module.GetModule("game.scene.world.WorldBossInfoUI").onStage).toBe(true);
  leave();
});

test("whoever leaves in the middle of the lesson gets it again", () => {
  game.receive(MsgHead.DseUserSingleData, { type: 12, param: "0" });
  enter();
  Controller.SendName("WorldGuildOnKillEvent");
  game.sent();
  leave();
  // Longer than the lesson's march, so that a timer left running would report the end. Only the
  // message about leaving may have been sent.
  game.stage.step(60_000);
  expect([names(), where(), territory.isLesson]).toEqual([["DceGuildBigEarthOpt"], "home", false]);
  enter();
  expect(territory.isLesson).toBe(true);
  leave();
});
