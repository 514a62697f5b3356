import { type Component, type Group, Image, type Label } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import { UiTools } from "#framework";
import type { SkillRecord } from "#rules/skill";
import type { SpiritData } from "#rules/spirits/data";
import { text } from "#runtime";
import { playSound } from "../sounds";

// What all spirit screens show of a spirit: stars, level, head, skills, values.

export type SpiritHead = Component & SkinParts["common_spirits_aquarehead"];

const STAR = "assets/common/common_star_small.png";
const STARS_IN_ROW = 5;

/** Changes only what differs: rows of lists draw their stars over and over. */
function lightStars(group: Group, count: number): void {
  while (group.children.length > count) group.removeChildAt(count);
  while (group.children.length < count) group.addChild(new Image(STAR));
}

/** A small star for each breakthrough. */
export function refreshBreakthroughStar1(group: Group, breakthrough: number, _upgraded?: number): void {
  lightStars(group, breakthrough);
}

/** The same on parts of a skin: `star_0` to `star_4`, in a `starGroup` if there is one. */
export function refreshBreakthroughStar2(component: Component, breakthrough: number, _upgraded?: number): void {
  for (let i = 0; i < STARS_IN_ROW; i++) {
    const star = component.getPart(`star_${i}`);
    if (star) star.visible = i < breakthrough;
  }
  const group = component.getPart("starGroup");
  if (group) group.visible = breakthrough > 0;
}

/** Stars come in rounds of five. Without any a word says so. */
export function refreshStar(stars: number, group: Group, showNone = true): void {
  group.removeChildren();
  if (stars > 0) lightStars(group, ((stars - 1) % STARS_IN_ROW) + 1);
  else if (showNone) {
    const none = UiTools.createTextField(text("friend.zanwu"), 0xffffff, 24);
    Object.assign(none, { stroke: 2, strokeColor: 0 });
    group.addChild(none);
  }
}

export function spiritLevelText(level: number, reformed: number): string {
  return reformed > 0 ? text("spirit.reformLvStr", reformed, level) : text("spirit.reformLvStr1", level);
}

export function refreshSpiritsLevel({ levelTxt }: { levelTxt: Label }, level: number, reformed: number): void {
  levelTxt.text = spiritLevelText(level, reformed);
}

/** The square head with frame, kind, level and stars. Without a spirit the slot is empty. */
export function setSpiritsHeadItem(head: SpiritHead, spirit: SpiritData | null | undefined): void {
  head.data = spirit ?? null;
  head.spiritGroup.visible = !!spirit;
  if (!spirit) return;
  const { data, config } = spirit;
  head.spirits_type.source = config.charactersImg;
  head.headframe.source = config.itemFrameImgUrl;
  head.headbg.source = `assets/frames/item_${config.curQuality}.png`;
  head.spirits_head.source = config.headIcon;
  head.reformed.visible = data.reformed > 0;
  // the mark above says that the first number counts the reforms
  head.spiritslevel.text = data.reformed
    ? text("spirit.reformLvShort", data.reformed, data.level)
    : spiritLevelText(data.level, 0);
  refreshBreakthroughStar1(head.starGroup, data.breakthrough);
  head.addGroup.visible = head.lockGroup.visible = false;
}

export function clearSpiritsHeadItem({ spirits_head, spirits_type, headframe, headbg }: SpiritHead): void {
  for (const picture of [spirits_head, spirits_type, headframe, headbg]) picture.source = null;
}

/** The round head on the colour of its quality. */
export function setSpiritHeadComp(
  head: { headbg: Image; spiritshead: Image; starGroup: Group },
  { data, config }: SpiritData,
): void {
  head.headbg.source = `assets/icon/spirit/spirits_lineup_headbg_${config.curQuality}.png`;
  head.spiritshead.source = `assets/spirits/circle/circle_${config.model.SpiritsHeadSculp}.png`;
  refreshBreakthroughStar1(head.starGroup, data.breakthrough);
}

export function refreshSpiritsSkillItem(item: Component & { iconImg: Image }, skill: SkillRecord): void {
  item.touchChildren = false;
  item.iconImg.source = skill.iconImg;
  item.data = skill;
}

export function clearSpiritsSkillItem({ iconImg }: { iconImg: Image }): void {
  iconImg.source = null;
}

type ValueLabels = Record<`spirits_property_${"hp" | "aff" | "def" | "spd"}Txt`, Label>;

export function refreshSpiritsBaseInfo({ data }: SpiritData, component: ValueLabels): void {
  component.spirits_property_hpTxt.text = String(data.maxhp);
  component.spirits_property_affTxt.text = String(data.attack);
  component.spirits_property_defTxt.text = String(data.defence);
  component.spirits_property_spdTxt.text = String(data.speed);
}

/** Where a slot of the line-up stands, 0 to 6. */
export function getPositionStr(slot: number): string | undefined {
  const names = [
    ["backPosTxt", "4"],
    ["centerPosTxt", "2"],
    ["frontPosTxt", "1"],
    ["centerPosTxt", "3"],
    ["backPosTxt", "5"],
    ["ready1", ""],
    ["ready2", ""],
  ];
  const name = names[slot];
  return name && text(`spirit.${name[0]}`) + name[1];
}

/** The large picture, placed and scaled as the tables say. */
export function showSpiritPicture(picture: Image, { config }: SpiritData): void {
  picture.source = config.spiritImg ?? null;
  picture.scaleX = picture.scaleY = config.spiritImgScale ?? 1;
  Object.assign(picture, config.offsetSpiritImgPoint);
}

/** One of its three voices answers a tap. */
export function playSpiritVoice({ config }: SpiritData): void {
  const { ClickDubbing, FuryDubbing, SummonDubbing } = config.model;
  const voices = [ClickDubbing, FuryDubbing, SummonDubbing];
  playSound(voices[Math.floor(Math.random() * voices.length)]);
}
