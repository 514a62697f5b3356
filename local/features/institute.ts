/*
 * Runs a player's research, one at a time, and brings the daily basket that some research earns. A
 * request starts a research or ends it early, while pass ends it once its time is up. Both ways go
 * through end, which raises the level and frees the place for the next one. The answer is built
 * after the change, so it shows the new state.
 */
import { Refusal } from "#protocol/requests/common";
import { InstituteOpt } from "#protocol/requests/institute";
import { MailBox } from "#protocol/requests/mail";
import { Currency, DropType } from "#rules/drop-type";
import type { Feature } from "../game/feature";
import { keptToday, type Player } from "../game/player";
import { attempt, refuse } from "../game/refusal";
import { row } from "../game/tables";
import { recordOf } from "../own/record";
import { freeTime, institute, researchBonus, researchOf } from "../own/research";
import { did } from "../own/tally";
import { pay, thing } from "../own/things";
import { post } from "../people/mailbox";

const WOODEN_CHEST = 1201;

/**
 * Checks everything before it pays, so a refused start costs nothing. The level rises only in end.
 */
function begin(player: Player, id: number): void {
  const research = researchOf(player);
  const study = row("study_data", id) ?? refuse(Refusal.Invalid);
  // Levels count from 1 but the lists from 0, so the present level is the index of the next: at
  // level 2, entry 2 holds the price and time of level 3.
  const level = research.levels[id] ?? 0;
  if (research.running) refuse(Refusal.Busy);
  if (level >= study.Level) refuse(Refusal.ConditionMissing);
  if (recordOf(player).level < study.ReqLevel) refuse(Refusal.LevelTooLow);
  // The three lists belong to the entries of PreStudy by position.
  const needed = [study.PreStudyLevel1, study.PreStudyLevel2, study.PreStudyLevel3].map((levels) => levels[level]);
  if (study.PreStudy.some((before, i) => before > 0 && (research.levels[before] ?? 0) < needed[i]))
    refuse(Refusal.ConditionMissing);
  if (study.CostItemID) pay(player, [thing(DropType.Item, study.CostItemID, study.CostItemCount[level])]);
  did(player, "researched");
  Object.assign(research, { running: id, endsAt: player.world.now() + study.CostTime[level] });
}

/**
 * Expects a running research; both callers check that first, as a running of 0 would raise a level
 * under id 0.
 */
function end(player: Player): void {
  const research = researchOf(player);
  research.levels[research.running] = (research.levels[research.running] ?? 0) + 1;
  Object.assign(research, { running: 0, endsAt: 0, helpers: null });
}

const basketToday = keptToday("basket", () => ({ isBrought: false }));

/** Some research pays each morning. */
function bringBasket(player: Player): void {
  const basket = basketToday(player);
  if (basket.isBrought) return;
  const reward = [
    thing(DropType.Currency, Currency.Stamina, researchBonus(player, "dailyStamina")),
    thing(DropType.Item, WOODEN_CHEST, researchBonus(player, "dailyChests")),
  ].filter(({ amount }) => amount > 0);
  // Leaves the day unmarked, so a bonus that is gained later today still brings its basket.
  if (!reward.length) return;
  basket.isBrought = true;
  post(player, { box: MailBox.Rewards, title: "门口的篮子", content: "篮子还是温的，送的人已经走远了。", reward });
}

export default {
  pass(player) {
    bringBasket(player);
    const { running, endsAt } = researchOf(player);
    // Without the check of running, the endsAt of 0 that end leaves behind would always count as
    // over.
    if (running && endsAt <= player.world.now()) end(player);
  },
  fills: {
    DseInstituteOpt: { institute: "always" },
  },
  on: {
    DceInstituteOpt(player, { type, instituteid }) {
      const res = attempt(() => {
        const { running, endsAt } = researchOf(player);
        if (type === InstituteOpt.InstituteOptUpgrade) begin(player, instituteid);
        else if (type === InstituteOpt.InstituteOptFreeOver) {
          // With a free time of 300, a research that has 300 left can be ended and one with 301
          // can't.
          if (!running || endsAt - player.world.now() > freeTime(player)) refuse(Refusal.ConditionMissing);
          end(player);
        } else if (type !== InstituteOpt.InstituteOptData) refuse(Refusal.Invalid);
      });
      player.send("DseInstituteOpt", { type, instituteid, institute: res ? null : institute(player), res });
    },
  },
} satisfies Feature;
