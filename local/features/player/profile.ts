/*
 * Shows players their own profile and purse and lets them change name, head, suit and frame. A
 * change runs inside attempt and writes to the record, from which the profile message is built as
 * well, and the reply carries the resulting code. The commands set day, level and vip directly,
 * past the usual ways of earning them.
 */
import { Refusal } from "#protocol/requests/common";
import { LONGEST_NAME, PlayerRefusal, RENAME_PRICE, SetRole } from "#protocol/requests/player";
import { DropType } from "#rules/drop-type";
import { anyOf } from "../../game/chance";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { attempt, refuse } from "../../game/refusal";
import { showWhole } from "../../game/show";
import { row, rows } from "../../game/tables";
import { chatsLeft } from "../../own/chat-allowance";
import { skipDay } from "../../own/events";
import { looksOf } from "../../own/looks";
import { recordOf, vipLevel } from "../../own/record";
import { spiritsOf } from "../../own/spirits";
import { powerOf } from "../../own/strength";
import { pay, thing } from "../../own/things";
import { personByName } from "../../people/people";

const namesBefore = [
  "提灯的",
  "夜归的",
  "踏雪的",
  "爱笑的",
  "迷路的",
  "听雨的",
  "偷桃的",
  "看星星的",
  "卖糖的",
  "晚睡的",
];
const namesAfter = ["阿圆", "小满", "老白", "阿霁", "石头", "青团", "木木", "阿九", "豆花", "十三"];

/**
 * The checks come first, then the payment and last the record, so a name that is refused costs
 * nothing. The first name is free, as isNamed becomes true only when a rename has gone through.
 */
function rename(player: Player, name: string): void {
  const record = recordOf(player);
  const text = name.trim();
  if (!text) refuse(PlayerRefusal.NameMissing);
  // An empty Word has to be skipped: every text includes the empty string, so one such row would
  // refuse all names.
  if (text.length > LONGEST_NAME || rows("checkname_data").some(({ Word }) => Word && text.includes(Word)))
    refuse(PlayerRefusal.UnfitWords);
  // A name is free if nobody bears it or if the player does, so changing only the spaces around
  // one's own name is not refused as taken.
  if (![player, undefined].includes(personByName(player.world, text))) refuse(PlayerRefusal.NameTaken);
  if (record.isNamed) pay(player, [thing(DropType.Cash, 0, RENAME_PRICE)]);
  record.name = text;
  record.isNamed = true;
}

export default {
  shows: [
    showWhole("DseUserInfo", (player) => {
      const record = recordOf(player);
      // Gold is split off because it goes out as a string, while the rest of the purse is sent as
      // it is.
      const { gold, ...purse } = record.purse;
      return {
        info: {
          uid: player.uid,
          name: record.name,
          level: record.level,
          exp: record.exp,
          vipLevel: vipLevel(record),
          totalbuy: record.bought,
          head: record.head,
          headframe: record.frame,
          power: powerOf(player),
          screenspirits: spiritsOf(player).list[0]?.skin,
          freechattimes: chatsLeft(player),
          usedsuitid: record.suit,
          zone: 1,
          ifchangename: record.isNamed,
          showmodel: record.isRevealed,
        },
        currency: { ...purse, gold: String(gold) },
      };
    }),
  ],
  commands: {
    /** What counts for one day begins anew, as at midnight. */
    newday(player) {
      skipDay(player);
      for (const part of Object.values(player.parts)) if ("day" in part) part.day = 0;
      // Comes after the daily parts were reset, because a pass may read them, as the one for the
      // timed gift does.
      for (const { pass } of player.world.features) pass?.(player);
    },
    setlevel(player, level) {
      if (!row("level_data", level)) refuse(Refusal.Invalid);
      Object.assign(recordOf(player), { level, exp: 0 });
    },
    setvip(player, level) {
      // The level shown is worked out from the record, so the command sets the amount bought to
      // where that level begins.
      recordOf(player).bought = row("vip_level", level)?.exp ?? refuse(Refusal.Invalid);
    },
  },
  fills: {
    DseSetRole: { namelist: [1] },
  },
  on: {
    DceSetRole(player, { type, name, param }) {
      const record = recordOf(player);
      const looks = looksOf(player);
      // A refusal breaks off before the assignment on its line is made, so the record keeps its
      // old value.
      const res = attempt(() => {
        if (type === SetRole.Name) rename(player, name);
        else if (type === SetRole.Head) record.head = row("user_head_data", param) ? param : refuse(Refusal.Invalid);
        else if (type === SetRole.Suit)
          record.suit = looks.suits.includes(param) ? param : refuse(Refusal.ConditionMissing);
        else if (type === SetRole.MainSpirit) record.isRevealed = true;
        else if (type === SetRole.Frame) {
          if (param === record.frame) refuse(PlayerRefusal.FrameWorn);
          record.frame = looks.frames.includes(param) ? param : refuse(Refusal.ConditionMissing);
        } else if (type !== SetRole.RandomNames) refuse(Refusal.Invalid);
      });
      // Ten beginnings and ten endings make 100 names. The three are drawn independently, so they
      // may repeat, and whether one is taken is only checked when it is chosen.
      const namelist = type === SetRole.RandomNames ? [1, 2, 3].map(() => anyOf(namesBefore) + anyOf(namesAfter)) : [];
      player.send("DseSetRole", { res, type, namelist });
    },
    DceSuitList: (player) =>
      player.send("DseSuitList", { suitlist: looksOf(player).suits.map((suidid) => ({ suidid })) }),
    DceHeadFrameList(player) {
      const headframelist = looksOf(player).frames.map((tid) => ({ tid, add_time: "0", days: -1, end_time: "0" }));
      player.send("DseHeadFrameList", { headframelist });
    },
  },
} satisfies Feature;
