import { type Component, Image, Tween } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import { DragonBones, Maths } from "#framework";
import { Spirits } from "#rules";
import { EnumRes } from "./names";
import { pictureOf } from "./numbers";
import type { FightTime } from "./time";

type Card = SkinParts["battle_face"];
/** Every skin of a face has the first ones; only cards have the others. */
type Bar = SkinParts["ui_battle_def_hp"];
type Parts = Pick<Card, Extract<keyof Card, keyof Bar>> & Partial<Card & Bar>;

/** Players count the places from the front. For their eyes only: tables and messages know a place by its slot. */
export const printedPlace = (place: number): string => ["4", "2", "1", "3", "5"][place] ?? "";
const CARD_MIDDLE = 68;
/** Fury that one cast takes; there can be twice as much. */
const CAST = 100;

/** A spirit's portrait by its model's name for it. */
export const headOf = (head = "") => `assets/spirits/circle/circle_${head}.png`;

/** Hit points, fury, name and marks of one fighter, over any skin that has the parts. */
export class Face {
  readonly parts: Parts;
  private hp = { points: -1, most: CAST };
  private fury = -1;
  private readonly glow = new DragonBones();
  private glows = false;
  /** Whose life all players share: the bar shows what is left for all of them, whatever happens in this fight. */
  private eventBoss?: { BossMaxHP: number; GetBossHPRatio(): number };

  constructor(readonly view: Component) {
    this.parts = view as unknown as Parts;
  }

  get points(): number {
    return this.hp.points;
  }

  get mostPoints(): number {
    return this.hp.most;
  }

  get furyPoints(): number {
    return this.fury;
  }

  /** From now on its life is read once a second. */
  async follow(boss: NonNullable<Face["eventBoss"]>, time: FightTime): Promise<void> {
    this.eventBoss = boss;
    this.drawHp(boss.GetBossHPRatio(), boss.BossMaxHP, false);
    await time.wait(1000);
    this.follow(boss, time);
  }

  setHp(points: number, most: number, isAnimated = false): void {
    if (!this.eventBoss) this.drawHp(points, most, isAnimated);
  }

  private drawHp(points: number, most: number, isAnimated: boolean): void {
    if (this.hp.points === points && this.hp.most === most) return;
    this.hp = { points, most };
    const { imgHp, imgHp2, imgHpBg } = this.parts;
    imgHp.width = Maths.numPrecentage(points, most, imgHpBg.width - 2);
    slide(imgHp2, imgHp.width, isAnimated);
  }

  setFury(points: number, isAnimated = false): void {
    if (this.fury === points) return;
    this.fury = points;
    this.setGlow(points >= CAST);
    const { imgMp, imgMp2, imgMpBg } = this.parts;
    slide(imgMp2, Maths.numPrecentage(points, CAST, imgMpBg.width - 2), isAnimated);
    slide(imgMp, Maths.numPrecentage(points - CAST, CAST, imgMpBg.width - 2), isAnimated);
  }

  /** What a cast takes, before the server's record says the true rest. */
  spendFury(): void {
    this.setFury(this.fury >= 2 * CAST ? 0 : Math.max(0, this.fury - CAST), true);
  }

  private setGlow(glows: boolean): void {
    const { furyEffect } = this.parts;
    if (!furyEffect || glows === this.glows) return;
    this.glows = glows;
    if (!glows) {
      this.glow.Release();
      return;
    }
    this.glow.Load(EnumRes.furyreadyEffect, 1, () => {
      this.glow.play("baodian");
      furyEffect.addChild(this.glow);
    });
  }

  setName(name: string, quality: number, plus: number): void {
    this.parts.txtName.runs = name ? Spirits.getSpiritCompoundName(name, plus, quality) : null;
  }

  /** -1 for none. */
  setType(type: number): void {
    this.parts.imgTag.source = type < 0 ? null : pictureOf(`sprite_type_${type}_small`);
  }

  setLeader(isLeader: boolean): void {
    const { imgBossType } = this.parts;
    if (imgBossType) imgBossType.visible = isLeader;
  }

  setStars(count: number): void {
    const { starGroup } = this.parts;
    starGroup.removeChildren();
    for (let i = 0; i < count; i++) starGroup.addChild(new Image(pictureOf("star")));
  }

  setHead(head: string, quality: number): void {
    const { imgFace, imgFaceBg, groupHp } = this.parts;
    if (imgFaceBg) imgFaceBg.source = pictureOf(`spriteheadbase_${quality}`);
    if (imgFace) imgFace.source = headOf(head);
    if (groupHp) groupHp.visible = true;
    this.setTip(null);
  }

  /** The sign on the card of an empty place. */
  setTip(name: string | null): void {
    const { formationImg } = this.parts;
    if (!formationImg) return;
    formationImg.visible = name !== null;
    formationImg.source = name && pictureOf(name);
  }

  /** -1 for none. */
  setPlace(place: number): void {
    const { positionBg, positionTxt } = this.parts;
    if (positionBg) positionBg.visible = place >= 0;
    if (positionTxt) positionTxt.text = printedPlace(place);
  }

  /** The card of a place where nobody stands. */
  setEmpty(place: number): void {
    const { imgFace, imgFaceBg, groupHp } = this.parts;
    if (imgFaceBg) imgFaceBg.source = pictureOf("spriteheadbase_1");
    if (imgFace) imgFace.source = pictureOf(`emptyposion${place + 1}`);
    if (groupHp) groupHp.visible = false;
    this.setTip(null);
    this.setName("", 1, 0);
    this.setPlace(-1);
    this.setType(-1);
    this.setStars(0);
  }

  /** A card feels the blow that its figure takes. */
  jolt(): void {
    const { groupFace } = this.parts;
    if (!groupFace) return;
    const tween = Tween.of(groupFace, { override: true });
    for (const away of [8, -6, 3, 0]) tween.to({ x: CARD_MIDDLE + away }, 50);
  }

  setDead(): void {
    const { imgFace, groupHp } = this.parts;
    if (imgFace) imgFace.source = pictureOf("spriteheaddied");
    if (groupHp) groupHp.visible = false;
    this.setHp(0, CAST);
    this.setFury(0);
  }

  addMark(type: number, name: string): void {
    const mark = new Image(pictureOf(name));
    mark.name = String(type);
    this.parts.buffList.addChild(mark);
  }

  removeMark(type: number): void {
    this.parts.buffList.getChildByName(String(type))?.destroy();
  }

  release(): void {
    this.glow.destroy();
    for (const mark of this.parts.buffList.removeChildren()) mark.destroy();
  }
}

function slide(bar: Image, width: number, isAnimated: boolean): void {
  const tween = Tween.of(bar, { override: true });
  if (isAnimated) tween.to({ width }, 300);
  else bar.width = width;
}
