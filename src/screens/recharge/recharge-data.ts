import { MsgHead, type RechargeData } from "#protocol";
import { Game } from "#runtime";

/** What the player has bought and may claim, as the server last told. */
export const rechargeData = (): RechargeData | null | undefined =>
  Game.GameData.getValue(MsgHead.DseRechargeOpt)?.rechargedata;
