import { Refusal } from "#protocol/requests/common";
import { MailBox } from "#protocol/requests/mail";
import { Option } from "#protocol/requests/options";
import { PlatActivity, PlatActivityOpt } from "#protocol/requests/welfare";
import type { Feature } from "../../game/feature";
import { kept } from "../../game/player";
import { option } from "../../game/tables";
import { recordOf } from "../../own/record";
import { gift } from "../../own/things";
import { post } from "../../people/mailbox";

/** Where the gift of each activity stands; the others share that of the first. */
const gifts: Record<number, Option> = {
  [PlatActivity.Shortcut]: Option.ShortcutGift,
  [PlatActivity.Share]: Option.ShareGift,
};

/** One after the other, so that a newcomer isn't met by all of them at once. */
const FROM_LEVEL: Record<number, number> = {
  [PlatActivity.Shortcut]: 11,
  [PlatActivity.Share]: 16,
  [PlatActivity.Subscription]: 13,
  [PlatActivity.RealName]: 17,
  [PlatActivity.Download]: 21,
};

const doneBy = kept("platform-activities", () => ({ types: [] as number[] }));

export default {
  fills: {
    DsePlatActivity: { award: "always" },
  },
  on: {
    DcePlatActivity(player, { type, param }) {
      if (!(type in PlatActivity)) {
        player.send("DsePlatActivity", { res: Refusal.Invalid, type, param });
        return;
      }
      // their icons wait for the answer
      if (param === PlatActivityOpt.State && recordOf(player).level < FROM_LEVEL[type]) return;
      const { types } = doneBy(player);
      if (param === PlatActivityOpt.Claim && !types.includes(type)) {
        types.push(type);
        const reward = gift(option(gifts[type] ?? Option.ShortcutGift));
        post(player, { box: MailBox.Rewards, title: "谢礼", content: "多谢捧场，请收下。", reward });
      }
      player.send("DsePlatActivity", { res: 0, type, param, award: types.includes(type) });
    },
  },
} satisfies Feature;
