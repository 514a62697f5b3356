import { GameData } from "#framework";
import { MsgHead } from "#protocol";

/** The last server message of each id. */
export const gameData = new GameData();

/** Whether the main screen was reached in this run. */
export function IsMessageInit(): boolean {
  return gameData.containsKey(String(MsgHead.DseMainScreenReady.id));
}
