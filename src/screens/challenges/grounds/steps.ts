import { Dates } from "#framework";
import { type DseDugeonOpt, type DugeonItem, MsgHead } from "#protocol";
import { DugeonOpt } from "#protocol/requests/challenges";
import type { DropDescriptor } from "#rules";
import { onMessage, text } from "#runtime";
import { type Today, tellsToday } from "../../challenge-today";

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

/** The kinds in the order in which they are shown. `looks` tells the steps of a kind from the tables. */
export function kindsOf(
  { dugeondata }: DseDugeonOpt,
  looks: (kind: number, dungeon: DugeonItem) => Look[],
  total?: number,
): Kind[] {
  const kinds = (dugeondata?.alldugeon ?? []).map((dungeon, place): Kind => {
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

/** Both grounds are told by one message: the last one of each. */
const told = new Map<DugeonOpt, DseDugeonOpt>();
onMessage(MsgHead.DseDugeonOpt, (_id, reply) => {
  if (!reply.res) told.set(reply.type === DugeonOpt.Grounds ? DugeonOpt.Grounds : DugeonOpt.Ladder, reply);
});

export function tellsGrounds(panelClass: string, op: DugeonOpt, kinds: (reply: DseDugeonOpt) => Kind[]): void {
  tellsToday(panelClass, (): Today | undefined => {
    const reply = told.get(op);
    if (!reply) return undefined;
    const all = kinds(reply).filter(({ stages }) => stages.length);
    const left = all.reduce((sum, { stages }) => sum + Math.max(0, stages[0].remaintimes), 0);
    // another one each day, of those that still have tries
    const open = all.filter(({ stages }) => stages[0].remaintimes > 0);
    const step = nextStep(
      (open.length ? open : all)[Dates.GetServerDate().getDate() % (open.length || all.length)]?.stages ?? [],
    );
    return {
      left: left ? text("challenge.today", left) : text("challenge.today_done"),
      isDone: !left,
      next: step?.name,
      gives: step?.drop,
    };
  });
}
