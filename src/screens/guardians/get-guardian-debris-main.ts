/*
 * Shows where the pieces of one guardian can be had, a row for each way that its drop doesn't rule
 * out. On opening, the guardian's id leads to the drop drawn at the top, and the ways are paired
 * with the refusal that blocks them at that moment. The buttons of the rows all end in the same
 * check: a blocked way tells its reason and the dialog stays, a free one makes room and then opens
 * its panel.
 */
import { ItemRenderer, registered } from "#engine";
import { skinned } from "#framework";
import { Refusal } from "#protocol/requests/common";
import { ActivityRegistry, Drop, DropType, Guild } from "#rules";
import { openPanel, refused } from "#runtime";
import { Button, Dialog, DropItemIcon } from "#uikit";
import { guardianOf } from "./guardian-upstar-main";

const WAYS = ["GetWays_1", "GetWays_2", "GetWays_3", "GetWays_4"] as const;

interface Way {
  column: (typeof WAYS)[number];
  /** Why it can't be gone now: a number of `err_code`. */
  obstacle: number;
}

export class WayItem extends skinned(ItemRenderer<Way>, "ui_guardian_piece_get_item") {
  override dataChanged(): void {
    const { column, obstacle } = this.data;
    // The skin holds all four columns on top of each other's row, so the other three have to be
    // hidden.
    for (const way of WAYS) this[way].visible = way === column;
    // Grey is looks alone: the tap still reaches go, which tells the reason. gogetBtn is left out
    // because the first way has no obstacle.
    for (const button of [this.goinpartBtn, this.gosummonBtn, this.goexchangeBtn]) button.grey = obstacle > 0;
  }
}

/** Where the pieces of a guardian come from, with the ways there. */
@registered("game.ui.guardian.GetGuardianDebrisMain")
export class GetGuardianDebrisMain extends skinned(Dialog, "ui_guardian_piece_get") {
  declare data: [guardian: number];
  override OnLoad(): void {
    super.OnLoad();
    const drop = Drop.getDropItem(DropType.GuardianPiece, guardianOf(this.data));
    new DropItemIcon(this.itemIcon).data = { ...drop, count: 0 };
    this.nameTxt.text = drop.name ?? "";
    this.remarkTxt.text = drop.desc ?? "";
    this.listRows(this.itemsGroup, WayItem, {
      gogetBtn: (way) => this.go(way, () => openPanel("game.ui.missionStage.MissionStageFace", { panelType: [1] })),
      goinpartBtn: (way) => this.go(way, () => openPanel("game.ui.activity.HuntMasterUI")),
      gosummonBtn: (way) => this.go(way, () => Button.gotoPanel("game.scene.World")),
      goexchangeBtn: (way) => this.go(way, () => openPanel("game.ui.shop.ShopPanelUI", { panelType: [4] })),
    });
    const guild = Guild.isGuild() ? 0 : Refusal.NotInGuild;
    // In the order of WAYS, since the two are joined by index; 0 means free to go.
    const obstacles = [
      0,
      ActivityRegistry.getActIsOpen(ActivityRegistry.HUNT_MASTER) ? 0 : Refusal.ActivityOver,
      guild,
      guild,
    ];
    // Joined before the filter, or the codes would slip: with GetWays_2 and GetWays_4 at -1 the
    // rows left are the first and third, and the third still carries the guild's code.
    this.itemsGroup.items = WAYS.map((column, place): Way => ({ column, obstacle: obstacles[place] })).filter(
      ({ column }) => drop.param?.[column] !== -1,
    );
  }

  private go({ obstacle }: Way, open: () => void): void {
    if (refused(obstacle)) return;
    this.closeOtherPanel();
    open();
  }
}
