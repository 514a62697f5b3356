/*
 * Turns a won fight into what the player gets and what the client is told. Research raises gold
 * and experience first, then the win is noted, and then the things are given. Gold and experience
 * are reported as numbers of their own, apart from the drops.
 */
import { Currency, DropType } from "#rules/drop-type";
import type { Player } from "../game/player";
import { raised } from "./research";
import { passStage, stageRow, stagesOf } from "./stages";
import { draw, gain, gift, merged, type Thing, thing } from "./things";

/** What one won fight brought. */
export interface Settlement {
  star: number;
  gold: number;
  exp: number;
  firstpass: boolean;
  droplist: { drops: Thing[] };
}

/** Notes a won fight and gives what the stage holds. */
export function settle(player: Player, id: number, star: number, stageExp: number): Settlement {
  // An unknown stage is refused here, before anything is noted or given.
  const stage = stageRow(id);
  // Bonuses are hundredths of a percent: with 500 of them, 1000 gold become 1050.
  const gold = raised(player, stage.gold, "gold");
  const exp = raised(player, stageExp, "experience");
  // Must be asked before `passStage`, which enters the stage among the stars; afterwards no win
  // would look like a first one.
  const firstpass = !(id in stagesOf(player).stars);
  const firstGift = "FirstGift" in stage ? stage.FirstGift : stage.firstRewardGift;
  passStage(player, id, star);
  gain(player, [thing(DropType.Gold, 0, gold), thing(DropType.Currency, Currency.Experience, exp)]);
  const drops = gain(player, merged([...(firstpass ? gift(firstGift) : []), ...draw(stage.dropId, 2)]));
  return { star, gold, exp, firstpass, droplist: { drops } };
}
