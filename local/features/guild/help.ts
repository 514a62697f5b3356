/*
 * Lets guild members shorten each other's research. The state of a request is the helpers list in
 * the asker's research: missing while nobody was asked, empty once he has asked, then filled with
 * the uids of those who came. Players help through the request handler, neighbours through delayed
 * calls or helpAll, and both ways end in help, which decides whether the hand still counts. The
 * answer to a successful request carries the list as it is afterwards.
 */
import type { DceGuildHelp } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { GuildHelp, GuildRefusal, MOST_HELPERS } from "#protocol/requests/guild";
import { Currency, DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import { keptToday, type Player } from "../../game/player";
import { attempt, refuse } from "../../game/refusal";
import { row } from "../../game/tables";
import { researchOf, speedUp } from "../../own/research";
import { gain, thing } from "../../own/things";
import { guildOf, membersOf } from "../../people/guilds";
import { neighboursOf } from "../../people/neighbours";
import { card, keepPerson } from "../../people/people";

/** Seconds that one helper saves. */
const HELP = 60;
/**
 * The gap between one neighbour's help and the next.
 */
const THINKING_TIME = 3000;

/**
 * Counts the friendship points that a player has earned by helping today, held against the ceiling
 * in help.
 */
const thanksToday = keptToday("guild-help", () => ({ points: 0 }));

/** Members who have asked for help with the research that runs. The request's id is that of the member. */
function asking(player: Player): Player[] {
  const guild = guildOf(player);
  // An empty helpers list counts as true, so somebody whom nobody has helped yet is listed as
  // well. The player himself is in it if he has asked.
  return guild ? membersOf(player.world, guild).filter((person) => researchOf(person).helpers) : [];
}

function help(helper: Player, person: Player): void {
  const { helpers } = researchOf(person);
  // Returns quietly instead of refusing, so that helpAll can go through everybody, the helper
  // included. Nobody helps himself or the same request twice, and the list never grows here past
  // MOST_HELPERS.
  if (!helpers || helper === person || helpers.includes(helper.uid) || helpers.length >= MOST_HELPERS) return;
  helpers.push(helper.uid);
  const thanks = thanksToday(helper);
  // The ceiling limits the thanks and not the help. With a ceiling of 2, the third help of the day
  // still saves its 60 seconds but brings no friendship. Without the table row the ceiling is 0
  // and nothing is earned.
  if (thanks.points < (row("guild_help", 1)?.ceiling ?? 0)) {
    thanks.points++;
    gain(helper, [thing(DropType.Currency, Currency.Friendship, 1)]);
  }
  speedUp(person, HELP, () => {});
  keepPerson(person);
  person.send("DseGuildHelpNotify", { name: card(helper).name });
}

/** Lends a hand to everybody in the guild who asks. */
export function helpAll(helper: Player): void {
  for (const person of asking(helper)) help(helper, person);
}

/** Neighbours in the guild come to help one after the other, if the player still belongs to it. */
function ask(player: Player): void {
  const guild = guildOf(player) ?? refuse(Refusal.NotInGuild);
  const research = researchOf(player);
  // Refused if no research runs or if help was asked for already; otherwise asking again would
  // empty the list and let the same people help once more.
  if (!research.running || research.helpers) refuse(Refusal.ConditionMissing);
  // Marks the request as open. It has to be there before the neighbours come, because help turns
  // away from a research without the list.
  research.helpers = [];
  const neighbours = membersOf(player.world, guild).filter(({ uid }) => neighboursOf(player.world).has(uid));
  neighbours.forEach((neighbour, i) => {
    // With three neighbours the delays are 3000, 6000 and 9000. Whether the request still stands
    // by then is checked in help.
    player.world.after(THINKING_TIME * (i + 1), () => {
      if (guildOf(player) === guildOf(neighbour)) help(neighbour, player);
    });
  });
}

function act(player: Player, { type, helpid }: DceGuildHelp): void {
  if (type === GuildHelp.Ask) ask(player);
  else if (type === GuildHelp.HelpOne || type === GuildHelp.HelpAll) {
    if (!guildOf(player)) refuse(Refusal.NotInGuild);
    if (type === GuildHelp.HelpAll) helpAll(player);
    else help(player, asking(player).find(({ uid }) => uid === helpid) ?? refuse(GuildRefusal.Gone));
  } else if (type !== GuildHelp.List) refuse(Refusal.Invalid);
}

export default {
  dots: {
    // Lit as long as somebody else in the guild asks and the player isn't among the helpers yet.
    7: (player) =>
      asking(player).some((person) => person !== player && !researchOf(person).helpers?.includes(player.uid)),
  },
  fills: {
    DseGuildHelp: { helpdata: "always" },
  },
  on: {
    DceGuildHelp(player, request) {
      const { type, helpid } = request;
      // For List, act does nothing, and the request goes straight on to the list below.
      const res = attempt(() => act(player, request));
      if (res) {
        player.send("DseGuildHelp", { res, type, helpid });
        return;
      }
      const helplist = asking(player).map((person) => {
        const { uid, name, level, head, headframe } = card(person);
        const { helpers, running } = researchOf(person);
        return {
          helpid: uid,
          requestuid: uid,
          requestname: name,
          requestlevel: level,
          requesthead: head,
          headframe,
          param: running,
          helptimes: helpers?.length,
          ishelped: helpers?.includes(player.uid),
        };
      });
      player.send("DseGuildHelp", {
        type,
        helpid,
        helpdata: { helplist, myhelpid: player.uid, todaygetfriend: thanksToday(player).points },
      });
    },
  },
} satisfies Feature;
