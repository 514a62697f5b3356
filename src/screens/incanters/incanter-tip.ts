/*
 * Fills a tip from a tid and an optional oid. Both cases are brought to the same shape first, so
 * the lines below need not tell an owned incanter from a common one.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { Incanter, type IncanterData } from "#rules";
import { TopDialog } from "#uikit";
import { eightSuitLine, fourSuitLine, levelLine, refineLine, refreshIncanterComp, suitLabel } from "./incanter-utils";

/** Explains an incanter: one of the player's with its levels, any other as it is at first. */
@registered("game.ui.incanter.IncanterTip")
export class IncanterTip extends skinned(TopDialog, "ui_incanter_tip") {
  declare data: [tid: number, oid?: string];
  override OnLoad(): void {
    super.OnLoad();
    const [tid, oid] = this.data;
    // Without an oid, the empty object makes the next line take the common record. An oid that
    // yields no data ends there too.
    const owned = oid ? Incanter.getIncanterData(oid) : {};
    const incanter: IncanterData = owned.data ? { data: owned.data } : Incanter.getCommonIncanterData(tid);
    const bundle = Incanter.getIncanterConfig(incanter.data.tid);
    refreshIncanterComp(incanter, this.incanterIcon);
    this.incanterName.text = bundle.config?.name_l ?? "";
    this.incanterLabel.runs = suitLabel(bundle);
    this.fourSuitBuff.runs = fourSuitLine(bundle);
    this.eightSuitBuff.runs = eightSuitLine(bundle);
    this.startNumber.text = levelLine(tid, incanter.data.level);
    this.lianhuaNumber.text = refineLine(incanter);
  }
}
