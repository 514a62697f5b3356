/*
 * Drives the platform entries through a whole `MainFace` on a test game, with server answers made
 * by `reply`. Each test gets a newly loaded face, and the function returned from `beforeEach`
 * releases it afterwards.
 */
import { beforeEach, expect, test } from "vitest";
import { Config } from "#framework";
import { MsgHead } from "#protocol";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { told } from "../../testing";
import { MainFace } from "../main-face";
import { IdVerify } from "./platform-entry";

const VERIFY = 3;

let game: TestGame;
let face: MainFace;

const reply = (fields: object) => game.receive(MsgHead.DsePlatActivity, { type: VERIFY, param: 1, ...fields });

beforeEach(() => {
  game = createTestGame();
  Object.assign(Config.PlatformCfg, { isIdVerify: true, isSaveDesktop: true, isOpenShare: false });
  face = new MainFace();
  face.Load();
  return () => face.Release();
});

test("only what the edition offers is asked for", () => {
  const asked = game.sent().filter(([name]) => name === "DcePlatActivity");
  expect(asked.map(([, fields]) => fields)).toEqual([
    { type: 1, param: 1 },
    { type: VERIFY, param: 1 },
  ]);
});

test("the icon stays until the reward is given, which may be while another scene is open", () => {
  reply({ award: false });
  const entry = face.getFunc(IdVerify);
  expect(entry?.GetStatus()).toBe(1);
  // Type 2 belongs to another entry, so even with an award it must leave this icon alone.
  reply({ type: 2, award: true });
  expect(face.getFunc(IdVerify)).toBe(entry);
  face.Release();
  // The release has ended what the entry added through `listen`; this answer is still heard
  // because the constructor subscribes directly.
  reply({ param: 2, award: true });
  expect(told()).toContain("实名认证成功，请前往邮箱领取奖励");
  expect(face.getFunc(IdVerify)).toBeUndefined();
  expect(Config.PlatformCfg).toMatchObject({ isIdVerify: false, isSaveDesktop: true });
});
