/*
 * Fills the pages of the reward dialog from the config tables and from `deeds`, the record that
 * the answers keep up to date. A page reads both once, in `OnLoad`, and listens to nothing itself,
 * so new numbers appear only when it is loaded again. Recharge tiers and tasks are both turned
 * into `DiceWay`, which lets one kind of row draw them.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { CfgHead, type GrowUpInfo, MsgHead, type TableRow } from "#protocol";
import { ItemId } from "#protocol/requests/bag";
import { DiceBoard } from "#protocol/requests/games";
import { Prop } from "#rules";
import { floatText, Game, openPanel, send, text } from "#runtime";
import { Button, TabPage } from "#uikit";
import { type Goal, GoalRow } from "../goal-row";
import { TASK_STATES } from "../reward-row";
import { deeds, untilNextDie } from "./event";

const TILL = 3;
const RANKS = 3;

/**
 * `dice` of 0 leaves the count blank. Only rows made from a task carry `task`, which claiming and
 * jumping need.
 */
interface DiceWay {
  state: "go" | "claim" | "claimed" | "note";
  words: string;
  dice: number;
  task?: TableRow<"monopoly_task_data">;
}

/** How one comes by more dice. */
class DiceRow extends skinned(ItemRenderer<DiceWay>, "ui_monopoly_reward_item") {
  override dataChanged(): void {
    const { state, words, dice, task } = this.data;
    this.state = state;
    this.freetimes.text = dice ? `×${dice}` : "";
    this.remarks.text = words;
    // Recharge tiers have no task and so show no button here; the page has one of its own for
    // them.
    if (state === "go") this.goBtn.visible = !!task?.Jumpto;
  }
}

const closeRewards = () => Game.Module.GetModule("game.ui.activity.MonopolyRewardUI").Release();

@registered("MonopolyRechargeGroup")
export class MonopolyRechargeGroup extends skinned(TabPage, "ui_monopoly_reward_recharge") {
  override OnLoad(): void {
    super.OnLoad();
    this.diceGroup.renderer = DiceRow;
    const tiers = Game.ConfigData.getTableArray(CfgHead.monopoly_dice_data);
    this.diceGroup.items = tiers.map(({ Rechargeamount, Remarks_l }): DiceWay => {
      // A negative amount marks a row of mere words. It is sorted out first, as any sum recharged
      // would pass it as claimed.
      if (Rechargeamount < 0) return { state: "note", words: Remarks_l, dice: 0 };
      return { state: deeds.cash >= Rechargeamount ? "claimed" : "go", words: Remarks_l, dice: 1 };
    });
    this.remaindice.text = String(Prop.getPropItemCount(ItemId.BoardDie));
    this.rechargecount.text = String(deeds.cash);
    // If the last two rows held an amount of 500 and a length of 100, 620 recharged would leave
    // 100 - 20 = 80.
    this.nextrecharge.text = String(untilNextDie(deeds.cash, tiers));
    this.onTap(this.gorecharge, () => {
      closeRewards();
      openPanel("game.ui.recharge.RechargePanelUI", { panelType: [TILL] });
    });
  }
}

/** Tasks and their states stand in the same order. */
function taskWays(tasks: readonly GrowUpInfo[]): DiceWay[] {
  const rows = Game.ConfigData.getTableArray(CfgHead.monopoly_task_data);
  // Pairing goes by index, so it has to come before the sorting. Tasks without a state are left
  // out, which leaves the list empty until the first answer. `flatMap` makes a new array, so
  // sorting doesn't disturb the table.
  const known = rows.flatMap((task, i) => (tasks[i] ? [{ task, ...tasks[i] }] : []));
  return known
    .sort((a, b) => b.state - a.state)
    .map(({ task, param, state }) => ({
      state: TASK_STATES[state] ?? "claimed",
      words: `${task.Remarks_l} (${param}/${task.TaskPara})`,
      dice: task.DiceCounts,
      task,
    }));
}

@registered("MonopolyTaskGroup")
export class MonopolyTaskGroup extends skinned(TabPage, "ui_monopoly_reward_task") {
  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.taskGroup, DiceRow, { getBtn: this.claim, goBtn: this.go });
    this.taskGroup.items = taskWays(deeds.tasklist);
  }

  private claim({ task }: DiceWay): void {
    // Nothing is redrawn here: the dialog hears the same answer and shows the tab again.
    send(MsgHead.DceMonopolyData, { type: DiceBoard.ClaimTask, param: task?.id }, ({ res }) => {
      if (!res && task) floatText(text("monopoly.dice_Label_3", task.DiceCounts));
    });
  }

  private go({ task }: DiceWay): void {
    // A task without a target gives an empty list, and the tap does nothing.
    const [panel, tab] = task?.Jumpto ?? [];
    if (!panel) return;
    closeRewards();
    if (panel !== "game.scene.MainScene") {
      Button.gotoPanel(panel, tab);
      return;
    }
    // The main scene is reached by closing what lies over it, not by opening a panel.
    for (const name of ["game.ui.activity.MonopolyUI", "game.ui.activity.ActivityMain"] as const) {
      Game.Module.GetModule(name).Release();
    }
  }
}

/** What laps or places bring. Its data is the tab. */
@registered("MonopolyAwardAndRankGroup")
export class MonopolyAwardAndRankGroup extends skinned(TabPage, "ui_monopoly_reward_rank") {
  declare data: number;

  override OnLoad(): void {
    super.OnLoad();
    this.scoGroup.renderer = GoalRow;
    // Tab 3 shows places; tab 2, the other one with this class, shows laps.
    const isRanks = this.data === RANKS;
    this.state = isRanks ? "ranks" : "laps";
    this.circleRounds.text = text("monopoly.award_2", deeds.rounds);
    this.scoGroup.items = isRanks ? placeGoals() : lapGoals();
  }
}

/**
 * These constants stand below the class that uses them, which works because `OnLoad` runs only
 * after the whole module has been evaluated.
 */
const lapGoals = () =>
  Game.ConfigData.getTableArray(CfgHead.monopoly_rounds_data).map(
    ({ Rounds, RoundsReward }): Goal => ({ label: text("monopoly.award_1", Rounds), gift: RoundsReward }),
  );

const placeGoals = () =>
  Game.ConfigData.getTableArray(CfgHead.monopoly_reward_data).map(
    ({ Reward }, i): Goal => ({ label: text("monopoly.rank_2", i + 1), place: i + 1, gift: Reward }),
  );
