/*
 * Decides what paid goods bring and lets players claim what comes with them: the first-purchase
 * gift, the daily reward of a card and the free pack of the day. A purchase comes in through
 * sells, which updates the kept records and returns the things to give. Claims come in as
 * requests, check the same records, mark the claim and only then return the gift. The answers read
 * the records afresh, so they show what a claim has changed.
 */
import { GiftState, Refusal } from "#protocol/requests/common";
import { Option } from "#protocol/requests/options";
import { FirstRecharge, FREE_SPECIAL, RechargeKind, RechargeOpt } from "#protocol/requests/recharge";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../game/feature";
import { kept, keptToday, type Player } from "../game/player";
import { refuse } from "../game/refusal";
import { option, row, rows } from "../game/tables";
import { answer } from "../own/answers";
import { paymentsOf, settleDue } from "../own/payments";
import { giftState } from "../own/states";
import { gift, type Thing, thing } from "../own/things";

/** `paid`: the first goods that were paid for. */
const giftOf = kept("first-recharge", ({ isBeginner }) => ({ isTaken: !isBeginner, paid: 0 }));

function firstRecharge(player: Player) {
  const { isTaken, paid } = giftOf(player);
  return { state: giftState(isTaken, paid > 0), rechargeid: paid };
}

interface DayCard {
  /** The day after the last one. */
  end: number;
  /** The day of the last reward. */
  claimed: number;
}

/** By the days that they last. */
const cardsOf = kept("day-cards", () => ({ cards: {} as Record<number, DayCard> }));
/**
 * Free and paid packs share this one list of ids.
 */
const specialsToday = keptToday("daily-specials", () => ({ taken: [] as number[] }));

function rechargeData(player: Player) {
  const today = player.world.day();
  // The end is exclusive: a 30-day card bought on day 100 ends at 130, shows 30 days left at once
  // and is gone on day 130.
  const daycardlist = Object.entries(cardsOf(player).cards)
    .filter(([, { end }]) => end > today)
    .map(([day, { end, claimed }]) => ({ day: Number(day), remainday: end - today, isget: Number(claimed === today) }));
  const everydaychargelist = specialsToday(player).taken.map((type) => ({ type }));
  return { daycardlist, everydaychargelist, rechargeid: paymentsOf(player).bought };
}

function claimCard(player: Player, days: number): Thing[] {
  const today = player.world.day();
  const card = cardsOf(player).cards[days];
  if (!card || card.end <= today) refuse(Refusal.ConditionMissing);
  if (card.claimed === today) refuse(Refusal.AlreadyTaken);
  card.claimed = today;
  return gift(rows("recharge_data").find(({ daycount }) => daycount === days)?.daygetgiftid);
}

function claimSpecial(player: Player, id: number): Thing[] {
  const special = row("recharge_daily_special", id);
  // A pack with a recharge_id has to be paid for and comes through sells, so it can't be claimed
  // here.
  if (!special || special.recharge_id) refuse(Refusal.Invalid);
  const { taken } = specialsToday(player);
  if (taken.includes(FREE_SPECIAL)) refuse(Refusal.AlreadyTaken);
  taken.push(FREE_SPECIAL);
  return gift(special.gift_id);
}

export default {
  commands: {
    setfirst: (player) => Object.assign(giftOf(player), { isTaken: false, paid: 0 }),
  },
  pass: settleDue,
  sells(player, { id, type, number, giving_picture, giving_subsequent, daycount }) {
    // Once paid holds an id the gift is no longer Coming, so later purchases leave it as it is.
    if (firstRecharge(player).state === GiftState.Coming) {
      giftOf(player).paid = id;
      player.send("DseFirstRechargeData", { type: FirstRecharge.State, ...firstRecharge(player) });
    }
    // This works only if bought gets the id after sells has run; otherwise no purchase would count
    // as the first.
    const isFirst = !paymentsOf(player).bought.includes(id);
    // With a number of 60 and giving_picture set, the first purchase brings 120; later ones add
    // giving_subsequent instead.
    const more = isFirst ? (giving_picture ? number : 0) : giving_subsequent;
    if (type === RechargeKind.RechargeCash) return [thing(DropType.RechargeCash, 0, number + more)];
    if (type === RechargeKind.Cash) return [thing(DropType.Cash, 0, number + more)];
    if (type === RechargeKind.Card && daycount) {
      const { cards } = cardsOf(player);
      const today = player.world.day();
      const { end = 0, claimed = 0 } = cards[daycount] ?? {};
      // Bought on day 100 for 30 days, a card ends at 130; renewed on day 110 it ends at 160, and
      // renewed after a lapse, on day 200, at 230. Keeping claimed stops a renewal from opening a
      // second reward on the same day.
      cards[daycount] = { claimed, end: Math.max(today, end) + daycount };
      return [thing(DropType.Cash, 0, number)];
    }
    const special = rows("recharge_daily_special").find(({ recharge_id }) => recharge_id === id);
    if (!special) return [];
    specialsToday(player).taken.push(special.id);
    return [thing(DropType.Cash, 0, number), ...gift(special.gift_id)];
  },
  fills: {
    DseFirstRechargeData: { state: "always", rechargeid: "always", droplist: [2] },
    DseRechargeOpt: { rechargedata: "always", droplist: [2, 3, 4] },
  },
  on: {
    DceRechargeOpt(player, { type, param }) {
      const act = () => {
        if (type === RechargeOpt.ClaimCard) return claimCard(player, param);
        return type === RechargeOpt.ClaimSpecial ? claimSpecial(player, param) : [];
      };
      answer(player, "DseRechargeOpt", { type, param }, act, (droplist) => ({
        rechargedata: rechargeData(player),
        droplist,
      }));
    },
    DceFirstRechargeData(player, { type }) {
      const act = () => {
        if (type !== FirstRecharge.Claim) return [];
        // Not paid yet and already taken get the same refusal, as only Waiting lets the gift out.
        if (firstRecharge(player).state !== GiftState.Waiting) refuse(Refusal.ConditionMissing);
        giftOf(player).isTaken = true;
        return gift(option(Option.FirstRechargeGift));
      };
      answer(player, "DseFirstRechargeData", { type }, act, (droplist) => ({ ...firstRecharge(player), droplist }));
    },
  },
} satisfies Feature;
