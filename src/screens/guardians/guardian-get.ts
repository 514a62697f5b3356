/*
 * Shows a guardian's name, picture and halo, and lets the player ask for a star straight away. The
 * id is settled once on opening from the opener's data; drawing, the request and the words of a
 * refusal all use it. The answer comes in through the listener, not a callback of send, and a
 * granted one redraws the dialog.
 */
import { registered } from "#engine";
import { DragonBones, skinned } from "#framework";
import { type DseGuardianDevelop, MsgHead } from "#protocol";
import { GuardianDevelop } from "#protocol/requests/guardians";
import { Guardian } from "#rules";
import { floatText, refused, send, text } from "#runtime";
import { CONGRATULATIONS, congratulate, Dialog } from "#uikit";
import { guardianOf } from "./guardian-upstar-main";
import { missingFor } from "./star-cost";

/** Greets a guardian that has just come. */
@registered("game.ui.guardian.GuardianGet")
export class GuardianGet extends skinned(Dialog, "ui_guardian_get") {
  declare data: [guardian: number];
  private id = 0;

  constructor() {
    super();
    this.resGroupArr = DragonBones.getLoadResGroup(CONGRATULATIONS);
  }

  override OnLoad(): void {
    super.OnLoad();
    this.id = guardianOf(this.data);
    this.congratulationGroup.setChildIndex(congratulate(this, this.congratulationGroup), 1);
    this.onTap(this.confirmBtn, () =>
      send(MsgHead.DceGuardianDevelop, { action: GuardianDevelop.Star, guardianid: this.id }),
    );
    this.listen(MsgHead.DseGuardianDevelop, this.answered);
    this.draw();
  }

  private draw(): void {
    const guardian = Guardian.getGuardianData(this.id);
    if (!guardian) return;
    // The halo is cut at its comma: "a,b" fills both labels, while a plain "a" leaves the second
    // empty, and then it takes no room in the layout.
    const [first = "", second = ""] = Guardian.getHalo(guardian).split(",");
    this.fiveBuffTxt.text = first;
    this.tenBuffTxt.text = second;
    this.tenBuffTxt.includeInLayout = !!second;
    this.nameTxt.text = guardian.config.Name_l;
    this.modelImg.source = guardian.smallUrl;
  }

  private answered({ res, action }: DseGuardianDevelop): void {
    // missingFor supplies the material that a refusal names, as in "claw不足".
    if (refused(res, MsgHead.DseGuardianDevelop, action, missingFor(this.id))) return;
    this.draw();
    if (action === GuardianDevelop.Star) floatText(text("guardian.upstarSuc"));
  }
}
