import { Refusal } from "#protocol/requests/common";
import { InstituteOpt } from "#protocol/requests/institute";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../game/feature";
import type { Player } from "../game/player";
import { attempt, refuse } from "../game/refusal";
import { row } from "../game/tables";
import { deedsToday } from "../own/deeds";
import { recordOf } from "../own/record";
import { FREE_TIME, institute, researchOf } from "../own/research";
import { pay, thing } from "../own/things";

function begin(player: Player, id: number): void {
  const research = researchOf(player);
  const study = row("study_data", id) ?? refuse(Refusal.Invalid);
  const level = research.levels[id] ?? 0;
  if (research.running) refuse(Refusal.Busy);
  if (level >= study.Level) refuse(Refusal.ConditionMissing);
  if (recordOf(player).level < study.ReqLevel) refuse(Refusal.LevelTooLow);
  const needed = [study.PreStudyLevel1, study.PreStudyLevel2, study.PreStudyLevel3].map((levels) => levels[level]);
  if (study.PreStudy.some((before, i) => before > 0 && (research.levels[before] ?? 0) < needed[i]))
    refuse(Refusal.ConditionMissing);
  if (study.CostItemID) pay(player, [thing(DropType.Item, study.CostItemID, study.CostItemCount[level])]);
  deedsToday(player).researched++;
  Object.assign(research, { running: id, endsAt: player.world.now() + study.CostTime[level] });
}

function end(player: Player): void {
  const research = researchOf(player);
  research.levels[research.running] = (research.levels[research.running] ?? 0) + 1;
  Object.assign(research, { running: 0, endsAt: 0, helpers: null });
}

function answer(player: Player, type: number, instituteid = 0, res = 0): void {
  player.send("DseInstituteOpt", { type, instituteid, institute: institute(player), res });
}

export default {
  start: (player) => answer(player, InstituteOpt.InstituteOptData),
  pass(player) {
    const { running, endsAt } = researchOf(player);
    if (!running || endsAt > player.world.now()) return;
    end(player);
    answer(player, InstituteOpt.InstituteOptData);
  },
  on: {
    DceInstituteOpt(player, { type, instituteid }) {
      const res = attempt(() => {
        const { running, endsAt } = researchOf(player);
        if (type === InstituteOpt.InstituteOptUpgrade) begin(player, instituteid);
        else if (type === InstituteOpt.InstituteOptFreeOver) {
          if (!running || endsAt - player.world.now() > FREE_TIME) refuse(Refusal.ConditionMissing);
          end(player);
        } else if (type !== InstituteOpt.InstituteOptData) refuse(Refusal.Invalid);
      });
      answer(player, type, instituteid, res);
    },
  },
} satisfies Feature;
