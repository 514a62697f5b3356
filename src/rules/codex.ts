import { type DseCollectOpt, MsgHead } from "#protocol";
import { CollectOpt } from "#protocol/requests/codex";
import { Game, keepWhenRefused, onMessage, send } from "#runtime";

/** The state of the codex, once the server has told it. */
export function collectMsgData(): DseCollectOpt | undefined {
  return Game.GameData.getValue(MsgHead.DseCollectOpt);
}

keepWhenRefused(MsgHead.DseCollectOpt, "collect_id_list", "active_id_list");

// bonds, red dots and the ways to a spirit look it up, whether the codex has been opened or not
onMessage(MsgHead.DseMainScreenReady, () => send(MsgHead.DceCollectOpt, { type: CollectOpt.State }));
