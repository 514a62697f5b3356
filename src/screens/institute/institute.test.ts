/*
 * Tests the institute's panels for one research: what it waits for, how it starts and ends, and
 * how speed cards shorten it. The server's clock is fixed at `NOW`, and `institute` feeds in the
 * state, with the remaining time given relative to that clock. Times are in seconds, as 300 is
 * shown as "00:05:00".
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Dates } from "#framework";
import { MsgHead } from "#protocol";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { openPanel, told } from "../testing";
import { StudyInfo } from "./study-info";
import { StudyUseSpeedCard } from "./study-use-speed-card";

let game: TestGame;
const [First, Second] = [1, 2];
const NOW = 100_000;

/**
 * `CostTime` and the `PreStudyLevel` lists are indexed by the level already reached, so [2, 3]
 * asks for level 2 before the first step. A -1 in `PreStudy` is an empty slot.
 */
const study = (id: number, PreStudy: number[]) => ({
  ...{ id, PreStudy, Name_l: `s${id}`, Type: 1, Level: 2, CostTime: [1000, 2000], ReqLevel: 30 },
  ...{ PreStudyLevel1: [2, 3], PreStudyLevel2: [0, 0], PreStudyLevel3: [0, 0], DevelopBuffValue: [0, 5, 9] },
});

beforeEach(() => {
  game = createTestGame({
    study_data: { [First]: study(First, [-1]), [Second]: study(Second, [First, -1, -1]) },
    item: { 9: { id: 9, Type: 8, RandomID: 600 } },
  });
  vi.spyOn(Dates, "GetServerTime").mockReturnValue(NOW);
  game.receive(MsgHead.DseUserInfo, { info: { level: 20 } });
  // `institute` is declared further down, which works because the hook runs only after the whole
  // module has been evaluated. The two calls after it drop the requests and messages of the
  // set-up.
  institute({});
  game.sent();
  told();
});

/**
 * A `running` of 0 means that nothing is being researched. `finishtime` is passed as a string, and
 * the last 300 seconds are free.
 */
const institute = (levels: Record<number, number>, running = 0, left = 0, type = 1) => {
  const institutelist = Object.entries(levels).map(([id, level]) => ({ id: Number(id), level }));
  const finishtime = String(NOW + left);
  const state = { allinstitute: [{ institutelist }], instituteid: running, finishtime, freesec: 300 };
  game.receive(MsgHead.DseInstituteOpt, { type, institute: state });
};

test("a research tells what it waits for", () => {
  institute({});
  const panel = openPanel(game, StudyInfo, { data: Second });
  expect([panel.state, panel.needsTxt.text]).toEqual(["locked", "s1达到2级\n你的等级达到30级"]);
});

test("a research begins once, and its end is free when it is near", () => {
  institute({});
  const panel = openPanel(game, StudyInfo, { data: First });
  game.stage.tap(panel.studyBtn);
  game.stage.tap(panel.studyBtn);
  expect(game.sent()).toEqual([["DceInstituteOpt", { type: 2, instituteid: First }]]);
  // Exactly 300 seconds left isn't free yet; 299 is.
  institute({}, First, 300, 2);
  expect([panel.state, panel.leftTimeTxt.text, panel.useVipBtn.visible]).toEqual(["running", "00:05:00", false]);
  institute({}, First, 299);
  game.stage.step(50);
  game.stage.tap(panel.useVipBtn);
  expect(game.sent()).toEqual([["DceInstituteOpt", { type: 3, instituteid: First }]]);
});

test("a phone with a wrong date neither gains nor loses time", () => {
  // Gives back the real server clock, which this test needs in place of the fixed one.
  vi.mocked(Dates.GetServerTime).mockRestore();
  const month = 30 * 24 * 3600 * 1000;
  const phone = vi.spyOn(Date, "now").mockReturnValue(Date.now() + month);
  game.receive(MsgHead.DseHeartbeat, { time: NOW });
  institute({}, First, 900);
  const panel = openPanel(game, StudyInfo, { data: First });
  // The phone's date falls from a month ahead to 1970 after the heartbeat. The 900 seconds must
  // still shrink by just the 60 that pass on the stage.
  phone.mockReturnValue(0);
  game.stage.step(60_000);
  expect(panel.leftTimeTxt.text).toMatch(/^00:(14:00|13:59)$/);
  expect(panel.useVipBtn.visible).toBe(false);
  phone.mockRestore();
});

test("a card is used at once when one is enough, and asked about when it is more than enough", async () => {
  game.receive(MsgHead.DseStorageList, { type: 1, items: [{ tid: 9, amount: 5 }] });
  const use = async (left: number) => {
    institute({}, First, left);
    const panel = openPanel(game, StudyUseSpeedCard);
    game.sent();
    // The row's class isn't exported, hence the cast to reach its button.
    game.stage.tap((panel.list.rows[0] as unknown as { useBtn: never }).useBtn);
    await game.stage.wait();
    return game.sent();
  };
  // A card saves 600 seconds. With 1400 left that is no waste, so it is used at once; with 500
  // left nothing may be sent before the player agrees.
  expect(await use(1400)).toMatchObject([["DceUseItem", { tid: 9, amount: 1 }]]);
  expect(await use(500)).toEqual([]);
});
