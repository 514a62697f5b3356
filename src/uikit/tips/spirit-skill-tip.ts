/*
 * Shows a skill's name and effect as styled runs of text, taken from the record that `SetData`
 * must have stored before `init` runs.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import type { SkillRecord } from "#rules/skill";
import { BaseTip } from "./base-tip";

/** Name and effect of a skill. */
@registered("game.ui.tips.SpiritSkillTip")
export class SpiritSkillTip extends skinned(BaseTip<SkillRecord>, "common_spirits_skill_tips") {
  override init(): void {
    this.touchChildren = false;
    this.skillNameTxt.runs = this.data.skillName_lStr;
    this.skillRemarksTxt.runs = this.data.skillMark_lStr;
  }
}
