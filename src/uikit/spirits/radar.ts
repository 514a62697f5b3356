/*
 * Draws strengths as a filled, outlined shape with a dot on each corner, in place of the shape
 * drawn before.
 */
import { type Component, Shape } from "#engine";
import type { SkinParts } from "#engine/skin/format";

export type Radar = Component & SkinParts["spirits_radar"];

const AXES = 6;

/** Draws a spirit's six strengths, each from 0 to 1. Several spirits can share the ground of one. */
export function setSpiritRadar(radar: Radar, ratios: readonly number[], color: number, showGround = true): void {
  radar.bgGroup.visible = showGround;
  radar.radarGroup.removeChildren();
  const shape = radar.radarGroup.addChild(new Shape());
  const { centrePoint } = radar;
  // A corner lies its ratio of the way from the centre to the axis end: from y 100 to 20, a ratio
  // of 0.5 gives 60. A missing ratio or part leaves it on the centre.
  const corners = Array.from({ length: AXES }, (_, axis) => {
    const end = radar.getPart(`point_${axis}`) ?? centrePoint;
    const ratio = ratios[axis] ?? 0;
    return {
      x: centrePoint.x + (end.x - centrePoint.x) * ratio,
      y: centrePoint.y + (end.y - centrePoint.y) * ratio,
    };
  });
  shape.poly(corners).fill(color, 0.3).poly(corners).stroke(2, color);
  for (const { x, y } of corners) shape.circle(x, y, 2).fill(color);
}
