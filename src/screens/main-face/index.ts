import { classByName } from "#engine";
import { floatText, Game } from "#runtime";
import { GetEnterDetail } from "../feature-gate";
import "./entries/advice";
import "./entries/cover-girl";
import "./entries/first-chong";
import "./entries/guild-tips";
import "./entries/jin-biao-sai-ru-kou";
import "./entries/online-gift";
import "./entries/platform-entry";
import "./entries/street-life";
import "./entries/study-tips";
import "./entries/troop-recommend-icon";
import "./main-face";
import "./main-face-more";

Game.mayOpenPanel = (path) => GetEnterDetail(path) && isThere(path[0]);

/** While the game is being written, a way into a feature that isn't there yet tells its name. */
function isThere(panel: string): boolean {
  if (classByName(panel)) return true;
  if (import.meta.env.DEV) floatText(panel);
  return false;
}
