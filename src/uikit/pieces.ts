import type { EaseFunction, Label, Node } from "#engine";
import type { Component as Owner } from "#framework";

// What some pieces of the kit do, and a skin can't say. Motions end with the panel that they are given.

/** Shows a part, or gives its room to the others. */
export function toggle(part: Node | undefined, isShown: boolean): void {
  if (part) part.visible = part.includeInLayout = isShown;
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

/** Of several stars or marks, so many are to be seen. */
export function showFirst(marks: readonly { visible: boolean }[], count: number): void {
  for (const [place, mark] of marks.entries()) mark.visible = place < count;
}

interface Place {
  x: number;
  y: number;
}

/** Lays a `tree_link` from one place to another. */
export function layWay(way: Node, from: Place, to: Place): void {
  const [distanceX, distanceY] = [to.x - from.x, to.y - from.y];
  way.pivotY = way.height / 2;
  way.width = Math.hypot(distanceX, distanceY);
  way.angle = (Math.atan2(distanceY, distanceX) * 180) / Math.PI;
  Object.assign(way, { x: from.x, y: from.y });
}
