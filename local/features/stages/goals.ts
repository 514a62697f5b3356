/*
 * Rewards a player for the number of normal stages passed. The goals are worked out anew from the
 * stage stars each time, and only the ids of taken gifts are kept. Requests answer with the whole
 * list, and the list is also pushed when the progress has changed.
 */
import { GiftState, Refusal } from "#protocol/requests/common";
import { StageFightRewardOpt } from "#protocol/requests/stages";
import { isElite } from "#rules/stages/stage-id";
import type { Feature } from "../../game/feature";
import { kept, type Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { show } from "../../game/show";
import { rows } from "../../game/tables";
import { answer } from "../../own/answers";
import { stagesOf } from "../../own/stages";
import { giftState } from "../../own/states";
import { gift, type Thing } from "../../own/things";

const takenOf = kept("stage-goals", () => ({ ids: [] as number[] }));

function goals(player: Player) {
  // Each stage with stars counts once; elite stages are left out.
  const passed = Object.keys(stagesOf(player).stars).filter((id) => !isElite(Number(id))).length;
  return rows("stage_fight_reward").map(({ id, stages }) => {
    const state = giftState(takenOf(player).ids.includes(id), passed >= stages);
    return { id, progress: passed, total: stages, state };
  });
}

function claim(player: Player, id: number): Thing[] {
  // Covers a goal not reached, a gift already taken and an unknown id alike, as none of them is
  // waiting.
  if (goals(player).find((goal) => goal.id === id)?.state !== GiftState.Waiting) refuse(Refusal.ConditionMissing);
  takenOf(player).ids.push(id);
  return gift(rows("stage_fight_reward").find((goal) => goal.id === id)?.giftId);
}

export default {
  shows: [
    show<string>((player, known) => {
      const datalist = goals(player);
      const now = JSON.stringify(datalist.map(({ progress }) => progress));
      // The first look only notes the progress. A claim changes a state but no progress, so it
      // causes no push.
      if (known && known !== now)
        player.send("DseStageFightRewardOpt", { optype: StageFightRewardOpt.Pushed, datalist });
      return now;
    }),
  ],
  fills: {
    DseStageFightRewardOpt: { datalist: "always", droplist: [2] },
  },
  on: {
    DceStageFightRewardOpt(player, { optype, param }) {
      const act = () => (optype === StageFightRewardOpt.Claim ? claim(player, param) : []);
      answer(player, "DseStageFightRewardOpt", { optype, param }, act, (droplist) => ({
        datalist: goals(player),
        droplist,
      }));
    },
  },
} satisfies Feature;
