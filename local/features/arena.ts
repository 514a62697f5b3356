import { HOUR } from "#framework/time/seconds";
import { ItemId } from "#protocol/requests/bag";
import { FightType } from "#protocol/requests/battle";
import { MailBox } from "#protocol/requests/mail";
import { Gate } from "#protocol/requests/options";
import { DropType } from "#rules/drop-type";
import { meet } from "../fight/duels";
import { randomBelow } from "../game/chance";
import type { Feature } from "../game/feature";
import { keptToday, type Player } from "../game/player";
import { rows } from "../game/tables";
import { arenaOf } from "../own/arena";
import { bagOf } from "../own/bag";
import { mayUse, recordOf } from "../own/record";
import { gain, thing } from "../own/things";
import { ladder, overtake, rankOf } from "../people/ladder";
import { post } from "../people/mailbox";
import { rankCard } from "../people/rank-card";
import { strengthOf } from "../people/resident";

/** So long nobody dares to come again. */
const PEACE = 3 * HOUR;
const MOST_VISITS = 4;
/** What each day's first visit brings. */
const TICKETS = thing(DropType.Item, ItemId.ArenaTicket, 5);
/** Letters don't wait for ever. */
const MOST_NIGHTS = 7;
/** The highest opponent stands at this share of the player's rank. */
const HIGHEST = 0.75;
/** So far on the way from there to the player stand those above. */
const ABOVE = [0, 0.44, 0.72, 0.88];
/** Whoever has only this share of the player's strength is surely beaten. */
const WEAK = 0.65;

const arenaToday = keptToday("arena-today", () => ({ hasTickets: false }));

/**
 * Some to beat, from the best on, the player, and those who come from behind. Whoever stands below many weaker ones, as each
 * newcomer does, meets only these at first.
 */
function opponents(player: Player) {
  const all = ladder(player.world);
  const own = all.indexOf(player);
  const strength = strengthOf(player);
  const weak = all.findIndex((person) => strengthOf(person) <= WEAK * strength);
  const isLow = own - weak >= ABOVE.length;
  const highest = Math.max(Math.floor(HIGHEST * own), isLow ? weak : 0);
  const way = own - highest;
  const above = ABOVE.map((share) => highest + Math.floor(share * way) + randomBelow(1 + Math.floor(way / 10)));
  const places = [...above, own - 1, own, own + 1 + randomBelow(3), own + 4, own + 5, own + 6];
  const shown = [...new Set(places)].filter((place) => all[place]).slice(0, 6);
  return { ranklist: shown.sort((a, b) => a - b).map((place) => rankCard(all[place], place + 1)), selfrank: own + 1 };
}

const asWritten = (params: (string | number)[]) => params.map((param) => ({ type: 1, param: String(param) }));

/** Those who stand right behind try their luck while the player is away. */
function beVisited(player: Player, hours: number): void {
  for (let visit = 0; visit < Math.min(MOST_VISITS, Math.floor((hours * HOUR) / PEACE)); visit++) {
    const guest = ladder(player.world)[rankOf(player) + randomBelow(4)];
    if (!guest) return;
    const { score, battleid } = meet(guest, player, FightType.Arena);
    if (score > 0) overtake(guest, player);
    const content =
      score > 0 ? "|趁你不在赢了一场，你退到了第|名。" : "|趁你不在来挑战，被你的阵容挡了回去。你还是第|名。";
    const paramlist = asWritten([recordOf(guest).name, rankOf(player), battleid]);
    post(player, { box: MailBox.Battles, title: "演武场战报", content, paramlist });
  }
}

/** What the rank has brought in the night. */
function reward(player: Player): void {
  const rank = rankOf(player);
  const bracket = rows("arena_reward_data").findLast(({ rankMin, rankMax }) => rankMin <= rank && rank <= rankMax);
  if (!bracket) return;
  const { Type, Item, Count } = bracket;
  const things = Type.map((type, i) => thing(type, Item[i], Count[i]));
  const content = "昨晚收擂时，你站在第|名。彩头随信附上。";
  post(player, { box: MailBox.Rewards, title: "演武场夜赏", content, paramlist: asWritten([rank]), reward: things });
}

export default {
  pass(player) {
    const arena = arenaOf(player);
    const { world } = player;
    const away = (world.now() - arena.seen) / HOUR;
    // the console's next day has no number
    const nights = arena.day ? Math.min(MOST_NIGHTS, world.day() - arena.day) : 1;
    Object.assign(arena, { seen: world.now(), day: world.day() });
    if (!mayUse(player, Gate.Arena)) return;
    if (away >= 1) beVisited(player, away);
    for (let night = 0; night < nights; night++) reward(player);
  },
  commands: {
    /** As if the player had been away for so many hours. */
    away: (player, hours) => beVisited(player, hours),
    settickets(player, count) {
      const tickets = bagOf(player).stacks[DropType.Item];
      tickets[ItemId.ArenaTicket] = count;
    },
  },
  fills: { DseArenaOpt: { targetlist: "always" } },
  on: {
    DceArenaOpt(player, { type }) {
      const today = arenaToday(player);
      if (!today.hasTickets) gain(player, [TICKETS]);
      today.hasTickets = true;
      player.send("DseArenaOpt", { type, res: 0, targetlist: opponents(player) });
    },
  },
} satisfies Feature;
