/*
 * Gathers the table rows behind an incanter id: its own row, then the suit, type and colour rows
 * keyed by that row's fields. An unknown id gives an empty object, so callers test the parts they
 * need.
 */
import { CfgHead, type TableRow } from "#protocol";
import { Game } from "#runtime";

export interface IncanterConfig {
  config?: TableRow<"incanter_data">;
  suitConfig?: TableRow<"incanter_suit_data">;
  typeCfg?: TableRow<"incanter_type">;
  colorCfg?: TableRow<"incanter_color">;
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
