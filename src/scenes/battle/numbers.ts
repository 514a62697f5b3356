import { BitmapLabel, Ease, Group, Image, Label, type Node, type Tween } from "#engine";
import { playSound } from "#uikit";
import type { FightTime } from "./time";

/** What flies up over fighters: numbers, and small pictures that say what happened to them. */

export interface Point {
  x: number;
  y: number;
}

/** Where something shows, and how large: in a layer that is zoomed out things are larger by as much. */
export interface Spot extends Point {
  layer: Node;
  scale: number;
  /** Below all else in the layer. */
  isBelow?: boolean;
  /** The fighter that it is about. */
  whose?: object;
}

export const pictureOf = (name: string) => `assets/battle_ui/battle_${name}.png`;

/** A loss: the minus sign and the digits, around their middle. */
function lossOf(value: number, crit: boolean): Group {
  const font = crit ? "crit" : "damage";
  const number = new Group();
  let width = 0;
  for (const sign of ["minus", ...String(value)]) {
    const digit = new Image(pictureOf(`${font}_${sign}`));
    digit.x = width;
    width += digit.width;
    number.addChild(digit);
  }
  number.pivotX = Math.floor(width / 2);
  number.pivotY = Math.floor(number.height / 2);
  return number;
}

/** What is told of one fighter stands in lines, so that each can be read. */
const LINE = 44;
const crowd = new WeakMap<object, Set<number>>();

/** Takes the lowest lines that are free. */
function takeLines(whose: object, count: number): { first: number; leave(): void } {
  const taken = crowd.get(whose) ?? new Set<number>();
  crowd.set(whose, taken);
  const from = (first: number) => Array.from({ length: count }, (_, i) => first + i);
  let first = 0;
  while (from(first).some((line) => taken.has(line))) first++;
  for (const line of from(first)) taken.add(line);
  return { first, leave: () => from(first).forEach((line) => void taken.delete(line)) };
}

type Motion<T extends object> = (
  tween: Tween<T>,
  size: (factor: number) => { scaleX: number; scaleY: number },
  /** So many pixels higher than it began. */
  up: (way: number) => number,
) => void;

/** Shows something at a spot until its motion is over; `full` is the size in which it is read. */
async function fly<T extends Node>(time: FightTime, spot: Spot, node: T, motion: Motion<T>, full = 1): Promise<void> {
  const { layer, x, scale, whose } = spot;
  const count = Math.max(1, Math.round((node.height * full) / LINE));
  const lines = whose && takeLines(whose, count);
  const y = spot.y - LINE * scale * ((lines?.first ?? 0) + (count - 1) / 2);
  const size = (factor: number) => ({ scaleX: factor * scale, scaleY: factor * scale });
  Object.assign(node, { x, y }, size(0.4));
  layer.addChild(node);
  await time.play(node, (tween) => motion(tween, size, (way) => y - way * scale));
  node.destroy();
  lines?.leave();
}

/** The damage of a strike. */
export function popDamage(time: FightTime, spot: Spot, value: number, crit: boolean): Promise<void> {
  const full = crit ? 1.25 : 1;
  playSound(crit ? "fight_special.mp3" : "fight_normal.mp3");
  const motion: Motion<Group> = (tween, size, up) =>
    tween
      .to(size(1.7 * full), 90, Ease.quadOut)
      .to(size(full), 130, Ease.quadIn)
      .wait(380)
      .to({ y: up(50), alpha: 0 }, 220, Ease.quadIn);
  return fly(time, spot, lossOf(value, crit), motion, full);
}

/** One of a fury skill's strikes; the last one stands larger and longer. */
export function popFuryDamage(
  time: FightTime,
  spot: Spot,
  { value, crit, isLast }: { value: number; crit: boolean; isLast: boolean },
): Promise<void> {
  const full = isLast ? 1 : 0.8;
  playSound(crit ? "fight_special.mp3" : "fight_normal.mp3");
  const motion: Motion<Group> = (tween, size) =>
    tween
      .to(size(2 * full), 60)
      .to(size(full), 100)
      .wait(500)
      .to({ alpha: 0 }, 100);
  return fly(time, spot, lossOf(value, crit), motion, full);
}

/** Life that comes back. */
export function popHeal(time: FightTime, spot: Spot, value: number, crit: boolean): Promise<void> {
  const label = new BitmapLabel();
  label.font = "font/battle_hpback.fnt";
  label.text = `${crit ? "b" : ""}+${value}`;
  label.pivotX = Math.floor(label.width / 2);
  return fly(time, spot, label, (tween, size, up) =>
    tween
      .to(size(1), 100, Ease.backOut)
      .to({ y: up(40) }, 350, Ease.quadOut)
      .to({ y: up(70), alpha: 0 }, 250),
  );
}

/** A picture that grows, rests and drifts away by `drift`. */
export function popPicture(time: FightTime, spot: Spot, name: string, drift: number): Promise<void> {
  const picture = new Image(pictureOf(name));
  Object.assign(picture, { pivotX: picture.width / 2, pivotY: picture.height / 2 });
  return fly(time, spot, picture, (tween, size, up) =>
    tween
      .to(size(1.05), 200, Ease.backOut)
      .to(size(1), 350)
      .to({ alpha: 0, y: up(-drift) }, 250),
  );
}

/** A line of text that rises, or sinks with a bad news. */
export function popText(time: FightTime, spot: Spot, text: string, isGood: boolean): Promise<void> {
  const label = new Label();
  Object.assign(label, { text, size: 28, bold: true, color: isGood ? 0x8fed63 : 0xeb3535, stroke: 2 });
  label.pivotX = Math.floor(label.width / 2);
  return fly(time, spot, label, (tween, size, up) =>
    tween
      .to(size(1), 100)
      .to({ y: up(isGood ? 100 : -100) }, 400, Ease.quadOut)
      .wait(500),
  );
}
