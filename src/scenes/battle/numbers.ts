import { BitmapLabel, Ease, Group, Image, Label, type Node } from "#engine";
import { audio } from "#framework";
import type { FightTime } from "./time";

/** What flies up over fighters: numbers, and small pictures that say what happened to them. */

export interface Point {
  x: number;
  y: number;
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

function takeLine(layer: Node, { x, y }: Point): { line: number; leave(): void } {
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

/** The damage of a strike. */
export async function popDamage(time: FightTime, layer: Node, at: Point, value: number, crit: boolean): Promise<void> {
  const { line, leave } = takeLine(layer, at);
  const number = lossOf(value, crit);
  const y = at.y + LINE * line;
  const size = crit ? 1.25 : 1;
  Object.assign(number, { x: at.x, y, scaleX: 0.4, scaleY: 0.4 });
  layer.addChild(number);
  audio.play(audio.AudioEnum.effect, crit ? "fight_special.mp3" : "fight_normal.mp3");
  await time.play(number, (tween) =>
    tween
      .to({ scaleX: 1.7 * size, scaleY: 1.7 * size }, 90, Ease.quadOut)
      .to({ scaleX: size, scaleY: size }, 130, Ease.quadIn)
      .wait(380)
      .to({ y: y - 50, alpha: 0 }, 220, Ease.quadIn),
  );
  leave();
  number.destroy();
}

/** One of a fury skill's strikes; the last one stands larger and longer. */
export async function popFuryDamage(
  time: FightTime,
  layer: Node,
  { x, y }: Point,
  { value, crit, rise, isLast }: { value: number; crit: boolean; rise: number; isLast: boolean },
): Promise<void> {
  const size = isLast ? 1 : 0.8;
  const number = lossOf(value, crit);
  Object.assign(number, { x, y, scaleX: 0, scaleY: 0, alpha: size });
  layer.addChild(number);
  audio.play(audio.AudioEnum.effect, crit ? "fight_special.mp3" : "fight_normal.mp3");
  await time.play(number, (tween) =>
    tween
      .to({ scaleX: 2 * size, scaleY: 2 * size }, 60)
      .to({ scaleX: size, scaleY: size }, 100)
      .wait(isLast ? 420 : 0)
      .to({ y: y - rise }, 100)
      .wait(isLast ? 0 : 320)
      .to({ alpha: 0 }, 100),
  );
  number.destroy();
}

/** Life that comes back. */
export async function popHeal(time: FightTime, layer: Node, at: Point, value: number, crit: boolean): Promise<void> {
  const { line, leave } = takeLine(layer, at);
  const label = new BitmapLabel();
  label.font = "font/battle_hpback.fnt";
  label.text = `${crit ? "b" : ""}+${value}`;
  const y = at.y + 50 * line;
  Object.assign(label, { x: at.x - label.width / 2, y });
  layer.addChild(label);
  await time.play(label, (tween) => tween.to({ y: y - 70 }, 350, Ease.quadOut).to({ y: y - 100, alpha: 0 }, 250));
  leave();
  label.destroy();
}

/** A picture that grows, rests and drifts away by `drift`. */
export async function popPicture(time: FightTime, layer: Node, name: string, at: Point, drift = 0): Promise<void> {
  const picture = new Image(pictureOf(name));
  const { x, y } = at;
  Object.assign(picture, { x, y, scaleX: 0.4, scaleY: 0.4, alpha: 0.25 });
  Object.assign(picture, { pivotX: picture.width / 2, pivotY: picture.height / 2 });
  layer.addChild(picture);
  await time.play(picture, (tween) =>
    tween
      .to({ scaleX: 1.05, scaleY: 1.05, alpha: 1 }, 200, Ease.backOut)
      .to({ scaleX: 1, scaleY: 1 }, 400)
      .to({ alpha: 0, y: y + drift }, 250),
  );
  picture.destroy();
}

/** A line of text that rises, or sinks with a bad news. */
export async function popText(time: FightTime, layer: Node, { x, y }: Point, text: string, isGood: boolean) {
  const label = new Label();
  Object.assign(label, { text, size: 28, bold: true, color: isGood ? 0x8fed63 : 0xeb3535, stroke: 2 });
  Object.assign(label, { x: x - label.width / 2, y });
  layer.addChild(label);
  await time.play(label, (tween) => tween.to({ y: y + (isGood ? -100 : 100) }, 400, Ease.quadOut).wait(500));
  label.destroy();
}
