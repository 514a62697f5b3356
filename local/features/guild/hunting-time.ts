import { Refusal } from "#protocol/requests/common";
import { HuntingTimeOpt } from "#protocol/requests/world-map";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { show } from "../../game/show";
import { during, EventGifts, progress, runOf, tryToGain } from "../../own/events";
import { tallyOf } from "../../own/tally";
import { allGuilds, guildOf, membersOf } from "../../people/guilds";
import { card } from "../../people/people";

const HUNTING_TIME = 10004;
const DAY = 86400;

const tasks = new EventGifts(HUNTING_TIME, "hunting_time_task", {
  count: (player, { deed }) => progress(player, HUNTING_TIME, deed),
  goal: ({ Count }) => Count,
  gift: ({ Giftid }) => Giftid,
});

/** Percents of a beast that somebody has beaten off. Neighbours also hunt while nobody looks. */
function scoreOf(hunter: Player): number {
  const { world } = hunter;
  if (world.known.includes(hunter)) return during(hunter, HUNTING_TIME, "hurt") / 100;
  const days = (world.now() - (runOf(hunter, HUNTING_TIME)?.start ?? world.now())) / DAY;
  return tallyOf(hunter).hurt / 100 + days * card(hunter).level;
}

function ranking({ world }: Player) {
  return allGuilds(world)
    .map((guild) => ({
      guild,
      score: Math.floor(membersOf(world, guild).reduce((sum, member) => sum + scoreOf(member), 0)),
    }))
    .filter(({ score }) => score > 0)
    .sort((a, b) => b.score - a.score);
}

/** The guilds' hunting week. */
export default {
  shows: [
    // only news: the panel asks for the rest
    show<Map<number, number>>((player, known) => {
      const now = new Map(tasks.tasks(player).map(({ taskid, param }) => [taskid, param]));
      for (const [taskid, param] of now) {
        if (known && known.get(taskid) !== param) player.send("DseUpdateGuildEarthBossWarInfo", { taskid, param });
      }
      return now;
    }),
  ],
  on: {
    DceGuildEarthBossWar(player, { type, param }) {
      const { res, drops } = tryToGain(player, () => {
        if (!guildOf(player)) refuse(Refusal.NotInGuild);
        if (!runOf(player, HUNTING_TIME)) refuse(Refusal.ActivityOver);
        return type === HuntingTimeOpt.Claim ? tasks.claim(player, param) : [];
      });
      if (res) {
        player.send("DseGuildEarthBossWar", { res, type, param });
        return;
      }
      const all = ranking(player);
      const own = all.findIndex(({ guild }) => guild === guildOf(player));
      const ranklist = all.map(({ guild, score }, i) => ({ rank: i + 1, guildname: guild.name, param: score }));
      player.send("DseGuildEarthBossWar", {
        ...{
          res,
          type,
          param,
          tasklist: tasks.tasks(player),
          awardlist: drops.length ? { drops } : undefined,
          score: all[own]?.score ?? 0,
        },
        ranklist: { ranklist, selfrank: own + 1 },
      });
    },
  },
} satisfies Feature;
