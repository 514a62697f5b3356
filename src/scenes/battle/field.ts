import { Clock, Component, classByName, Group, Image } from "#engine";
import { audio, Config, type DragonBones } from "#framework";
import type { BattleSpirits, TableRow } from "#protocol";
import type { SpriteTemplate } from "#rules";
import { playSound } from "#uikit";
import { Camera } from "./camera";
import { type Clip, playEffect } from "./effects";
import { Face } from "./face";
import { Hud } from "./hud";
import { popDamage, popPicture, type Spot } from "./numbers";
import type { Slot } from "./steps";
import { FightTime } from "./time";
import { type BodyPart, Unit } from "./unit";

/** `Hptype` of who leads the others, and from which on hit points are a boss's; those of the world boss are the event's. */
const LEADER = 2;
const BOSS = 3;
const WORLD_BOSS = 4;

/**
 * What stands on the screen in a fight, and the camera that looks at it. Each fight has its own, so that nothing of one that
 * was broken off reaches the next.
 */
export class Field {
  readonly time = new FightTime();
  readonly view = layer("battleLayer");
  /** All but the controls, so that it can be shaken. */
  private readonly world = layer("world");
  readonly bg = layer("bg");
  /** The enemies' side: who stands there, their bars, and what flies over them. */
  readonly plate = layer("plate");
  private readonly ground = layer("ground");
  private readonly enemies = layer("enemies");
  private readonly bars = layer("bars");
  readonly over = layer("over");
  /** The player's own figures while they act. */
  readonly own = layer("atkLayer");
  readonly hud = new Hud();
  /** What asks for a touch while the controls are away. */
  readonly front = layer("front");
  /** Effects and numbers, in coordinates of the stage. */
  readonly top = layer("effectTop");
  readonly units = Array.from({ length: 10 }, (_, slot) => new Unit(slot, slot < 5 ? this.own : this.enemies));
  readonly camera = new Camera(this.time, this.world, this.bg, this.plate);
  /** The camera stays with the beast that all players fight, and nobody flashes. */
  isCalm = false;
  private voice = "";
  /** After the action that is shown one side has nobody left. */
  isDeciding = false;

  constructor() {
    this.plate.addChild(this.ground, this.enemies, this.bars, this.over);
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
    unit.enter(fighter);
    const { data, curQuality, mode, isNpc } = unit.look;
    const isBoss = isNpcRow(data) && data.Hptype >= BOSS;
    const face = new Face(unit.isOwn ? this.hud.card(unit.place) : barOf(unit, isBoss));
    unit.face = face;
    const event =
      isNpcRow(data) && data.Hptype === WORLD_BOSS && classByName("game.ui.challengeDemon.ChallengeDemonModel");
    if (event) face.follow(event, this.time);
    // an opponent of the tables has not grown as spirits do
    const { star, break: stars } = isNpc && !unit.isOwn ? { star: 0, break: 0 } : fighter;
    face.setHp(fighter.hp, fighter.maxhp);
    face.setFury(fighter.furypoint);
    face.setName(data?.Name_l ?? "", curQuality, star);
    face.setType(data?.Type ?? -1);
    face.setLeader(isNpcRow(data) && data.Hptype === LEADER);
    face.setStars(stars);
    face.setPlace(unit.place);
    if (unit.isOwn) face.setHead(mode?.SpiritsHeadSculp ?? "", curQuality);
    else (isBoss ? this.hud.boss : this.bars).addChild(face.view);
    return unit;
  }

  setUp(background: string, plate: string): void {
    this.bg.addChild(centred(background));
    this.ground.addChild(centred(plate));
    this.camera.reset();
    this.fit();
  }

  /** Windows change their height, also during a fight. */
  fit(): void {
    const { GameWidth: width, GameHeight: height } = Config;
    this.hud.fit();
    Object.assign(this.own, { x: Math.floor(width / 2), y: height });
    this.camera.centre();
    // it never shows an edge, however far the camera steps back or turns
    for (const far of this.bg.children as Image[]) {
      const cover = Math.max(1, (width * 1.2) / far.width, (height * 1.12) / far.height) || 1;
      Object.assign(far, { scaleX: cover, scaleY: cover });
    }
  }

  // ---- what flies over it

  /** A place on the screen, whatever the camera does. */
  on(x: number, y: number): Spot {
    return { layer: this.top, x, y, scale: 1 };
  }

  /** At a fighter, `lift` px higher; over an enemy it stays when the camera turns away. */
  at(unit: Unit, part: BodyPart = "chest", lift = 0): Spot {
    if (unit.isOwn) {
      const { x, y } = unit.at(part);
      // cards are small and stand side by side
      return { ...this.on(x, y - lift), scale: unit.isCard ? 0.75 : 1, whose: unit };
    }
    // as the camera will see it, when it has arrived
    const scale = 1 / this.camera.scale;
    const [x, y] = unit.offsetOf(part);
    const at = { x: unit.x + x * unit.scaleX, y: unit.y + y * unit.scaleY - lift * scale };
    return { layer: this.over, ...at, scale, whose: unit };
  }

  /** Where numbers and words tell what happens to a fighter. */
  newsOf(unit: Unit): Spot {
    return this.at(unit, "chest", 80);
  }

  effect(name: string, spot: Spot, animation?: string, prepare?: (figure: DragonBones) => void): Clip {
    return playEffect(this.time, name, spot, animation, prepare);
  }

  damage(spot: Spot, value: number, crit = false): Promise<void> {
    return popDamage(this.time, spot, value, crit);
  }

  /** One voice at a time; without a name there is silence. */
  say(voice = ""): void {
    if (this.voice) audio.removeSound(this.voice);
    this.voice = voice;
    if (voice) playSound(voice);
  }

  /** A picture that says what happened, and drifts away. */
  picture(name: string, spot: Spot, drift = 0): Promise<void> {
    return popPicture(this.time, spot, name, drift);
  }

  // ---- between the actions

  /** Enemies beside the picture show at its edges how they are. */
  showEdges(): void {
    const { place, scale } = this.camera;
    const isAway = (unit: Unit) => scale === 1 && !unit.isOwn && unit.isStanding && Math.abs(unit.place - place) > 1;
    this.hud.showEdges(this.units.filter(isAway), place);
  }

  /** Enemies overlap: who stands in the middle is in front. */
  arrange(): void {
    for (const slot of [9, 5, 6, 8, 7] satisfies Slot[]) {
      const unit = this.units[slot];
      if (unit.parent === this.enemies) this.enemies.addChild(unit);
    }
  }

  /** Whatever is shown ends where it is; the fighters stand by. */
  async calm(): Promise<void> {
    await this.time.restart();
    this.say();
    this.camera.calm();
    empty(this.front, this.top, this.over);
    for (const unit of this.units) {
      if (unit.isOwn || unit.isDeath) unit.Release();
      else {
        unit.straighten();
        unit.rest();
      }
    }
  }

  release(): void {
    this.time.cut();
    this.say();
    this.view.removeFromParent();
    // whoever was about to go on just now does his last step here
    Clock.nextFrame(() => {
      for (const unit of this.units) {
        unit.leave();
        for (const part of [unit.db, unit]) part.destroy();
      }
      this.view.destroy();
    });
  }
}

const isNpcRow = (data: SpriteTemplate["data"]): data is TableRow<"npc_data"> => !!data && "Hptype" in data;

/** A boss has its bar at the top of the screen, the others at their feet. */
function barOf({ x, y }: Unit, isBoss: boolean): Component {
  const bar = new Component();
  bar.skinName = isBoss ? "ui_battle_def_boss_hp" : "ui_battle_def_hp";
  if (isBoss) return bar;
  bar.x = x - Math.floor(bar.width / 2);
  bar.y = y;
  return bar;
}

function empty(...layers: Group[]): void {
  for (const layer of layers) for (const child of layer.removeChildren()) child.destroy();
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
