import type { killmouseinfo } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { KillMouse, TownEvent } from "#protocol/requests/patrol";
import { anyOf } from "../../game/chance";
import type { Feature } from "../../game/feature";
import { kept, type Player } from "../../game/player";
import { attempt, refuse } from "../../game/refusal";
import { Followed } from "../../game/show";
import { row, rows } from "../../game/tables";
import { patrolLevel, patrolOf, patrolToday } from "../../own/patrol";
import { gain, gift, merged, type Thing } from "../../own/things";

const GAMES_A_DAY = 5;
const TURNS = 40;

/** The turns of the running game, none when there is none, and how far it has come. */
const gameOf = kept("moles", () => ({ turns: [] as number[], info: null as Partial<killmouseinfo> | null }));

function newGame(): number[] {
  const kinds = rows("landmice").flatMap(({ id, Share }) => Array<number>(Share).fill(id));
  return Array.from({ length: TURNS }, () => anyOf(kinds));
}

/** No more than all of the turns that were dealt can bring. */
function possibleScore(turns: number[], played: number): number {
  const bonus = Math.max(0, ...(row("patrol_base", 1)?.Combopoint ?? []));
  return turns.slice(0, played).reduce((sum, kind) => {
    const points = row("landmice", kind)?.Points ?? 0;
    return sum + (points ? points + bonus : 0);
  }, 0);
}

function end(player: Player, info: Partial<killmouseinfo> | null): Thing[] {
  const game = gameOf(player);
  if (!game.turns.length) refuse(Refusal.ConditionMissing);
  const score = Math.max(0, Math.min(info?.score ?? 0, possibleScore(game.turns, info?.times ?? 0)));
  Object.assign(game, { turns: [], info: null });
  const patrol = patrolOf(player);
  const today = patrolToday(player);
  const { Landmice_point, Landmice_gift } = patrolLevel(player);
  patrol.bestScore = Math.max(patrol.bestScore, score);
  today.score += score;
  const reached = Landmice_point.filter((points) => points <= today.score).length;
  const won = Landmice_gift.slice(today.gifts, reached).flatMap(gift);
  today.gifts = Math.max(today.gifts, reached);
  return merged(gain(player, won));
}

function act(player: Player, type: number, info: killmouseinfo | null): Thing[] {
  const today = patrolToday(player);
  const game = gameOf(player);
  if (type === KillMouse.State) {
    const patrol = patrolOf(player);
    if (patrol.game === TownEvent.Moles) patrol.game = TownEvent.None;
    // a game that broke off counts as far as it was told
    return game.turns.length ? end(player, game.info) : [];
  }
  if (type === KillMouse.End) return end(player, info);
  if (type === KillMouse.LifeLost) game.info = info && { times: info.times, score: info.score };
  else if (type === KillMouse.Start) {
    if (today.games >= GAMES_A_DAY) refuse(Refusal.NoneLeftToday);
    today.games++;
    game.turns = newGame();
  } else refuse(Refusal.Invalid);
  return [];
}

const followed = new Followed(
  (player) => patrolToday(player).games,
  (player) => answer(player, KillMouse.State),
);

function answer(player: Player, type: number, res = 0, drops: Thing[] = []): void {
  followed.isTold(player);
  const today = patrolToday(player);
  player.send("DseKillMouseOpt", {
    type,
    res,
    mouseinfo: type === KillMouse.Start ? gameOf(player).turns : [],
    historyscore: patrolOf(player).bestScore,
    dayscore: today.score,
    times: GAMES_A_DAY - today.games,
    awardlist: { drops },
  });
}

export default {
  pass: followed.pass,
  on: {
    DceKillMouseOpt(player, { type, info }) {
      let drops: Thing[] = [];
      const res = attempt(() => {
        drops = act(player, type, info);
      });
      answer(player, type, res, drops);
    },
  },
} satisfies Feature;
