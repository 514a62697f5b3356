import { Component, Ease, type EaseFunction, Group, Image, type Node } from "#engine";
import { Config, Controller, EventType } from "#framework";
import type { BattleSpirits } from "#protocol";
import { type Clip, playEffect } from "./effects";
import { Face } from "./face";
import { Hud } from "./hud";
import { type Point, popPicture } from "./numbers";
import type { Slot } from "./steps";
import { FightTime } from "./time";
import { enemyPlaces, Unit } from "./unit";

const CENTRE = 2;
/** How far the plate stands below the middle of the screen, at full size. */
const PLATE_Y = 100;
/** The background is far away: it follows the camera a little. */
const PARALLAX = 0.08;

/** What stands on the screen in a fight, and the camera that looks at it. The ten units stay from fight to fight. */
export class Field {
  readonly time = new FightTime();
  readonly view = layer("battleLayer");
  /** All but the controls, so that it can be shaken. */
  private readonly world = layer("world");
  readonly bg = layer("bg");
  /** The enemies' side. */
  readonly plate = layer("plate");
  /** The player's own figures while they act. */
  readonly own = layer("atkLayer");
  readonly hud = new Hud();
  /** What asks for a touch while the controls are away. */
  readonly front = layer("front");
  /** Effects and numbers, in coordinates of the stage. */
  readonly top = layer("effectTop");
  readonly units = Array.from({ length: 10 }, (_, slot) => new Unit(slot, slot < 5 ? this.own : this.plate));

  constructor() {
    this.world.addChild(this.bg, this.plate, this.own);
    this.view.addChild(this.world, this.hud, this.front, this.top);
    for (const part of [this.bg, this.plate, this.own, this.top]) part.touchEnabled = part.touchChildren = false;
  }

  unit(id: string): Unit | undefined {
    return id === "0" ? undefined : this.units.find((unit) => unit.Id === id);
  }

  get standing(): Unit[] {
    return this.units.filter((unit) => unit.isStanding);
  }

  /** A fighter takes a place, with its card or bar. */
  enter(fighter: BattleSpirits, slot: Slot): Unit {
    const unit = this.units[slot];
    if (!unit.isOwn) unit.face?.view.destroy();
    unit.enter(fighter);
    const { data, curQuality, mode } = unit.look;
    const face = new Face(unit.isOwn ? this.hud.card(unit.place) : barOf(unit));
    unit.face = face;
    face.setHp(fighter.hp, fighter.maxhp);
    face.setFury(fighter.furypoint);
    face.setName(data?.Name_l ?? "", curQuality, fighter.star);
    face.setType(data?.Type ?? -1);
    face.setStars(fighter.break);
    face.setPlace(unit.place);
    if (unit.isOwn) face.setHead(mode?.SpiritsHeadSculp ?? "", curQuality);
    else this.plate.addChild(face.view);
    return unit;
  }

  // ---- the camera

  private get middle(): Point {
    return { x: Math.floor(Config.GameWidth / 2), y: Math.floor(Config.GameHeight / 2) };
  }

  setUp(background: string, plate: string): void {
    const { x, y } = this.middle;
    const far = centred(background);
    // it never shows an edge, however far the camera steps back or turns
    const cover = Math.max(1, (Config.GameWidth * 1.2) / far.width, (Config.GameHeight * 1.12) / far.height) || 1;
    Object.assign(far, { scaleX: cover, scaleY: cover });
    this.bg.addChild(far);
    this.plate.addChildAt(centred(plate), 0);
    Object.assign(this.bg, { x, y, scaleX: 0.95, scaleY: 0.95 });
    Object.assign(this.plate, { x, y, scaleX: 0.1, scaleY: 0.1 });
    Object.assign(this.own, { x, y: Config.GameHeight });
  }

  /** Brings an enemy's place to the middle of the screen. */
  async pan(place: number, ms: number): Promise<void> {
    const { x } = this.middle;
    const way = enemyPlaces[CENTRE][0] - enemyPlaces[place][0];
    Controller.SendName(EventType.SceneMoveComplateEvent, place);
    if (this.plate.x === x + way) return;
    this.time.move(this.bg, { x: x + way * PARALLAX }, ms, Ease.sineOut);
    await this.time.move(this.plate, { x: x + way }, ms, Ease.sineOut);
  }

  /** Comes closer or steps back, to the middle of the plate. */
  async zoom(scale: number, ms: number, ease: EaseFunction = Ease.sineInOut): Promise<void> {
    const { x, y } = this.middle;
    const far = Math.min(1, 1.9 * Math.max(0.5, scale));
    this.time.move(this.bg, { x, scaleX: far, scaleY: far }, 2 * ms, ease);
    await this.time.move(this.plate, { x, y: y + scale * PLATE_Y, scaleX: scale, scaleY: scale }, ms, ease);
  }

  private shaking = 0;

  /** A blow goes through the picture. A stronger one takes the place of the last. */
  async shake(ms: number, strength: number): Promise<void> {
    const { world } = this;
    const shake = ++this.shaking;
    const swing = { left: 1 };
    const onChange = () => {
      if (shake !== this.shaking) return;
      const away = strength * swing.left ** 2;
      world.x = away * Math.sin(swing.left * ms * 0.09);
      world.y = away * Math.cos(swing.left * ms * 0.13) * (swing.left > 0 ? 1 : 0);
    };
    await this.time.play(swing, (tween) => tween.to({ left: 0 }, ms), { onChange });
  }

  // ---- what flies over it

  effect(
    name: string,
    place: Point & { layer?: Node; scale?: number; isBelow?: boolean },
    ...rest: [animation?: string, prepare?: Parameters<typeof playEffect>[4]]
  ): Clip {
    return playEffect(this.time, name, { layer: this.top, ...place }, ...rest);
  }

  picture(name: string, at: Point, drift = 0): Promise<void> {
    return popPicture(this.time, this.top, name, at, drift);
  }

  // ---- between the actions

  /** Enemies overlap: who stands in the middle is in front. */
  arrange(): void {
    for (const slot of [9, 5, 6, 8, 7] satisfies Slot[]) {
      const unit = this.units[slot];
      if (unit.parent === this.plate) this.plate.addChild(unit);
    }
    for (const { face, isOwn } of this.units) if (face && !isOwn && face.view.parent) this.plate.addChild(face.view);
  }

  /** Whatever is shown ends where it is; the fighters stand by. */
  cut(): void {
    this.time.cut();
    this.shaking++;
    Object.assign(this.world, { x: 0, y: 0 });
    for (const part of [...this.front.removeChildren(), ...this.top.removeChildren()]) part.destroy();
    for (const unit of this.units) {
      if (unit.isOwn || unit.isDeath) unit.Release();
      else unit.rest();
    }
  }

  clear(): void {
    this.cut();
    for (const unit of this.units) {
      if (!unit.isOwn) unit.face?.view.destroy();
      unit.leave();
    }
    for (const part of [this.bg, this.plate, this.own]) for (const child of part.removeChildren()) child.destroy();
    this.view.removeFromParent();
  }
}

function barOf({ x, y }: Unit): Component {
  const bar = new Component();
  bar.skinName = "ui_battle_def_hp";
  bar.x = x - Math.floor(bar.width / 2);
  bar.y = y;
  return bar;
}

/** Its size is set, so that what moves in it asks for no new layout. */
function layer(name: string): Group {
  const group = new Group();
  group.name = name;
  group.width = group.height = 0;
  return group;
}

function centred(source: string): Image {
  const image = new Image(source);
  image.pivotX = Math.floor(image.width / 2);
  image.pivotY = Math.floor(image.height / 2);
  return image;
}
