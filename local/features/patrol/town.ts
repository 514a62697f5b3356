/*
 * Moves a player by dice around a ring of slates and carries out what the slate reached asks for.
 * A single throw leaves its game open in the patrol state, to be finished by a later Dig or Guess,
 * while ten throws settle their games within the same request. The handler runs the operation
 * inside attempt: a refusal is answered with its code, a success with the fields of the operation
 * and the patrol state as it is afterwards.
 */
import type { DceTownPatrolOpt, DseTownPatrolOpt, MessageFields, TownPatrolOneMove } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { Privilege } from "#protocol/requests/options";
import { LAP, Plot, TEN_DICE, TownEvent, TownPatrol } from "#protocol/requests/patrol";
import { DropType } from "#rules/drop-type";
import { anyOf, randomBelow, shuffled } from "../../game/chance";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { attempt, refuse } from "../../game/refusal";
import { privilege, row } from "../../game/tables";
import { DIE_TIME, diceOf, newLap, patrolLevel, patrolOf, patrolToday } from "../../own/patrol";
import { recordOf, vipLevel } from "../../own/record";
import { did } from "../../own/tally";
import { gain, gift, merged, pay, type Thing, thing } from "../../own/things";

const PLOTS = 24;
const TRAPS = 5;
const TREASURES = 11;
/** Nobody digs faster than this, in milliseconds for a plot. */
const FASTEST_TAP = 80;
/** Of the treasures in a field, those that are found when ten dice are thrown at once. */
const FOUND_IN_PASSING = 6;
const TEN = 10;

type Move = MessageFields<TownPatrolOneMove>;
type Answer = MessageFields<DseTownPatrolOpt>;

/** One of the things that people of the town give away. */
function find(player: Player): Thing {
  return anyOf(gift(patrolLevel(player).Finds));
}

function field(player: Player): Thing[] {
  // Built by index, with 0 to 4 as traps, 5 to 15 as treasures and 16 to 23 as empty plots. The
  // shuffle then changes only the places, so the numbers of each kind are fixed.
  const plots = Array.from({ length: PLOTS }, (_, i) => {
    if (i < TRAPS) return thing(Plot.Trap as DropType, 0, 0);
    return i < TRAPS + TREASURES ? find(player) : thing(Plot.Empty as DropType, 0, 0);
  });
  return shuffled(plots);
}

/**
 * Tells treasures by a type above 0, so it relies on traps and empty plots having types that are
 * not.
 */
const treasures = (plots: Thing[]) => plots.filter(({ type }) => type > 0);

/** Win 1, draw 0, loss -1, and what it brings. */
function guess(player: Player): { guessres: number; drops: Thing[] } {
  // A draw of 0, 1 or 2 becomes 1, 0 or -1. The index 1 - guessres turns it back, so a win takes
  // the first gift and a loss the third.
  const guessres = 1 - randomBelow(3);
  if (guessres === 1) patrolOf(player).wins++;
  return { guessres, drops: gift(patrolLevel(player).MorraGift[1 - guessres]) };
}

/** Walks on and pays for the walk; what waits at its end stays to be done. */
function walk(player: Player, slatenum: number, costspell: boolean): Move {
  const patrol = patrolOf(player);
  patrol.pos += slatenum;
  // Slates are numbered from 1 to LAP. If LAP were 30, going 5 on from 28 gives 33, which becomes
  // slate 3 of the next lap. The new events must be there before the slate is read below, as the
  // player already stands in the new lap.
  if (patrol.pos > LAP) {
    patrol.pos -= LAP;
    patrol.laps++;
    patrol.unclaimedLaps++;
    patrol.events = newLap();
  }
  const eventtype = patrol.events[patrol.pos - 1];
  // Gold is paid per slate, for the further moves as well as for the throw itself.
  const getgold = patrolLevel(player).Gold * slatenum;
  gain(player, [thing(DropType.Gold, 0, getgold)]);
  return { slatenum, eventtype, getgold, costspell };
}

const stepsOf = (event?: number | null) => (event === TownEvent.OneStep ? 1 : event === TownEvent.TwoSteps ? 2 : 0);

/** A throw, with the further moves that it leads to. */
function roll(player: Player): Move[] {
  const patrol = patrolOf(player);
  if (diceOf(player) < 1) refuse(Refusal.NoneLeftToday);
  patrol.dice--;
  did(player, "diceThrown");
  // A throw gives up a game that was still open, so it can't be finished from another slate.
  patrol.game = TownEvent.None;
  // A loaded die of 0 means an ordinary throw from 1 to 6. A loaded one counts once and is cleared
  // below.
  const moves = [walk(player, patrol.loadedDie || 1 + randomBelow(6), true)];
  patrol.loadedDie = 0;
  // A slate with steps moves the player on at once, perhaps onto another of its kind: a throw of 4
  // onto TwoSteps adds a move of 2, and one of 1 if that ends on OneStep. The loop stops at the
  // first slate without steps, so the last move is the one whose event is still to be dealt with.
  for (let steps = stepsOf(moves[0].eventtype); steps > 0; steps = stepsOf(moves.at(-1)?.eventtype)) {
    moves.push(walk(player, steps, false));
  }
  return moves;
}

function rollOnce(player: Player): Answer {
  const patrol = patrolOf(player);
  const movelist = roll(player);
  // The moves before the last ended on slates with steps, so a reward or a game can only be here.
  const last = movelist[movelist.length - 1];
  if (last.eventtype === TownEvent.Reward || last.eventtype === TownEvent.Gift) {
    patrol.gifts++;
    last.droplist = { drops: gain(player, [find(player)]) };
  } else if (last.eventtype === TownEvent.Field) {
    patrol.field = field(player);
    last.farmland = { drops: patrol.field };
  }
  // The event is stored whatever it is, but only Field and Morra are ever finished by a later
  // request.
  patrol.game = last.eventtype ?? TownEvent.None;
  return { movelist };
}

/** Up to ten throws; their games play themselves. */
function rollTen(player: Player): Answer {
  const record = recordOf(player);
  if (record.level < TEN_DICE.level) refuse(Refusal.LevelTooLow);
  if (vipLevel(record) < TEN_DICE.vip) refuse(Refusal.VipTooLow);
  const patrol = patrolOf(player);
  const movelist: Move[] = [];
  const won: Thing[] = [];
  // The number of throws is settled before the first one: 4 dice give 4 throws, 25 give 10.
  // Without dice it is still 1, so that roll refuses instead of an empty answer going out.
  for (let left = Math.min(TEN, Math.max(1, diceOf(player))); left > 0; left--) movelist.push(...roll(player));
  // These games are settled on the spot and never stored. A field is already shuffled, so its
  // first six treasures are a random choice from the eleven.
  for (const move of movelist) {
    if (move.eventtype === TownEvent.Morra) {
      const { guessres, drops } = guess(player);
      move.guessres = guessres;
      won.push(...drops);
    } else if (move.eventtype === TownEvent.Field) {
      won.push(...treasures(field(player)).slice(0, FOUND_IN_PASSING));
    } else if (move.eventtype === TownEvent.Reward || move.eventtype === TownEvent.Gift) {
      patrol.gifts++;
      won.push(find(player));
    }
  }
  return { movelist, optiondroplist: { drops: merged(gain(player, won)) } };
}

/** The game that the player has come to, once. */
function finish(player: Player, game: TownEvent): void {
  const patrol = patrolOf(player);
  if (patrol.game !== game) refuse(Refusal.ConditionMissing);
  // Cleared before anything is given out, so the same game can't pay twice.
  patrol.game = TownEvent.None;
}

function dig(player: Player, { hoepos, param }: DceTownPatrolOpt): Answer {
  const patrol = patrolOf(player);
  const opened = new Set(hoepos);
  // The set drops doubles, so a smaller size means a plot was named twice. Plots count from 1, and
  // 0 or 25 finds nothing in a field of 24. All this comes before finish, so a refused request
  // leaves the field open.
  if (opened.size !== hoepos.length || hoepos.some((plot) => !patrol.field[plot - 1])) refuse(Refusal.Invalid);
  finish(player, TownEvent.Field);
  if (opened.size === PLOTS) {
    // Only a field dug up whole has a time, and it counts as at least 24 * 80 = 1920 milliseconds.
    // A stored 0 means no time yet, which Math.min would otherwise keep as the best.
    const time = Math.max(param, PLOTS * FASTEST_TAP);
    patrol.fastestField = patrol.fastestField ? Math.min(patrol.fastestField, time) : time;
  }
  const found = treasures(hoepos.map((plot) => patrol.field[plot - 1] as Thing));
  patrol.field = [];
  // one by one: the player counts them
  return { optiondroplist: { drops: gain(player, found) } };
}

const diePurchases = (player: Player) =>
  privilege(Privilege.DicePurchases, vipLevel(recordOf(player))) - patrolToday(player).bought;

function buyDie(player: Player): Answer {
  const today = patrolToday(player);
  const prices = row("patrol_base", 1)?.PatrolCost ?? refuse(Refusal.NotOpen);
  if (diePurchases(player) <= 0) refuse(Refusal.NoPurchasesLeft);
  // The price depends on the purchases of the day, and the last price repeats: with prices of 10,
  // 20 and 30, the fifth die costs 30.
  pay(player, [thing(DropType.Cash, 0, prices[Math.min(today.bought, prices.length - 1)])]);
  today.bought++;
  // Starts from diceOf and not from the stored number, so that dice which have come back meanwhile
  // are counted too.
  patrolOf(player).dice = diceOf(player) + 1;
  return {};
}

function claimLaps(player: Player): Answer {
  const patrol = patrolOf(player);
  if (!patrol.unclaimedLaps) refuse(Refusal.ConditionMissing);
  // The gift is drawn anew for each lap and merged only afterwards.
  const laps = Array.from({ length: patrol.unclaimedLaps }, () => gift(row("patrol_base", 1)?.GiftID));
  patrol.unclaimedLaps = 0;
  return { optiondroplist: { drops: gain(player, merged(laps.flat())) } };
}

/** By `Tasktype`. */
function counts(player: Player): number[] {
  const { laps, wins, fastestField, gifts, bestScore } = patrolOf(player);
  // The position is the Tasktype that the goals refer to, so the order must not change. The 0 in
  // front fills the place of type 0, which the list of achievements leaves out.
  return [0, laps, wins, fastestField, gifts, bestScore];
}

const listsGoals: number[] = [TownPatrol.State, TownPatrol.ClaimLaps, TownPatrol.ClaimAchievement];

const goals = (player: Player) => ({
  achievementlist: counts(player).flatMap((times, id) => (id ? [{ id, times }] : [])),
  awardlist: patrolOf(player).awards,
});

function claimAchievement(player: Player, id: number): Answer {
  const { awards } = patrolOf(player);
  const goal = row("patrol_achievement", id) ?? refuse(Refusal.Invalid);
  const count = counts(player)[goal.Tasktype];
  // Judge 1 asks for at least Taskpara. Otherwise less is better, as with the fastest field, and 0
  // means not done yet: for a Taskpara of 5000, 4200 is enough, while 6000 and 0 are not.
  const isReached = goal.Judge === 1 ? count >= goal.Taskpara : count > 0 && count <= goal.Taskpara;
  if (awards.includes(id)) refuse(Refusal.AlreadyTaken);
  if (!isReached) refuse(Refusal.ConditionMissing);
  awards.push(id);
  gain(player, gift(goal.AchieveGift));
  return {};
}

function act(player: Player, request: DceTownPatrolOpt): Answer {
  const { type, param } = request;
  if (type === TownPatrol.State) return {};
  if (type === TownPatrol.Roll) return rollOnce(player);
  if (type === TownPatrol.RollTen) return rollTen(player);
  if (type === TownPatrol.Dig) return dig(player, request);
  if (type === TownPatrol.BuyDie) return buyDie(player);
  if (type === TownPatrol.ClaimLaps) return claimLaps(player);
  if (type === TownPatrol.ClaimAchievement) return claimAchievement(player, param);
  // Only a guess gets past this line. Its param is checked for the range 1 to 3 and nothing more,
  // since guess draws the outcome itself.
  if (type !== TownPatrol.Guess || param < 1 || param > 3) refuse(Refusal.Invalid);
  finish(player, TownEvent.Morra);
  const { guessres, drops } = guess(player);
  return { guessres, optiondroplist: { drops: gain(player, drops) } };
}

function patrolinfo(player: Player) {
  const { pos, restedAt, events, laps, unclaimedLaps } = patrolOf(player);
  return {
    pos,
    patrolspells: diceOf(player),
    lastrecovertime: String(restedAt),
    remainbuy: Math.max(0, diePurchases(player)),
    slatelist: events,
    finishtimes: laps,
    circlereward: unclaimedLaps,
    recoverinterval: DIE_TIME,
  };
}

export default {
  commands: {
    settown(player, event) {
      const patrol = patrolOf(player);
      patrol.events.fill(TownEvent.None);
      // Positions count from 1 and the array from 0, so this index is the next slate: from slate 1
      // it is index 1, which is slate 2, and the loaded die of 1 leads there.
      patrol.events[patrol.pos % LAP] = event;
      patrol.loadedDie = 1;
    },
  },
  fills: {
    DseTownPatrolOpt: {
      guessres: [3],
      optiondroplist: [3, 4, 7, 8],
      movelist: [2, 8],
      patrolinfo: "always",
      achievementlist: [1, 7, 9],
      awardlist: [1, 7, 9],
    },
  },
  on: {
    DceTownPatrolOpt(player, request) {
      const { type, param } = request;
      let fields: Answer = {};
      const res = attempt(() => {
        fields = act(player, request);
      });
      if (res) player.send("DseTownPatrolOpt", { type, param, res });
      else
        player.send("DseTownPatrolOpt", {
          ...fields,
          type,
          param,
          patrolinfo: patrolinfo(player),
          ...(listsGoals.includes(type) ? goals(player) : {}),
        });
    },
  },
} satisfies Feature;
