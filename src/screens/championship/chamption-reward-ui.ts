/*
 * Lists the rewarded days and lets the player claim them. Opening the dialog asks for the steps
 * through askEachDay; the answers to that request and to a claim both come back to answered, which
 * redraws the whole list. The gained items are shown by a separate handler at module level, so
 * they appear even if the dialog has been closed meanwhile.
 */
import { ItemRenderer, registered } from "#engine";
import { skinned } from "#framework";
import { CfgHead, type ChamptionShipsStepReward, type DseChamptionShipsOpt, MsgHead } from "#protocol";
import { ChampionshipOpt } from "#protocol/requests/championship";
import { Championship, Drop } from "#rules";
import { floatError, Game, onMessage, openPanel, send, text } from "#runtime";
import { afterFight, Dialog, fillCells, showGained, toggle } from "#uikit";
import { askEachDay } from "../each-day";
import { askIfRefused } from "../reward-row";

/** What the grades of certain days have brought. */
@registered("game.ui.champtionships.ChamptionRewardUI")
export class ChamptionRewardUI extends skinned(Dialog, "ui_champtionships_report_main") {
  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.sliding, StepRow, {
      getBtn: ({ day }) => {
        send(
          MsgHead.DceChamptionShipsOpt,
          { type: ChampionshipOpt.ClaimStep, param: day },
          askIfRefused(this, this.ask),
        );
      },
    });
    this.showSteps([]);
    // Hides the note for an empty list until the first answer has come.
    this.none.visible = false;
    this.onTap(this.preview, () => openPanel("game.ui.champtionships.ChamptionRewardYuLan"));
    this.listen(MsgHead.DseChamptionShipsOpt, this.answered);
    askEachDay(this, this.ask);
  }

  private ask(): void {
    send(MsgHead.DceChamptionShipsOpt, { type: ChampionshipOpt.Steps });
  }

  private answered({ res, type, steprewardinfo }: DseChamptionShipsOpt): void {
    if (res) floatError(res);
    // Types below Steps belong to other championship requests and carry nothing for this list;
    // without this check they would empty it.
    if (res || type < ChampionshipOpt.Steps) return;
    this.level.text = Championship.gradeRow()?.level_name_l ?? "";
    this.showSteps(steprewardinfo?.stepreward ?? []);
  }

  private showSteps(steps: ChamptionShipsStepReward[]): void {
    this.sliding.items = steps;
    toggle(this.none, steps.length === 0);
  }
}

/** What a claim has brought is shown wherever the player is by then. */
onMessage(MsgHead.DseChamptionShipsOpt, (_id, { res, type, steprewardinfo }) => {
  // Only a successful claim counts, and afterFight holds the display back so that it does not
  // interrupt a fight.
  if (!res && type === ChampionshipOpt.ClaimStep) afterFight(() => showGained(steprewardinfo?.reward));
});

class StepRow extends skinned(ItemRenderer<ChamptionShipsStepReward>, "ui_champtionships_report_item") {
  override dataChanged(): void {
    const { day, grade, isget } = this.data;
    // A step is identified by day and grade together, since the same day has a reward for several
    // grades. Without a matching row the cells are filled from an empty list.
    const row = Game.ConfigData.getTableArray(CfgHead.champtionships_step_reward).find(
      (step) => step.day === day && step.grade === grade,
    );
    this.days.text = text("jinbiaosai.dijitian", day);
    this.level.text = Championship.gradeRow(grade)?.level_name_l ?? "";
    this.getBtn.visible = !isget;
    this.accomplishedImag.visible = isget;
    fillCells([this.item0, this.item1, this.item2], row ? Drop.getGiftDropItem(row.gradereward) : []);
  }
}
