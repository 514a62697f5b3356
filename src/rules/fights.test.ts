/*
 * Checks the rules around fights: skill texts, buffs, the codex bonus, fighter data, the way into
 * the battle scene, sweeps, the awaken challenge and the tower's red dot. The tables and texts
 * below serve all the tests. A test feeds messages in through receive, then compares what the
 * rules return or what told reports. The imports without names matter only for what loading them
 * sets up.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { ObjectState } from "#framework";
import { MsgHead } from "#protocol";
import { Game } from "#runtime";
import "./battle-start";
import { getBuff, getNewSpiritBuffInfo } from "./buff";
import { challengeStarsCount, checkDot1State, getAllStarNum, getNextAwakenId } from "./challenge";
import * as Skill from "./skill";
import "./stages/sweep";
import { getSpiritDataByTid, type SpiritData } from "./spirits/data";
import { getActiveSkill, getNpcData, getSpriteCfg } from "./sprite";
import { receive, standIn, told, useTables, useTexts } from "./testing";

/**
 * Ids, not kinds: 1 to 3 are rows of `skill_data`, while 4 exists only in `skill_passive_data`.
 */
const skills = { NormalSkill: 1, ActiveSkill: 2, FurySkill: 3, PassiveSkill: 4 };
/**
 * The {0} takes the reform bonus and leaves no trace when there is none.
 */
const hit = { SkillIcon: "hit", SkillName_l: "<b>斩</b>", SkillMark_l: "伤害100%{0}" };

useTexts({
  common: { cantOpen: "broken" },
  skillTypeNameStr: { l0: "普攻", l1: "主动", l2: "怒气", l3: "被动" },
  spirit: { illustrate: "{0}:{1}+{2}" },
});
useTables({
  skill_data: { 1: { ...hit, SkillType: 1 }, 2: { ...hit, id: 2, SkillType: 2 }, 3: { ...hit, id: 3, SkillType: 3 } },
  skill_passive_data: { 4: { SkillIcon: "calm", SkillName_l: "静", SkillMark_l: "稳" } },
  spirits_reform_skill: { 7: { EnemyDamage: [500, 1000] } },
  spirits_data: {
    7: { id: 7, Name_l: "青灯", SpiritsModelId: 70, Quality: "3|4|5", Talent: "1|1|1", ...skills },
    99999: { id: 99999, SpiritsModelId: 70, Quality: 2, Talent: 1, ...skills },
  },
  npc_data: { 100000: { id: 100000, ShikiModelId: 71, Quality: 6, ActiveSkill: 2, FurySkill: 3 } },
  spirits_model: { 70: { id: 70 }, 71: { id: 71 } },
  talent: { 1: {} },
  fighting_buff_name: { 5: { id: 5, name_0_l: "攻击", name_1_l: "全体攻击" } },
  buff_depict: { 1: { Type: 0, depict_l: "生命" }, 2: { Type: 1, depict_l: "暴击" } },
  spirit_collect_data: {
    70: { SkinsID: 1, collectbuff: 1, collectbuffvalue: 90 },
    71: { SkinsID: 1, collectbuff: 2, collectbuffvalue: 250 },
  },
  awaken_new_data: {
    2001: { type: 2, levelNum: 1, nextStage: 2002 },
    2002: { type: 2, levelNum: 2, nextStage: 2003 },
    2003: { type: 2, levelNum: 3, nextStage: -1 },
  },
  tower_stage_data: { 5: { id: 5, fiveFirst: 0 }, 10: { id: 10, fiveFirst: 1 }, 20: { id: 20, fiveFirst: 1 } },
});

/**
 * Joins the runs into plain text, so a comparison ignores colours and bold print.
 */
const textOf = (runs: { text: string }[] | null) => runs?.map(({ text }) => text).join("");

test("a spirit's skills, stronger once it is reformed", () => {
  // Reform level 2 takes the second EnemyDamage, 1000, which reads +10%. Only the first skill is
  // expected to change.
  const marks = [0, 2].map((reformed) => {
    receive(MsgHead.DseAllSpiritInfo, { soldiers: [{ tid: 7, reformed }] });
    return Skill.getSpiritSkillDataArray(getSpiritDataByTid(7) as SpiritData).map((skill) =>
      textOf(skill.skillMark_lStr),
    );
  });
  expect(marks).toEqual([
    ["伤害100%", "伤害100%", "稳"],
    ["伤害100%+10%", "伤害100%", "稳"],
  ]);
  expect(Skill.getSkillConfigData(1).skillName_lStr).toEqual([{ text: "斩", bold: true }]);
  expect(Skill.getSkillConfigData(4)).toMatchObject({
    type: Skill.Type.PassiveSkill,
    iconImg: "assets/skill/calm.jpg",
    skillTypeImg: "assets/ui/spirits/skill_logobackground_4.png",
    skillTypeNameStr: "被动",
  });
});

// The columns are kind, value, name index and expected text. Kind 1 reads the value as hundredths
// of a percent, so 1250 becomes 12.5%; the index picks `name_0_l` or `name_1_l`. Kind 2 gives an
// empty text.
test.each([
  [0, 1250, 0, "攻击:+1250"],
  [1, 1250, 1, "全体攻击:+12.5%"],
  [2, 1250, 0, ""],
])("a buff of kind %i", (kind, value, name, text) => {
  expect(getBuff(5, kind, value, name)).toBe(text);
});

test("the codex bonus of a new spirit", () => {
  const plain = (text: string) => text.replace(/<.*?>/g, "");
  receive(MsgHead.DseCollectOpt);
  // Without the summon model there is nobody to ask about the collection, and the text stays
  // empty.
  expect(getNewSpiritBuffInfo(7)).toBe("");
  standIn("game.ui.summon.SummonModel", { Instance: { checkCollectInfos: (id: number) => id === 7 } });
  // The plain spirit uses the collect row of model 70, a flat 90, and the awakened one that of 71,
  // where 250 reads 2.5%.
  expect([false, true].map((awakened) => plain(getNewSpiritBuffInfo(7, awakened)))).toEqual([
    "青灯:生命+90",
    "青灯:暴击+2.5%",
  ]);
  // Once model 70 is on the active list, its bonus isn't announced again.
  receive(MsgHead.DseCollectOpt, { active_id_list: [70] });
  expect(getNewSpiritBuffInfo(7)).toBe("");
});

test("fighters", () => {
  const [skill, FurySkill] = [{ id: 2 }, { id: 3 }];
  // The second argument picks from "3|4|5" by index: 1 gives 4 and 2 gives 5. A plain number, as
  // for 99999, holds as it is.
  expect(getSpriteCfg(7, 1)).toMatchObject({ isNpc: false, mode: { id: 70 }, curQuality: 4, skill, FurySkill });
  expect(getSpriteCfg(7, 2, 71)).toMatchObject({ mode: { id: 71 }, curQuality: 5 });
  expect(getSpriteCfg(99999)).toMatchObject({ isNpc: false, data: { id: 99999 }, curQuality: 2 });
  // The ids 99999 and 100000 pin the border between spirits and NPCs. An NPC also keeps its own
  // model 71, although 70 is passed, whereas a spirit takes the one it is given.
  expect(getSpriteCfg(100000, 1, 70)).toMatchObject({ isNpc: true, mode: { id: 71 }, curQuality: 6, skill, FurySkill });
  expect(getActiveSkill(7)).toMatchObject({ data: { id: 7 }, skill });
  expect(getNpcData(100000)).toMatchObject({ npc: { id: 100000 }, model: { id: 71 } });
  expect(getNpcData(100001)).toEqual({ npc: null, model: null });
});

test("a fight opens the battle scene, or says why not", () => {
  const stopLoading = vi.fn();
  // The spy keeps a real scene from opening and records what it would have been given.
  const Open = vi.spyOn(Game.Scene(), "Open").mockReturnValue(true);
  standIn("game.ui.loading.Loading", { Ins: { stopLoading } });
  standIn("game.ui.loading.LoadingScene", { Ins: { State: ObjectState.Initial } });
  standIn("game.scene.BattleScenes", { LoadBattleRes: () => ["battle"] });
  receive(MsgHead.DseBattleStart, { result: 602 });
  // A refused start shows its code and ends the loading screen, and Open is never reached. Each
  // call of told yields only what came since the call before, but the mock counts go on adding up.
  expect([told(), stopLoading.mock.calls.length, Open.mock.calls.length]).toEqual([[[602]], 1, 0]);
  receive(MsgHead.DseBattleStart);
  expect(Open.mock.calls).toEqual([[expect.anything(), ["battle"]]]);

  const complain = vi.spyOn(console, "error").mockReturnValue();
  // Even an accepted start can fail while the scene opens. The player then gets the `cantOpen`
  // text, loading stops a second time and the error goes to the console.
  Open.mockImplementation(() => {
    throw new Error("no such fighter");
  });
  receive(MsgHead.DseBattleStart);
  expect([told(), stopLoading.mock.calls.length, complain.mock.calls.length]).toEqual([["broken"], 2, 1]);
  complain.mockRestore();
});

test("a refused sweep says why, also where no panel shows sweeps", () => {
  receive(MsgHead.DseBattleSweep, { res: 602 });
  expect(told()).toEqual([[602]]);
});

test("the awaken challenge", () => {
  const stagedata = [{ stagelist: [{ star: 3 }, { star: 2 }] }, { stagelist: [{ star: 1 }] }];
  receive(MsgHead.DseNewDugeonOpt, { process: [0, 2], stagedata });
  // Challenge numbers start at 1, so 1 reads the first list, 3 + 2 = 5. Challenge 3 has no list
  // and counts 0; the total is 5 + 1 = 6.
  expect([challengeStarsCount(1), challengeStarsCount(3), getAllStarNum()]).toEqual([5, 0, 6]);
  // Only the stage at the present progress leads on: progress 2 matches level 2 of stage 2002.
  // Stage 2001 gives -1 although its row names a next one.
  expect([2001, 2002, 2003].map(getNextAwakenId)).toEqual([-1, 2003, -1]);
});

// A hook at file level runs before every test here, also before those above it.
beforeEach(() => receive(MsgHead.DseDevilTowerOpt));

// Only stages with `fiveFirst` 1 hold a gift, here 10 and 20. With 10 taken, layer 15 leaves
// nothing to fetch but layer 20 does; layer 9 has passed only stage 5, which has none.
test.each([
  ["nothing is known", null, false],
  ["the next gift is further up", { maxlayer: 15, rewardlayerlist: [10] }, false],
  ["a gift waits", { maxlayer: 20, rewardlayerlist: [10] }, true],
  ["none was taken yet", { maxlayer: 10 }, true],
  ["none was reached yet", { maxlayer: 9 }, false],
])("the tower's red dot: %s", (_what, deviltower, dot) => {
  receive(MsgHead.DseDevilTowerOpt, { deviltower });
  expect(checkDot1State()).toBe(dot);
});
