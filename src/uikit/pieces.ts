import { Ease, type EaseFunction, type Group, type Label, type Node, type Scroller } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import type { Component as Owner } from "#framework";

// What some pieces of the kit do, and a skin can't say. Motions end with the panel that they are given.

/** Shows a part, or gives its room to the others. */
export function toggle(part: Node | undefined, isShown: boolean): void {
  if (part) part.visible = part.includeInLayout = isShown;
}

const EMPTY_STATE = 340;

/** Paper is only as tall as what stands on it. With a long list it ends so far above its parent's bottom. */
export function fitPaper(paper: Group, scroller: Scroller, bottom: number): void {
  paper.bottom = bottom;
  (paper.parent as Group).validateNow();
  const needed = scroller.viewport?.contentHeight || EMPTY_STATE;
  paper.bottom = bottom + Math.max(0, scroller.height - needed);
}

/** The same for a dialog, which stays in the middle. */
export function fitDialog(paper: Group, scroller: Scroller): void {
  paper.top = 0;
  fitPaper(paper, scroller, 0);
  paper.top = paper.bottom = (paper.bottom ?? 0) / 2;
}

interface CountUp {
  sign?: string;
  /** Before it begins to run, in ms. */
  wait?: number;
  ms?: number;
  ease?: EaseFunction;
}

/** A number runs from one value to another. */
export function countUp(
  owner: Pick<Owner, "tween">,
  label: Label,
  from: number,
  to: number,
  { sign = "", wait = 0, ms = 500, ease }: CountUp = {},
): void {
  const shown = { value: from };
  const write = () => {
    label.text = sign + Math.round(shown.value);
  };
  write();
  owner.tween(shown, { onChange: write }).wait(wait).to({ value: to }, ms, ease);
}

/** Lights the first stars of a `star_row`. */
export function lightStars(row: Group, count: number): void {
  for (const [place, star] of row.children.entries()) star.visible = place < count;
}

interface Place {
  x: number;
  y: number;
}

/** Lays a way (`map_path`, `tree_link`) from one place to another. */
export function layWay(way: Node, from: Place, to: Place): void {
  const [distanceX, distanceY] = [to.x - from.x, to.y - from.y];
  way.pivotY = way.height / 2;
  way.width = Math.hypot(distanceX, distanceY);
  way.angle = (Math.atan2(distanceY, distanceX) * 180) / Math.PI;
  Object.assign(way, { x: from.x, y: from.y });
}

const WHEEL_PLACES = 8;

/** Turns a `wheel` until its place, 0 to 7, stands under the pointer. */
export function turnWheel(
  owner: Owner,
  { wheelDisc }: Pick<SkinParts["wheel"], "wheelDisc">,
  place: number,
  ended: () => void,
): void {
  wheelDisc.angle %= 360;
  const angle = 360 * 5 - (360 / WHEEL_PLACES) * place;
  owner.tween(wheelDisc, { override: true }).to({ angle }, 4000, Ease.cubicOut).call(ended);
}

/** Runs a `reel`, of which three things are seen, until the one at this place stands in the middle. It holds four or more. */
export function runReel(owner: Owner, { reel, reelItems }: SkinParts["reel"], place: number, ended?: () => void): void {
  const things = reelItems.children;
  const step = reel.height / 3;
  const round = step * things.length;
  const around = (way: number) => ((way % round) + round) % round;
  reelItems.layout = null;
  const lay = ({ way }: { way: number }) => {
    for (const [i, thing] of things.entries()) {
      thing.y = around(way + (i + 1) * step) - step + (step - thing.height) / 2;
    }
  };
  const start = around(things[0].y);
  const way = start + 3 * round + around((1 - place) * step - start);
  const run = owner.tween({ way: start }, { onChange: lay }).to({ way }, 2400, Ease.cubicOut);
  if (ended) run.call(ended);
}
