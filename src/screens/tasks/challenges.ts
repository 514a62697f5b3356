import { type AchievementData, type AchievementInfo, CfgHead, type TableRow } from "#protocol";
import { Game } from "#runtime";
import { showGained } from "#uikit";

// An id is category × 10000 + chain × 100 + step. The server tells how far each chain is, in their order.

export type ChallengeRow = TableRow<"challenge_task">;

/** The current task of a chain whose last step has been claimed. */
export const FINISHED = -1;

export const chainKey = (id: number) => Math.floor(id / 100);
export const categoryOf = (id: number) => Math.floor(id / 10000);
const stepOf = (id: number) => id % 100;

/** The steps of each chain, as long as the server knows it. */
export interface Chain {
  steps: ChallengeRow[];
  info: AchievementInfo;
  /** The current step, or the last one when all are claimed. */
  row: ChallengeRow;
  /** Steps reached, claimed or not. */
  done: number;
}

/** The steps of each chain, in the order in which the server tells how far they are. */
export function chainSteps(): ChallengeRow[][] {
  const chains = new Map<number, ChallengeRow[]>();
  for (const row of Game.ConfigData.getTableArray(CfgHead.challenge_task)) {
    const steps = chains.get(chainKey(row.id));
    if (steps) steps.push(row);
    else chains.set(chainKey(row.id), [row]);
  }
  return [...chains.values()];
}

export function chainsOf(category: number, list: readonly AchievementInfo[]): Chain[] {
  return chainSteps().flatMap((steps, place): Chain[] => {
    const info = list[place];
    if (!info || categoryOf(steps[0].id) !== category) return [];
    const { taskid, state } = info;
    const row = steps.find(({ id }) => id === taskid) ?? steps[steps.length - 1];
    const done = taskid === FINISHED ? steps.length : stepOf(taskid) - (state === 1 ? 0 : 1);
    return [{ steps, info, row, done }];
  });
}

export function totals(chains: readonly Chain[]): { done: number; all: number } {
  const sum = (value: (chain: Chain) => number) => chains.reduce((total, chain) => total + value(chain), 0);
  return { done: sum(({ done }) => done), all: sum(({ steps }) => steps.length) };
}

export function showWon({ droplist }: AchievementData): void {
  showGained(droplist);
}

/** What the detail of a chain is opened with. */
export interface ChallengeDetail {
  chain: Chain;
  /** What a locked chain waits for; empty for an open one. */
  lock: string;
}

/** How much of the current step is done. */
export function fraction({ row, info }: Chain): string {
  const isOnce = row.progress === -1;
  const all = isOnce ? 1 : row.Number;
  const isDone = info.state > 0 || info.taskid === FINISHED;
  return `${isDone ? all : isOnce ? 0 : info.param}/${all}`;
}
