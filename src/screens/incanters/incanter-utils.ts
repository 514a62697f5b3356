/*
 * Fills incanter icons and builds the text lines about levels, refinement and suits. Owned
 * incanters pass through the common refresh first and then get their levels on top. The line
 * builders look up the configuration and leave the wording of a buff to Spirits. Missing
 * configuration mostly turns into 0 or an empty text, so an unknown tid need not be caught by each
 * screen.
 */
import type { Component, TextRun } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import { HTMLParser } from "#framework";
import { Incanter, type IncanterData, Prop, Spirits } from "#rules";
import { text } from "#runtime";

/** Icons and the lines about an incanter, as all incanter screens show them. */

type IncanterConfig = Incanter.IncanterConfig;
export type IncanterIcon = Component & SkinParts["incanter_icon"];

export enum IconStyle {
  /** The frame that all things have. */
  Item = 1,
  /** A ground in the colour of its quality. */
  Slot = 2,
}

export function refreshIncanterComp({ data }: IncanterData, icon: IncanterIcon, style = IconStyle.Item): void {
  refreshCommonIncanterComp(data.tid, icon, style);
  // An icon that lacks its level part is left untouched, here and in the two functions below.
  if (!icon.level) return;
  icon.level.text = text("common.Lv_") + data.level;
  icon.lianhualevel.text = `+${data.remouldlevel}`;
  icon.lianhualevel.color =
    Prop.getPropNameColor(Incanter.getIncanterConfig(data.tid).config?.quality ?? 0) ?? "#ffffff";
  // Must come after the common refresh, which hides these three parts.
  icon.level.visible = icon.lianhualevel.visible = icon.lianhuabg.visible = true;
}

/** An incanter that nobody has yet: without levels. */
export function refreshCommonIncanterComp(tid: number, icon: IncanterIcon, style = IconStyle.Item): void {
  if (!icon.level) return;
  const { config, suitConfig } = Incanter.getIncanterConfig(tid);
  const isItem = style === IconStyle.Item;
  // Null removes a ground left from an earlier use as an item. In the slot style qualityImg
  // carries the ground instead.
  icon.groundImg.source = isItem ? `assets/frames/item_${config?.quality}.png` : null;
  icon.qualityImg.source = isItem
    ? `assets/frames/item_frame_${config?.quality}.png`
    : `assets/ui/incanter/ui_incanter_typebg${config?.quality}.png`;
  icon.typeImg.source = `assets/ui/incanter/ui_incanter_type${config?.incanterType}.png`;
  icon.itemImg.source = `assets/icon/incanter/${suitConfig?.icon}.png`;
  icon.level.visible = icon.lianhualevel.visible = icon.lianhuabg.visible = false;
}

/** Lets the pictures go. */
export function clearIncanterComp(icon: IncanterIcon): void {
  if (!icon.level) return;
  icon.typeImg.source = icon.qualityImg.source = icon.itemImg.source = null;
}

/**
 * Joins the parts of the description with a plus sign, such as a name and its value.
 */
export const buffLine = (buffId: number, value: number) => Spirits.getCommonBuffDepict(buffId, value).join("+");

/** What its level gives, by the growth of its quality and type. */
export function levelValue({ config, colorCfg }: IncanterConfig, level: number): number {
  return Incanter.getIncanterBaseProperty(level, colorCfg?.startGroup ?? 0, config?.incanterType ?? 0);
}

/**
 * The default of 1 serves callers that know only a tid, such as the suit gallery.
 */
export function levelLine(tid: number, level = 1): string {
  const bundle = Incanter.getIncanterConfig(tid);
  return buffLine(bundle.config?.levelBuffId ?? 0, levelValue(bundle, level));
}

export function refineLine({ data }: IncanterData): string {
  const { typeCfg } = Incanter.getIncanterConfig(data.tid);
  // Values are stored from refinement 1 on, at index 0. With [150, 300], refinement 2 reads 300,
  // while refinement 0 reads index -1, finds nothing and gives 0.
  return buffLine(typeCfg?.remouldType ?? 0, typeCfg?.remouldValue[data.remouldlevel - 1] ?? 0);
}

const BONUS = 0xf85e9f;

/**
 * Kept as two runs, not joined by buffLine, so that the value alone can have a colour.
 */
export function fourSuitLine({ suitConfig }: IncanterConfig): TextRun[] {
  const [name, value] = Spirits.getCommonBuffDepict(suitConfig?.fourBuffType ?? 0, suitConfig?.fourBuffNumber ?? 0);
  return [{ text: `${name}+` }, { text: value, color: BONUS }];
}

/**
 * The description may carry font markup, so it is parsed into runs.
 */
export function eightSuitLine({ suitConfig }: IncanterConfig): TextRun[] | null {
  return HTMLParser.parse(suitConfig?.eightBuffDes_l ?? "");
}

export function suitLabel({ suitConfig }: IncanterConfig): TextRun[] | null {
  return HTMLParser.parse(suitConfig?.showLabel_l ?? "");
}
