import { SkeletonEvent } from "#engine";
import { DragonBones, type DragonBonesEvent, SpriteShowEvent } from "#framework";
import type { Spot } from "./numbers";
import type { FightTime } from "./time";

/** A clip that plays once. */
export interface Clip {
  figure: DragonBones;
  /** It strikes; a clip that says no moment for that strikes at its end. */
  struck: Promise<void>;
  /** It is over, and the figure is gone. */
  ended: Promise<void>;
}

/** Plays an effect once; it goes by itself. `prepare` may fill its slots before it begins. */
export function playEffect(
  time: FightTime,
  name: string,
  { layer, x, y, scale, isBelow }: Spot,
  animation = "normal",
  prepare?: (figure: DragonBones) => void,
): Clip {
  const figure = new DragonBones();
  figure.touchEnabled = figure.touchChildren = false;
  Object.assign(figure, { x, y, scaleX: scale, scaleY: scale });
  const ended = time.until((done) => {
    figure.once(SkeletonEvent.LoopComplete, () => {
      figure.destroy();
      done();
    });
  });
  const struck = time.until((done) => {
    figure.on(SkeletonEvent.FrameEvent, ({ EventObject }: DragonBonesEvent) => {
      if (EventObject.frameLabel === SpriteShowEvent.ShowAtkEffect) done();
    });
    figure.once(SkeletonEvent.LoopComplete, done);
  });
  layer.addChildAt(figure, isBelow ? 0 : layer.children.length);
  figure.Load(name, 1, () => {
    prepare?.(figure);
    figure.play(animation, 1);
  });
  return { figure, struck, ended };
}
