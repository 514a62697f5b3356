import { registered } from "#engine";
import { skinned } from "#framework";
import { MsgHead } from "#protocol";
import { Gate } from "#protocol/requests/options";
import { StageExplore } from "#protocol/requests/stages";
import { send } from "#runtime";
import { CommonTop, FullPanel, TabPage, TopCommonId } from "#uikit";
import { GetEnterDetailByID } from "../feature-gate";
import { ReforgeEquipReborn } from "./reforge-equip-reborn";
import { ReforgeEquipResolve } from "./reforge-equip-resolve";
import { ReforgeSpiritsReborn } from "./reforge-spirits-reborn";
import { ReforgeSpiritsResolve } from "./reforge-spirits-resolve";

/** What nobody needs any more turns back into what it was made of. */
@registered("game.ui.reforge.ReforgeMain")
export class ReforgeMain extends skinned(FullPanel, "ui_reforge_main") {
  /** The way in each tab, which whoever opens the panel may choose: 0 takes things apart, 1 makes them new. */
  static way = 0;

  override Load(): void {
    if (GetEnterDetailByID(Gate.Recycling)) super.Load();
  }

  /** The opener's number counts spirits and equipment first, then the same two as new. */
  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.REFORGE);
    // who is out exploring
    send(MsgHead.DceStageExplore, { type: StageExplore.State });
    const wanted = this.wantedTab >= 0 && this.wantedTab < 4 ? this.wantedTab : 0;
    ReforgeMain.way = wanted >> 1;
    this.tabPages([this.tab_0, this.tab_1], this.partGroup, [ReforgeSpiritPart, ReforgeEquipPart], wanted & 1);
  }
}

@registered("game.ui.reforge.ReforgeSpiritPart")
export class ReforgeSpiritPart extends skinned(TabPage, "ui_reforge_spirit_part") {
  override OnLoad(): void {
    super.OnLoad();
    const ways = [ReforgeSpiritsResolve, ReforgeSpiritsReborn];
    this.tabPages([this.tab_0, this.tab_1], this.partGroup, ways, ReforgeMain.way);
  }
}

@registered("game.ui.reforge.ReforgeEquipPart")
export class ReforgeEquipPart extends skinned(TabPage, "ui_reforge_equip_part") {
  override OnLoad(): void {
    super.OnLoad();
    const ways = [ReforgeEquipResolve, ReforgeEquipReborn];
    this.tabPages([this.tab_0, this.tab_1], this.partGroup, ways, ReforgeMain.way);
  }
}
