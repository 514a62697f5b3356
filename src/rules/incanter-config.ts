/*
 * Joins an incanter's table row with the suit, type and colour rows that belong to it. The
 * incanter row has to be read first, because its suit, incanterType and quality are the keys of
 * the other three lookups.
 */
import { CfgHead } from "#protocol";
import { Game } from "#runtime";
import type { IncanterColorRow, IncanterRow, IncanterSuitRow, IncanterTypeRow } from "./tables/incanters";

export interface IncanterConfig {
  config?: IncanterRow;
  suitConfig?: IncanterSuitRow;
  typeCfg?: IncanterTypeRow;
  colorCfg?: IncanterColorRow;
}

/** What the tables say about an incanter. */
export function getIncanterConfig(id: number): IncanterConfig {
  const { ConfigData } = Game;
  const config = ConfigData.getValue(CfgHead.incanter_data, id);
  if (!config) return {};
  return {
    config,
    suitConfig: ConfigData.getValue(CfgHead.incanter_suit_data, config.suit),
    typeCfg: ConfigData.getValue(CfgHead.incanter_type, config.incanterType),
    colorCfg: ConfigData.getValue(CfgHead.incanter_color, config.quality),
  };
}
