/*
 * Offers a free gift and a paid one, both chosen by the player's day in the event. `storyOf` finds
 * the row for that day and refuses when there is none, so neither gift is marked before a row is
 * known. The two marks share one record kept for the day, and `state` builds both the answer to a
 * claim and the message after a purchase from it.
 */
import type { DseStoryRewardOpt, MessageFields } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { EventGroup } from "#protocol/requests/events";
import { Offer } from "#protocol/requests/recharge";
import { StageFightRewardOpt } from "#protocol/requests/stages";
import type { Feature } from "../../game/feature";
import { keptToday, type Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { rows } from "../../game/tables";
import { answer } from "../../own/answers";
import { dayOf, lightWhen } from "../../own/events";
import { gain, gift, type Thing } from "../../own/things";

const today = keptToday("story-gift-today", () => ({ isTaken: false, isBought: false }));

lightWhen(EventGroup.StoryGift, (player) => !today(player).isTaken);

function storyOf(player: Player) {
  const day = dayOf(player);
  // Both ends belong to the range. Where ranges overlap, as 1 to 5 and 5 to 9 do on day 5, the
  // later row of the table wins.
  const stories = rows("story_reward").filter(({ daymin, daymax }) => daymin <= day && day <= daymax);
  return stories.at(-1) ?? refuse(Refusal.ActivityOver);
}

function claim(player: Player): Thing[] {
  const { gift1 } = storyOf(player);
  if (today(player).isTaken) refuse(Refusal.AlreadyTaken);
  today(player).isTaken = true;
  return gift(gift1);
}

function state(player: Player, reward: { drops: Thing[] } | null): MessageFields<DseStoryRewardOpt> {
  const { isTaken: iffreeget, isBought: ifpaidget } = today(player);
  return { iffreeget, ifpaidget, daynum: dayOf(player), reward };
}

export default {
  sells(player, { id }) {
    if (id !== Offer.StoryGift) return [];
    // The goods are given here and told in this feature's own message, so the list returned is
    // empty.
    const drops = gain(player, gift(storyOf(player).gift2));
    today(player).isBought = true;
    player.send("DseStoryRewardOpt", { optype: StageFightRewardOpt.Pushed, ...state(player, { drops }) });
    return [];
  },
  fills: {
    DseStoryRewardOpt: { daynum: "always", reward: [2, 3] },
  },
  on: {
    DceStoryRewardOpt(player, { optype }) {
      const act = () => (optype === StageFightRewardOpt.Claim ? claim(player) : []);
      answer(player, "DseStoryRewardOpt", { optype }, act, (reward) => state(player, reward));
    },
  },
} satisfies Feature;
