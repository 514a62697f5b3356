import { registered } from "#engine";
import { HTMLParser, Strings, skinned } from "#framework";
import { MsgHead } from "#protocol";
import { Equip } from "#rules";
import { send, text } from "#runtime";
import { TopDialog } from "#uikit";

/** What the list of pieces asks about: a piece, and who wears it. */
export interface Taking {
  oid: string;
  wearer: { text: string; color: number };
}

/** Asks whether a piece may be taken from its wearer. Its panel type is the position that gets it. */
@registered("game.ui.equip.equipQueRen")
export class equipQueRen extends skinned(TopDialog, "ui_equip_prompt") {
  declare data: Taking;
  override OnLoad(): void {
    super.OnLoad();
    const { oid, wearer } = this.data;
    const name = Strings.getColorHtmlStr(wearer.text, wearer.color);
    this.labelMessage3.runs = HTMLParser.parse(text("equip.equipDec", name));
    this.onTap(this.quxiao, this.Release);
    this.onTap(this.btnGet0, () => {
      send(MsgHead.DceEquipmentGearUp, { oid, pos: this.wantedTab || Equip.getFirstPosition() });
      this.Release();
    });
  }
}
