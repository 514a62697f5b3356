import { type DseCollectOpt, MsgHead } from "#protocol";
import { Game } from "#runtime";

/** The state of the codex, once the server has told it. */
export function collectMsgData(): DseCollectOpt | undefined {
  return Game.GameData.getValue(MsgHead.DseCollectOpt);
}
