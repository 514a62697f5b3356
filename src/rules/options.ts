import { CfgHead } from "#protocol";
import type { Option, OptionList, Privilege } from "#protocol/requests/options";
import { Game } from "#runtime";
import { User } from "./player/record";

export const option = (id: Option): number => Game.ConfigData.getValue(CfgHead.global_options, id)?.Num ?? 0;

export const optionList = (id: OptionList): readonly number[] =>
  Game.ConfigData.getValue(CfgHead.global_options_array, id)?.Num ?? [];

/** The first VIP level that has it. */
export const privilegeFrom = (id: Privilege): number =>
  Game.ConfigData.getValue(CfgHead.vip_privilege, id)?.number.findIndex(Boolean) ?? 0;

/** What the player's VIP level gives, or another one. */
export const privilege = (id: Privilege, vip = User().info.vipLevel): number =>
  Game.ConfigData.getValue(CfgHead.vip_privilege, id)?.number[vip] ?? 0;
