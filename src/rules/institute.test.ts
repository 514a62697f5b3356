/*
 * Checks the research rules by sending server replies through receive and comparing statuses,
 * bonus texts, floated messages and requests. Replies replace what is known about research, so a
 * test states the levels it needs in one call. Before each test the player is back at level 10
 * without research, and the logs behind told and sent are emptied.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { Clock } from "#engine";
import { Config, Controller } from "#framework";
import { type InstituteData, type MessageFields, MsgHead } from "#protocol";
import * as Study from "./institute";
import { receive, sent, told, useTables, useTexts } from "./testing";

/**
 * Two -1 entries mean that no other research is needed. The check then passes before it looks at
 * ReqLevel, so 99 locks nothing here.
 */
const alone = {
  PreStudy: [-1, -1],
  ReqLevel: 99,
  Type: 2,
  BonusType: 1,
  AdditionNumber: [0, 250, 500],
  Remarks_l: "多{0}",
};

useTexts({ study: { studySuccess: "{0}完成", studyStart: "开始" } });
useTables({
  drop_type: { 905: { Name_l: "砂", Icon: "s" } },
  buff_depict: { 1: { Type: 0, depictAll_l: "攻击" }, 2: { Type: 1, depictAll_l: "暴击" } },
  study_data: {
    1001: { id: 1001, Name_l: "灯学", Icon: "lamp", Level: 9, ...alone },
    1002: {
      ...{ id: 1002, Level: 5, Type: 1, PreStudy: [1001, -1], PreStudyLevel1: [0, 3, 4], ReqLevel: 10 },
      ...{ DevelopBuffType: 1, DevelopBuffValue: [0, 200, 500] },
    },
    1003: { id: 1003, Level: 1, PreStudy: [-1, 1001], PreStudyLevel2: [1, 9], ReqLevel: 1, Type: 3, BonusType: 4 },
    1004: { ...alone, id: 1004, BonusType: 2 },
    1005: { ...alone, id: 1005, BonusType: 3, AdditionItem: [9, 9, 9], AdditionType: [5, 5, 5] },
    1006: { ...alone, id: 1006, BonusType: 3, AdditionItem: [5, 5, 5], AdditionType: [5, 5, 5] },
    1007: { ...alone, id: 1007, Type: 1, DevelopBuffType: 2, DevelopBuffValue: [0, 1250] },
  },
});

/**
 * An id that isn't named falls back to level 0, as the reply's list replaces the old levels. Type
 * 2 marks the start of a research, type 1 plain data.
 */
const levels = (levels: Record<number, number>, institute: MessageFields<InstituteData> = {}, type = 1) => {
  const institutelist = Object.entries(levels).map(([id, level]) => ({ id: Number(id), level }));
  return receive(MsgHead.DseInstituteOpt, { type, institute: { allinstitute: [{ institutelist }], ...institute } });
};
const studied = (id: number) => Study.getStudyData(id) as Study.StudyData;

beforeEach(() => {
  receive(MsgHead.DseUserInfo, { info: { level: 10 } });
  levels({});
  told();
  sent();
});

// Going from level 2 of 1002 needs PreStudyLevel1[2] = 4 in 1001, so 3 locks it and 4 doesn't.
// 1003 is at its highest level, but 8 is short of the 9 it asks for, and the lock is tested first.
test.each([
  ["nothing needed, not even the player's level", 1001, {}, 1],
  ["the other research isn't there yet", 1002, { 1001: 3, 1002: 2 }, 3],
  ["it is", 1002, { 1001: 4, 1002: 2 }, 1],
  ["locked comes before the highest level", 1003, { 1001: 8, 1003: 1 }, 3],
  ["the highest level", 1001, { 1001: 9 }, 4],
])("status: %s", (_what, id, known, status) => {
  levels(known);
  expect(Study.getStudyStatus(studied(id))).toBe(status);
});

test("the end is asked for again when somebody has helped", () => {
  receive(MsgHead.DseGuildHelpNotify, { name: "甲" });
  expect(sent()).toEqual([["DceInstituteOpt", { type: 1 }]]);
});

test("locked for a player of too low a level, open as a node", () => {
  // The other research is far enough, so only the player's level decides between the two calls.
  levels({ 1001: 4, 1002: 2 });
  receive(MsgHead.DseUserInfo, { info: { level: 9 } });
  expect(Study.isLevelup(studied(1002))).toBe(false);
  receive(MsgHead.DseUserInfo, { info: { level: 10 } });
  levels({ 1002: 2 });
  // With 1001 at level 0, the step from level 2 asks for 4 and fails, while the first step asks
  // for 0 and passes.
  expect([Study.isLevelup(studied(1002)), Study.getActive(studied(1002))]).toEqual([false, true]);
  expect(Study.getActive(studied(1003))).toBe(false);
});

test("the running research, until its time is up", () => {
  Config.ServerTimer = 1000;
  expect(Study.getCurStudyData()).toBeUndefined();
  levels({ 1001: 3 }, { instituteid: 1001, finishtime: "1060", freesec: 30 });
  expect(Study.getCurStudyData()).toMatchObject({ id: 1001, level: 3, finishtime: 1060, freesec: 30 });
  expect(Study.getStudyStatus(studied(1001))).toBe(2);
  // The reply still names 1001 as running, but 995 lies before the server time of 1000, so it
  // counts as researchable again.
  levels({ 1001: 3 }, { instituteid: 1001, finishtime: "995" });
  expect(Study.getStudyStatus(studied(1001))).toBe(1);
});

// Type 1 tells differences: 500 - 200 = 300 for 1002. 1007 has no value after level 1, so the
// subtraction gives NaN and no text. 1006 names a drop type that gets no text.
test.each([
  [1002, 1, "攻击+200", "攻击+300"],
  [1002, 2, "攻击+500", undefined],
  [1007, 1, "暴击+12.5%", undefined],
  // the next level's value, no difference
  [1001, 1, "多2.5%", "多5%"],
  [1004, 1, "多250", "多500"],
  [1005, 1, "多砂x250", "多砂x250"],
  [1006, 1, undefined, undefined],
])("bonus of %i at level %i", (id, level, total, added) => {
  expect([Study.getStudyDevelopBuffStr(id, level), Study.getStudyDevelopBuffAddedStr(id, level)]).toEqual([
    total,
    added,
  ]);
});

test("the end of a research is told, a refusal changes nothing", () => {
  const complete = vi.fn();
  Controller.Add(Study.RESEARCH_COMPLETE, ({ Body }) => complete(Body));
  levels({}, { instituteid: 1001 }, 2);
  expect(told()).toEqual(["开始"]);
  // A refusal returns before the reply is stored, so 1001 stays the running research and the next
  // good reply can still report its end.
  receive(MsgHead.DseInstituteOpt, { res: 9, institute: { instituteid: 0 } });
  expect(told()).toEqual([[9, undefined, MsgHead.DseInstituteOpt.id]]);
  levels({ 1001: 1 }, { instituteid: 0 });
  expect([told(), sent(), complete.mock.calls]).toEqual([["灯学完成"], [["DceGuildHelp", { type: 1 }]], [[1001]]]);
});

// A single setTimeout holds at most 2^31 - 1 ms, about 24.8 days; 30 and 60 days go beyond that.
test.each([1, 30, 60])("a research of %i days is asked about once it is done, and not before", (days) => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  // The start is read from the clock after the fake timers are in place, so both run on the same
  // time.
  Object.assign(Config, { ServerTimer: 1000, StartGameTimer: Clock.now() });
  levels({ 1001: 3 }, { instituteid: 1001, finishtime: String(1000 + days * 86_400) });
  vi.advanceTimersByTime((days * 86_400 - 60) * 1000);
  expect(sent()).toEqual([]);
  // This goes from a minute before the end to a minute after it, past the one second that is added
  // to the wait.
  vi.advanceTimersByTime(120_000);
  expect(sent()).toEqual([["DceInstituteOpt", { type: 1 }]]);
});
