import { Console } from "#framework";
import { CfgHead, type TableHead, type TableRow } from "#protocol";
import { Game } from "#runtime";
import { rowBy } from "../lookup";

export interface Point {
  x: number;
  y: number;
}

/**
 * What the tables say about a spirit. A spirit that they don't know, or only in part, lacks what can't be told, `data`
 * first of all; the log names it.
 */
export interface SpiritConfig {
  /** Talent ids by advance stage. */
  talentDescArray: string[];
  curTalentId: number;
  data: TableRow<"spirits_data">;
  model: TableRow<"spirits_model">;
  talent: TableRow<"talent">;
  piece?: TableRow<"spirits_piece_data">;
  /** The large codex picture. */
  spiritImg?: string;
  evaluateImg: string;
  evaluateNoBgImg: string;
  jobCharactersImg: string;
  charactersImg: string;
  halfLengthPhotoImg: string;
  /** Qualities by advance stage. */
  qualityArray: string[];
  curQuality: number;
  /** The card behind the portrait. */
  modelImg: string;
  itemFrameImgUrl: string;
  headIcon: string;
  /** Where the half-length picture and the codex picture stand, and at what scale. */
  offsetSpiritPoint: Point;
  spiritScale: number;
  offsetSpiritImgPoint?: Point;
  spiritImgScale?: number;
  /** Hit points, attack, defence, speed, resistance and critical hits, each from 0 to 1. */
  radarArray: number[];

  // known for a spirit that somebody owns
  reform?: TableRow<"spirits_reform">;
  breakRate?: TableRow<"break_rate">;
  bgIcon?: string;
  circleIcon?: string;
}

const splitList = (list: string | number) => String(list ?? "").split("|");

export const halfLengthPhoto = (model: TableRow<"spirits_model">) => `assets/spirits/half/${model.HalfLengthPhoto}.png`;
export const squareHead = (model: TableRow<"spirits_model">) =>
  `assets/spirits/square/square_${model.SpiritsHeadSculp}.png`;

export function getSpiritConfigData(id: number): SpiritConfig {
  const data = find(CfgHead.spirits_data, id);
  const model = data && find(CfgHead.spirits_model, data.SpiritsModelId);
  if (!model) return {} as SpiritConfig;
  const talentDescArray = splitList(data.Talent);
  const curTalentId = Number.parseInt(talentDescArray[0], 10);
  const talent = find(CfgHead.talent, curTalentId);
  if (!talent) return { talentDescArray, curTalentId } as SpiritConfig;

  const qualityArray = splitList(data.Quality);
  const { x, y, scale } = modelOffset(model);
  const radar = [data.radar_hp, data.radar_atk, data.radar_def, data.radar_speed, data.radar_decri, data.radar_cri];
  return {
    talentDescArray,
    curTalentId,
    data,
    model,
    talent,
    piece: Game.ConfigData.getValue(CfgHead.spirits_piece_data, id),
    evaluateImg: `assets/icon/spirit/spirits_evaluate_${data.Grade}.png`,
    evaluateNoBgImg: `assets/icon/spirit/summon_evaluate_${data.Grade}.png`,
    jobCharactersImg: `assets/icon/spirit/spirit_job_${data.Type}.png`,
    charactersImg: `assets/icon/spirit/spirit_zhiye_${data.Type}.png`,
    halfLengthPhotoImg: halfLengthPhoto(model),
    headIcon: squareHead(model),
    offsetSpiritPoint: { x, y },
    spiritScale: scale,
    qualityArray,
    ...qualityPictures(Number.parseInt(qualityArray[0], 10)),
    ...codexPicture(data.SpiritsModelId),
    radarArray: radar.map((value) => Number(value) / 10000),
  };
}

function find<N extends string>(table: TableHead<N>, id: number): TableRow<N> | undefined {
  const row = Game.ConfigData.getValue(table, id);
  if (!row) Console.error(`Connot find configuration from ${table.name} !!! (id = ${id} )`);
  return row;
}

export function qualityPictures(curQuality: number) {
  return {
    curQuality,
    modelImg: `assets/icon/spirit/card_${curQuality}.png`,
    itemFrameImgUrl: `assets/frames/item_frame_${curQuality}.png`,
  };
}

/** The codex picture of a model or skin, if it has one. */
export function codexPicture(modelId: number): Partial<SpiritConfig> {
  const row = rowBy(CfgHead.spirit_collect_data, "SkinsID", modelId);
  if (!row) return { spiritImg: undefined, offsetSpiritImgPoint: undefined, spiritImgScale: undefined };
  const [x, y, scale] = row.OffsetSpirits.map(Number);
  return {
    spiritImg: `assets/spirits/collect_hd/${row.hdpic}.png`,
    offsetSpiritImgPoint: { x, y },
    spiritImgScale: scale,
  };
}

export function modelOffset(model: TableRow<"spirits_model">): Point & { scale: number } {
  const [x, y, scale] = (model.OffsetSpirits || "0|0|1").split("|").map(Number);
  return { x, y, scale };
}

/** The quality at an advance stage; -1 for an unknown spirit. */
export function getSpiritQualityByUpgraded(id: number, upgraded: number): number {
  const row = Game.ConfigData.getValue(CfgHead.spirits_data, id);
  return row ? Number.parseInt(splitList(row.Quality)[upgraded], 10) : -1;
}

export function getSpiritQualityByModelIdUpgraded(modelId: number, upgraded: number): number {
  const row = rowBy(CfgHead.spirits_data, "SpiritsModelId", modelId);
  return row ? getSpiritQualityByUpgraded(row.id, upgraded) : -1;
}
