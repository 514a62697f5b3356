import { Ease, Image, type Node, registered } from "#engine";
import { Controller, curBattleOneUnit, Sprite, SpriteShow, SpriteShowEvent, valueKey } from "#framework";
import type { BattleEnemyUnit, BattleOneUnit, BattleSpirits } from "#protocol";
import { Sprite as Sprites, type SpriteTemplate } from "#rules";
import type { Face } from "./face";
import { EventType } from "./names";
import { type Point, pictureOf } from "./numbers";
import type { Slot } from "./steps";
import type { FightTime } from "./time";

type Place = readonly [x: number, y: number, scale: number];
/** On the plate, from its middle. */
export const enemyPlaces: readonly Place[] = [
  [-450, -40, 0.85],
  [-232, -20, 0.91],
  [0, 0, 0.95],
  [232, -20, 0.91],
  [450, -40, 0.85],
];
/** From the middle of the screen's lower edge. */
const ownPlaces: readonly Place[] = [
  [-236, 0, 1.08],
  [-122, -17, 1.08],
  [0, -27, 1.08],
  [122, -17, 1.08],
  [236, 0, 1.08],
];

export const Buff = { Shield: 3, Stun: 101 } as const;
export type BodyPart = "feet" | "head" | "chest";

const currentRecord = valueKey<BattleOneUnit>(curBattleOneUnit.id);

/** Overlays of a stunned or shielded fighter: on the card of an own one, on the figure of an enemy. */
const overlays: Record<number, { name: string; part: BodyPart; onCard: readonly [number, number] } | undefined> = {
  [Buff.Stun]: { name: "dizzy", part: "head", onCard: [-10, -10] },
  [Buff.Shield]: { name: "shield", part: "chest", onCard: [-35, -40] },
};

/**
 * One of the ten places of a fight, and who stands there. Enemies stand on the plate; own fighters are cards, and their
 * figures show only while they act or are struck.
 */
@registered("game.scene.battle.Sprite")
export class Unit extends Sprite {
  /** The server's name for the fighter; "0" for an empty place. */
  Id = "0";
  look: SpriteTemplate = { isNpc: false, curQuality: 1 };
  face: Face | null = null;
  isDeath = false;
  /** The action that is shown is its last one. */
  isFalling = false;
  fallen: Promise<void> | null = null;
  /** What the action that is shown does to it. */
  target: BattleEnemyUnit | null = null;
  readonly buffs = new Map<number, number>();
  private readonly overlays = new Map<number, Image>();
  private isOut = false;

  constructor(
    readonly slot: Slot,
    layer: Node,
  ) {
    super(layer);
    this.touchEnabled = this.touchChildren = false;
    // a size of its own spares the plate a new layout with each step
    this.width = this.height = 0;
  }

  get isOwn(): boolean {
    return this.slot < 5;
  }

  /** Its place within its side. */
  get place(): number {
    return this.slot % 5;
  }

  /** The server's word on it after the action that is shown. */
  get record(): BattleOneUnit | null {
    return this.GetValue(currentRecord);
  }

  set record(record: BattleOneUnit | null) {
    this.SetValue(currentRecord, record);
  }

  /** An own fighter is a card until it steps out. */
  get isCard(): boolean {
    return this.isOwn && !this.isOut;
  }

  get isEmpty(): boolean {
    return this.Id === "0";
  }

  get isStanding(): boolean {
    return !this.isEmpty && !this.isDeath;
  }

  enter(fighter: BattleSpirits): void {
    this.leave();
    this.Id = fighter.id;
    this.look = Sprites.getSpriteCfg(fighter.spiritsid, fighter.upgrade, fighter.skin);
    this.Template = this.look.mode ? { mode: this.look.mode } : null;
    this.alpha = 1;
    const [x, y, scale] = (this.isOwn ? ownPlaces : enemyPlaces)[this.place];
    const [dx, dy, factor] = this.isOwn ? offsetOf(this.look.mode?.Offset) : [0, 0, 1];
    // who stands on the right looks to the middle
    const side = this.place > 2 ? -1 : 1;
    Object.assign(this, { x: x - dx, y: y - dy, scaleX: scale * factor * side, scaleY: scale * factor });
    if (this.isOwn) return;
    this.setShowShadow(true);
    this.Load();
  }

  /** The place is empty again. */
  leave(): void {
    this.dropAll();
    this.face?.release();
    // cards stay, bars are made for each enemy
    if (!this.isOwn) this.face?.view.destroy();
    this.face = null;
    this.ClaerValue();
    this.target = this.fallen = null;
    this.isDeath = this.isFalling = false;
    this.Id = "0";
    this.Release();
  }

  override OnRelease(): void {
    super.OnRelease();
    this.isOut = false;
    this.straighten();
  }

  /** As before any blow or leap. */
  straighten(): void {
    Object.assign(this.db, { x: 0, y: 0, scaleX: 1, scaleY: 1 });
    Object.assign(this, { alpha: 1, pivotY: 0, tint: 0xffffff });
    this.db.timeScale(1);
  }

  // ---- where things happen to it

  /** On the stage; the card of an own fighter stands for its figure while that isn't there. */
  at(part: BodyPart = "feet"): Point {
    if (this.isCard) return this.card;
    const [x, y] = this.offsetOf(part);
    return this.localToGlobal(x, y);
  }

  get card(): Point {
    return this.face?.parts.groupFace?.localToGlobal() ?? { x: 0, y: 0 };
  }

  /** From its feet, in its own measure. */
  offsetOf(part: BodyPart): readonly number[] {
    const { mode } = this.look;
    return (part === "head" ? mode?.FurySkillPosHead : part === "chest" && mode?.FurySkillPosChest) || [0, 0];
  }

  // ---- what it does

  /** Plays a clip once and stands by again. A clip that another one takes the place of is over, too. */
  act(time: FightTime, show: string): { struck: Promise<void>; ended: Promise<void> } {
    this.ShowEx(show, 1);
    const first = (...events: string[]) =>
      time.until((done) => {
        for (const event of events) this.once(event, done);
      });
    const { ShowAtkEffect, ShowLoopCamplete, ShowEnd } = SpriteShowEvent;
    const clip = this.ShowHashId;
    const ended = first(ShowLoopCamplete, ShowEnd).then(() => {
      if (clip === this.ShowHashId) this.rest();
    });
    return { struck: first(ShowAtkEffect, ShowLoopCamplete, ShowEnd), ended };
  }

  rest(): void {
    if (this.isStanding) this.stay(SpriteShow.standby);
  }

  /** An own figure comes out of its card for the actions that it takes part in. */
  async stepOut(time: FightTime): Promise<void> {
    if (this.isOut) return;
    this.isOut = true;
    this.Load();
    this.stay(SpriteShow.standby);
    Object.assign(this, { alpha: 0, pivotY: -50 });
    await time.play<Node>(this, (tween) => tween.to({ alpha: 1, pivotY: 0 }, 140, Ease.quadOut), { override: true });
  }

  /** It lingers for what flies over it still. */
  async stepBack(time: FightTime): Promise<void> {
    if (!this.isOut) return;
    this.isOut = false;
    await time.play<Node>(this, (tween) => tween.wait(180).to({ alpha: 0, pivotY: -30 }, 140), { override: true });
    if (!this.isOut) this.Release();
  }

  /** Shows a clip until another one comes. */
  private stay(show: string): void {
    this.dbPlayTimes = 0;
    this.Show = show;
  }

  // ---- how it is

  /** Its face shows it, and for an enemy beside the picture the screen's edge. */
  setHp(points: number, most: number): void {
    this.face?.setHp(points, most, true);
    if (!this.isOwn) Controller.SendName(EventType.DefHpEventChange, [this.place, points, most]);
  }

  setFury(points: number): void {
    this.face?.setFury(points, true);
    if (!this.isOwn) Controller.SendName(EventType.DefMpEventChange, [this.place, points]);
  }

  // ---- what it holds

  /** A type that it holds already only takes the new value. */
  hold(type: number, value: number, mark?: string): void {
    const isNew = !this.buffs.has(type);
    this.buffs.set(type, value);
    if (!isNew) return;
    const overlay = overlays[type];
    if (!overlay) {
      if (mark) this.face?.addMark(type, mark);
      return;
    }
    if (type === Buff.Stun) this.stay(SpriteShow.dizzy);
    const image = new Image(pictureOf(`${overlay.name}${this.isOwn ? "own" : "enemy"}`));
    this.overlays.set(type, image);
    const [x, y] = this.isOwn ? overlay.onCard : this.offsetOf(overlay.part);
    Object.assign(image, { x, y });
    if (this.isOwn) this.face?.view.addChild(image);
    else this.addChild(Object.assign(image, { pivotX: image.width / 2, pivotY: image.height / 2 }));
  }

  drop(type: number): void {
    if (!this.buffs.delete(type)) return;
    this.overlays.get(type)?.destroy();
    this.overlays.delete(type);
    if (type === Buff.Stun) this.stay(SpriteShow.standby);
    if (!overlays[type]) this.face?.removeMark(type);
  }

  dropAll(): void {
    for (const type of [...this.buffs.keys()]) this.drop(type);
  }

  /** The record says what lasts, and how strong it is; what is new comes with its own step. */
  refreshBuffs(): void {
    const { record } = this;
    if (!record) return;
    for (const type of [...this.buffs.keys()].reverse()) {
      const lasting = record.effectlist.findLast((effect) => effect.type === type);
      if (lasting) this.buffs.set(type, lasting.param);
      else this.drop(type);
    }
  }
}

/** "x|y|scale"; what is missing is 0, 0 and 1. */
export function offsetOf(text = ""): [x: number, y: number, scale: number] {
  const [x, y, scale] = text.split("|");
  return [Number.parseInt(x, 10) || 0, Number.parseInt(y, 10) || 0, Number.parseFloat(scale) || 1];
}
