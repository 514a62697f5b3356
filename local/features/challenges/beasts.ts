/*
 * Handles the beast that visits all players and the three beasts hunted day by day. The visiting
 * beast offers inspiration and an end to waiting for cash; the three have boards, tasks and fights
 * to buy. Each pass posts letters for places that are due a reward. Both handlers answer a refusal
 * briefly and otherwise send the state as it is after the request.
 */
import type { DseHeianThreeBossOpt, MessageFields } from "#protocol";
import { BEASTS, ChallengeRefusal, ModeDot, ThreeBossOpt, WorldBossOpt } from "#protocol/requests/challenges";
import { Refusal, TaskState } from "#protocol/requests/common";
import { MailBox } from "#protocol/requests/mail";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { attempt, refuse } from "../../game/refusal";
import { row, rows } from "../../game/tables";
import { tryToGain } from "../../own/answers";
import {
  BEAST_LIFE,
  beastBoard,
  beastsToday,
  buyBeastFight,
  hunterPlaces,
  inspirationOf,
  placesToReward,
  takeTask,
  tasksOf,
  visitBoard,
  visitOf,
} from "../../own/beasts";
import { gift, pay, thing } from "../../own/things";
import { post } from "../../people/mailbox";

const GOLD_BUFF = 1;

/**
 * Gold and cash have separate counts and limits. With a limit of 5, counts 0 to 4 may pay and a
 * count of 5 is refused.
 */
function inspire(player: Player, buff: number): void {
  const base = row("demon_disrupt_base_data", 1) ?? refuse(Refusal.NotOpen);
  const { mine } = visitOf(player);
  // Any number other than GOLD_BUFF is taken as cash.
  const kind = buff === GOLD_BUFF ? "gold" : "cash";
  if (mine[kind] >= (kind === "gold" ? base.goldBuffTime : base.cashBuffTime)) refuse(ChallengeRefusal.InspiredEnough);
  pay(player, [
    kind === "gold" ? thing(DropType.Gold, 0, base.goldBuffPrice) : thing(DropType.Cash, 0, base.cashBuffPrice),
  ]);
  // Raised only after the payment went through.
  mine[kind]++;
}

/** Whoever has struck the beast hears of the reward when it has gone. */
function rewardVisit(player: Player): void {
  // Both ends of a rank range belong to it. A place outside all ranges still gets its letter, and
  // gift is then called without an id.
  for (const place of placesToReward(player)) {
    const step = rows("demon_disrupt_rank").find(({ rank, rank_1 }) => rank <= place && place <= rank_1);
    const content = `赤目虎回山里去了。这次你排在第${place}名，谢礼在匣子里。`;
    post(player, { box: MailBox.Rewards, title: "百妖夜行", content, reward: gift(step?.gift) });
  }
}

/** The hunters of a day hear of their places on the next one. */
function rewardHunt(player: Player): void {
  for (const { beast, place } of hunterPlaces(player)) {
    const step = rows("three_boss_rank").find(({ rank, rank_1 }) => rank <= place && place <= rank_1);
    // Beasts count from 1, so beast 2 has its name at BEASTS + 2, while its gift below is the
    // second of three, at index 1.
    const name = row("npc_data", BEASTS + beast)?.Name_l;
    const content = `昨天的猎兽榜上，你在${name}那里排第${place}名。谢礼在匣子里。`;
    const reward = gift([step?.giftone, step?.gifttwo, step?.giftthree][beast - 1]);
    post(player, { box: MailBox.Rewards, title: "猎兽榜", content, reward });
  }
}

/**
 * Sends the whole state with each answer. It is read here, after the request has done its work, so
 * the counts already include a fight just bought.
 */
function tellBeasts(player: Player, answer: MessageFields<DseHeianThreeBossOpt>): void {
  const { fights, bought } = beastsToday(player);
  player.send("DseHeianThreeBossOpt", {
    ...answer,
    battletimes: fights,
    buytimes: bought,
    topranklist: [1, 2, 3].map((beast) => {
      // Only the list is cut to three. The player's own rank comes from the board as it is, and
      // may lie below them.
      const { ranklist, selfrank } = beastBoard(player, beast);
      return { ranklist: ranklist.slice(0, 3), selfrank };
    }),
    tasklist: tasksOf(player),
  });
}

export default {
  dots: {
    [ModeDot.WorldBoss]: (player) => visitOf(player).isHere,
    // A task counts only while it is in the state Done.
    [ModeDot.ThreeBosses]: (player) => tasksOf(player).some(({ state }) => state === TaskState.Done),
  },
  pass(player) {
    rewardVisit(player);
    rewardHunt(player);
  },
  start: (player) => tellBeasts(player, { optype: ThreeBossOpt.State }),
  fills: {
    DseWorldBossOpt: {
      gold: "always",
      cash: "always",
      buff: "always",
      ranklist: "always",
      param: "always",
      countdowntime: "always",
      activeendtime: "always",
      ramdomlist: "always",
    },
    DseHeianThreeBossOpt: {
      topranklist: "always",
      battletimes: "always",
      buytimes: "always",
      tasklist: "always",
      ranklist: [ThreeBossOpt.Ranking],
      score: [ThreeBossOpt.Ranking],
      reward: [ThreeBossOpt.Claim],
    },
  },
  on: {
    DceWorldBossOpt(player, { optype, buffid }) {
      // inspire fetches the visit for itself, and the answer below reads this one. Both must be
      // the same object, or the new count wouldn't show.
      const { mine, visit } = visitOf(player);
      const res = attempt(() => {
        if (optype === WorldBossOpt.Inspire) inspire(player, buffid);
        else if (optype === WorldBossOpt.Revive) {
          pay(player, [thing(DropType.Cash, 0, row("demon_disrupt_base_data", 1)?.coolDownPrice ?? 0)]);
          // Follows the payment, so whoever can't pay goes on waiting.
          mine.waitUntil = 0;
        } else if (optype !== WorldBossOpt.State) refuse(Refusal.Invalid);
      });
      // State changes nothing above and goes straight on to the full answer.
      if (res) {
        player.send("DseWorldBossOpt", { res, optype, buffid });
        return;
      }
      player.send("DseWorldBossOpt", {
        optype,
        buffid,
        gold: mine.gold,
        cash: mine.cash,
        buff: inspirationOf(player),
        ranklist: visitBoard(player),
        param: mine.damage,
        countdowntime: String(mine.waitUntil),
        activeendtime: String(visit?.end ?? 0),
        ramdomlist: BEAST_LIFE,
      });
    },
    DceHeianThreeBossOpt(player, { optype, param }) {
      const { res, gained } = tryToGain(player, () => {
        // takeTask yields the id of a gift, which tryToGain then gives to the player.
        if (optype === ThreeBossOpt.Claim) return gift(takeTask(player, param));
        if (optype === ThreeBossOpt.BuyTry) pay(player, [thing(DropType.Cash, 0, buyBeastFight(player))]);
        else if (optype === ThreeBossOpt.Ranking && ![1, 2, 3].includes(param)) refuse(Refusal.Invalid);
        // State and a valid ranking gain nothing; a bought fight shows in the state instead.
        return [];
      });
      if (res) player.send("DseHeianThreeBossOpt", { res, optype, param });
      else if (optype === ThreeBossOpt.Ranking) {
        // Damage is stored under the beast's number, so place 0 belongs to none. Without it, the
        // scores stand in the order of beasts 1, 2 and 3.
        const score = beastsToday(player).damage.slice(1);
        tellBeasts(player, { optype, param, ranklist: beastBoard(player, param), score });
      } else tellBeasts(player, { optype, param, reward: gained });
    },
  },
} satisfies Feature;
