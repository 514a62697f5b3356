import type { TextRun } from "#engine";
import { HTMLParser, Strings } from "#framework";
import { CfgHead } from "#protocol";
import { Game } from "#runtime";
import { getPropNameColor, getSpiritNameColor } from "../quality-color";
import { halfLengthPhoto } from "./config";
import type { SpiritData } from "./data";

export { getSpiritNameColor };

/** Without a colour for a quality that there isn't. */
export const getSpiritNameColorReturnString = getPropNameColor;

/** The name in the colour of its quality, with "+3" behind it. */
export function getSpiritCompoundName(name: string, plus: number, quality: number, size?: number): TextRun[] | null {
  const sign = size ? `<font size='${size}'>+${plus}</font>` : `+${plus}`;
  const text = plus > 0 ? name + sign : name;
  return HTMLParser.parse(Strings.getColorHtmlStr(text, getSpiritNameColor(quality)));
}

export function getSpiritHalfLengthPhotoImgUrl(modelId: number): string | undefined {
  const model = Game.ConfigData.getValue(CfgHead.spirits_model, modelId);
  return model && halfLengthPhoto(model);
}

/** The models that a spirit can show: its own, and the awakened one if there is one. */
export function getSpiritSkinArray(tid: number): number[] {
  const row = Game.ConfigData.getValue(CfgHead.spirits_data, tid);
  return row ? [row.SpiritsModelId, row.AwakSpiritsModelId].filter(Boolean) : [];
}

export function getSkinUrlArray(modelIds: readonly number[]): string[] {
  return modelIds.map(getSpiritHalfLengthPhotoImgUrl).filter((url) => url !== undefined);
}

/** The picture of its awakened form; a spirit without one keeps its own. */
export function getAwakeSpiritModelBySpiritData({ config }: SpiritData): string[] {
  return getSkinUrlArray([config.data?.AwakSpiritsModelId || config.data?.SpiritsModelId]);
}
