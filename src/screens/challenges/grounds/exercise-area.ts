/*
 * Fills the shared ground panel with the practice grounds. The model joins the kinds the player
 * has with their dungeon rows and guards the way into a fight; the panel supplies the hooks that
 * GroundPanel calls when it draws, fights or sweeps. What sets this ground apart is that a run
 * costs spirit and that one sweep uses up all tries left.
 */
import { registered, skinned } from "#engine";
import { CfgHead } from "#protocol";
import { FightType } from "#protocol/requests/battle";
import { DugeonOpt } from "#protocol/requests/challenges";
import { Refusal } from "#protocol/requests/common";
import { Gate } from "#protocol/requests/options";
import { Drop, PowerBuy } from "#rules";
import { floatError, Game, text } from "#runtime";
import { CommonTop, TopCommonId } from "#uikit";
import { enterFight } from "../mode-panel";
import { GroundPanel } from "./ground-panel";
import { ExerciseAreaKindRender, ExerciseAreaStageRender } from "./renders";
import { currentKinds, type Step } from "./steps";

/**
 * Stage ids without a config row are left out, so a kind can end up with no stages at all;
 * GroundPanel.draw drops such kinds.
 */
const dungeons = () =>
  currentKinds((_kind, { stageids }) =>
    stageids.flatMap((id) => {
      const row = Game.ConfigData.getValue(CfgHead.dungeons_data, id);
      if (!row) return [];
      // PreviewType and PreviewItem belong together by place. A type of 0 is an unused place and
      // is skipped without shifting the others: types [0, 2] still pair 2 with the second item.
      const drop = row.PreviewType.flatMap((type, i) => (type ? Drop.getDropItem(type, row.PreviewItem[i], 1) : []));
      return {
        id,
        name: row.name_l,
        costSpirit: row.costSpirit,
        bgPic: row.bgPic,
        host: row.host,
        sort: row.sort,
        drop,
      };
    }),
  );

@registered("game.ui.exerciseArea.ExerciseAreaModel")
// biome-ignore lint/complexity/noStaticOnlyClass: others find it by its registered name
export class ExerciseAreaModel {
  static readonly GetAllDungeons = dungeons;

  /**
   * Tells whether the fight was entered. Spirit is checked before tries, so a player short of both
   * hears nothing about the tries.
   */
  static EnterDungeonBattle({ id, costSpirit = 0, remaintimes }: Step): boolean {
    if (!PowerBuy.checkPower(costSpirit)) return false;
    if (remaintimes <= 0) {
      floatError(Refusal.NoFightsLeft);
      return false;
    }
    enterFight(FightType.Ground, id);
    return true;
  }
}

/** The practice grounds: five places to gather what spirits grow by. */
@registered("game.ui.exerciseArea.ExerciseArea")
export class ExerciseArea extends skinned(GroundPanel, "ui_exercise_area") {
  protected readonly feature = Gate.Grounds;
  protected readonly op = DugeonOpt.Grounds;
  protected readonly help = 4;
  protected readonly sweepType = FightType.Ground;
  protected readonly folder = "exercise_area";
  protected readonly KindRender = ExerciseAreaKindRender;
  protected readonly StageRender = ExerciseAreaStageRender;

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.EXERCISE);
  }

  protected readKinds = () => ExerciseAreaModel.GetAllDungeons();
  protected fight = (step: Step) => void ExerciseAreaModel.EnterDungeonBattle(step);
  /**
   * NaN makes GroundPanel.sweep stop before any request; a 0 would still go on to
   * Sweep.RequestSweep.
   */
  protected runs = ({ costSpirit = 0, remaintimes }: Step) =>
    PowerBuy.checkPower(costSpirit) ? remaintimes : Number.NaN;

  protected override showStep(step?: Step | null): void {
    super.showStep(step);
    // The base method has its own check, but its return doesn't end this one, and the step is
    // taken apart below.
    if (!step) return;
    const { remaintimes, totaltimes, costSpirit } = step;
    this.labelCost.text = String(costSpirit);
    // The button names the runs a sweep would take: 2 with 2 of 5 left. With none left it names
    // the full 5 instead of 0.
    this.btnSweep.label = text("exerciseArea.sweep_count", remaintimes > 0 ? remaintimes : totaltimes);
  }
}
