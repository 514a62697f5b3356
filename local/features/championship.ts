/*
 * Leads players through a season of grades, which they climb by beating the members of their
 * group. catchUp settles the days that have ended, with prizes, promotion, news and step rewards,
 * and then turns the day. Requests pass one handler, which checks the gate, runs the matching
 * entry of operations and sends the part of the answer it returns. Both ways work on the season of
 * seasonOf, so days have to be settled before a request is handled.
 */
import { DAY, HOUR } from "#framework/time/seconds";
import type {
  ChamptionShipsAttackRes,
  ChamptionShipsInfo,
  DceChamptionShipsOpt,
  DseChamptionShipsOpt,
  MessageFields,
} from "#protocol";
import { FightType } from "#protocol/requests/battle";
import { ChampionshipOpt, ChampionshipRefusal, SEASON_DAYS } from "#protocol/requests/championship";
import { Refusal } from "#protocol/requests/common";
import { Gate } from "#protocol/requests/options";
import { Currency, DropType } from "#rules/drop-type";
import { meet } from "../fight/duels";
import type { Feature } from "../game/feature";
import type { Player } from "../game/player";
import { attempt, refuse } from "../game/refusal";
import { show } from "../game/show";
import { row, rows } from "../game/tables";
import {
  endHour,
  groupOf,
  newSeason,
  Pass,
  promote,
  regionOf,
  seasonDay,
  seasonOf,
  turnDay,
} from "../own/championship";
import { mayUse, recordOf } from "../own/record";
import { gain, gift, merged, type Thing, thing, times } from "../own/things";
import { card, personByUid } from "../people/people";
import { townsfolk } from "../people/townsfolk";

const FIGHTS_A_DAY = 10;

/**
 * Callers may use the row without checking it, because an unknown grade is refused here.
 */
const gradeRow = (grade: number) => row("champtionships_grade", grade) ?? refuse(Refusal.Invalid);
/**
 * The number of rows serves as the top grade, which holds as long as grades count from 1 without
 * gaps.
 */
const highest = () => rows("champtionships_grade").length;

// ---- the end of a day

/** The bands of a group that are rewarded, by their last ranks. */
const bandOf = (rank: number) => [6, 15].filter((last) => rank > last).length;

/** Pays for the rank of the day, and moves the first ones up. */
function endDay(player: Player): void {
  const season = seasonOf(player);
  // This is taken before promote is called at the end: the prizes and the news belong to the grade
  // in which the day was played.
  const { grade } = season;
  const { rankGifts, rankInterval, directGradeUp } = gradeRow(grade);
  const playerlist = groupOf(player, true);
  const own = playerlist.find(({ uid }) => uid === player.uid) ?? refuse(Refusal.Invalid);
  // bandOf counts the limits that a rank lies beyond, which makes the index of the gift: rank 6
  // gives 0, rank 15 gives 1 and rank 16 gives 2.
  gain(player, gift(rankGifts[bandOf(own.rank)]));
  const others = playerlist.filter((member) => member !== own);
  // The visits to the player are worked out, not fought. Of the members who are no stronger, those
  // count whose uid and day add up to a multiple of five, so the choice changes daily but comes
  // out the same for the same day. On day 103 uid 12 counts, with 115, and uid 13 doesn't.
  const defendrecords = others
    .filter(({ uid, power }) => power <= own.power && (Number(uid) + season.day) % 5 === 0)
    .map(({ uid, name }) => ({ uid, name, grade, getreward: true }));
  gain(player, times(gift(row("champtionships_base", 1)?.attackLoseGift), defendrecords.length));
  const gradeuplist = others.filter(({ medal }) => medal >= directGradeUp);
  // The news replace older ones and wait in the season until State hands them out.
  season.news = { lastgroupinfo: { grade, playerlist: told(playerlist) }, defendinfo: { defendrecords }, gradeuplist };
  // rankInterval[0] is the last rank that moves up. From the highest grade nobody does.
  if (own.rank <= rankInterval[0] && grade < highest()) promote(season, Pass.Rank, own.rank);
}

/** The days that have ended since time last passed. Only the first of them can have seen the player fight. */
function catchUp(player: Player): void {
  const season = seasonOf(player);
  const { world } = player;
  // season.day is the day up to which all is settled, so further calls on the same day do nothing.
  if (season.day === world.day()) return;
  // the console's next day has no number
  if (!season.day) Object.assign(season, { day: world.day() - 1, start: season.start - DAY });
  // This is the season's number for the day last seen. If today is day 8 of the season and seven
  // days have gone by, it is 1.
  const played = seasonDay(player) - (world.day() - season.day);
  if (mayUse(player, Gate.Championship) && played <= SEASON_DAYS) {
    // endDay may promote the player. A step that falls on the played day itself goes by this
    // grade, later ones by the new grade.
    const { grade } = season;
    endDay(player);
    // The rows differ by grade too, so a day can occur more than once. Steps open from the played
    // day up to yesterday: with played 4 and today 11, those of days 5 and 10.
    const days = new Set(rows("champtionships_step_reward").map(({ day }) => day));
    for (const day of days)
      if (played <= day && day < seasonDay(player))
        season.steps.push({ day, grade: day === played ? grade : season.grade, isget: false });
  }
  // The day turns even if nothing was paid, but only after the settlement, which still reads the
  // old day.
  turnDay(player);
}

// ---- what players ask for

/** A group doesn't tell how strong its members are. */
const told = (members: ReturnType<typeof groupOf>) =>
  members.map(({ power: _power, level: _level, ...member }) => member);

function state(player: Player): MessageFields<ChamptionShipsInfo> {
  const { grade, records, passes, start } = seasonOf(player);
  const groupinfo = { grade, playerlist: told(groupOf(player)), attacklist: records };
  return { groupinfo, passrecords: passes, starttime: String(start) };
}

function challenge(player: Player, uid: string): MessageFields<ChamptionShipsAttackRes> {
  const { world } = player;
  const season = seasonOf(player);
  // The rival has to be in the player's own group, and the player's own uid is never accepted.
  const member = groupOf(player).find((one) => one.uid === uid && uid !== player.uid) ?? refuse(Refusal.UnknownPlayer);
  const rival = personByUid(world, uid) ?? refuse(Refusal.UnknownPlayer);
  const day = seasonDay(player);
  if (day > SEASON_DAYS) refuse(ChampionshipRefusal.SeasonOver);
  // A grade opens on the day of its number: who reaches grade 5 on day 4 waits until day 5.
  if (season.grade > day) refuse(ChampionshipRefusal.Waiting);
  if (player.now() >= world.midnight() + endHour() * HOUR) refuse(ChampionshipRefusal.DayOver);
  if (member.iswin) refuse(ChampionshipRefusal.Beaten);
  if (season.fights >= FIGHTS_A_DAY) refuse(Refusal.NoFightsLeft);
  // The fight is counted before the duel, so a lost one uses up a try as well.
  season.fights++;
  const { score, battleid } = meet(player, rival, FightType.Championship);
  const iswin = score > 0;
  // The record is added before win is called, as a promotion there has to leave the list of
  // attacks empty.
  season.records.push({ uid, name: member.name, region: member.region, battleid, iswin });
  if (!iswin) {
    // The answer to a defeat tells the length of the run that has just ended, so it is read before
    // the run is cleared.
    const continuewin = season.run;
    season.run = 0;
    return { iswin, continuewin, battleid };
  }
  return { iswin, battleid, ...win(player, uid) };
}

/** A medal and a star. So many wins in a row lead on at once, and who leaves takes the group's first prize along. */
function win(player: Player, uid: string): MessageFields<ChamptionShipsAttackRes> {
  const season = seasonOf(player);
  const { grade } = season;
  const { directGradeUp, rankGifts } = gradeRow(grade);
  season.medals++;
  season.star++;
  season.beaten.push(uid);
  season.run++;
  // Both prizes grow with the grade: in grade 3 a win brings 11 points and 1600 gold.
  const prizes = [
    thing(DropType.Currency, Currency.ChampionshipPoints, 8 + grade),
    thing(DropType.Gold, 0, 1000 + 200 * grade),
  ];
  if (season.run < directGradeUp) return { continuewin: season.run, reward: { drops: gain(player, prizes) } };
  if (grade === highest()) {
    // clients celebrate the full run as a new grade
    season.run = 1;
    return { continuewin: season.run, reward: { drops: gain(player, prizes) } };
  }
  // The answer below gives directGradeUp instead of season.run, which promote is free to change.
  promote(season, Pass.Run);
  return { continuewin: directGradeUp, reward: { drops: gain(player, merged([...prizes, ...gift(rankGifts[0])])) } };
}

/** All who play for stars this season. */
function stars(player: Player) {
  const day = Math.min(SEASON_DAYS, seasonDay(player));
  const others = townsfolk(player.world).map((person) => {
    // The stars of the townsfolk follow from level and day, with nothing stored: level 45 on day
    // 10 makes 450 / 9 = 50. The day is capped above, so they stop growing when the season is
    // over.
    const star = Math.floor((day * recordOf(person).level) / 9);
    return { ...card(person), region: regionOf(person), star };
  });
  const own = { ...card(player), region: 1, star: seasonOf(player).star };
  // Sorting keeps the order of equals, and the player comes last in the list, so townsfolk with as
  // many stars rank ahead.
  const all = [...others, own].sort((a, b) => b.star - a.star);
  const ranklist = all.map((person, i) => ({ ...person, rank: i + 1 }));
  // The own rank is looked up in all, because ranklist holds copies in which own wouldn't be
  // found.
  return { ranklist, selfrank: all.indexOf(own) + 1, selfstar: own.star };
}

function claimStep(player: Player, day: number): Thing[] {
  // Only steps that catchUp has opened are on the list, so a day that hasn't passed yet is refused
  // here.
  const step = seasonOf(player).steps.find((one) => one.day === day) ?? refuse(Refusal.ConditionMissing);
  if (step.isget) refuse(Refusal.AlreadyTaken);
  step.isget = true;
  // The reward goes by the grade stored with the step, whatever grade the player has now.
  const reward = rows("champtionships_step_reward").find((one) => one.day === day && one.grade === step.grade);
  return gain(player, gift(reward?.gradereward));
}

/** Each operation's part of the answer. */
const operations: Record<
  number,
  ((player: Player, request: DceChamptionShipsOpt) => MessageFields<DseChamptionShipsOpt>) | undefined
> = {
  [ChampionshipOpt.State](player) {
    const season = seasonOf(player);
    const { news } = season;
    // The season gets a new object, while news still holds the old one for this answer. Refresh
    // leaves the news alone, so they aren't lost before State is asked for.
    season.news = {};
    return { champtionships: { ...state(player), ...news } };
  },
  [ChampionshipOpt.Refresh]: (player) => ({ champtionships: state(player) }),
  [ChampionshipOpt.Challenge]: (player, { uid }) => ({ attackinfo: challenge(player, uid) }),
  [ChampionshipOpt.Stars]: (player) => ({ starrank: stars(player) }),
  [ChampionshipOpt.Steps]: (player) => ({ steprewardinfo: { stepreward: seasonOf(player).steps } }),
  [ChampionshipOpt.ClaimStep](player, { param }) {
    const drops = claimStep(player, param);
    return { steprewardinfo: { stepreward: seasonOf(player).steps, reward: { drops } } };
  },
};

/** Those whom it refused when they came hear of it on the level that opens it. */
const tellOpening = show<boolean>((player, wasOpen) => {
  const isOpen = mayUse(player, Gate.Championship);
  // The comparison with false is strict: without an earlier value nothing is announced, only a
  // change from closed to open.
  if (isOpen && wasOpen === false) {
    player.send("DseChamptionShipsOpt", { type: ChampionshipOpt.Refresh, champtionships: state(player) });
  }
  return isOpen;
});

export default {
  pass: catchUp,
  shows: [tellOpening],
  fills: {
    DseChamptionShipsOpt: {
      champtionships: [ChampionshipOpt.State, ChampionshipOpt.Refresh],
      attackinfo: [ChampionshipOpt.Challenge],
      starrank: [ChampionshipOpt.Stars],
      steprewardinfo: [ChampionshipOpt.Steps, ChampionshipOpt.ClaimStep],
    },
  },
  commands: {
    /** Another grade, and so many wins in a row. */
    setseason(player, grade, run) {
      const season = seasonOf(player);
      // gradeRow refuses an unknown grade before the season is touched. run comes last, so that it
      // outweighs the value of the new season.
      Object.assign(season, newSeason(season.start, gradeRow(grade).id), { run });
    },
  },
  on: {
    DceChamptionShipsOpt(player, request) {
      const { type, uid } = request;
      // It stays empty when the request is refused, and the reply then carries only type, uid and
      // code.
      let answer: MessageFields<DseChamptionShipsOpt> = {};
      const res = attempt(() => {
        if (!mayUse(player, Gate.Championship)) refuse(Refusal.LevelTooLow);
        answer = (operations[type] ?? refuse(Refusal.Invalid))(player, request);
      });
      player.send("DseChamptionShipsOpt", { type, uid, res, ...answer });
    },
  },
} satisfies Feature;
