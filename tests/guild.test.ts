import type { Page } from "playwright-core";
import { test } from "vitest";
import { enter } from "./browser";
import { command, leave, placeOf, tap, untilScreen, untilText, write } from "./play";

/** Members live on the map, and from there it is one step into the hall. */
async function goToHall(page: Page): Promise<void> {
  await untilScreen(page, "world");
  await tap(page, "btnGuild");
}

async function giveRank(page: Page, member: string, rank: string): Promise<void> {
  await tap(page, "tapBtn", member);
  await tap(page, "powerBtn");
  await tap(page, rank);
  await tap(page, "就这样");
  await untilText(page, "职位已调整");
}

test("a guild is founded, takes somebody in, and lives until he leaves for another", async () => {
  const [anna, bert] = await Promise.all([enter("oldanna"), enter("oldbert")]);
  // they know the map already
  for (const page of [anna, bert]) await command(page, "setland", 1);
  const name = `灯${Date.now() % 1_000_000}`;

  await tap(anna, "guildBtn");
  await tap(anna, "自己开");
  await write(anna, "nameTxt", name);
  await tap(anna, "先看一眼再说");
  await tap(anna, "createBtn");
  await tap(anna, "btnConfirm");
  await goToHall(anna);
  await tap(anna, "成员");

  await tap(bert, "guildBtn");
  // it looks among those that are listed
  await placeOf(bert, "applyBtn");
  await write(bert, "searchTxt", name);
  await tap(bert, "searchBtn");
  await tap(bert, "applyBtn", name);
  await untilText(bert, "敲过门了");
  await tap(anna, "applyBtn");
  await tap(anna, "agreedBtn", "bert");
  // who waits outside finds himself in the hall
  await untilText(bert, `${name}(ID`);
  await tap(anna, "memberBtn");
  await giveRank(anna, "bert", "副会长");

  await tap(bert, "donationBtn");
  // nothing is given before the server has told what was
  await untilText(bert, "还没有人捐过");
  await tap(bert, "btnBgImg_3");
  await untilText(bert, "获得公会声望+100");
  await tap(bert, "btnClose");
  await tap(anna, "大堂");
  await tap(anna, "giftBtn");
  await tap(anna, "drawBtn", "bert");
  await untilText(anna, "拆开了");
  await tap(anna, "btnClose");

  await tap(bert, "btnClose");
  await tap(bert, "studyGroup");
  await tap(bert, "拳谱残页");
  await tap(bert, "studyBtn");
  await tap(bert, "studyBtn_2");
  await untilText(bert, "已请大家帮忙");
  await tap(anna, "helpBtn");
  await tap(anna, "askBtn", "bert");
  await untilText(bert, "帮你翻了几页书");
  await untilText(anna, "1/10");
  await tap(anna, "先走了");

  await leave(bert, "game.ui.study.StudyInfo");
  await tap(bert, "btnClose");
  await tap(bert, "guildBtn");
  await goToHall(bert);
  await tap(bert, "foreignBtn");
  await write(bert, "inputTxt", "灯油够了");
  await tap(bert, "sendBtn");
  await untilText(bert, "灯油够了");
  await leave(bert, "game.ui.guild.GuildForeignMain");

  // a rank that is lost while its panel is open
  await tap(bert, "会务");
  await tap(bert, "notifyBtn");
  await tap(anna, "成员");
  await giveRank(anna, "bert", "会员");
  await tap(bert, "贴上墙");
  await untilText(bert, "权限不足");
  await tap(bert, "取消");

  await tap(bert, "离开公会");
  // yes and no have changed places, so that nobody leaves by habit
  await tap(bert, "btnCancel0");
  await untilScreen(bert, "main");
  await tap(bert, "guildBtn");
  await tap(bert, "哪家都好");
  // taken at once, he is on the map, or in the hall if the guild's news came after the answer
  await Promise.any([untilScreen(bert, "world"), placeOf(bert, "donationBtn")]);
});
