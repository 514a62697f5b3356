import { DropType } from "#rules/drop-type";
import type { Player } from "../game/player";
import { researchShare } from "./research";
import { passStage, stageRow, stagesOf } from "./stages";
import { draw, gain, gift, type Thing, thing } from "./things";

/** What one won fight brought. */
export interface Settlement {
  star: number;
  gold: number;
  exp: number;
  firstpass: boolean;
  droplist: { drops: Thing[] };
}

/** Research that brings more copper, and more experience. */
const GOLD = [2001, 2006];
const EXPERIENCE = [2002, 2007];

/** Notes a won fight and gives what the stage holds. */
export function settle(player: Player, id: number, star: number, stageExp: number): Settlement {
  const stage = stageRow(id);
  const raised = (value: number, research: number[]) =>
    Math.floor(value * (1 + researchShare(player, research) / 10000));
  const gold = raised(stage.gold, GOLD);
  const exp = raised(stageExp, EXPERIENCE);
  const firstpass = !(id in stagesOf(player).stars);
  const firstGift = "FirstGift" in stage ? stage.FirstGift : stage.firstRewardGift;
  passStage(player, id, star);
  gain(player, [thing(DropType.Gold, 0, gold), thing(DropType.Currency, 2, exp)]);
  const drops = gain(player, [...(firstpass ? gift(firstGift) : []), ...draw(stage.dropId, 2)]);
  return { star, gold, exp, firstpass, droplist: { drops } };
}
