import { MsgHead, type RechargeData } from "#protocol";
import { Game, keepWhenRefused } from "#runtime";

/** What the player has bought and may claim; nothing before the server has told. */
export const rechargeData = (): RechargeData | null | undefined =>
  Game.GameData.getValue(MsgHead.DseRechargeOpt)?.rechargedata;

keepWhenRefused(MsgHead.DseRechargeOpt, "rechargedata");
