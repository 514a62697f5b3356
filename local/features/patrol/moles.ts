/*
 * Deals a game of 40 turns, takes the score that the client reports and turns the score of the day
 * into gifts. The action changes the state first, and the reply is then put together from it. A
 * game is open as long as its turns are stored: Start deals them, End empties them, and State
 * closes a game left open with the last result that LifeLost reported.
 */
import type { DseKillMouseOpt, killmouseinfo } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { MailBox } from "#protocol/requests/mail";
import { KillMouse, TownEvent } from "#protocol/requests/patrol";
import { anyOf } from "../../game/chance";
import type { Feature } from "../../game/feature";
import { kept, type Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { row, rows } from "../../game/tables";
import { answer } from "../../own/answers";
import { patrolLevel, patrolOf, patrolToday } from "../../own/patrol";
import { gift, merged, type Thing } from "../../own/things";
import { post } from "../../people/mailbox";

const GAMES_A_DAY = 5;
const TURNS = 40;

/** The turns of the running game, none when there is none, and how far it has come. */
const gameOf = kept("moles", () => ({ turns: [] as number[], info: null as Partial<killmouseinfo> | null }));

function newGame(): number[] {
  // Each id stands in the list as often as its Share says, which turns an even pick into a
  // weighted one: shares of 3 and 1 come to 75 and 25 percent.
  const kinds = rows("landmice").flatMap(({ id, Share }) => Array<number>(Share).fill(id));
  return Array.from({ length: TURNS }, () => anyOf(kinds));
}

/** No more than all of the turns that were dealt can bring. */
function possibleScore(turns: number[], played: number): number {
  // The highest bonus is granted for each turn that has points, so the result is an upper bound.
  // With points of 2 and 1 and a highest bonus of 3, two turns allow 5 + 4 = 9. The 0 in front
  // keeps Math.max from giving -Infinity for an empty list.
  const bonus = Math.max(0, ...(row("patrol_base", 1)?.Combopoint ?? []));
  return turns.slice(0, played).reduce((sum, kind) => {
    const points = row("landmice", kind)?.Points ?? 0;
    return sum + (points ? points + bonus : 0);
  }, 0);
}

function end(player: Player, info: Partial<killmouseinfo> | null): Thing[] {
  const game = gameOf(player);
  if (!game.turns.length) refuse(Refusal.ConditionMissing);
  // The client's score is held between 0 and what the played turns allow. Without info both the
  // score and the turns count as 0, and so does the result.
  const score = Math.max(0, Math.min(info?.score ?? 0, possibleScore(game.turns, info?.times ?? 0)));
  // Emptied here so that a second End finds no turns and is refused.
  Object.assign(game, { turns: [], info: null });
  const patrol = patrolOf(player);
  const today = patrolToday(player);
  const { Landmice_point, Landmice_gift } = patrolLevel(player);
  patrol.bestScore = Math.max(patrol.bestScore, score);
  today.score += score;
  // The number of gifts already given today is also the index of the next one. With thresholds of
  // 50, 100 and 150, a day that goes from 60 to 160 raises reached from 1 to 3, and the slice
  // gives the second and third gift.
  const reached = Landmice_point.filter((points) => points <= today.score).length;
  const won = Landmice_gift.slice(today.gifts, reached).flatMap(gift);
  today.gifts = Math.max(today.gifts, reached);
  return merged(won);
}

function act(player: Player, type: number, info: killmouseinfo | null): Thing[] {
  const today = patrolToday(player);
  const game = gameOf(player);
  if (type === KillMouse.State) {
    const patrol = patrolOf(player);
    if (patrol.game === TownEvent.Moles) patrol.game = TownEvent.None;
    // a game that broke off counts as far as it was told
    const reward = game.turns.length ? end(player, game.info) : [];
    // State returns no things of its own, so what the broken game brought goes by mail.
    if (reward.length)
      post(player, { box: MailBox.Rewards, title: "土里的谢礼", content: "你走得急，地鼠们把东西送来了。", reward });
    return [];
  }
  if (type === KillMouse.End) return end(player, info);
  if (type === KillMouse.LifeLost) game.info = info && { times: info.times, score: info.score };
  else if (type === KillMouse.Start) {
    if (today.games >= GAMES_A_DAY) refuse(Refusal.NoneLeftToday);
    // Counted at the start, so a game that breaks off is spent all the same.
    today.games++;
    game.turns = newGame();
  } else refuse(Refusal.Invalid);
  return [];
}

/** Each operation is told what belongs to it. */
function told(player: Player, type: number, awardlist: DseKillMouseOpt["awardlist"]) {
  const today = patrolToday(player);
  const times = GAMES_A_DAY - today.games;
  if (type === KillMouse.LifeLost) return {};
  if (type === KillMouse.Start) return { times, mouseinfo: gameOf(player).turns };
  return { times, historyscore: patrolOf(player).bestScore, dayscore: today.score, awardlist };
}

export default {
  fills: {
    DseKillMouseOpt: { mouseinfo: [2], historyscore: [1, 4], dayscore: [1, 4], times: [1, 2, 4], awardlist: [4] },
  },
  on: {
    DceKillMouseOpt(player, { type, info }) {
      const play = () => act(player, type, info);
      answer(player, "DseKillMouseOpt", { type }, play, (awardlist) => told(player, type, awardlist));
    },
  },
} satisfies Feature;
