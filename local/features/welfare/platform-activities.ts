import { MailBox } from "#protocol/requests/mail";
import type { Feature } from "../../game/feature";
import { kept } from "../../game/player";
import { option } from "../../game/tables";
import { gift } from "../../own/things";
import { post } from "../../people/mailbox";

const DONE = 2;
/** Where the gift of each activity stands; the others share that of the first. */
const gifts: Record<number, number> = { 1: 109, 5: 111 };

const doneBy = kept("platform-activities", () => ({ types: [] as number[] }));

export default {
  on: {
    DcePlatActivity(player, { type, param }) {
      const { types } = doneBy(player);
      if (param === DONE && !types.includes(type)) {
        types.push(type);
        const reward = gift(option(gifts[type] ?? 109));
        post(player, { box: MailBox.Rewards, title: "谢礼", content: "多谢捧场，请收下。", reward });
      }
      player.send("DsePlatActivity", { res: 0, type, param, award: types.includes(type) });
    },
  },
} satisfies Feature;
