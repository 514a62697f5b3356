import { DropType } from "#rules/drop-type";
import type { Feature } from "../game/feature";
import type { Player } from "../game/player";
import { attempt, refuse } from "../game/refusal";
import { row } from "../game/tables";
import { recordOf } from "../own/record";
import { FREE_TIME, institute, researchOf } from "../own/research";
import { pay, thing } from "../own/things";

const STATE = 1;
const START = 2;
const FINISH = 3;

function begin(player: Player, id: number): void {
  const research = researchOf(player);
  const study = row("study_data", id) ?? refuse(2);
  const level = research.levels[id] ?? 0;
  if (research.running) refuse(13);
  if (level >= study.Level) refuse(4);
  if (recordOf(player).level < study.ReqLevel) refuse(9);
  const needed = [study.PreStudyLevel1, study.PreStudyLevel2, study.PreStudyLevel3].map((levels) => levels[level]);
  if (study.PreStudy.some((before, i) => before > 0 && (research.levels[before] ?? 0) < needed[i])) refuse(4);
  if (study.CostItemID) pay(player, [thing(DropType.Item, study.CostItemID, study.CostItemCount[level])]);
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
  start: (player) => answer(player, STATE),
  pass(player) {
    const { running, endsAt } = researchOf(player);
    if (!running || endsAt > player.world.now()) return;
    end(player);
    answer(player, STATE);
  },
  on: {
    DceInstituteOpt(player, { type, instituteid }) {
      const res = attempt(() => {
        const { running, endsAt } = researchOf(player);
        if (type === START) begin(player, instituteid);
        else if (type === FINISH) {
          if (!running || endsAt - player.world.now() > FREE_TIME) refuse(4);
          end(player);
        } else if (type !== STATE) refuse(2);
      });
      answer(player, type, instituteid, res);
    },
  },
} satisfies Feature;
