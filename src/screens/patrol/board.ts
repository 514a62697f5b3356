import { type BaseControl, ModuleManager, ObjectState, PanelEvent } from "#framework";
import { CfgHead, type DseTownPatrolOpt, MsgHead } from "#protocol";
import { User } from "#rules";
import { Game, keepWhenRefused, type Opening, openPanel, type PanelName } from "#runtime";
import { playSound } from "#uikit";

export type PatrolInfo = NonNullable<DseTownPatrolOpt["patrolinfo"]>;

keepWhenRefused(MsgHead.DseTownPatrolOpt, "patrolinfo");

/** The panels that the board leads to hand the play back to it. */
export const townBoard = () => ModuleManager.Ins.GetModule("game.ui.town.TownPanelUI");

export const patrolBase = () => Game.ConfigData.getValue(CfgHead.patrol_base, 1);

/** What the town holds for the player's level. */
export function patrolLevel() {
  const { level } = User.User().info;
  const bands = Game.ConfigData.getTableArray(CfgHead.patrol_event_level);
  return bands.find(({ StartLevel, EndLevel }) => StartLevel <= level && level <= EndLevel) ?? bands.at(-1);
}

const games = [
  "game.ui.town.TownDialogueUI",
  "game.ui.town.TownGuessUI",
  "game.ui.town.TownTurnupUI",
  "game.ui.town.TownHamsterUI",
] as const;

/** Something on the road keeps the player. */
export const isKept = () => games.some((name) => ModuleManager.Ins.GetModule(name).State === ObjectState.Ready);

/** Opens what comes next, and only then closes this panel: the town doesn't flash up between them. */
export function handOver<N extends PanelName>(panel: BaseControl, next: N, values?: Opening<N>): void {
  openPanel(next, values, (opened: BaseControl) => opened.once(PanelEvent.Open, () => panel.Release()));
}

/** For `send`: the answer ends a game on the road. The board tells of a refusal. */
export const endsGame =
  (panel: BaseControl, show: (answer: DseTownPatrolOpt) => void) =>
  (answer: DseTownPatrolOpt): void => {
    townBoard().endGame();
    if (panel.State !== ObjectState.Ready) return;
    if (answer.res) panel.Release();
    else show.call(panel, answer);
  };

export const townSound = (name: string) => playSound(`town_${name}.mp3`);
