/*
 * Loads the main screen and its entries for the effect of importing them, and gives Game the
 * function that decides whether a panel may open.
 */
import { Game } from "#runtime";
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

Game.mayOpenPanel = GetEnterDetail;
