/*
 * Looks up what a battle needs to show a fighter: its table row, model, skills and quality.
 * `getSpriteCfg` takes spirits and NPCs alike and lets the id choose the table, while the two
 * smaller lookups each serve one kind.
 */
import { CfgHead, type TableRow } from "#protocol";
import { Game } from "#runtime";
import { getSpiritQualityByUpgraded } from "./spirits/config";

/**
 * Ids from here on are read as NPCs, lower ones as spirits.
 */
const FIRST_NPC = 100000;

/** What the tables say about a fighter. */
export interface SpriteTemplate {
  isNpc: boolean;
  data?: TableRow<"spirits_data"> | TableRow<"npc_data">;
  mode?: TableRow<"spirits_model">;
  /** The active skill. */
  skill?: TableRow<"skill_data">;
  FurySkill?: TableRow<"skill_data">;
  /**
   * For an id without a row this is -1 for a spirit and NaN for an NPC.
   */
  curQuality: number;
}

/** A spirit at an advance stage and in one of its looks, or an NPC. */
export function getSpriteCfg(id: number, upgraded = 0, modelId = 0): SpriteTemplate {
  const { ConfigData } = Game;
  const isNpc = id >= FIRST_NPC;
  const npc = isNpc ? ConfigData.getValue(CfgHead.npc_data, id) : undefined;
  const spirit = isNpc ? undefined : ConfigData.getValue(CfgHead.spirits_data, id);
  const data = npc ?? spirit;
  // An NPC ignores `modelId`; for a spirit 0 means the model in its own row.
  const model = npc ? npc.ShikiModelId : modelId || spirit?.SpiritsModelId;
  return {
    isNpc,
    data,
    mode: model ? ConfigData.getValue(CfgHead.spirits_model, model) : undefined,
    skill: data && ConfigData.getValue(CfgHead.skill_data, data.ActiveSkill),
    FurySkill: data && ConfigData.getValue(CfgHead.skill_data, data.FurySkill),
    curQuality: isNpc ? Number(npc?.Quality) : getSpiritQualityByUpgraded(id, upgraded),
  };
}

export function getActiveSkill(spiritId: number): { data?: TableRow<"spirits_data">; skill?: TableRow<"skill_data"> } {
  const data = Game.ConfigData.getValue(CfgHead.spirits_data, spiritId);
  return { data, skill: data && Game.ConfigData.getValue(CfgHead.skill_data, data.ActiveSkill) };
}

/**
 * Missing rows come back as null, not undefined, and without an NPC there is no model either.
 */
export function getNpcData(id: number): { npc: TableRow<"npc_data"> | null; model: TableRow<"spirits_model"> | null } {
  const npc = Game.ConfigData.getValue(CfgHead.npc_data, id) ?? null;
  return { npc, model: (npc && Game.ConfigData.getValue(CfgHead.spirits_model, npc.ShikiModelId)) ?? null };
}
