/*
 * Shows the result of a breakthrough, and with it the passive skill when the step reached has one
 * to tell of.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { Skill, type SpiritData, Spirits } from "#rules";
import { SpiritsUtils } from "#uikit";
import { StepSuccess } from "./step-success";

@registered("game.ui.spiritsSystem.SpiritBreakthroughSuccess")
export class SpiritBreakthroughSuccess extends skinned(StepSuccess, "ui_spirits_breakthrough_success") {
  protected override readonly clips: [string, string] = ["sheng_start", "sheng_loop"];

  protected override refreshData(spirit: SpiritData): void {
    super.refreshData(spirit);
    const { tid, breakthrough, upgraded } = spirit.data;
    // Asked for the state after the step. Without passive data the group is hidden and its fields
    // are left as they were, so nothing may rely on them then.
    const { passiveData } = Spirits.getBuffDepictArray(tid, breakthrough, upgraded);
    this.skillGroup.visible = !!passiveData;
    if (!passiveData) return;
    const skill = Skill.getSkillConfigData(spirit.config.data.PassiveSkill);
    this.skill_nameTxt.runs = skill.skillName_lStr;
    this.skill_markTxt.runs = skill.skillMark_lStr;
    SpiritsUtils.refreshSpiritsSkillItem(this.skillComp, skill);
  }
}
