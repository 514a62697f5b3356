import { expect, test } from "vitest";
import { Config } from "#framework";
import { MsgHead } from "#protocol";
import { createTestGame } from "#runtime/testing/index";
import { ChallengeDemonModel as Demon } from "./beasts/challenge-demon-model";
import { ChallengeTowerModel as Tower } from "./tower/challenge-tower-model";
import "../testing";

const NOW = 1_800_000_000;

function towerWith(deviltower: object) {
  const floors = Array.from({ length: 100 }, (_, i) => [i + 1, { id: i + 1 }]);
  const base = { freeFightNumber: 3, resetNumber: 1, resetCost: [50, 100, 200], maxLevel: 100, sweepIntervalTime: 60 };
  const prices = { sweepLayerCost: 2, moneyFightFirst: 20, moneyFightAdd: 10, buyTimesMax: 5 };
  const game = createTestGame({
    tower_base_data: { 1: { id: 1, ...base, ...prices } },
    tower_stage_data: Object.fromEntries(floors),
  });
  Config.ServerTimer = NOW;
  game.receive(MsgHead.DseDevilTowerOpt, { type: 1, deviltower });
  Tower.Initialize();
}

test("tries that were bought count, and each one more is dearer", () => {
  towerWith({ losetimes: 1, buychallenge: 2 });
  expect([Tower.RemainingFightNumber, Tower.FreeFightNumber, Tower.BuyChallengeCost()]).toEqual([4, 3, 40]);
});

test.each([
  [0, 50, 3],
  [1, 100, 2],
  [3, 200, 0],
])("after %i paid resets the next one costs %i, and %i are left", (buyreset, price, left) => {
  towerWith({ buyreset });
  expect([Tower.ResetCost, Tower.RemainingCostResetNumber]).toEqual([price, left]);
});

test.each([
  [0, 11, 30],
  [130, 13, 26],
  [900, 26, 0],
  [5000, 26, 0],
])("a sweep from floor 10 to 25 stands at its floor after %i s", (since, floor, price) => {
  towerWith({ curlayer: 10, maxlayer: 25, sweepstart: String(NOW - since) });
  expect([Tower.CurrTowerStage?.id, Tower.SweepFinishCost()]).toEqual([floor, price]);
});

test.each([
  ["11:59", 3],
  ["12:00", 1],
  ["13:59", 1],
  ["14:00", 2],
  ["14:10", 3],
  ["19:00", 1],
  ["22:10", 3],
])("at %s the beast is in phase %i", (time, phase) => {
  const windows = { StartTime1: [12, 0], EndTime1: [14, 0], AwardTime1: [14, 10] };
  const later = { StartTime2: [19, 0], EndTime2: [22, 0], AwardTime2: [22, 10] };
  createTestGame({ demon_disrupt_base_data: { 1: { id: 1, ...windows, ...later } } });
  const [hour, minute] = time.split(":").map(Number);
  Config.ServerTimer = new Date(2027, 0, 1, hour, minute, 30).getTime() / 1000;
  expect(Demon.CheckPhase(1)).toBe(phase);
});

const CHECKPOINTS = [9000, 6000, 5000, 0];

test.each([
  ["11:50", [], 10000],
  ["12:30", [], 5000],
  ["13:00", [], 0],
  ["12:00", CHECKPOINTS, 10000],
  ["12:20", CHECKPOINTS, 8000],
  ["12:45", CHECKPOINTS, 5000],
])("at %s the beast of one hour has its share of life left, with the checkpoints %j: %i", (time, ramdomlist, life) => {
  const hour = { StartTime1: [12, 0], EndTime1: [13, 0], AwardTime1: [13, 10] };
  const game = createTestGame({ demon_disrupt_base_data: { 1: { id: 1, ...hour } } });
  game.receive(MsgHead.DseWorldBossOpt, { ramdomlist });
  const [hours, minutes] = time.split(":").map(Number);
  Config.ServerTimer = new Date(2027, 0, 1, hours, minutes, 0).getTime() / 1000;
  Demon.CheckPhase(1);
  expect(Math.abs(Demon.GetBossHPRatio() - life)).toBeLessThan(20);
});
