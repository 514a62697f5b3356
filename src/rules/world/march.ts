import { registered } from "#engine";
import type { EarthPlayerData } from "#protocol";
import { type Direction, directionOf, type Grid, type Place } from "./grid";

/** How long (s) a march stays at its target. */
const FIGHT_TIME = 3;

export enum MarchState {
  None,
  Waiting,
  Marching,
  Fighting,
  Returning,
  Home,
}

/** Where a march is at one moment. */
export interface MarchMoment {
  state: MarchState;
  point: Place;
  facing: Direction;
}

/** The share of a span of time that has passed; all of one without length. */
const share = (now: number, from: number, to: number) =>
  to > from ? Math.min(1, Math.max(0, (now - from) / (to - from))) : 1;

const between = (a: Place, b: Place, part: number): Place => ({
  x: a.x + (b.x - a.x) * part,
  y: a.y + (b.y - a.y) * part,
});

/** Whether a boss has to reckon with the march. */
export const isAttacking = (state: MarchState) => state === MarchState.Marching || state === MarchState.Fighting;

/** Somebody's way to a boss and back. The server gives its times, and the server's clock says where it is. */
@registered("game.scene.world.WorldPlayer")
export class March {
  readonly uid: string;
  name = "";
  logos: readonly number[] = [];
  home = 0;
  target = 0;
  start = 0;
  arrival = 0;
  leaving = 0;
  end = 0;
  /** The name of the guild that it set out from. */
  guild = "";
  /** Where it is in this frame. */
  moment: MarchMoment;
  /** The city whose boss has to reckon with it, or 0. */
  comesFor = 0;
  /** The server has told of the attack: only then it turns back. */
  hasAttacked = false;
  private knownWay: { grid: Grid; home: Place; target: Place; there: Direction } | undefined;
  /** Where it turned round, and when; without a point at its goal. */
  private recall: { point?: Place; time: number } | undefined;

  constructor(
    record: EarthPlayerData,
    /** The map may be loaded later. */
    private readonly land: { readonly grid: Grid },
  ) {
    this.uid = record.uid;
    this.update(record, 0);
    this.moment = { state: MarchState.None, point: { x: 0, y: 0 }, facing: "b" };
  }

  update(record: EarthPlayerData, now: number): void {
    const [start, arrival, end] = [record.starttime, record.attacktime, record.finishtime].map((time) =>
      Number.parseInt(time, 10),
    );
    const isRecalled = start === arrival;
    // also when a way back gets shorter, it goes on from where it is; for those who come later, from its goal
    if (isRecalled || this.recall)
      this.recall = this.arrival && this.land.grid.width ? { point: this.at(now).point, time: now } : { time: arrival };
    const { name, logos, homecity: home, targetcity: target } = record;
    const leaving = isRecalled ? arrival : arrival + FIGHT_TIME;
    Object.assign(this, { name, logos, home, target, start, arrival, leaving, end: Math.max(end, leaving) });
    this.hasAttacked ||= record.isattack;
    this.knownWay = undefined;
  }

  /** Its two ends on the map, worked out once for each record. */
  private get way() {
    const { grid } = this.land;
    if (this.knownWay?.grid === grid) return this.knownWay;
    const [from, to] = [this.home, this.target].map((city) => grid.pointOf(grid.placeOfCity(city)));
    const home = { x: from.x, y: from.y + grid.blockHeight / 2 };
    const target = { x: to.x + grid.blockWidth / 2, y: to.y + grid.blockHeight / 2 };
    this.knownWay = { grid, home, target, there: directionOf(home, target) };
    return this.knownWay;
  }

  at(now: number): MarchMoment {
    const { home, target, there } = this.way;
    if (!this.hasAttacked) {
      if (now <= this.start) return { state: MarchState.Waiting, point: home, facing: there };
      if (now > this.arrival) return { state: MarchState.Fighting, point: target, facing: there };
      const point = between(home, target, share(now, this.start, this.arrival));
      return { state: MarchState.Marching, point, facing: there };
    }
    if (now <= this.leaving) return { state: MarchState.Fighting, point: target, facing: there };
    const { point = target, time } = this.recall ?? { time: this.arrival };
    const facing = directionOf(point, home);
    if (now > this.end) return { state: MarchState.Home, point: home, facing };
    return { state: MarchState.Returning, point: between(point, home, share(now, time, this.end)), facing };
  }
}
