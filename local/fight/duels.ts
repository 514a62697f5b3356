import { randomBelow } from "../game/chance";
import type { Player } from "../game/player";
import { Fight } from "./fight";
import { LiveFight } from "./live-fight";
import { type FightRecord, leaderOf } from "./record";
import { keepRecord } from "./records";
import { teamOf } from "./teams";

/** A fight of two people that nobody follows; the same seed brings the same one. */
export function fightOut(guest: Player, host: Player, seed: number, battleid: string, battletype: number): FightRecord {
  const challenge = { team: teamOf(host), leader: leaderOf(host) };
  const fight = new Fight(teamOf(guest), challenge.team, seed);
  return new LiveFight(fight, challenge, leaderOf(guest), { battleid, battletype }).finish().battleinfo;
}

/** One that counts: whoever hears of it later can see how it went. */
export function meet(guest: Player, host: Player, battletype: number): FightRecord {
  const seed = randomBelow(2 ** 32);
  const record = fightOut(guest, host, seed, `${guest.uid}_${host.uid}_${seed}`, battletype);
  keepRecord(guest.world, record);
  return record;
}
