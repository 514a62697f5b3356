import { Ease, type EaseFunction, type Group } from "#engine";
import { Config, Controller } from "#framework";
import { EventType } from "./names";
import type { FightTime } from "./time";
import { enemyPlaces } from "./unit";

const CENTRE = 2;
/** How far the plate stands below the middle of the screen, at full size. */
const PLATE_Y = 100;
/** The background is far away: it follows the camera a little. */
const PARALLAX = 0.08;
/** Room that a figure takes on the plate, and the closest that several of them are looked at. */
const FIGURE = 260;
const CLOSEST = 0.95;

/** Looks at the plate with the enemies. Each order takes the place of the one before, from where the picture is now. */
export class Camera {
  /** Where it looks, or is about to. */
  place = CENTRE;
  scale = 1;
  private order = 0;
  private shaking = 0;

  constructor(
    private readonly time: FightTime,
    /** All that it looks at, so that it can be shaken. */
    private readonly world: Group,
    private readonly bg: Group,
    private readonly plate: Group,
  ) {}

  /** At the beginning of a fight: far away. */
  reset(): void {
    this.place = CENTRE;
    this.order++;
    Object.assign(this.bg, { ...middle(), scaleX: 0.95, scaleY: 0.95 });
    Object.assign(this.plate, { ...middle(), scaleX: 0.1, scaleY: 0.1 });
    this.calm();
  }

  /** The middle of the screen is at another height. */
  centre(): void {
    const down = middle().y - this.bg.y;
    for (const layer of [this.bg, this.plate]) layer.y += down;
  }

  /** Brings an enemy's place to the middle of the screen. */
  async pan(place: number, ms: number): Promise<void> {
    Controller.SendName(EventType.SceneMoveComplateEvent, place);
    if (place === this.place && this.scale === 1) return;
    this.place = place;
    await this.move(enemyPlaces[place][0], 1, ms, Ease.sineOut);
  }

  /** Comes closer or steps back, to the middle of the plate. */
  async zoom(scale: number, ms: number, ease: EaseFunction = Ease.sineInOut): Promise<void> {
    this.place = CENTRE;
    await this.move(0, scale, ms, ease);
  }

  /** Looks at these places from as near as they all fit into the picture. */
  async frame(places: readonly number[], ms: number, closest = CLOSEST, room = FIGURE): Promise<void> {
    const across = places.map((place) => enemyPlaces[place][0]);
    const [left, right] = [Math.min(...across), Math.max(...across)];
    this.place = CENTRE;
    const scale = Math.min(closest, Config.GameWidth / (right - left + room));
    await this.move((left + right) / 2, scale, ms, Ease.quadOut);
  }

  /** `across`: what comes to the middle of the picture, on the plate. */
  private async move(across: number, scale: number, ms: number, ease: EaseFunction): Promise<void> {
    this.scale = scale;
    const order = ++this.order;
    const { x, y } = middle();
    const far = Math.min(1, 1.9 * Math.max(0.5, scale));
    const from = [this.plate, this.bg].map((layer) => [layer.x, layer.y, layer.scaleX]);
    const to = [
      [x - across * scale, y + scale * PLATE_Y, scale],
      [x - across * PARALLAX, y, far],
    ];
    const progress = { done: 0 };
    const onChange = () => {
      if (order !== this.order) return;
      [this.plate, this.bg].forEach((layer, i) => {
        const [left, top, size] = from[i].map((value, k) => value + (to[i][k] - value) * progress.done);
        Object.assign(layer, { x: left, y: top, scaleX: size, scaleY: size });
      });
    };
    await this.time.play(progress, (tween) => tween.to({ done: 1 }, ms, ease), { onChange });
  }

  /** A blow goes through the picture. A new one takes the place of the last. */
  async shake(ms: number, strength: number): Promise<void> {
    const { world } = this;
    const shake = ++this.shaking;
    const swing = { left: 1 };
    const onChange = () => {
      if (shake !== this.shaking) return;
      const away = strength * swing.left ** 2;
      world.x = away * Math.sin(swing.left * ms * 0.09);
      world.y = away * Math.cos(swing.left * ms * 0.13);
    };
    await this.time.play(swing, (tween) => tween.to({ left: 0 }, ms), { onChange });
  }

  calm(): void {
    this.shaking++;
    Object.assign(this.world, { x: 0, y: 0 });
  }
}

function middle(): { x: number; y: number } {
  return { x: Math.floor(Config.GameWidth / 2), y: Math.floor(Config.GameHeight / 2) };
}
