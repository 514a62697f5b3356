/*
 * Lists the pieces for one slot and puts the chosen one on a position of the line-up. The list is
 * built anew when equipment data comes in or the checkbox changes. A piece that somebody wears
 * goes through a confirming panel, any other is sent at once, and a successful answer closes the
 * dialog.
 */
import { type Button, registered, UIEvent } from "#engine";
import { skinned } from "#framework";
import { type DseEquipmentGearUp, type EquipPos, MsgHead } from "#protocol";
import { Notice } from "#protocol/requests/common";
import { Equip, type EquipEntry } from "#rules";
import type { EquipPiece } from "#rules/equipment/owned";
import { floatError, openPanel, send, text } from "#runtime";
import { ALL_EQUIPMENT, Dialog, guideClosed, guideOpened, sendGuided } from "#uikit";
import { type EquipChoice, EquipChoiceItem } from "./equip-choice";

/** What the player chose last holds for the whole run. */
const choice = { isGouXuanEquip: true };

/** The pieces for a slot, to put one on. Its data is the position of the line-up, its panel type the slot. */
@registered("game.ui.equip.EquipPanelListUI")
export class EquipPanelListUI extends skinned(Dialog, "ui_equip_replace") {
  declare data: number | null;
  private get pos(): number {
    // Both null and 0 fall back to the first position.
    return this.data || Equip.getFirstPosition();
  }

  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.equipGroup, EquipChoiceItem, {
      buyBtn: ({ entry }) => entry && this.wear(entry),
      moreBtn: () => openPanel("game.ui.equip.GetResourceMain", { data: ALL_EQUIPMENT }),
    });
    this.checkRight.selected = choice.isGouXuanEquip;
    this.listenTo(this.checkRight, UIEvent.Change, () => {
      choice.isGouXuanEquip = this.checkRight.selected;
      this.draw();
    });
    this.listen(MsgHead.DseEquipmentGearUp, this.changed);
    this.drawOn(this.draw, MsgHead.DseAllEquipmentInfo, MsgHead.DseUpdateEquipmentInfo);
    send(MsgHead.DceAllEquipmentInfo);
    // Only slot 1 reports to the tutorial that it has opened.
    if (this.wantedTab === 1) guideOpened(this);
  }

  private draw(): void {
    const slot = this.wantedTab as EquipPos;
    const pieces = Equip.getCurPosEquipbypos(Equip.getShopDataById(), slot);
    const worn = pieces.find(({ pos }) => pos === this.pos);
    this.showWorn(worn);
    // Unticked, the list holds everything for the slot except what this position wears.
    const offered = choice.isGouXuanEquip ? Equip.getNowearEquip(pieces) : pieces.filter((piece) => piece !== worn);
    // with equal enhancement: a fine new piece would look poor beside an old one
    const choices = Equip.getEquipSorton(offered).map((entry): EquipChoice => {
      // Both are measured at the higher level of the two: a worn piece at 8 and a new one at 2 are
      // compared at 8. With nothing worn, the difference is the full strength of the new piece.
      const level = Math.max(worn?.enhanceLevel ?? 1, entry.enhanceLevel);
      return { entry, difference: Equip.getStrength(entry, level) - (worn ? Equip.getStrength(worn, level) : 0) };
    });
    // The last row has no entry, which makes it the one that leads to more equipment.
    this.equipGroup.items = [...choices, { difference: 0 }];
  }

  private showWorn(worn: EquipPiece | undefined): void {
    this.wornTxt.visible = !!worn;
    if (!worn) return;
    const { equipment, nameTextFlow } = Equip.getEquipData(worn);
    const stat = `${Equip.getStatName(equipment.upgradeType)}${worn.prop_value}`;
    this.wornTxt.runs = [{ text: `${text("equip.wornNow")} ` }, ...(nameTextFlow ?? []), { text: ` ${stat}` }];
  }

  /** What the tutorial points at. */
  get newPlayerGetChild(): Button | undefined {
    // With no pieces to offer, the first row is the one without an entry, and there is no button
    // to point at.
    const first = this.equipGroup.rowAt(0) as EquipChoiceItem | undefined;
    return first?.data.entry && first.buyBtn;
  }

  override OnRelease(): void {
    guideClosed(this);
    super.OnRelease();
  }

  private wear({ oid, pos }: EquipEntry): void {
    const wearer = Equip.getWearer(pos);
    // Nothing is sent from here in this case; the confirming panel gets the piece, its wearer and
    // the position it is meant for.
    if (wearer) openPanel("game.ui.equip.equipQueRen", { data: { oid, wearer }, panelType: [this.pos] });
    else sendGuided(this, MsgHead.DceEquipmentGearUp, { oid, pos: this.pos });
  }

  private changed({ code }: DseEquipmentGearUp): void {
    // Code 0 means success and is told as a notice by the same call. After an error the dialog
    // stays open for another choice.
    floatError(code || Notice.Dressed);
    if (!code) this.Release();
  }
}
