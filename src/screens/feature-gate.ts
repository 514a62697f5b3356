import { CfgHead, type TableRow } from "#protocol";
import { StageRefusal } from "#protocol/requests/stages";
import { Guild, StoryStage, User } from "#rules";
import { floatError, floatText, Game, type PanelPath } from "#runtime";

// Whether the player may enter a feature now. What has no row in `level_function` is open from the start.

const rowById = (id: number) => Game.ConfigData.getValue(CfgHead.level_function, id);

function rowByPath(path: PanelPath): TableRow<"level_function"> | undefined {
  const wanted = path.filter((part) => part !== undefined && part !== null).join();
  return Game.ConfigData.getTableArray(CfgHead.level_function).find(({ Panel }) => Panel?.join() === wanted);
}

const isLevelReached = (row: TableRow<"level_function"> | undefined) => !row || User.User().info.level >= row.Level;

/** By the player's level alone; tells nothing. */
export const GetEnterInfo = (path: PanelPath): boolean => isLevelReached(rowByPath(path));
export const GetEnterInfoByID = (id: number): boolean => isLevelReached(rowById(id));

/** Also asks for a guild or a passed stage where they are needed; a floating text tells what is missing. */
export const GetEnterDetail = (path: PanelPath): boolean => mayEnter(rowByPath(path), true);
export const GetEnterDetailByID = (id: number, showTip = true): boolean => mayEnter(rowById(id), showTip);

function mayEnter(row: TableRow<"level_function"> | undefined, showTip: boolean): boolean {
  const tellWhyNot = row && refusal(row);
  if (showTip) tellWhyNot?.();
  return !tellWhyNot;
}

function refusal(row: TableRow<"level_function">): (() => void) | undefined {
  if (!isLevelReached(row)) return () => floatText(row.Tips1_l);
  if (row.Extra === 1 && !Guild.isGuild()) return () => floatText(row.Tips2_l);
  if (row.Extra !== 2) return undefined;
  const { isPassed, scene } = StoryStage.Instance.eliteGate;
  return isPassed ? undefined : () => floatError(StageRefusal.StoryFirst, undefined, undefined, scene);
}

Game.mayOpenPanel = GetEnterDetail;
