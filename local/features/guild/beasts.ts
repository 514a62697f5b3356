/*
 * Serves the guild's beast hunt: daily missions, the exchange of trophies, the levels a player can
 * beat and the record of attacks. Missions have no progress of their own: it is worked out from
 * the day's tally each time, and only the claimed ids are kept. Claims and exchanges return their
 * things to the common answer, which also gets the function that builds the reply.
 */
import type { GrowUpInfo } from "#protocol";
import { Refusal, TaskState } from "#protocol/requests/common";
import { ALL_TROPHIES, HuntMission } from "#protocol/requests/world-map";
import type { Feature } from "../../game/feature";
import { keptToday, type Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { row, rows } from "../../game/tables";
import { knownLand } from "../../land";
import { renewBeasts } from "../../land/beasts";
import { highestLevel } from "../../land/hunt";
import { answer } from "../../own/answers";
import { huntsOf } from "../../own/hunting";
import { claimableFirst, taskState } from "../../own/states";
import { type Deed, doneToday } from "../../own/tally";
import { gift, owned, pay, type Thing, thing } from "../../own/things";

/**
 * Holds the ids of missions whose reward was taken, for the current day.
 */
const missionsToday = keptToday("hunt-missions", () => ({ taken: [] as number[] }));

function missionsOf(player: Player): Required<GrowUpInfo>[] {
  return rows("guild_world_boss_mission").map(({ id: taskid, deed, times }) => {
    // Progress stops at the goal, so 7 deeds for a goal of 5 show as 5, and reaching it is what
    // makes the mission done.
    const param = Math.min(times, doneToday(player, deed as Deed));
    return { taskid, param, state: taskState(missionsToday(player).taken.includes(taskid), param >= times) };
  });
}

function claimMission(player: Player, id: number): Thing[] {
  const { state } = missionsOf(player).find(({ taskid }) => taskid === id) ?? refuse(Refusal.Invalid);
  // A state other than Done is either zero, with the goal not yet reached, or something else, with
  // the reward already taken.
  if (state !== TaskState.Done) refuse(state ? Refusal.AlreadyTaken : Refusal.ConditionMissing);
  // Noted with the claim, so the state worked out for the reply already shows the mission as
  // taken.
  missionsToday(player).taken.push(id);
  return gift(row("guild_world_boss_mission", id)?.giftid);
}

/** @param times as often as there are trophies for, unless a number is asked for */
function exchange(player: Player, id: number, times = Infinity): Thing[] {
  const offer = row("guild_world_boss_exchange", id) ?? refuse(Refusal.Invalid);
  const price = thing(offer.fromtype, offer.fromid, offer.fromcount);
  // Rounds down to whole exchanges: 17 trophies at 5 each allow 3, cost 15 and leave 2. If more
  // are asked for than the trophies allow, the player gets as many as possible.
  const count = Math.min(times, Math.floor(owned(player, price) / price.amount));
  // When everything is exchanged at once, an offer the player can't afford gives nothing instead
  // of refusing, or it would stop the offers after it.
  if (count < 1) return times === Infinity ? [] : refuse(Refusal.ConditionMissing);
  pay(player, [{ ...price, amount: count * price.amount }]);
  return [thing(offer.totype, offer.toid, count * offer.tocount)];
}

export default {
  pass({ world }) {
    const land = knownLand(world);
    // Beasts are renewed as time passes, but only in a world that already has its land.
    if (land) renewBeasts(land);
  },
  fills: {
    DseGuildBigEarthChallengeOpt: { tasklist: "always", reward: [2] },
  },
  on: {
    DceGuildBigEarthBossTypeData(player) {
      // The table can have several rows of one type, and the Set leaves each type once.
      const kinds = [...new Set(rows("guild_world_boss").map(({ type }) => type))];
      const bosstypelevelinfo = kinds.map((bosstype) => ({ bosstype, canbeatlevel: highestLevel(player, bosstype) }));
      player.send("DseGuildBigEarthBossTypeData", { bosstypelevelinfo });
    },
    DceGuildBigEarthExchangeOpt(player, { id, times }) {
      // For all trophies the offers are worked through one after another, each with its own
      // payment. For a single offer, a number below 1 counts as 1.
      const act = () =>
        id === ALL_TROPHIES
          ? rows("guild_world_boss_exchange").flatMap((offer) => exchange(player, offer.id))
          : exchange(player, id, Math.max(1, times));
      answer(player, "DseGuildBigEarthExchangeOpt", { id, times }, act, (reward) => ({ reward }));
    },
    DceGuildBigEarthChallengeOpt(player, { type, param }) {
      // Every type but a claim just gets the current list, with no reward.
      const act = () => (type === HuntMission.Claim ? claimMission(player, param) : []);
      answer(player, "DseGuildBigEarthChallengeOpt", { type, param }, act, (reward) => ({
        tasklist: claimableFirst(missionsOf(player)),
        reward,
      }));
    },
    DceGuildBigEarthAttackRecord(player) {
      player.send("DseGuildBigEarthAttackRecord", { attackrecords: huntsOf(player).records });
    },
  },
} satisfies Feature;
