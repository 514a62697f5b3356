/*
 * Fills a tip about one kind of equipment from its table row: names, pictures, basic value,
 * milestones and set bonuses. Whether it speaks of the equipment or of its pieces is set by a call
 * before loading, and release puts it back, so the choice holds for one opening.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { CfgHead } from "#protocol";
import { DropType, Equip } from "#rules";
import { Game, text } from "#runtime";
import { TopDialog } from "#uikit";
import { showSetBonuses } from "./set-bonuses";

/** Of the whole panel, and of the bonuses of a set. */
const HEIGHT = 700;
/**
 * Taken off the height when there is no set: 700 - 150 = 550.
 */
const BONUSES = 150;

/** What a kind of equipment gives, or what its pieces can become. Its data: [equipment id]. */
@registered("game.ui.equip.EquipTips")
export class EquipTips extends skinned(TopDialog, "ui_equip_tip") {
  declare data: [id: number | string | undefined] | null;
  private kind = DropType.Equipment;

  /** For the next opening: equipment, or the pieces of it. */
  SetEquipType(kind: DropType): void {
    this.kind = kind;
  }

  override OnLoad(): void {
    // Without data the id is 0. An id that has no row gets the low panel, and nothing is filled
    // in.
    const [id = 0] = this.data ?? [];
    const row = Game.ConfigData.getValue(CfgHead.equipment, id);
    this.height = row?.equipsets ? HEIGHT : HEIGHT - BONUSES;
    super.OnLoad();
    if (!row) return;
    const isPiece = this.kind === DropType.EquipmentPiece;
    this.labelMessage2.text = isPiece ? row.Name_2_l : row.Name_l;
    this.itemPiece.visible = isPiece;
    this.labelMessage45.text = row.desc_l;
    this.quality_box0.source = `assets/frames/item_frame_${Equip.getQualityBrefineLevle(1, row.Quality)}.png`;
    this.base.source = `assets/frames/item_${row.Quality}.png`;
    this.equipIcon.source = `assets/icon/equip/${row.icon}.png`;
    this.imgtitle0.source = `assets/ui/equip/ui_equip_buwei${row.Type}.png`;
    this.labelMessage13.text = Equip.getBonusText(row.upgradeType, row.basicValue);
    const milestones = [this.labelMessage18, this.labelMessage19, this.labelMessage20, this.labelMessage21];
    // The place picks the label, the milestone's level and its bonus in the row alike, so the
    // labels must stand in the order of the milestones.
    for (const [place, line] of milestones.entries()) {
      line.text = text(`equip.lian${Equip.MILESTONES[place]}`) + Equip.getMilestoneText(row, place);
    }
    this.labelMessage47.visible = !row.equipsets;
    this.have0.visible = row.equipsets > 0;
    showSetBonuses(this, row.equipsets);
  }

  override OnRelease(): void {
    // Without this, the next opening that names no kind would still speak of pieces.
    this.kind = DropType.Equipment;
    super.OnRelease();
  }
}
