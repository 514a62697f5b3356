/*
 * Opens panels of the game on prepared messages and compares a few of their visible parts with
 * what is expected. Cases are listed while the module loads, when there is no game yet, so
 * messages are wrapped in functions that run inside the test. Before each test a new game is made,
 * the clock is fixed and the player becomes known. A case then hears its message, opens the panel,
 * hears the message again, lets the stage move on and reads the result.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { type BaseControl, Dates, type PanelValues } from "#framework";
import { type MessageFields, type MessageHead, type MessageName, type MessageTypes, MsgHead } from "#protocol";
import { Spirits, type StageRecord } from "#rules";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { buildTables } from "../tools/tables/build";
import type { ArenaRow } from "./screens/arena/arena-row";
import { PractisePanelUI } from "./screens/arena/practise-panel-ui";
import { ChallengeDemonRank } from "./screens/challenges/beasts/challenge-demon-rank";
import { type BeastCard, ThreeBossPanelUI } from "./screens/challenges/beasts/three-boss-panel-ui";
import { ChallengeTower } from "./screens/challenges/tower/challenge-tower";
import {
  ChallengeTowerReward,
  type ChallengeTowerRewardFiveItem,
} from "./screens/challenges/tower/challenge-tower-reward";
import { GuardianMain } from "./screens/guardians/guardian-main";
import { type GuildGiftItem, GuildGiftMain } from "./screens/guild/guild-gift-main";
import { GuildManagerMain } from "./screens/guild/management/guild-manager-main";
import { StudyInfo } from "./screens/institute/study-info";
import { StudyMain } from "./screens/institute/study-main";
import type { RankRow } from "./screens/rank-row";
import { RechargePanelUI } from "./screens/recharge/recharge-panel-ui";
import type { RechargeItem1UI, RechargeTiers } from "./screens/recharge/recharge-tiers";
import { SpiritsInformation } from "./screens/spirits/spirits-information";
import type { SpiritAdvancePart } from "./screens/spirits-growth/spirit-advance-part";
import { SpiritDevelopMain } from "./screens/spirits-growth/spirit-develop-main";
import { SpiritEnlargeMain } from "./screens/spirits-growth/spirit-enlarge-main";
import { MissionStageReset } from "./screens/stages/mission-stage-reset";
import { openPanel } from "./screens/testing";

// What panels show of what they have heard: both sides of each condition, and the values at its edge.

const NOW = 1_000_000;
const [Wolf, Sword, Rare, Tiger, Research, Keyless] = [31000, 33000, 31600, 10500, 1001, 4];
/**
 * Built once and shared by the games of all tests, so a case must not change a row. Partner is
 * also read from here while the module loads.
 */
const tables = buildTables();
let game: TestGame;

// The game has to exist before the first message, since tell hands messages to whatever `game`
// holds at that moment.
beforeEach(() => {
  game = createTestGame(tables);
  // Times in the cases are written as distances from NOW, in seconds, so they only hold while the
  // clock stands still.
  vi.spyOn(Dates, "GetServerTime").mockReturnValue(NOW);
  // The last pair of brackets sends the message; without it tell would only return a function. The
  // uid "1" makes this member the player of the next message.
  tell(MsgHead.DseGuildData, { id: "8001", memberlist: [{ uid: "1", grade: 1 }] })();
  tell(MsgHead.DseUserInfo, { info: { uid: "1", level: 45, vipLevel: 4 }, currency: { cash: 900 } })();
});

/**
 * Returns a function instead of sending, because `game` is still undefined when the cases are
 * listed and is replaced before each test.
 */
const tell =
  <N extends MessageName>(head: MessageHead<N>, fields: MessageFields<MessageTypes[N]>) =>
  () =>
    game.receive(head, fields);

type Given = Pick<PanelValues, "data" | "panelType">;

/** A panel, one of its parts, and what is to be seen there after each message. */
function shows<P extends BaseControl>(
  what: string,
  Panel: new () => P,
  see: (panel: P) => unknown,
  ...cases: [seen: unknown, heard: () => unknown, given?: Given][]
): void {
  // The expected value comes first in a case because %j prints it in the test's name.
  test.each(cases)(`${what}: %j`, (seen, hear, given) => {
    // it may be known already, or be told now
    hear();
    const panel = openPanel(game, Panel, given as never);
    // The same message again, now to an open panel: it must lead to the same picture, so a panel
    // that adds to what it shows instead of replacing it would fail.
    hear();
    game.stage.step(100);
    expect(see(panel)).toEqual(seen);
  });
}

const guardian = (star: number, soldierid = Tiger) =>
  tell(MsgHead.DseAllGuardianInfo, { guardianlist: [{ tid: Tiger, star }], soldierid });
// A bonus counts as reached when its text has the colour of hpTxt. The edges are 5 and 10 stars: 4
// gives neither, 5 and 9 the first, 10 both.
shows(
  "bonuses that a guardian's stars have reached",
  GuardianMain,
  ({ hpTxt, fiveBuffTxt, tenBuffTxt }) => [fiveBuffTxt, tenBuffTxt].map(({ color }) => color === hpTxt.color),
  [[false, false], guardian(4)],
  [[true, false], guardian(5)],
  [[true, false], guardian(9)],
  [[true, true], guardian(10)],
);

const seen = (lasttime: number) => ({ data: [{ uid: "2", grade: 5, lasttime: String(lasttime) }] });
/**
 * For panels that get all they show through their opening data.
 */
const nothing = () => {};
// A lasttime of 0 means online. Otherwise only units that are full appear: 59 seconds leave the
// bare ending, 60 make 1 minute, and 259200 + 14400 + 300 seconds make 3 days, 4 hours and 5
// minutes.
shows(
  "when a member was last here",
  GuildManagerMain,
  ({ timeTxt }) => timeTxt.text,
  ["在线", nothing, seen(0)],
  ["前", nothing, seen(NOW - 59)],
  ["1分前", nothing, seen(NOW - 60)],
  ["3天4时5分前", nothing, seen(NOW - 3 * 86400 - 4 * 3600 - 5 * 60)],
);

const gift = (tblid: number, rest: number) => ({ tblid, expiretime: `${NOW + rest}` });
const gifts = (...giftlist: object[]) => tell(MsgHead.DseGuildGift, { type: 1, guildgift: { giftlist } });
// With 9 seconds left the Keyless box shows no keys. With 0 left the time is up, and both boxes
// show them.
shows(
  "keys over the boxes that have some, and over forgotten ones",
  GuildGiftMain,
  ({ itemList }) => (itemList.rows as GuildGiftItem[]).map(({ keyGroup }) => keyGroup.visible),
  [[true, false], gifts(gift(1, 9), gift(Keyless, 9))],
  [[true, true], gifts(gift(1, 0), gift(Keyless, 0))],
);

/**
 * `left` counts seconds from NOW to the end, of which the last 300 are told to be free. An
 * instituteid of 0 stands for no research.
 */
const research = (left: number, instituteid = Research) =>
  tell(MsgHead.DseInstituteOpt, { type: 1, institute: { instituteid, finishtime: `${NOW + left}`, freesec: 300 } });
// While nothing runs only idleGroup is read, hence a single value in the first case. The free
// button needs less than 300 seconds: at exactly 300 there is still the one for speeding up, at
// 299 the other has taken its place.
shows(
  "a research that runs, and its free end",
  StudyMain,
  ({ idleGroup, studyIngGroup, speedupBtn, useVipBtn }) =>
    studyIngGroup.visible ? [idleGroup.visible, speedupBtn.visible, useVipBtn.visible] : idleGroup.visible,
  [true, research(0, 0)],
  [[false, true, false], research(300)],
  [[false, false, true], research(299)],
);
// A research whose end is NOW counts as over; one second more and it is running.
shows(
  "the state of a research",
  StudyInfo,
  ({ state }) => state,
  ["ready", research(9, 0), { data: Research }],
  ["ready", research(0), { data: Research }],
  ["running", research(1), { data: Research }],
);

const bought = (...rechargeid: number[]) => tell(MsgHead.DseRechargeOpt, { type: 1, rechargedata: { rechargeid } });
shows(
  "the currency of a tier",
  RechargePanelUI,
  ({ goods }) => {
    // No tab may have been chosen yet; the shelf at 1 is read then.
    const tiers = goods.shelves[goods.tab ?? 1] as RechargeTiers;
    // Takes out the first run of digits, so the case depends on the currency's name and not on the
    // amount in the tables.
    return (tiers.list.rows[0] as RechargeItem1UI).guiyunumber.text.replace(/\d+/, "");
  },
  ["灵玉", bought(), { panelType: [3] }],
  ["月桂玉", bought(), { panelType: [2] }],
);

/**
 * Later fields win over the level given here, and what a case leaves out stays unset in the
 * message.
 */
const spirit = (fields: object) => tell(MsgHead.DseAllSpiritInfo, { soldiers: [{ tid: Wolf, level: 12, ...fields }] });
const large = { data: [Wolf, Spirits.SpiritSource.Own] };
// star_0 is the first star and star_4 the fifth, so a breakthrough of 4 lights the first but not
// the fifth. spiritsGroup stays hidden for Wolf in all three cases.
shows(
  "who is awakened, and the fifth star, on a picture that can be exchanged for the figure",
  SpiritEnlargeMain,
  ({ awakeIcon, star_0, star_4, spiritsGroup }) =>
    [awakeIcon, star_0, star_4, spiritsGroup].map(({ visible }) => visible),
  [[false, false, false, false], spirit({}), large],
  [[false, true, false, false], spirit({ breakthrough: 4 }), large],
  [[true, true, true, false], spirit({ breakthrough: 5, awakened: 1 }), large],
);

const known = () => {
  spirit({})();
  // the list of items begins the bag anew
  tell(MsgHead.DseStorageList, { type: 1 })();
  // These 7 are the number before the slash in "7/80".
  tell(MsgHead.DseStorageList, { type: 6, items: [{ tid: Wolf, amount: 7 }] })();
  tell(MsgHead.DseQueryUserInfo, { name: "阿九", spiritlist: [{ spiritinfo: { tid: Wolf } }] })();
};
const whose = (source: Spirits.SpiritSource) => ({ data: [Wolf, source] });
// The pieces are given as false when their group is hidden, so old text in a hidden field doesn't
// matter. Another player's spirit shows no pieces, but the name from DseQueryUserInfo.
shows(
  "own pieces among a spirit's data",
  SpiritsInformation,
  ({ group_spirits_piece, spiritsPieceTxt, ownerTxt }) => [
    group_spirits_piece.visible && spiritsPieceTxt.text,
    ownerTxt.text,
  ],
  [["7/80", ""], known, whose(Spirits.SpiritSource.Own)],
  [["7/80", "初见时的模样"], known, whose(Spirits.SpiritSource.Newcomer)],
  [[false, "阿九的灵怪"], known, whose(Spirits.SpiritSource.Other)],
);

// 3 resets less the 1 used today leave 2 in both cases. The special stage comes first and both
// open in one game, so a VIP text left over from it would show in the second result.
test("what a VIP level gives at a stage is told there, and not at the next one", () => {
  const shown = [true, false].map((isSpecial) => {
    const data = { isSpecial, stageid: 1, resetCount: 3, msg: { todaybuy: 1 } } as StageRecord;
    const { timesTxt, vipTxt } = openPanel(game, MissionStageReset, { data });
    return [timesTxt.text, vipTxt.text];
  });
  expect(shown).toEqual([
    ["今日还可重置2次", "特权4级每日可重置3次"],
    ["今日还可重置2次", ""],
  ]);
});

const advance = (tid: number): Given => ({ panelType: [4], data: tid });
/**
 * Level and breakthrough are the same for both spirits, so the difference between the cases comes
 * from the tid alone.
 */
const ready = (tid: number) => tell(MsgHead.DseAllSpiritInfo, { soldiers: [{ tid, level: 40, breakthrough: 5 }] });
shows(
  "what the first advance promises",
  SpiritDevelopMain,
  ({ curPart }) => {
    // The cast checks nothing: it relies on panelType 4 having brought up the part for advancing.
    const { talentGroup, upgradedPropertyComp } = curPart as unknown as SpiritAdvancePart;
    return [talentGroup.visible, upgradedPropertyComp.visible];
  },
  [[true, false], ready(Wolf), advance(Wolf)],
  // the best of all from the beginning
  [[false, true], ready(Sword), advance(Sword)],
);

const climbed = (maxlayer: number, ...rewardlayerlist: number[]) =>
  tell(MsgHead.DseDevilTowerOpt, { type: 1, deviltower: { maxlayer, rewardlayerlist } });
// Only the first two gifts are read. They open at storeys 5 and 10: with 4 reached both wait, with
// 5 the first can be claimed, and with 10 and the first one taken the second can.
shows(
  "gifts of the tower's storeys",
  ChallengeTowerReward,
  ({ firstList }) => (firstList.rows as ChallengeTowerRewardFiveItem[]).slice(0, 2).map(({ state }) => state),
  [["waiting", "waiting"], climbed(4)],
  [["claim", "waiting"], climbed(5)],
  [["claimed", "claim"], climbed(10, 5)],
);

const struck = (selfrank: number) =>
  tell(MsgHead.DseWorldBossOpt, {
    ranklist: { selfrank, ranklist: [1, 4, 5].map((rank) => ({ uid: `${rank}`, rank })) },
  });
// The own row is expected by rank, not by uid: the row of rank 1 carries the player's uid "1" and
// still reads "first", while rank 4 reads "own" once selfrank is 4. A selfrank of 0 means not
// ranked.
shows(
  "the own place among those who have struck a beast",
  ChallengeDemonRank,
  ({ labelRank, groupContent }) => [labelRank.text, ...(groupContent.rows as RankRow[]).map(({ state }) => state)],
  [["未上榜", "first", "normal", "normal"], struck(0)],
  [["4", "first", "own", "normal"], struck(4)],
);

/**
 * Position 0 is sent with tid 0, so Wolf stands in the line-up only when pos is not 0.
 */
const bond = (pos: number, fate: number[]) => () => {
  tell(MsgHead.DseFormationInfo, { forms: [{ pos, tid: pos ? Wolf : 0 }] })();
  spirit({ fate })();
};
const [Partner] = tables.spirits_data[Wolf].FateID as number[];
// The icon is grey while the bond is missing. The label about the line-up shows only for a bond
// that is there while Wolf is not placed.
shows(
  "a bond that only works in the line-up",
  SpiritsInformation,
  ({ fateComp }) => [fateComp.icon_0.grey, fateComp.lineupLabel_0.visible],
  [[true, false], bond(0, []), whose(Spirits.SpiritSource.Own)],
  [[false, true], bond(0, [Partner]), whose(Spirits.SpiritSource.Own)],
  [[false, false], bond(1, [Partner]), whose(Spirits.SpiritSource.Own)],
);

const standing = (curlayer: number, maxlayer: number) =>
  tell(MsgHead.DseDevilTowerOpt, { type: 1, deviltower: { curlayer, maxlayer } });
// A curlayer of 3 shows the normal storey and 4 the special one. takenText needs a maxlayer beyond
// curlayer, as with 5 over 4.
shows(
  "storeys of the tower with and without a chest, passed for the first time or again",
  ChallengeTower,
  ({ special, normal, takenText }) => [special, normal, takenText].map(({ visible }) => visible),
  [[false, true, false], standing(3, 3)],
  [[true, false, false], standing(4, 4)],
  [[true, false, true], standing(4, 5)],
);

/**
 * Replaces the level 45 that beforeEach has told, before the message about the beasts arrives.
 */
const level = (reached: number) => () => {
  tell(MsgHead.DseUserInfo, { info: { uid: "1", level: reached } })();
  tell(MsgHead.DseHeianThreeBossOpt, { optype: 1 })();
};
// A beast counts only when the one mark is visible and the other hidden. The second opens at level
// 50 exactly; the third stays closed in both cases.
shows(
  "which beasts can be fought",
  ThreeBossPanelUI,
  ({ bossGroup }) =>
    (bossGroup.rows as BeastCard[]).map(({ canfight, cantfight }) => canfight.visible && !cantfight.visible),
  [[true, false, false], level(49)],
  [[true, true, false], level(50)],
);

const ladder =
  (...ranklist: object[]) =>
  () => {
    tell(MsgHead.DseUserInfo, { info: { uid: "1", level: 45, power: 700 } })();
    tell(MsgHead.DseArenaOpt, { type: 1, targetlist: { selfrank: 9, ranklist } })();
  };
const rival = { uid: "2100000001", rank: 4, level: 40 };
// The player's power is 700: a rival with a param of 700 still gets the main button, one with 701
// the secondary. The limit mark depends on bestskin, which is why the two cases change it as well.
shows(
  "rare spirits, and who can be beaten",
  PractisePanelUI,
  ({ ItemGroup }) => (ItemGroup.rows as ArenaRow[]).map(({ limit, fight }) => [limit.visible, fight.skinName]),
  [[[true, "btn_small"]], ladder({ ...rival, bestskin: Rare, param: 700 })],
  [[[false, "btn_small_secondary"]], ladder({ ...rival, bestskin: Wolf, param: 701 })],
);
