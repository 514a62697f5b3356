import { GiftState, Refusal } from "#protocol/requests/common";
import { Offer } from "#protocol/requests/recharge";
import { StageFightRewardOpt } from "#protocol/requests/stages";
import { isElite } from "#rules/stages/stage-id";
import type { Feature } from "../../game/feature";
import { kept, keptToday, type Player } from "../../game/player";
import { attempt, refuse } from "../../game/refusal";
import { show } from "../../game/show";
import { rows } from "../../game/tables";
import { stagesOf } from "../../own/stages";
import { gain, gift, type Thing } from "../../own/things";

const takenOf = kept("stage-goals", () => ({ ids: [] as number[] }));

function goals(player: Player) {
  const passed = Object.keys(stagesOf(player).stars).filter((id) => !isElite(Number(id))).length;
  return rows("stage_fight_reward").map(({ id, stages }) => {
    const state = takenOf(player).ids.includes(id)
      ? GiftState.Taken
      : passed >= stages
        ? GiftState.Waiting
        : GiftState.Coming;
    return { id, progress: passed, total: stages, state };
  });
}

function claim(player: Player, id: number): Thing[] {
  if (goals(player).find((goal) => goal.id === id)?.state !== GiftState.Waiting) refuse(Refusal.ConditionMissing);
  takenOf(player).ids.push(id);
  return gain(player, gift(rows("stage_fight_reward").find((goal) => goal.id === id)?.giftId));
}

/** The gift of the day's story: the player's days are counted from the first one. */
const storyOf = kept("story-gift", ({ world }) => ({ firstDay: world.day() }));
const storyToday = keptToday("story-gift-today", () => ({ isTaken: false, isBought: false }));

const storyDay = (player: Player) => player.world.day() - storyOf(player).firstDay + 1;

function storyReward(player: Player) {
  const day = storyDay(player);
  const rewards = rows("story_reward").filter(({ daymin, daymax }) => daymin <= day && day <= daymax);
  return rewards.at(-1) ?? refuse(Refusal.ActivityOver);
}

function takeStoryGift(player: Player): Thing[] {
  const today = storyToday(player);
  if (today.isTaken) refuse(Refusal.AlreadyTaken);
  const things = gain(player, gift(storyReward(player).gift1));
  today.isTaken = true;
  return things;
}

function tellStory(player: Player, optype: number, drops: Thing[] | null): void {
  const { isTaken: iffreeget, isBought: ifpaidget } = storyToday(player);
  const reward = drops && { drops };
  player.send("DseStoryRewardOpt", { optype, iffreeget, ifpaidget, daynum: storyDay(player), reward });
}

export default {
  sells(player, { id }) {
    if (id !== Offer.StoryGift) return [];
    const drops = gain(player, gift(storyReward(player).gift2));
    storyToday(player).isBought = true;
    tellStory(player, StageFightRewardOpt.Pushed, drops);
    return [];
  },
  shows: [
    show<string>((player, known) => {
      const datalist = goals(player);
      const now = JSON.stringify(datalist.map(({ progress }) => progress));
      if (known && known !== now)
        player.send("DseStageFightRewardOpt", { optype: StageFightRewardOpt.Pushed, datalist });
      return now;
    }),
  ],
  on: {
    DceStageFightRewardOpt(player, { optype, param }) {
      let drops: Thing[] = [];
      const res = attempt(() => {
        if (optype === StageFightRewardOpt.Claim) drops = claim(player, param);
      });
      const droplist = optype === StageFightRewardOpt.Claim ? { drops } : null;
      if (res) player.send("DseStageFightRewardOpt", { res, optype });
      else player.send("DseStageFightRewardOpt", { optype, param, datalist: goals(player), droplist });
    },
    DceStoryRewardOpt(player, { optype }) {
      let drops: Thing[] = [];
      const res = attempt(() => {
        if (optype === StageFightRewardOpt.Claim) drops = takeStoryGift(player);
      });
      if (res) player.send("DseStoryRewardOpt", { res, optype });
      else tellStory(player, optype, optype === StageFightRewardOpt.Claim ? drops : null);
    },
  },
} satisfies Feature;
