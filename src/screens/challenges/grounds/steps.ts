import { type DugeonItem, MsgHead } from "#protocol";
import type { DropDescriptor } from "#rules";
import { Game, keepWhenRefused } from "#runtime";

keepWhenRefused(MsgHead.DseDugeonOpt, "dugeondata");

/** A step of a ground. The tries belong to its kind. */
export interface Step {
  id: number;
  name: string;
  /** 1 passed, 0 the next one, -1 locked. */
  status: number;
  remaintimes: number;
  totaltimes: number;
  drop: DropDescriptor[];
  bgPic: string;
  /** The spirit who waits there. */
  host: number;
  costSpirit?: number;
  bookId?: number[];
}

export interface Kind {
  type: number;
  stages: Step[];
  sort: number;
}

type Look = Pick<Step, "id" | "name" | "drop" | "bgPic" | "host" | "costSpirit" | "bookId"> & { sort?: number };

/**
 * The kinds in the order in which they are shown, once the server has told of them. `looks` tells the steps of a kind
 * from the tables.
 */
export function currentKinds(looks: (kind: number, dungeon: DugeonItem) => Look[], total?: number): Kind[] | null {
  const { dugeondata } = Game.GameData.getValue(MsgHead.DseDugeonOpt) ?? {};
  if (!dugeondata) return null;
  const kinds = dugeondata.alldugeon.map((dungeon, place): Kind => {
    const steps = looks(place + 1, dungeon);
    const { process, remaintimes, totaltimes } = dungeon;
    const stages = steps.map(({ sort: _sort, ...look }, i) => ({
      ...look,
      status: Math.sign(process - i),
      remaintimes,
      totaltimes: total ?? totaltimes,
    }));
    return { type: place + 1, stages, sort: steps.reduce((sum, { sort = 0 }) => sum + sort, 0) };
  });
  return kinds.toSorted((a, b) => a.sort - b.sort);
}

/** The next step of a kind, or its last one. */
export const nextStep = (stages: readonly Step[]) => stages.find(({ status }) => status === 0) ?? stages.at(-1);
