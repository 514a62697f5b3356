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

/** Each stands a line below those that its place still shows. */
const LINE = 40;
const crowd = new WeakMap<Node, Map<string, number>>();

function takeLine({ layer, x, y }: Spot): { line: number; leave(): void } {
  const places = crowd.get(layer) ?? new Map<string, number>();
  crowd.set(layer, places);
  const key = `${Math.round(x)} ${Math.round(y)}`;
  const line = places.get(key) ?? 0;
  places.set(key, line + 1);
  const leave = () => {
    const left = (places.get(key) ?? 1) - 1;
    if (left > 0) places.set(key, left);
    else places.delete(key);
  };
  return { line, leave };
}

/** Shows something at a spot until its motion is over. */
async function fly<T extends Node>(
  time: FightTime,
  { layer, x, y, scale }: Spot,
  node: T,
  motion: (tween: Tween<T>, size: (factor: number) => { scaleX: number; scaleY: number }) => void,
): Promise<void> {
  const size = (factor: number) => ({ scaleX: factor * scale, scaleY: factor * scale });
  Object.assign(node, { x, y }, size(0.4));
  layer.addChild(node);
  await time.play(node, (tween) => motion(tween, size));
  node.destroy();
}

/** The damage of a strike. */
export async function popDamage(time: FightTime, spot: Spot, value: number, crit: boolean): Promise<void> {
  const { line, leave } = takeLine(spot);
  const full = crit ? 1.25 : 1;
  const y = spot.y + LINE * line * spot.scale;
  playSound(crit ? "fight_special.mp3" : "fight_normal.mp3");
  await fly(time, { ...spot, y }, lossOf(value, crit), (tween, size) =>
    tween
      .to(size(1.7 * full), 90, Ease.quadOut)
      .to(size(full), 130, Ease.quadIn)
      .wait(380)
      .to({ y: y - 50 * spot.scale, alpha: 0 }, 220, Ease.quadIn),
  );
  leave();
}

/** One of a fury skill's strikes; the last one stands larger and longer. */
export function popFuryDamage(
  time: FightTime,
  spot: Spot,
  { value, crit, rise, isLast }: { value: number; crit: boolean; rise: number; isLast: boolean },
): Promise<void> {
  const full = isLast ? 1 : 0.8;
  playSound(crit ? "fight_special.mp3" : "fight_normal.mp3");
  return fly(time, spot, lossOf(value, crit), (tween, size) =>
    tween
      .to(size(2 * full), 60)
      .to(size(full), 100)
      .wait(isLast ? 420 : 0)
      .to({ y: spot.y - rise * spot.scale }, 100)
      .wait(isLast ? 0 : 320)
      .to({ alpha: 0 }, 100),
  );
}

/** Life that comes back. */
export async function popHeal(time: FightTime, spot: Spot, value: number, crit: boolean): Promise<void> {
  const { line, leave } = takeLine(spot);
  const label = new BitmapLabel();
  label.font = "font/battle_hpback.fnt";
  label.text = `${crit ? "b" : ""}+${value}`;
  label.pivotX = Math.floor(label.width / 2);
  const y = spot.y + 50 * line * spot.scale;
  await fly(time, { ...spot, y }, label, (tween, size) =>
    tween
      .to(size(1), 100, Ease.backOut)
      .to({ y: y - 70 * spot.scale }, 350, Ease.quadOut)
      .to({ y: y - 100 * spot.scale, alpha: 0 }, 250),
  );
  leave();
}

/** A picture that grows, rests and drifts away by `drift`. */
export function popPicture(time: FightTime, spot: Spot, name: string, drift: number): Promise<void> {
  const picture = new Image(pictureOf(name));
  Object.assign(picture, { pivotX: picture.width / 2, pivotY: picture.height / 2 });
  return fly(time, spot, picture, (tween, size) =>
    tween
      .to(size(1.05), 200, Ease.backOut)
      .to(size(1), 350)
      .to({ alpha: 0, y: spot.y + drift * spot.scale }, 250),
  );
}

/** A line of text that rises, or sinks with a bad news. */
export function popText(time: FightTime, spot: Spot, text: string, isGood: boolean): Promise<void> {
  const label = new Label();
  Object.assign(label, { text, size: 28, bold: true, color: isGood ? 0x8fed63 : 0xeb3535, stroke: 2 });
  label.pivotX = Math.floor(label.width / 2);
  return fly(time, spot, label, (tween, size) =>
    tween
      .to(size(1), 100)
      .to({ y: spot.y + (isGood ? -100 : 100) * spot.scale }, 400, Ease.quadOut)
      .wait(500),
  );
}
