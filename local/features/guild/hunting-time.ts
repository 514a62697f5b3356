/*
 * Runs the weekly hunt in which guilds are ranked by the damage their members do to beasts. Each
 * pass compares the week kept for the player with the event's current run; when they differ, the
 * old week is paid out by mail and the new one is noted. A guild's score is never stored but
 * worked out from its members' tallies whenever it is needed. The request handler claims task
 * gifts and answers with tasks, score and ranking.
 */
import { DAY } from "#framework/time/seconds";
import { Refusal } from "#protocol/requests/common";
import { EventGroup } from "#protocol/requests/events";
import { MailBox } from "#protocol/requests/mail";
import { HuntingTimeOpt } from "#protocol/requests/world-map";
import type { Feature } from "../../game/feature";
import { kept, type Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { show } from "../../game/show";
import { rows } from "../../game/tables";
import { answer } from "../../own/answers";
import { EventGifts, progress, runOf } from "../../own/events";
import { tallyOf } from "../../own/tally";
import { gift } from "../../own/things";
import { allGuilds, guildOf, membersOf } from "../../people/guilds";
import { post } from "../../people/mailbox";
import { card } from "../../people/people";

/**
 * A task row names the deed that counts, how often it must be done, and the gift for it.
 */
const tasks = new EventGifts(EventGroup.HuntingTime, "hunting_time_task", {
  count: (player, { deed }) => progress(player, EventGroup.HuntingTime, deed),
  goal: ({ Count }) => Count,
  gift: ({ Giftid }) => Giftid,
});

/** The week that a player hunts in, and what he had done before it. */
const weekOf = kept("hunting-week", (player) => ({ run: 0, start: 0, end: 0, hurtBefore: tallyOf(player).hurt }));

/** Whoever comes after the end of a week gets what the guild's place has brought, and a new week begins. */
function turnWeek(player: Player): void {
  const week = weekOf(player);
  const { run = 0, start = 0, end = 0 } = runOf(player, EventGroup.HuntingTime) ?? {};
  // The run number tells the weeks apart. A player who comes back after several runs is paid once,
  // for the week he has on record.
  if (run === week.run) return;
  // Must come before the new week is noted: the ranking is computed from the old start, end and
  // hurtBefore, which the next line overwrites. Run 0 means that there was no week before, so
  // nothing is paid.
  if (week.run) rewardGuild(player);
  Object.assign(week, { run, start, end, hurtBefore: tallyOf(player).hurt });
  player.world.keep(player);
}

function rewardGuild(player: Player): void {
  // A guild that scored nothing, or a player without one, isn't found and gets place 0. A row
  // covers a range of places: one from 2 to 5 pays place 3. If no row covers the place, no mail is
  // sent.
  const place = ranking(player).findIndex(({ guild }) => guild === guildOf(player)) + 1;
  const step = rows("hunting_time_rank_reward").find(({ rank, rank_1 }) => rank <= place && place <= rank_1);
  if (!step) return;
  const content = `这一周的狩猎收工了，公会排在第${place}名。人人有份，谢礼在匣子里。`;
  post(player, { box: MailBox.Rewards, title: "公会狩猎时间", content, reward: gift(step.gift) });
}

/** Percents of a beast that somebody has beaten off. Neighbours also hunt while nobody looks. */
function scoreOf(hunter: Player, days: number): number {
  const { hurt } = tallyOf(hunter);
  // For people in world.known just the damage since the week began counts: a tally of 1250 with
  // 250 before it makes 10. For others it is the whole tally plus their level for each day, so 500
  // damage, 2.5 days and level 40 make 5 + 100 = 105.
  if (hunter.world.known.includes(hunter)) return (hurt - weekOf(hunter).hurtBefore) / 100;
  return hurt / 100 + days * card(hunter).level;
}

/**
 * Scores are rounded down after adding up, so two members with 1.5 each give 3 and not 2. Guilds
 * with 0 are left out and have no place at all.
 */
function ranking(player: Player) {
  const { world } = player;
  const { start, end } = weekOf(player);
  // Time stops at the end of the week. Otherwise the neighbours' share would go on growing until
  // the player comes back to be paid. Parts of a day count as fractions.
  const days = (Math.min(world.now(), end) - start) / DAY;
  return allGuilds(world)
    .map((guild) => ({
      guild,
      score: Math.floor(membersOf(world, guild).reduce((sum, member) => sum + scoreOf(member, days), 0)),
    }))
    .filter(({ score }) => score > 0)
    .sort((a, b) => b.score - a.score);
}

/** The guilds' hunting week. */
export default {
  pass: turnWeek,
  shows: [
    // only news: the panel asks for the rest
    show<Map<number, number>>((player, known) => {
      const now = new Map(tasks.tasks(player).map(({ taskid, param }) => [taskid, param]));
      for (const [taskid, param] of now) {
        // The first time there is nothing to compare with, so the state is merely remembered.
        // Later a message goes out for each task whose count has changed.
        if (known && known.get(taskid) !== param) player.send("DseUpdateGuildEarthBossWarInfo", { taskid, param });
      }
      return now;
    }),
  ],
  fills: {
    DseGuildEarthBossWar: { tasklist: "always", ranklist: "always", score: "always", awardlist: [2] },
  },
  on: {
    DceGuildEarthBossWar(player, { type, param }) {
      const act = () => {
        if (!guildOf(player)) refuse(Refusal.NotInGuild);
        if (!runOf(player, EventGroup.HuntingTime)) refuse(Refusal.ActivityOver);
        // Claiming is the one type that does something. The others give an empty award list and
        // serve to fetch the panel.
        return type === HuntingTimeOpt.Claim ? tasks.claim(player, param) : [];
      };
      answer(player, "DseGuildEarthBossWar", { type, param }, act, (awardlist) => {
        const all = ranking(player);
        // If the own guild isn't ranked this is -1, which gives score 0 and selfrank 0 below.
        const own = all.findIndex(({ guild }) => guild === guildOf(player));
        const ranklist = all.map(({ guild, score }, i) => ({ rank: i + 1, guildname: guild.name, param: score }));
        return {
          tasklist: tasks.tasks(player),
          awardlist,
          score: all[own]?.score ?? 0,
          ranklist: { ranklist, selfrank: own + 1 },
        };
      });
    },
  },
} satisfies Feature;
