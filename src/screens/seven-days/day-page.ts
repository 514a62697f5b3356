import { skinned } from "#framework";
import type { SevenDaysGoalData } from "#protocol";
import { TaskState } from "#protocol/requests/common";
import { SevenDayGoals } from "#protocol/requests/welfare";
import { Game } from "#runtime";
import { TabPage } from "#uikit";
import { goTo } from "../go-to";
import { askIfRefused, type Reward, RewardRow } from "../reward-row";
import { ask } from "./days";

/** What is to be done on one of the seven days. What was claimed stands last. */
export abstract class DayPage extends skinned(TabPage, "ui_sevendays_goal") {
  protected abstract readonly claim: SevenDayGoals;

  override OnLoad(): void {
    super.OnLoad();
    this.scrollrao.scrollV = 0;
    this.goalGroup.items = [];
    this.listRows(this.goalGroup, RewardRow, { btnClaim: this.act });
    this.look();
    this.onReturn(this.look);
  }

  protected get day(): number {
    return this.wantedTab;
  }

  private look(): void {
    ask(SevenDayGoals.State, this.day);
  }

  protected draw(tasks: SevenDaysGoalData[]): void {
    const claimed = tasks.filter(({ state }) => state === TaskState.Claimed);
    const others = tasks.filter(({ state }) => state !== TaskState.Claimed);
    this.goalGroup.items = [...others, ...claimed].flatMap((task) => this.rewardOf(task));
  }

  /** Nothing for a task that no table knows. */
  protected abstract rewardOf(task: SevenDaysGoalData): Reward[];

  protected abstract wayOf(id: number): Parameters<typeof goTo>[0];

  private act({ id, state }: Reward): void {
    if (state === "go") this.go(this.wayOf(id));
    else ask(this.claim, this.day, id, askIfRefused(this, this.look));
  }

  /** Whoever leaves for a task leaves the event, too. The map comes in place of all of it, or not at all. */
  private go(way: Parameters<typeof goTo>[0]): void {
    if (goTo(way) && way?.[0] !== "game.scene.World")
      Game.Module.GetModule("game.ui.sevenDays.SevenDaysMainUI").Release();
  }
}
