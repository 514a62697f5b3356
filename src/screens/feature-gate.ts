import { CfgHead, type TableRow } from "#protocol";
import { StageRefusal } from "#protocol/requests/stages";
import { Guild, StoryStage, User } from "#rules";
import { floatError, floatText, Game, type PanelPath } from "#runtime";

// Whether the player may enter a feature now. What has no row in `level_function` is open from the start.

type GateRow = TableRow<"level_function">;

const rowById = (id: number) => Game.ConfigData.getValue(CfgHead.level_function, id);

/** The row of the panel holds whatever the tab, which may have one of its own. */
function rowsByPath(path: PanelPath): GateRow[] {
  const rows = Game.ConfigData.getTableArray(CfgHead.level_function);
  const wanted = path.filter((part) => part !== undefined && part !== null).join();
  return [...new Set([path[0], wanted])].flatMap((name) => rows.find(({ Panel }) => Panel?.join() === name) ?? []);
}

const isLevelReached = (row: GateRow | undefined) => !row || User.User().info.level >= row.Level;

/** By the player's level alone; tells nothing. */
export const GetEnterInfo = (path: PanelPath): boolean => rowsByPath(path).every(isLevelReached);
export const GetEnterInfoByID = (id: number): boolean => isLevelReached(rowById(id));

/** Also asks for a guild or a passed stage where they are needed; a floating text tells what is missing. */
export const GetEnterDetail = (path: PanelPath): boolean => rowsByPath(path).every((row) => mayEnter(row, true));
export const GetEnterDetailByID = (id: number, showTip = true): boolean => mayEnter(rowById(id), showTip);

function mayEnter(row: GateRow | undefined, showTip: boolean): boolean {
  const tellWhyNot = row && refusal(row);
  if (showTip) tellWhyNot?.();
  return !tellWhyNot;
}

function refusal(row: GateRow): (() => void) | undefined {
  if (!isLevelReached(row)) return () => floatText(row.Tips1_l);
  if (row.Extra === 1 && !Guild.isGuild()) return () => floatText(row.Tips2_l);
  if (row.Extra !== 2) return undefined;
  const { isPassed, scene } = StoryStage.Instance.eliteGate;
  return isPassed ? undefined : () => floatError(StageRefusal.StoryFirst, undefined, undefined, scene);
}

Game.mayOpenPanel = GetEnterDetail;
