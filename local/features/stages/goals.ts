import { Refusal } from "#protocol/requests/common";
import { StageFightRewardOpt } from "#protocol/requests/stages";
import { isElite } from "#rules/stages/stage-id";
import type { Feature } from "../../game/feature";
import { kept, keptToday, type Player } from "../../game/player";
import { attempt, refuse } from "../../game/refusal";
import { show } from "../../game/show";
import { rows } from "../../game/tables";
import { stagesOf } from "../../own/stages";
import { gain, gift, type Thing } from "../../own/things";

const RUNNING = 1;
const WAITING = 2;
const TAKEN = 3;

const takenOf = kept("stage-goals", () => ({ ids: [] as number[] }));

function goals(player: Player) {
  const passed = Object.keys(stagesOf(player).stars).filter((id) => !isElite(Number(id))).length;
  return rows("stage_fight_reward").map(({ id, stages }) => {
    const state = takenOf(player).ids.includes(id) ? TAKEN : passed >= stages ? WAITING : RUNNING;
    return { id, progress: passed, total: stages, state };
  });
}

function claim(player: Player, id: number): Thing[] {
  if (goals(player).find((goal) => goal.id === id)?.state !== WAITING) refuse(Refusal.ConditionMissing);
  takenOf(player).ids.push(id);
  return gain(player, gift(rows("stage_fight_reward").find((goal) => goal.id === id)?.giftId));
}

/** The gift of the day's story: the player's days are counted from the first one. */
const storyOf = kept("story-gift", ({ world }) => ({ firstDay: world.day() }));
const storyToday = keptToday("story-gift-today", () => ({ isTaken: false }));

function takeStoryGift(player: Player, day: number): Thing[] {
  const today = storyToday(player);
  if (today.isTaken) refuse(Refusal.AlreadyTaken);
  const reward =
    rows("story_reward").findLast(({ daymin, daymax }) => daymin <= day && day <= daymax) ??
    refuse(Refusal.ActivityOver);
  today.isTaken = true;
  return gain(player, gift(reward.gift1));
}

export default {
  shows: [
    show<string>((player, known) => {
      const datalist = goals(player);
      const now = JSON.stringify(datalist.map(({ progress }) => progress));
      if (known !== now)
        player.send("DseStageFightRewardOpt", {
          res: 0,
          optype: known ? StageFightRewardOpt.Pushed : StageFightRewardOpt.List,
          datalist,
        });
      return now;
    }),
  ],
  on: {
    DceStageFightRewardOpt(player, { optype, param }) {
      let drops: Thing[] = [];
      const res = attempt(() => {
        if (optype === StageFightRewardOpt.Claim) drops = claim(player, param);
      });
      const droplist = optype === StageFightRewardOpt.Claim && res === 0 ? { drops } : null;
      player.send("DseStageFightRewardOpt", { res, optype, param, datalist: goals(player), droplist });
    },
    DceStoryRewardOpt(player, { optype }) {
      const daynum = player.world.day() - storyOf(player).firstDay + 1;
      let drops: Thing[] = [];
      const res = attempt(() => {
        if (optype === StageFightRewardOpt.Claim) drops = takeStoryGift(player, daynum);
      });
      const iffreeget = storyToday(player).isTaken;
      player.send("DseStoryRewardOpt", { res, optype, iffreeget, ifpaidget: false, daynum, reward: { drops } });
    },
  },
} satisfies Feature;
