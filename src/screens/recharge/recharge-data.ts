import { Controller, NewLogin } from "#framework";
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

const paid = () => Game.GameData.getValue(MsgHead.DseUserInfo)?.info?.totalbuy;
let paidBefore: number | undefined;

/** It may also come while the line is dead: then only the sum tells it. */
onMessage(MsgHead.DseAuthState, () => {
  paidBefore = paid();
});
Controller.Add(NewLogin, () => {
  if (Number(paid()) > Number(paidBefore)) floatText(text("recharge.arrived"));
});
