import { DAY, HOUR } from "#framework/time/seconds";
import type {
  ChamptionShipsBattleRecord,
  ChamptionShipsInfo,
  ChamptionShipsPassRecord,
  ChamptionShipsPlayer,
  MessageFields,
} from "#protocol";
import { SEASON_DAYS } from "#protocol/requests/championship";
import { kept, type Player } from "../game/player";
import { row, rows } from "../game/tables";
import { card, personByUid } from "../people/people";
import { strengthOf } from "../people/resident";
import { powerOf } from "./strength";

/** Two days without a contest lie between the seasons. */
const PAUSE = 2;
const BEGIN_HOUR = 8;

type Member = ReturnType<typeof card> & Pick<ChamptionShipsPlayer, "region" | "medal" | "star" | "iswin" | "rank">;

/** How the player passed a grade. */
export enum Pass {
  Run = 1,
  Rank = 2,
}

/** What begins anew with each group. */
const fresh = () => ({
  medals: 0,
  run: 0,
  beaten: [] as string[],
  records: [] as MessageFields<ChamptionShipsBattleRecord>[],
});

export const newSeason = (start: number, grade = 1) => ({
  start,
  grade,
  star: (grade - 1) * 6,
  passes: Array.from(
    { length: grade - 1 },
    (_, i): MessageFields<ChamptionShipsPassRecord> =>
      i % 3 ? { grade: i + 1, passtye: Pass.Rank, param: 2 + (i % 5) } : { grade: i + 1, passtye: Pass.Run },
  ),
  /** The grades that the player held on the days that are rewarded, and which rewards are taken. */
  steps: [] as { day: number; grade: number; isget: boolean }[],
  /** Who meets the player, and in which grade on which day. */
  group: { key: "", uids: [] as string[] },
  /** Of this day, in all groups. */
  fights: 0,
  ...fresh(),
});

/** The player's season, and the group of the day. */
export const seasonOf = kept("championship", ({ world, isBeginner }) => ({
  ...newSeason(world.midnight(isBeginner ? 0 : -9), isBeginner ? 1 : 6),
  day: world.day(),
  /** What has happened since the player last looked; it is told once. */
  news: {} as MessageFields<ChamptionShipsInfo>,
}));

export type Season = ReturnType<typeof seasonOf>;

/** The day of the season, from 1 on. */
export const seasonDay = (player: Player) => Math.floor((player.world.now() - seasonOf(player).start) / DAY) + 1;

/** People come from four towns. */
export const regionOf = ({ uid }: Player) => 1 + (Number(uid) % 4);

/** The same number for the same words. */
function chance(...parts: (number | string)[]): number {
  let hash = 7;
  for (const char of parts.join()) hash = (hash * 31 + char.charCodeAt(0)) % 1_000_003;
  return ((hash * 48271) % 1_000_003) / 1_000_003;
}

export const endHour = () => row("champtionships_base", 1)?.countRank[0] ?? 22;

/** Who meets the player today: easy at first, hard in the last grades. They stay the same until the day or the grade ends. */
function rivalsOf(player: Player): string[] {
  const season = seasonOf(player);
  const key = `${season.day}_${season.grade}`;
  if (season.group.key === key) return season.group.uids;
  const { groupNum = 20 } = row("champtionships_base", 1) ?? {};
  const wanted = powerOf(player) * (0.62 + (0.55 * season.grade) / rows("champtionships_grade").length);
  const distance = new Map(
    rows("champtionships_npc").map(({ id }) => {
      const person = personByUid(player.world, String(id));
      return [String(id), Math.abs((person ? strengthOf(person) : 0) - wanted)];
    }),
  );
  const near = [...distance.keys()]
    .sort((a, b) => (distance.get(a) ?? 0) - (distance.get(b) ?? 0))
    .slice(0, 2 * groupNum);
  const uids = near.sort((a, b) => chance(key, a) - chance(key, b)).slice(0, groupNum - 1);
  season.group = { key, uids };
  return uids;
}

/** The group as it stands: the others win their medals through the day. */
export function groupOf(player: Player, isEnd = false): Member[] {
  const { world } = player;
  const { grade, day, medals, beaten, star } = seasonOf(player);
  const hour = (player.now() - world.midnight()) / HOUR;
  const passed = isEnd ? 1 : Math.min(1, Math.max(0, (hour - BEGIN_HOUR) / (endHour() - BEGIN_HOUR)));
  // in the first grades three fights a day are enough to come among the first
  const zeal = (7 * grade) / rows("champtionships_grade").length;
  const others = rivalsOf(player).flatMap((uid) => {
    const person = personByUid(world, uid);
    if (!person) return [];
    const medal = Math.floor(passed * (3 + zeal) * chance(uid, day) ** 1.5);
    const iswin = Number(beaten.includes(uid));
    return { ...card(person), uid, region: regionOf(person), medal, star: medal + 3 * grade, iswin, rank: 0 };
  });
  const own: Member = { ...card(player), region: 1, medal: medals, star, iswin: 0, rank: 0 };
  // who hasn't won stands behind all others, so that nobody moves up without a fight
  const order = (member: Member) => (member === own && medals === 0 ? 0 : member.power);
  return [...others, own]
    .sort((a, b) => b.medal - a.medal || order(b) - order(a))
    .map((member, i) => ({ ...member, rank: i + 1 }));
}

/** Moves on to the next grade, and into a new group. */
export function promote(season: Season, passtye: Pass, param = 0): void {
  season.passes.push({ grade: season.grade, passtye, param });
  season.grade++;
  Object.assign(season, fresh());
}

/** Begins a new day; a new season too when the last one is over. */
export function turnDay(player: Player): void {
  const season = seasonOf(player);
  if (seasonDay(player) > SEASON_DAYS + PAUSE) Object.assign(season, newSeason(player.world.midnight()));
  Object.assign(season, fresh(), { day: player.world.day(), fights: 0 });
}
