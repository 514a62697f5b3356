/*
 * Runs the dice board: a player throws dice, walks round a board of squares, collects what lies
 * there and is ranked by points. act checks and carries out an operation, and told then picks the
 * fields that belong to it from the changed state. An offer from a double square blocks further
 * throws until it is answered. Free dice come from a starting stock, claimed tasks and recharges;
 * after them a throw costs an item.
 */
import type { DseMonopolyData, MessageFields, MonopolyOneMove } from "#protocol";
import { ItemId } from "#protocol/requests/bag";
import { Refusal } from "#protocol/requests/common";
import { EventGroup } from "#protocol/requests/events";
import { DiceBoard, SQUARES, Square } from "#protocol/requests/games";
import { DropType } from "#rules/drop-type";
import { anyOf, randomBelow } from "../../game/chance";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { attempt, refuse } from "../../game/refusal";
import { row, rows } from "../../game/tables";
import { during, isRunning, keptDuring } from "../../own/events";
import { newBoard } from "../../own/game-luck";
import { payGoals } from "../../own/gifts-by-letter";
import { taskState } from "../../own/states";
import { gain, gift, pay, type Thing, thing, times } from "../../own/things";
import { effort, Race } from "../../people/race";

const DICE_AT_FIRST = 8;
const MOST_POINTS = 130;

/**
 * place is 0 at the start of a lap and stays below SQUARES between throws. thrown counts free dice
 * alone.
 */
const boardOf = keptDuring(EventGroup.DiceBoard, "dice-board", () => ({
  board: newBoard(),
  place: 0,
  laps: 0,
  points: 0,
  thrown: 0,
  claimed: [] as number[],
  /** What waits for an answer to double or not. */
  offer: null as Thing | null,
}));

const race = new Race({
  group: EventGroup.DiceBoard,
  places: () =>
    rows("monopoly_reward_data").map(({ id, Reward, NeedPoint }) => ({
      rank: id,
      rank_1: id,
      gift: Reward,
      least: NeedPoint,
    })),
  value: (player) => boardOf(player).points,
  rival: (person, gone) => effort(person, gone, MOST_POINTS),
});

function tasks(player: Player) {
  const counts = (["days", "swept", "activeness"] as const).map(
    (what) => during(player, EventGroup.DiceBoard, what) || 0,
  );
  return rows("monopoly_task_data").map(({ id, TaskPara }, i) => {
    // Tasks find their count by position, so the order of the table's rows matters: the second row
    // reads swept, the third activeness. The first counts as done once, whatever the days say.
    const param = i === 0 ? 1 : counts[i];
    return { taskid: id, param, state: taskState(boardOf(player).claimed.includes(id), param >= TaskPara) };
  });
}

const recharged = (player: Player) => during(player, EventGroup.DiceBoard, "recharged") || 0;

/** One for each amount of the table, and then one for each further length. */
function diceFor(cash: number): number {
  const tiers = rows("monopoly_dice_data");
  const amounts = tiers.map(({ Rechargeamount }) => Rechargeamount).filter((amount) => amount > 0);
  // The step is read from the last row, and without one the division by Infinity adds nothing.
  const { Length: step = Infinity } = tiers.at(-1) ?? {};
  const [last] = amounts.slice(-1);
  // With amounts 10, 50 and 100 and a step of 50, a cash of 230 passes three amounts and adds 4 -
  // 2 = 2 further steps, which makes 5 dice. In an empty table last is undefined, the comparison
  // fails and the result is 0.
  const more = cash >= last ? Math.floor(cash / step) - Math.floor(last / step) : 0;
  return amounts.filter((amount) => cash >= amount).length + more;
}

/**
 * This is the total granted so far, not what is left. act compares it with thrown, so a new claim
 * or recharge opens further throws at once.
 */
function freeDice(player: Player): number {
  const earned = boardOf(player).claimed.reduce((sum, id) => sum + (row("monopoly_task_data", id)?.DiceCounts ?? 0), 0);
  return DICE_AT_FIRST + earned + diceFor(recharged(player));
}

/** Steps on the way come by themselves, until a square keeps the player or a new lap begins. */
function walk(player: Player): MonopolyOneMove[] {
  const state = boardOf(player);
  const moves: Partial<MonopolyOneMove>[] = [];
  let steps = 1 + randomBelow(6);
  while (steps > 0) {
    const slatenum = steps;
    // Cleared before the square is looked at, so the walk goes on only if that square sets new
    // steps.
    steps = 0;
    // Steps beyond the end of the lap are lost for the place but still count as points: 2 squares
    // before the end, a 5 stops at the end and gives 5 points.
    state.place = Math.min(SQUARES, state.place + slatenum);
    state.points += slatenum;
    let drops: Thing[] = [];
    if (state.place === SQUARES) {
      Object.assign(state, { place: 0, laps: state.laps + 1, board: newBoard() });
      const laps = rows("monopoly_rounds_data").map((lap) => ({ goal: lap.Rounds, giftId: lap.RoundsReward }));
      // laps has already been raised here, so the pair is the count before and after this lap.
      payGoals(player, "灯街圈数", [state.laps - 1, state.laps], laps);
    } else {
      const kind = state.board[state.place];
      // A square is emptied when it is reached, so it works once per lap.
      state.board[state.place] = Square.Empty;
      if (kind === Square.OneStep || kind === Square.TwoSteps) steps = kind === Square.OneStep ? 1 : 2;
      else if (kind) drops = [anyOf(gift(row("monopoly_event_data", kind)?.gift))];
      // The thing is held back in offer instead of being paid; choosing an answer pays it.
      if (kind === Square.Double) state.offer = drops[0];
      else gain(player, drops);
    }
    moves.push({ slatenum, droplist: { drops } });
  }
  return moves as MonopolyOneMove[];
}

function act(player: Player, type: number, param: number): MonopolyOneMove[] {
  const state = boardOf(player);
  if (!(type in DiceBoard)) refuse(Refusal.Invalid);
  // These two only look, so they are answered even when the event is not running.
  if (type === DiceBoard.State || type === DiceBoard.Tasks) return [];
  if (!isRunning(player, EventGroup.DiceBoard)) refuse(Refusal.ActivityOver);
  if (type === DiceBoard.Throw) {
    // A second double square would overwrite the offer, so the waiting one must be settled first.
    if (state.offer) refuse(Refusal.ConditionMissing);
    if (state.thrown < freeDice(player)) state.thrown++;
    else pay(player, [thing(DropType.Item, ItemId.BoardDie)]);
    return walk(player);
  }
  if (type === DiceBoard.ClaimTask) {
    // An unknown task id finds nothing and is refused like an unfinished or claimed one.
    if (tasks(player).find(({ taskid }) => taskid === param)?.state !== 1) refuse(Refusal.ConditionMissing);
    state.claimed.push(param);
  }
  if (type === DiceBoard.Choose) {
    const { costs = [], addtimes = [] } = row("monopoly_event_data", Square.Double) ?? {};
    // Choices are numbered from 1 and the table's lists from 0.
    if (!state.offer || costs[param - 1] === undefined) refuse(Refusal.Invalid);
    pay(player, [thing(DropType.Cash, 0, costs[param - 1])]);
    // The thing itself comes on top of the added times: with 1 added it is paid twice. The offer
    // is cleared last, so a refused payment leaves it open for another choice.
    gain(player, times([state.offer], addtimes[param - 1] + 1));
    state.offer = null;
  }
  return [];
}

/** Each operation tells its own part. */
function told(player: Player, type: number): MessageFields<DseMonopolyData> {
  const { board, place, laps, points, thrown, offer } = boardOf(player);
  const counts = { score: points, freenum: freeDice(player), usefreenum: thrown };
  if (type === DiceBoard.ClaimTask) return { ...counts, tasklist: tasks(player) };
  if (type === DiceBoard.Tasks) return { ...counts, tasklist: tasks(player), rounds: laps, cash: recharged(player) };
  if (type === DiceBoard.Choose) return counts;
  // State and Throw end here. The whole board goes out with State alone, and the place is told
  // from 1.
  return {
    ...counts,
    gridlist: type === DiceBoard.State ? board : [],
    curstep: place + 1,
    hasdouble: !!offer,
    droplist: offer ? { drops: [offer] } : null,
    ranklist: race.ranking(player),
  };
}

export default {
  pass: (player) => race.pass(player),
  fills: {
    DseMonopolyData: {
      score: "always",
      freenum: "always",
      usefreenum: "always",
      gridlist: [1],
      curstep: [1, 3],
      hasdouble: [1, 3],
      droplist: [1, 3],
      ranklist: [1, 3],
      movelist: [3],
      tasklist: [2, 5],
      rounds: [5],
      cash: [5],
    },
  },
  on: {
    DceMonopolyData(player, { type, param }) {
      let movelist: MonopolyOneMove[] = [];
      // attempt hands back the refusal, so the moves have to leave through the outer variable.
      const res = attempt(() => {
        movelist = act(player, type, param);
      });
      player.send("DseMonopolyData", { type, param, ...(res ? { res } : { ...told(player, type), movelist }) });
    },
  },
} satisfies Feature;
