import { type DseMonopolyData, MsgHead, type TableRow } from "#protocol";
import { TaskState } from "#protocol/requests/common";
import { DiceBoard } from "#protocol/requests/games";
import { onMessage } from "#runtime";
import { Dot, DotKind } from "#uikit";

const TASK_DOT = 109;

type Deeds = Pick<DseMonopolyData, "tasklist" | "rounds" | "cash">;

/** What the player has done: only some answers tell it. */
export const deeds: Deeds = { tasklist: [], rounds: 0, cash: 0 };

onMessage(MsgHead.DseMonopolyData, (_id, { res, type, tasklist, rounds, cash }) => {
  if (res) return;
  if (type === DiceBoard.Tasks) Object.assign(deeds, { rounds, cash });
  if (type !== DiceBoard.Tasks && type !== DiceBoard.ClaimTask) return;
  deeds.tasklist = tasklist;
  Dot.SetDotState(
    DotKind.Function,
    TASK_DOT,
    tasklist.some(({ state }) => state === TaskState.Done),
  );
});

type Tier = Pick<TableRow<"monopoly_dice_data">, "Rechargeamount" | "Length">;

/** How much is still to be recharged for the next die. The last two rows are the highest amount, and the length from there on. */
export function untilNextDie(recharged: number, tiers: readonly Tier[]): number {
  const length = tiers.at(-1)?.Length;
  if (length && recharged >= (tiers.at(-2)?.Rechargeamount ?? Infinity)) return length - (recharged % length);
  return (tiers.find(({ Rechargeamount }) => Rechargeamount > recharged)?.Rechargeamount ?? recharged) - recharged;
}
