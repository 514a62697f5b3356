/*
 * Develops a player's spirits: reforms that take time, breakthroughs and the advance, stars, fates
 * and skins. A request picks one action, which checks its conditions, takes the price and only
 * then changes the spirit, so a refusal leaves it untouched. Only one reform runs per player. It
 * is held apart from the spirits with the id and the end time, and is finished either by the
 * passing of time or by paying for what remains.
 */
import { Refusal } from "#protocol/requests/common";
import { SpiritDevelop } from "#protocol/requests/spirits";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../game/feature";
import type { Player } from "../game/player";
import { attempt, refuse } from "../game/refusal";
import { showRecords, showWhole } from "../game/show";
import { row, rows } from "../game/tables";
import { hasFound } from "../own/collection";
import { recordOf } from "../own/record";
import { rise, stepPrice } from "../own/spirit-growth";
import { ratesOf, reformOf, type Spirit, spiritOf, spiritsOf } from "../own/spirits";
import { spiritInfo } from "../own/strength";
import { did } from "../own/tally";
import { owned, pay, type Thing, thing } from "../own/things";

/** The seconds that count as one priced step of a reform, and the price. */
const STEP = 600;
const STEP_PRICE = 5;
const LAST_BREAKTHROUGH = 5;

function startReform(player: Player, spirit: Spirit): void {
  const reform = reformOf(player);
  // The row of the current reform count holds the level needed and the time; the row after it must
  // exist too, or the spirit has reached its last reform.
  const { Level, ReformTime } = row("spirits_reform", spirit.reformed) ?? refuse(Refusal.Invalid);
  if (reform.tid) refuse(Refusal.Busy);
  if (spirit.level < Level || !row("spirits_reform", spirit.reformed + 1)) refuse(Refusal.ConditionMissing);
  Object.assign(reform, { tid: spirit.tid, endsAt: player.world.now() + ReformTime });
}

/**
 * Expects a reform to be running, since it finds the spirit by the stored id. An id of 0
 * afterwards means that the next reform may start.
 */
function endReform(player: Player): void {
  const reform = reformOf(player);
  const spirit = spiritOf(player, reform.tid);
  spirit.reformed++;
  // The level starts over, while the total experience is left alone; rise then works from there.
  spirit.level = 1;
  // what was read beyond the last level isn't forgotten
  rise(player, spirit);
  Object.assign(reform, { tid: 0, endsAt: 0 });
}

function payForReform(player: Player, spirit: Spirit): void {
  const { tid, endsAt } = reformOf(player);
  if (tid !== spirit.tid) refuse(Refusal.ConditionMissing);
  // A started step is charged in full: with 1500 seconds left, 2.5 steps become 3 and cost 15.
  // When the time is already over, the price is 0.
  const steps = Math.ceil(Math.max(0, endsAt - player.world.now()) / STEP);
  pay(player, [thing(DropType.Cash, 0, steps * STEP_PRICE)]);
  endReform(player);
}

/** Breakthroughs lead to the advance of spirits that have one; further steps follow it. */
function breakThrough(player: Player, spirit: Spirit, isAdvance: boolean): void {
  const { upgraded, breakthrough, tid } = spirit;
  const data = row("spirits_data", tid) ?? refuse(Refusal.Invalid);
  const rates = ratesOf(spirit);
  const isLast = breakthrough === LAST_BREAKTHROUGH;
  // After the fifth breakthrough only the advance is left, and it happens once. A spirit at its
  // fifth step after the advance can go no further.
  if (isLast && (upgraded === 1 || !isAdvance)) refuse(Refusal.ConditionMissing);
  // An advance needs a spirit that has one, and before it all five breakthroughs. Once advanced, a
  // request for either kind takes the next ordinary step.
  if (isAdvance && (data.IfAdvance !== 1 || (upgraded === 0 && !isLast))) refuse(Refusal.ConditionMissing);
  // Grades up to 3 use the first of the two levels needed, higher ones the second.
  if (recordOf(player).level < rates.NeedLevel[data.Grade <= 3 ? 0 : 1]) refuse(Refusal.LevelTooLow);
  pay(player, stepPrice(tid, rates));
  if (isLast) Object.assign(spirit, { upgraded: 1, breakthrough: 0 });
  else spirit.breakthrough++;
  // Numbered after the change: the third breakthrough gives 1003, the advance 1010 and the second
  // step beyond it 1012. The price above belongs to the step before the change.
  const step = 1000 + 10 * spirit.upgraded + spirit.breakthrough;
  const gains = rows("break_buff").find(({ SpiritsID, SpiritsCoe }) => SpiritsID === tid && SpiritsCoe === step);
  if (gains?.IsSkin) spirit.awakened = 1;
}

function raiseStar(player: Player, spirit: Spirit, withReplacements: boolean): void {
  const next = row("spirit_star_data", spirit.star + 1) ?? refuse(Refusal.ConditionMissing);
  // A reform puts the level back to 1, so the level that the last reform demanded counts as
  // reached. A spirit at level 5 after two reforms is measured by the level in row 1, if that is
  // higher.
  const before = spirit.reformed ? (row("spirits_reform", spirit.reformed - 1)?.Level ?? 0) : 0;
  if (Math.max(spirit.level, before) < next.needLevel) refuse(Refusal.LevelTooLow);
  const price = next.costType.map((type, i) => thing(type, next.costId[i], next.costNumber[i]));
  pay(player, withReplacements ? replaced(player, price) : price);
  spirit.star++;
  const grade = row("spirits_data", spirit.tid)?.Grade ?? 1;
  // Grades start at 1 and the list of scores at 0.
  did(player, "starScore", row("start_rank_star_base", spirit.star)?.StarScore[grade - 1]);
}

/** The same price, where another item stands in for what is missing. The first cost is never replaced. */
function replaced(player: Player, [first, ...others]: Thing[]): Thing[] {
  const rest = others.flatMap((one) => {
    const missing = Math.max(0, one.amount - owned(player, one));
    const stand = rows("spirit_star_item").find(({ replace }) => replace.includes(one.index));
    if (!missing || !stand) return [one];
    return [{ ...one, amount: one.amount - missing }, thing(DropType.Item, stand.id, missing)];
  });
  return [first, ...rest];
}

function activateFate(player: Player, spirit: Spirit, partner: number): void {
  const { FateID } = row("spirits_data", spirit.tid) ?? refuse(Refusal.Invalid);
  // The partner must be one the spirit's data names, and each fate can be activated only once.
  if (!FateID.includes(partner) || spirit.fate.includes(partner)) refuse(Refusal.Invalid);
  if (!hasFound(player, partner)) refuse(Refusal.ConditionMissing);
  // Only this spirit's own list changes; the partner's stays as it is.
  spirit.fate.push(partner);
}

/**
 * The param matters for fates alone, where it is the partner's id.
 */
function develop(player: Player, spirit: Spirit, action: number, param: number): void {
  if (action === SpiritDevelop.Reform) startReform(player, spirit);
  else if (action === SpiritDevelop.Breakthrough || action === SpiritDevelop.Advance)
    breakThrough(player, spirit, action === SpiritDevelop.Advance);
  else if (action === SpiritDevelop.ReformAtOnce) payForReform(player, spirit);
  else if (action === SpiritDevelop.Star || action === SpiritDevelop.StarWithReplacements) {
    raiseStar(player, spirit, action === SpiritDevelop.StarWithReplacements);
  } else if (action === SpiritDevelop.Fate) activateFate(player, spirit, param);
  else refuse(Refusal.Invalid);
}

export default {
  shows: [
    showRecords(
      "tid",
      (player) => spiritsOf(player).list.map((spirit) => spiritInfo(player, spirit)),
      (player, soldiers) => player.send("DseAllSpiritInfo", { soldiers }),
      (player, soldiers) => player.send("DseUpdateSpiritInfo", { soldiers }),
    ),
    showWhole("DseReformInfo", (player) => {
      const { tid, endsAt } = reformOf(player);
      // The end time is empty while no reform runs. The interval and the cost are the same numbers
      // that payForReform charges by.
      return { spiritid: tid, endtime: tid ? String(endsAt) : "", interval: STEP, costnum: STEP_PRICE };
    }),
  ],
  pass(player) {
    // The id is copied out before the reform ends, because endReform sets it to 0 and the message
    // still needs it.
    const { tid, endsAt } = reformOf(player);
    if (!tid || endsAt > player.world.now()) return;
    endReform(player);
    player.send("DseSpiritDevelop", { code: 0, id: tid, action: SpiritDevelop.ReformDone });
  },
  on: {
    DceSpiritDevelop(player, { id, action, param }) {
      const code = attempt(() => develop(player, spiritOf(player, id), action, param));
      // Only a successful action counts as growth.
      if (code === 0) did(player, "grown");
      player.send("DseSpiritDevelop", { code, id, action, param });
      if (code === 0 && action === SpiritDevelop.Fate) {
        player.send("DseFateActive", { fatelist: [{ spirit1: id, spirit2: param }] });
      }
    },
    DceChangeSpiritSkin(player, { tid, skin_id }) {
      const code = attempt(() => {
        const spirit = spiritOf(player, tid);
        // The skins on offer are worked out afresh from the spirit's present state, so one that
        // isn't unlocked can't be put on.
        if (!spiritInfo(player, spirit).skin_unlocked.includes(skin_id)) refuse(Refusal.ConditionMissing);
        spirit.skin = skin_id;
      });
      player.send("DseChangeSpiritSkin", { tid, skin_id, code });
    },
  },
} satisfies Feature;
