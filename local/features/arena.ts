import { MailBox } from "#protocol/requests/mail";
import { bout } from "../fight/strategies";
import { randomBelow } from "../game/chance";
import type { Feature } from "../game/feature";
import { kept, type Player } from "../game/player";
import { recordOf } from "../own/record";
import { ladder, overtake } from "../people/ladder";
import { post } from "../people/mailbox";
import { boutId } from "../people/neighbours";
import { rankCard } from "../people/rank-card";

const HOUR = 3600;
/** So long nobody dares to come again. */
const PEACE = 3 * HOUR;
const MOST_VISITS = 4;
/** How far above the player the opponents stand, as a share of the rank. */
const AHEAD = [0.45, 0.65, 0.8, 0.92];

/** Four to beat, from the best on, the player, and one who comes from behind. */
function opponents(player: Player) {
  const all = ladder(player.world);
  const own = all.indexOf(player);
  const above = AHEAD.map((share) => Math.floor(own * share) - randomBelow(1 + Math.floor(own / 20)));
  const places = [...above, own - 1, own, own + 1 + randomBelow(3), own + 4, own + 5, own + 6];
  const shown = [...new Set(places)].filter((place) => all[place]).slice(0, 6);
  return { ranklist: shown.sort((a, b) => a - b).map((place) => rankCard(all[place], place + 1)), selfrank: own + 1 };
}

const watchOf = kept("arena", ({ world }) => ({ seen: world.now() }));

/** Those who stand right behind try their luck while the player is away. */
function beVisited(player: Player, hours: number): void {
  const { world, uid } = player;
  for (let visit = 0; visit < Math.min(MOST_VISITS, (hours * HOUR) / PEACE); visit++) {
    const all = ladder(world);
    const rank = all.indexOf(player) + 1;
    const guest = all[rank + randomBelow(4)];
    const battleid = guest && boutId(guest.uid, uid);
    const fight = battleid && bout(world, battleid);
    if (!fight) return;
    if (fight.score > 0) overtake(guest, player);
    const now = ladder(world).indexOf(player) + 1;
    const content =
      fight.score > 0 ? "|趁你不在赢了一场，你退到了第|名。" : "|趁你不在来挑战，被你的阵容挡了回去。你还是第|名。";
    const paramlist = [recordOf(guest).name, String(now), battleid].map((param) => ({ type: 1, param }));
    post(player, { box: MailBox.Battles, title: "演武场战报", content, paramlist });
  }
}

export default {
  pass(player) {
    const watch = watchOf(player);
    const away = (player.world.now() - watch.seen) / HOUR;
    watch.seen = player.world.now();
    if (away >= 1) beVisited(player, away);
  },
  commands: {
    /** As if the player had been away for so many hours. */
    away: (player, hours) => beVisited(player, hours),
  },
  on: {
    DceArenaOpt(player, { type }) {
      player.send("DseArenaOpt", { type, res: 0, targetlist: opponents(player) });
    },
  },
} satisfies Feature;
