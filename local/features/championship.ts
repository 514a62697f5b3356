import type { ChamptionShipsInfo, MessageFields } from "#protocol";
import { ChampionshipOpt, ChampionshipRefusal } from "#protocol/requests/championship";
import { Refusal } from "#protocol/requests/common";
import { DropType } from "#rules/drop-type";
import { duel } from "../fight/challenges";
import { Fight } from "../fight/fight";
import { LiveFight } from "../fight/live-fight";
import { leaderOf } from "../fight/record";
import { keepRecord } from "../fight/records";
import { teamOf } from "../fight/teams";
import type { Feature } from "../game/feature";
import type { Player } from "../game/player";
import { attempt, refuse } from "../game/refusal";
import { row, rows } from "../game/tables";
import { endHour, groupOf, Pass, promote, SEASON_DAYS, seasonDay, seasonOf, turnDay } from "../own/championship";
import { recordOf } from "../own/record";
import { gain, gift, merged, type Thing, thing, times } from "../own/things";
import { card } from "../people/people";
import { townsfolk } from "../people/townsfolk";

const FIGHTS_A_DAY = 10;
const TYPE = 11;

type Info = MessageFields<ChamptionShipsInfo>;
/** What has happened since the player last looked; it is told once. */
const news = new WeakMap<Player, Info>();

const gradeRow = (grade: number) => row("champtionships_grade", grade) ?? refuse(Refusal.Invalid);
const highest = () => rows("champtionships_grade").length;

/** Pays for the rank of the day, and moves the first ones up. */
function endDay(player: Player): void {
  const season = seasonOf(player);
  const { grade, steps, medals } = season;
  const playerlist = groupOf(player, true);
  const { rankGifts, rankInterval } = gradeRow(grade);
  const rank = playerlist.find(({ uid }) => uid === player.uid)?.rank ?? playerlist.length;
  const day = seasonDay(player) - 1;
  if (medals > 0) gain(player, gift(rankGifts[rankInterval.findIndex((last) => rank <= last)]));
  const visitors = playerlist.filter(
    (member) => member.uid !== player.uid && (Number(member.uid) + season.day) % 7 === 0,
  );
  const defendrecords = visitors.map(({ uid, name }) => ({ uid, name, grade }));
  gain(player, times(gift(row("champtionships_base", 1)?.attackLoseGift ?? 0), defendrecords.length));
  const gradeuplist = playerlist.filter(({ medal, uid }) => medal > 6 && uid !== player.uid);
  news.set(player, { lastgroupinfo: { grade, playerlist }, defendinfo: { defendrecords }, gradeuplist });
  if (medals > 0 && rank <= rankInterval[0] && grade < highest()) promote(season, Pass.Rank, rank);
  if (rows("champtionships_step_reward").some((step) => step.day === day)) steps.push({ day, grade, isget: false });
}

function catchUp(player: Player): void {
  if (seasonOf(player).day === player.world.day()) return;
  if (seasonDay(player) - 1 <= SEASON_DAYS) endDay(player);
  turnDay(player);
}

function state(player: Player): Info {
  const { grade, records, passes, start } = seasonOf(player);
  const groupinfo = { grade, playerlist: groupOf(player), attacklist: records };
  return { groupinfo, passrecords: passes, starttime: String(start) };
}

function challenge(player: Player, uid: string) {
  const { world } = player;
  const season = seasonOf(player);
  const rival = groupOf(player).find((member) => member.uid === uid) ?? refuse(Refusal.UnknownPlayer);
  const day = seasonDay(player);
  if (day > SEASON_DAYS) refuse(ChampionshipRefusal.SeasonOver);
  if (season.grade > day) refuse(ChampionshipRefusal.Waiting);
  if (world.now() >= world.midnight() + endHour() * 3600) refuse(ChampionshipRefusal.DayOver);
  if (rival.iswin) refuse(ChampionshipRefusal.Beaten);
  if (season.fights >= FIGHTS_A_DAY) refuse(Refusal.NoFightsLeft);
  season.fights++;
  const other = duel(player, uid);
  const battleid = `season_${player.uid}_${season.day}_${season.grade}_${season.fights}`;
  const fight = new Fight(teamOf(player), other.team, Math.floor(Math.random() * 2 ** 32));
  const { battleinfo } = new LiveFight(fight, other, leaderOf(player), { battleid, battletype: TYPE }).finish();
  keepRecord(world, battleinfo);
  const iswin = fight.score > 0;
  season.records.push({ uid, name: rival.name, region: rival.region, battleid, iswin });
  const { directGradeUp } = gradeRow(season.grade);
  const continuewin = iswin ? season.run + 1 : season.run;
  season.run = iswin ? continuewin : 0;
  let drops: Thing[] = [];
  if (iswin) {
    season.medals++;
    season.star++;
    season.beaten.push(uid);
    const isPromoted = continuewin >= directGradeUp && season.grade < highest();
    const prizes = [thing(DropType.Currency, 11, 8 + season.grade), thing(DropType.Gold, 0, 1000 + 200 * season.grade)];
    // who leaves the group takes its first prize along
    const { rankGifts } = gradeRow(season.grade);
    drops = gain(player, isPromoted ? merged([...prizes, ...gift(rankGifts[0])]) : prizes);
    if (isPromoted) promote(season, Pass.Run);
  }
  return { iswin, continuewin, battleid, reward: { drops } };
}

/** All who play for stars this season. */
function stars(player: Player) {
  const day = seasonDay(player);
  const others = townsfolk(player.world).map((person) => {
    const { level } = recordOf(person);
    return { ...card(person), region: 1 + (Number(person.uid) % 4), star: Math.floor((day * level) / 9) };
  });
  const own = { ...card(player), region: 1, star: seasonOf(player).star };
  const all = [...others, own].sort((a, b) => b.star - a.star);
  const ranklist = all.slice(0, 100).map((person, i) => ({ ...person, rank: i + 1 }));
  return { ranklist, selfrank: all.indexOf(own) + 1, selfstar: own.star };
}

function claimStep(player: Player, day: number): Thing[] {
  const step = seasonOf(player).steps.find((one) => one.day === day) ?? refuse(Refusal.ConditionMissing);
  if (step.isget) refuse(Refusal.AlreadyTaken);
  step.isget = true;
  const reward = rows("champtionships_step_reward").find((one) => one.day === day && one.grade === step.grade);
  return gain(player, gift(reward?.gradereward ?? 0));
}

export default {
  pass: catchUp,
  commands: {
    /** As if a day of the championship had ended. */
    enddayofseason: (player) => {
      const season = seasonOf(player);
      season.start -= 86400;
      endDay(player);
      turnDay(player);
    },
  },
  on: {
    DceChamptionShipsOpt(player, { type, uid, param }) {
      let attackinfo: ReturnType<typeof challenge> | undefined;
      let drops: Thing[] = [];
      const res = attempt(() => {
        if (type === ChampionshipOpt.Challenge) attackinfo = challenge(player, uid);
        if (type === ChampionshipOpt.ClaimStep) drops = claimStep(player, param);
      });
      const told = type === ChampionshipOpt.State ? news.get(player) : {};
      if (type === ChampionshipOpt.State) news.delete(player);
      const isAboutSteps = type === ChampionshipOpt.Steps || type === ChampionshipOpt.ClaimStep;
      player.send("DseChamptionShipsOpt", {
        type,
        uid,
        res,
        attackinfo,
        champtionships: { ...state(player), ...told },
        starrank: type === ChampionshipOpt.Stars ? stars(player) : undefined,
        steprewardinfo: isAboutSteps ? { stepreward: seasonOf(player).steps, reward: { drops } } : undefined,
      });
    },
  },
} satisfies Feature;
