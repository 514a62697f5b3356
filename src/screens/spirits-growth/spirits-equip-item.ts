/*
 * Draws one piece of equipment, or the add sign when the slot is empty, and plays its effects. All
 * drawing goes through thisComponent, which is either this component with its own skin or a part
 * handed in by the caller. Both effects are created on demand inside that tile and kept in fields,
 * so Release can destroy them.
 */
import { type Component as EngineComponent, registered } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import { Component, DragonBones } from "#framework";
import type { EquipmentInfo } from "#protocol";
import { Equip } from "#rules";
import { EquipIcon } from "#uikit";

type Tile = EngineComponent & SkinParts["ui_spirits_equip_item"];

const MIDDLE = { x: 54, y: 54 };

/** A slot for equipment. Made with a part of another skin it draws there. */
@registered("game.ui.spiritsSystem.SpiritsEquipItem")
export class SpiritsEquipItem extends Component {
  readonly thisComponent: Tile;
  private effect: DragonBones | null = null;
  private oneKeyEffect: DragonBones | null = null;

  constructor(part?: EngineComponent) {
    super();
    if (!part) this.skinName = "ui_spirits_equip_item";
    this.thisComponent = (part ?? this) as Tile;
    this.thisComponent.touchChildren = false;
  }

  /** Pieces of a set glow. */
  refreshData(piece?: EquipmentInfo | null): void {
    const equip = piece ? Equip.getEquipData(piece) : undefined;
    // Must come before glow, because switchStatus hides the frame effect left by the previous
    // piece.
    this.switchStatus(!!equip);
    if (!equip) return;
    EquipIcon.refreshData(this.thisComponent.icon, equip);
    if (equip.equipment.equipsets > 0) this.glow();
  }

  private glow(): void {
    // Created for the first set piece, then only hidden and shown again.
    this.effect ??= this.play("ui_effect_itemframe", "normal", 0);
    this.effect.visible = true;
  }

  private play(name: string, clip: string, times: number): DragonBones {
    const db = this.thisComponent.effGroup.addChild(new DragonBones());
    db.position.copyFrom(MIDDLE);
    // Playback waits for the load callback.
    db.Load(name, 1, () => db.play(clip, times));
    return db;
  }

  switchStatus(isFilled = true): void {
    this.thisComponent.addImg.visible = !isFilled;
    this.thisComponent.icon.visible = isFilled;
    if (this.effect) this.effect.visible = false;
  }

  clear(): void {
    this.switchStatus(false);
  }

  /** The piece has been strengthened. */
  playOnekeyEffect(): void {
    // Removes the burst of an earlier strengthening, so that quick repeats do not pile up in the
    // tile.
    this.oneKeyEffect?.destroy();
    const burst = this.play("ui_equip_strengthening", "sucess", 1);
    burst.addLoopCompleteEvent(() => {
      burst.visible = false;
    });
    this.oneKeyEffect = burst;
  }

  override Release(): void {
    super.Release();
    this.clear();
    // The effects are children of a tile that may belong to another panel, so they are destroyed
    // here explicitly.
    this.effect?.destroy();
    this.oneKeyEffect?.destroy();
    this.effect = this.oneKeyEffect = null;
  }
}
