import type { Component, Node } from "#engine";
import { Guardian } from "#rules";

/** Lights the first stars of a skin that has ten: `star_0` to `star_9`. */
export function drawStars(panel: Component, stars: number): void {
  for (let star = 0; star < Guardian.GUARDIAN_UP_START_MAX; star++) {
    const picture = starOf(panel, star);
    if (picture) picture.visible = star < stars;
  }
}

export const starOf = (panel: Component, star: number) => panel.getPart<Node>(`star_${star}`);
