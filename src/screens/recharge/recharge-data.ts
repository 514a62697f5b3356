import { MsgHead, type RechargeData } from "#protocol";
import { floatText, Game, keepWhenRefused, onMessage, text } from "#runtime";
import { showGained } from "#uikit";

/** What the player has bought and may claim; nothing before the server has told. */
export const rechargeData = (): RechargeData | null | undefined =>
  Game.GameData.getValue(MsgHead.DseRechargeOpt)?.rechargedata;

keepWhenRefused(MsgHead.DseRechargeOpt, "rechargedata");

/** A payment may come late: the player is told wherever he is by then. */
onMessage(MsgHead.DseRechargeResult, (_id, { list }) => {
  floatText(text("recharge.arrived"));
  showGained(list);
});
