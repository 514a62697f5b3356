import type { DceDailyActivityOpt, TableRow } from "#protocol";
import { GiftState, Refusal, TaskState } from "#protocol/requests/common";
import { Offer } from "#protocol/requests/recharge";
import { DailyActivityOpt, DaySigned, INVESTMENT_PRICE, WelfareRefusal } from "#protocol/requests/welfare";
import { DropType } from "#rules/drop-type";
import { ACTIVE_TIP_TYPE } from "#runtime/system/game-dot";
import type { Feature } from "../../game/feature";
import { kept, keptToday, type Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { showWhole } from "../../game/show";
import { row, rows } from "../../game/tables";
import { tryToGain } from "../../own/answers";
import { type Count, feats } from "../../own/feats";
import { recordOf, vipLevel } from "../../own/record";
import { giftState, taskState } from "../../own/states";
import { did, doneToday } from "../../own/tally";
import { gift, pay, type Thing, thing } from "../../own/things";

const today = keptToday("welfare-today", () => ({
  meals: [] as number[],
  signed: DaySigned.No,
  tiers: [] as number[],
}));
/** Whoever has been here for long still has the last one to take. */
const levelsOf = kept("level-rewards", (player) => ({
  taken: player.isBeginner ? [] : [...reachedLevels(player).slice(0, -1)],
}));

const reachedLevels = (player: Player) =>
  rows("level_reward_data").flatMap(({ id }) => (id <= recordOf(player).level ? [id] : []));

/** How many days of a month have been signed. */
const signedOf = kept("signed-days", () => ({ month: 0, count: 0 }));

const clock = (player: Player) => new Date(player.now() * 1000);

function monthOf(player: Player) {
  const month = clock(player).getMonth() + 1;
  const signed = signedOf(player);
  return signed.month === month ? signed : Object.assign(signed, { month, count: 0 });
}

/** The meal that is on the table, if any. */
function servedNow(player: Player): TableRow<"food_supply_data"> | undefined {
  const time = clock(player);
  const now = time.getHours() * 60 + time.getMinutes();
  const minutes = ([hour, minute]: number[]) => 60 * hour + minute;
  const served = rows("food_supply_data").filter(
    ({ startTime, endTime }) => now >= minutes(startTime) && now <= minutes(endTime),
  );
  const { meals } = today(player);
  return served.find(({ id }) => !meals.includes(id)) ?? served[0];
}

function eat(player: Player): Thing[] {
  const meal = servedNow(player) ?? refuse(Refusal.TooSoon);
  const { meals } = today(player);
  if (meals.includes(meal.id)) refuse(WelfareRefusal.MealEaten);
  meals.push(meal.id);
  did(player, "meals");
  return gift(meal.gift);
}

const calendar = (player: Player) => rows("month_sign_data").filter(({ month }) => month === monthOf(player).month);

function signIn(player: Player): Thing[] {
  if (today(player).signed) refuse(Refusal.AlreadyTaken);
  const month = monthOf(player);
  const day = calendar(player)[month.count] ?? refuse(Refusal.NoneLeftToday);
  const isTwice = day.vipLevel > 0 && vipLevel(recordOf(player)) >= day.vipLevel;
  today(player).signed = isTwice ? DaySigned.Twice : DaySigned.Once;
  month.count++;
  return [thing(day.type, day.Item_id, day.Item_num * (isTwice ? 2 : 1))];
}

function claimLevel(player: Player, level: number): Thing[] {
  const reward = row("level_reward_data", level) ?? refuse(Refusal.Invalid);
  const { taken } = levelsOf(player);
  if (taken.includes(level)) refuse(Refusal.AlreadyTaken);
  if (recordOf(player).level < level) refuse(Refusal.LevelTooLow);
  taken.push(level);
  return gift(reward.giftID);
}

const rechargePlan = (player: Player) => {
  const plans = rows("recharge_daily_sum");
  return plans[player.world.day() % plans.length];
};

function tiers(player: Player): GiftState[] {
  const paid = doneToday(player, "recharged");
  return rechargePlan(player).money.map((money, i) => giftState(today(player).tiers.includes(i), paid >= money));
}

function claimTier(player: Player, tier: number): Thing[] {
  const state = tiers(player)[tier] ?? refuse(Refusal.Invalid);
  if (state !== GiftState.Waiting) refuse(state === GiftState.Taken ? Refusal.AlreadyTaken : Refusal.ConditionMissing);
  today(player).tiers.push(tier);
  return gift(rechargePlan(player).gift[tier]);
}

const fundsOf = kept("welfare-funds", () => ({
  hasInvested: false,
  hasFreeGift: false,
  invested: [] as number[],
  hasFund: false,
  fund: [] as number[],
}));

function investments(player: Player) {
  const { invested } = fundsOf(player);
  return rows("spirit_investment_data").map(({ id, Counts, Count }) => {
    const isDone = ((feats as Record<string, Count>)[Counts]?.(player) ?? 0) >= Count;
    return { id, status: taskState(invested.includes(id), isDone) };
  });
}

function invest(player: Player): Thing[] {
  const funds = fundsOf(player);
  if (funds.hasInvested) refuse(Refusal.AlreadyTaken);
  pay(player, [thing(DropType.RechargeCash, 0, INVESTMENT_PRICE)]);
  funds.hasInvested = true;
  return [];
}

function claimInvestment(player: Player, id: number): Thing[] {
  const { hasInvested, invested } = fundsOf(player);
  const status = investments(player).find((one) => one.id === id)?.status;
  if (!status) refuse(Refusal.ConditionMissing);
  if (!hasInvested) refuse(WelfareRefusal.NotInvested);
  if (status === TaskState.Claimed) refuse(Refusal.AlreadyTaken);
  invested.push(id);
  return gift(row("spirit_investment_data", id)?.gift);
}

function claimFreeGift(player: Player): Thing[] {
  const funds = fundsOf(player);
  if (funds.hasFreeGift) refuse(Refusal.AlreadyTaken);
  funds.hasFreeGift = true;
  return gift(rows("spirit_investment_base")[0].giftId);
}

/** The town joins bit by bit. */
const joined = (player: Player) => 40 + (player.world.day() % 7) * 20 + (fundsOf(player).hasFund ? 1 : 0);

function mayTake(player: Player, { id, type, parameter }: TableRow<"spirits_mass_reward">): boolean {
  const { fund, hasFund } = fundsOf(player);
  const reached = type === 3 ? recordOf(player).level : joined(player);
  return !fund.includes(id) && (type === 1 || hasFund) && reached >= parameter;
}

function claimFund(player: Player, id: number): Thing[] {
  const reward = row("spirits_mass_reward", id) ?? refuse(Refusal.Invalid);
  if (fundsOf(player).fund.includes(id)) refuse(Refusal.AlreadyTaken);
  if (!mayTake(player, reward)) refuse(Refusal.ConditionMissing);
  fundsOf(player).fund.push(id);
  return gift(reward.gift);
}

const waitsInFund = (wanted: number) => (player: Player) =>
  rows("spirits_mass_reward").some((reward) => reward.type === wanted && mayTake(player, reward));

function act(player: Player, { type, param }: DceDailyActivityOpt): Thing[] {
  if (type === DailyActivityOpt.State || type === DailyActivityOpt.LookAtFund) return [];
  if (type === DailyActivityOpt.Eat) return eat(player);
  if (type === DailyActivityOpt.SignIn) return signIn(player);
  if (type === DailyActivityOpt.ClaimLevel) return claimLevel(player, param);
  if (type === DailyActivityOpt.Invest) return invest(player);
  if (type === DailyActivityOpt.ClaimInvestment) return claimInvestment(player, param);
  if (type === DailyActivityOpt.ClaimFreeGift) return claimFreeGift(player);
  if (type === DailyActivityOpt.ClaimFund) return claimFund(player, param);
  return type === DailyActivityOpt.ClaimRecharge ? claimTier(player, param) : refuse(Refusal.Invalid);
}

export default {
  shows: [
    showWhole("DseDailyActivityData", (player) => ({
      dailyactivitydata: {
        foodsupplyid: rows("food_supply_data").map(({ id }) => (today(player).meals.includes(id) ? 1 : 0)),
        monthsignindex: monthOf(player).count,
        monthsignstate: today(player).signed,
        levelreward: levelsOf(player).taken,
        dailyrechargeid: rechargePlan(player).id,
        dailyrechargeprogress: doneToday(player, "recharged"),
        dailyrechargestate: tiers(player),
        isinvest: fundsOf(player).hasInvested,
        investfreegift: fundsOf(player).hasFreeGift,
        investdata: investments(player),
        spiritsgathercount: joined(player),
        spiritsgatherrecord: fundsOf(player).fund,
        ispurchase: fundsOf(player).hasFund,
      },
    })),
  ],
  dots: {
    [ACTIVE_TIP_TYPE.ACTIVE_TIP_DAILY_VITALITY_SUPPLY]: (player) => {
      const meal = servedNow(player);
      return !!meal && !today(player).meals.includes(meal.id);
    },
    [ACTIVE_TIP_TYPE.ACTIVE_TIP_DAILY_MONTHSIGN]: (player) =>
      !today(player).signed && monthOf(player).count < calendar(player).length,
    [ACTIVE_TIP_TYPE.ACTIVE_TIP_DAILY_LEVELREWARD]: (player) =>
      reachedLevels(player).some((level) => !levelsOf(player).taken.includes(level)),
    [ACTIVE_TIP_TYPE.ACTIVE_TIP_DAILY_SPIRITINVEST]: (player) => {
      const { hasInvested, hasFreeGift } = fundsOf(player);
      const isOpen = recordOf(player).level >= rows("spirit_investment_base")[0].openLevel;
      return (
        isOpen && (!hasFreeGift || (hasInvested && investments(player).some(({ status }) => status === TaskState.Done)))
      );
    },
    [ACTIVE_TIP_TYPE.ACTIVE_TIP_SPIRITSGATHER]: waitsInFund(1),
    [ACTIVE_TIP_TYPE.ACTIVE_TIP_SPIRITSGATHER1]: waitsInFund(2),
    [ACTIVE_TIP_TYPE.ACTIVE_TIP_SPIRITSGATHER2]: waitsInFund(3),
    [ACTIVE_TIP_TYPE.ACTIVE_TIP_DAILYTOTALRECHARGE]: (player) => tiers(player).includes(GiftState.Waiting),
  },
  sells(player, { id }) {
    if (id !== Offer.Fund) return [];
    fundsOf(player).hasFund = true;
    player.send("DseDailyActivityOpt", { res: 0, type: DailyActivityOpt.FundBought });
    return [];
  },
  fills: {
    DseDailyActivityOpt: { droplist: [8, 9] },
  },
  on: {
    DceDailyActivityOpt(player, request) {
      const { res, drops } = tryToGain(player, () => act(player, request));
      const { type, param } = request;
      const isTold = type === DailyActivityOpt.ClaimRecharge || type === DailyActivityOpt.ClaimFund;
      player.send("DseDailyActivityOpt", { res, type, param, droplist: isTold && drops.length ? { drops } : null });
    },
  },
} satisfies Feature;
