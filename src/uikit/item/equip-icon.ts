/*
 * Draws an owned piece of equipment on a cell. The work is done by a static method that takes the
 * component to draw on, so any component with the parts of `common_equip_icon` can be filled, such
 * as the one inside an equipment row.
 */
import { Component as EngineComponent, registered } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import * as Equip from "#rules/equipment/index";
import type { EquipData } from "#rules/equipment/lists";
import { getSpiritNameColor } from "#rules/quality-color";
import * as TipManager from "../tips/tip-manager";
import { showOnly } from "./cell";

type EquipCell = EngineComponent & SkinParts["common_equip_icon"];

/** The cell of an owned piece of equipment, with its refine and enhance levels. */
@registered("game.ui.bagSystem.EquipIcon")
export class EquipIcon extends EngineComponent {
  readonly thisComponent: EquipCell;

  constructor(component?: EngineComponent) {
    super();
    // A component that is handed in must bring its own parts; only without one does the icon take
    // the skin and serve as its own cell.
    if (!component) this.skinName = "common_equip_icon";
    this.thisComponent = (component ?? this) as EquipCell;
  }

  static refreshData(component: EngineComponent, equip: EquipData, tips = false): void {
    const cell = component as EquipCell;
    const { tid, refineLevle, enhanceLevel } = equip.data;
    cell.quality_box.source = equip.itemframeUrl;
    showOnly(cell.alternative, equip.iconImgUrl);
    cell.reproduction.source = equip.reproduction;
    // Badge and number appear from refine level 1; at 0 the text "+0" is still set, but hidden.
    cell.lianhua1.visible = cell.labelMessage68.visible = refineLevle >= 1;
    cell.labelMessage68.text = `+${refineLevle}`;
    cell.labelMessage68.color = getSpiritNameColor(Equip.getLastQualityByid(tid, refineLevle));
    cell.labelMessage45.text = `Lv.${enhanceLevel}`;
    if (tips) TipManager.RegisterTips(cell, equip, TipManager.Type.EQUIP_DATA, TipManager.Position.BOTTOM_RIGHT);
  }
}
