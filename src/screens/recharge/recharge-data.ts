import { Controller, NewLogin } from "#framework";
import { MsgHead, type RechargeData } from "#protocol";
import { RechargeOpt } from "#protocol/requests/recharge";
import { floatText, Game, keepWhenRefused, onMessage, send, text } from "#runtime";
import { showGained } from "#uikit";

/** What the player has bought and may claim; nothing before the server has told. */
export const rechargeData = (): RechargeData | null | undefined =>
  Game.GameData.getValue(MsgHead.DseRechargeOpt)?.rechargedata;

keepWhenRefused(MsgHead.DseRechargeOpt, "rechargedata");

export const ask = () => send(MsgHead.DceRechargeOpt, { type: RechargeOpt.State });

/** Whoever is refused has seen what isn't true any more. */
export const claim = (type: RechargeOpt, param: number) =>
  send(MsgHead.DceRechargeOpt, { type, param }, ({ res }) => res && ask());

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
