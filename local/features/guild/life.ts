/*
 * Keeps guilds alive while a player is connected: neighbours donate, ask for help, lend a hand,
 * talk, write and share gifts. Each pass looks at the player's guild and acts once its time has
 * come. That time is kept per guild in nextAct, so several players in one guild share a single
 * clock. A turn lets a rival guild donate first, then tries a promotion or a newcomer, and
 * otherwise has a neighbour who is here do something.
 */
import { Refusal } from "#protocol/requests/common";
import { Donation, LEADER } from "#protocol/requests/guild";
import { anyOf, randomBelow } from "../../game/chance";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { row } from "../../game/tables";
import type { World } from "../../game/world";
import { researchOf } from "../../own/research";
import { GUILD, say } from "../../people/chat-room";
import { shareGift } from "../../people/guild-gifts";
import {
  admit,
  allGuilds,
  donatedToday,
  type Guild,
  guildOf,
  hasRoom,
  leaderOf,
  neighboursIn,
  tellMembers,
} from "../../people/guilds";
import { neighboursOf } from "../../people/neighbours";
import { card } from "../../people/people";
import { lastSeen, noteVisit } from "../../people/presence";
import { write } from "./board";
import { helpAll } from "./help";

/** Seconds between two things that happen in a guild while one of its players is here. */
const QUIET = 12;
/**
 * Added at random to the quiet time, so with 12 seconds above the next turn is due after 12 to 31
 * seconds.
 */
const SPREAD = 20;
/**
 * One donation in three is the bigger one. The same number bounds the random argument of shareGift
 * to 1, 2 or 3.
 */
const SECOND_HELPING = 3;

type Act = (who: Player, guild: Guild) => void;

/**
 * The fallback is for somebody who isn't among the neighbours and so has no lines.
 */
const wordsOf = (who: Player) => anyOf(neighboursOf(who.world).get(who.uid)?.lines ?? ["……"]);
/**
 * Somebody who is here now has no time of last being seen, so a falsy lastSeen picks out those
 * present.
 */
const peopleIn = (world: World, guild: Guild) => neighboursIn(world, guild).filter((person) => !lastSeen(person));

function donate(who: Player, guild: Guild): void {
  const member = guild.members[who.uid];
  const isGenerous = randomBelow(SECOND_HELPING) === 0;
  const { id, number, contribution } = row("guild_donation_magatama", isGenerous ? 2 : 1) ?? refuse(Refusal.Invalid);
  const times = donatedToday(who).times[Donation.Money];
  // Before the first donation of the day the entry is undefined, and the comparison is false, so
  // the donation goes ahead. Once the row's number is reached, the turn passes without one.
  if (times[id] >= number) return;
  times[id] = (times[id] ?? 0) + 1;
  const donation = { kind: Donation.Money, tblid: id, time: who.world.now() };
  member.exp += contribution;
  // Keeps the five latest donations, so the list doesn't grow for ever.
  member.donations = [...member.donations, donation].slice(-5);
  tellMembers(who.world, guild);
}

/** Somebody has trouble with a research, for as long as it takes. */
function askForHelp(who: Player): void {
  const research = researchOf(who);
  // A request stands until its research ends, and keeps its helpers until then. Afterwards it is
  // replaced by a new one of 1800 seconds, half an hour, with an empty list that opens it for
  // help.
  if (research.helpers && research.endsAt > who.world.now()) return;
  Object.assign(research, { running: anyOf([1001, 1003, 2001, 3001]), endsAt: who.world.now() + 1800, helpers: [] });
}

/**
 * Donating stands here twice and so has two of the seven draws.
 */
const acts: Act[] = [
  donate,
  donate,
  askForHelp,
  helpAll,
  (who) => say(who, GUILD, wordsOf(who)),
  (who, guild) => write(who, guild, wordsOf(who)),
  (who, guild) => shareGift(who, guild, 1 + randomBelow(SECOND_HELPING)),
];

/** Somebody without a guild knocks at the door of one that is led by a player. */
function knock(player: Player, guild: Guild): boolean {
  const { world } = player;
  // Guilds led by a neighbour get no guests this way. The result tells the caller whether anything
  // happened, so that false leaves the turn free for something else.
  if (!hasRoom(guild) || neighboursOf(world).has(leaderOf(world, guild).uid)) return false;
  const free = [...neighboursOf(world).values()].map((one) => one.player).filter((one) => !guildOf(one));
  // Those who are waiting for an answer already are left out, or the same uid would get into the
  // list twice.
  const guests = free.filter(({ uid }) => !guild.applicants.includes(uid));
  if (!guests.length) return false;
  const { uid } = anyOf(guests);
  if (guild.isOpen) admit(world, guild, uid);
  else guild.applicants.push(uid);
  tellMembers(world, guild);
  return true;
}

/** What must have been given for the ranks 4, 3 and 2. */
const EARNED = [60, 200, 600];

/** Leaders among the neighbours see who gives, and give a say in return. */
function promote(player: Player, guild: Guild): boolean {
  const { world, uid } = player;
  const member = guild.members[uid];
  const leader = leaderOf(world, guild);
  // The leader has to be a neighbour and here now, since he speaks in the chat afterwards. Grade 2
  // is the highest to be reached by giving; the leader's own rank is never given away.
  if (!neighboursOf(world).has(leader.uid) || lastSeen(leader) || member.grade <= LEADER + 1) return false;
  // Grade 5 looks at index 0 and needs 60, grade 4 needs 200, grade 3 needs 600. It goes one rank
  // at a time: somebody at grade 5 with 700 needs three turns to reach grade 2.
  if (member.exp < EARNED[5 - member.grade]) return false;
  member.grade--;
  tellMembers(world, guild);
  say(leader, GUILD, `${card(player).name}最近没少出力，大家鼓个掌。`);
  return true;
}

/** The other guilds want to be the first in the ranking, too. */
function competeWith(own: Guild, world: World): void {
  const rival = anyOf(allGuilds(world).filter((guild) => guild !== own));
  const people = peopleIn(world, rival);
  if (people.length) donate(anyOf(people), rival);
}

/**
 * When the next turn of a guild is due. It isn't saved, and the entry goes away together with its
 * guild.
 */
const nextAct = new WeakMap<Guild, number>();

export default {
  pass(player) {
    // Comes before the look at the guild, so that visits of players without one are noted, too.
    noteVisit(player);
    const { world } = player;
    const guild = guildOf(player);
    if (!guild) return;
    const now = world.now();
    const time = nextAct.get(guild);
    if (time && time > now) return;
    nextAct.set(guild, now + QUIET + randomBelow(SPREAD));
    // The first pass just starts the clock, so nothing happens at the very moment a player
    // arrives.
    if (!time) return;
    competeWith(guild, world);
    // A promotion comes first. If there is none, a guest knocks in about half of the turns, and
    // either of them ends the turn.
    if (promote(player, guild) || (randomBelow(2) && knock(player, guild))) return;
    const people = peopleIn(world, guild);
    if (people.length) anyOf(acts)(anyOf(people), guild);
    else knock(player, guild);
  },
} satisfies Feature;
