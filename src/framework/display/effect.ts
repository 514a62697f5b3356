import { Ease, type Node, Tween } from "#engine";
import type { Color } from "../text/color";

/** Entrances, exits and colours of panels and widgets. Each animation calls `done` on its target at the end. */

type Done = () => void;
type Look = Partial<Pick<Node, "x" | "y" | "pivotY" | "alpha" | "scaleX" | "scaleY">>;

/** What ends the fades that are still under way. */
const finishers = new WeakMap<Node, () => void>();

/** Ends a fade at once in its exact end state, without calling back. */
export function finishFade(target: Node): void {
  finishers.get(target)?.();
}

function fade(target: Node, from: Look, to: Look, rest: Look, done?: Done): void {
  Object.assign(target, from);
  const tween = Tween.of(target).to(to, 300, Ease.circOut);
  const finish = () => {
    tween.stop();
    finishers.delete(target);
    Object.assign(target, rest);
  };
  finishers.set(target, finish);
  tween.call(() => {
    finish();
    done?.call(target);
  });
}

/** Where an object stands that shrinks to `scale` around its centre. */
function centred({ x, y, width, height }: Node, scale: number): { x: number; y: number } {
  return { x: x + Math.floor((width - width * scale) / 2), y: y + Math.floor((height - height * scale) / 2) };
}

const fullSize = { alpha: 1, scaleX: 1, scaleY: 1 };
const shrunk = { alpha: 0, scaleX: 0.8, scaleY: 0.8 };

export function uiScaleFadeIn(target: Node, done?: Done): void {
  finishFade(target);
  const rest = { ...fullSize, x: target.x, y: target.y };
  fade(target, { ...shrunk, ...centred(target, 0.8) }, rest, rest, done);
}

export function uiScaleFadeOut(target: Node, done?: Done): void {
  finishFade(target);
  const rest = { ...fullSize, x: target.x, y: target.y };
  fade(target, {}, { ...shrunk, ...centred(target, 0.8) }, rest, done);
}

// The pivot moves instead of the place, so that the target can be aligned, and measured, meanwhile.

export function uiMoveDownFadeIn(target: Node, done?: Done): void {
  finishFade(target);
  const rest = { alpha: 1, pivotY: target.pivotY };
  fade(target, { alpha: 0, pivotY: target.pivotY + 50 }, rest, rest, done);
}

export function uiMoveDownFadeOut(target: Node, done?: Done): void {
  finishFade(target);
  fade(target, {}, { alpha: 0, pivotY: target.pivotY - 50 }, { alpha: 1, pivotY: target.pivotY }, done);
}

export function uiAlphaFadeIn(target: Node, done?: Done): void {
  finishFade(target);
  fade(target, { alpha: 0 }, { alpha: 1 }, { alpha: 1 }, done);
}

export function uiAlphaFadeOut(target: Node, done?: Done): void {
  finishFade(target);
  fade(target, {}, { alpha: 0 }, { alpha: 1 }, done);
}

/** Grows a picture around its centre, or brings it back to its size. */
export function BigAnimation(target: Node, grow: boolean, scale = 1.2): void {
  if (target.scaleX === (grow ? scale : 1)) return;
  Tween.stopAll(target);
  if (grow) target.scaleX = target.scaleY = 1;
  const { x, y, width, height } = target;
  const direction = grow ? 1 : -1;
  const look = {
    alpha: 1,
    scaleX: grow ? scale : 1,
    scaleY: grow ? scale : 1,
    x: Math.floor(x + (direction * (width - width * scale)) / 2),
    y: Math.floor(y + (direction * (height - height * scale)) / 2),
  };
  Tween.of(target).to(look, 500, Ease.backOut);
}

/** Multiplies the target's colours; without a colour it looks as it is. */
export function SpriteColorRGB(color: Color | null | undefined, alpha: number, target: Node): void {
  target.grey = false;
  target.tint = color ? color.getHex() : 0xffffff;
  if (color && alpha < 1) target.alpha = alpha;
}

export function SetDisabledColor(target: Node | null | undefined, grey = true): void {
  if (!target) return;
  target.grey = grey;
  target.tint = 0xffffff;
}

/** A picture that flies from one place of `parent` to another and is gone. */
export function playFloatImg(obj: Node, fromX: number, fromY: number, toX: number, toY: number, parent: Node): void {
  Tween.stopAll(obj);
  obj.x = fromX;
  obj.y = fromY;
  parent.addChild(obj);
  Tween.of(obj)
    .to({ x: toX, y: toY }, 900)
    .call(() => obj.removeFromParent());
}
