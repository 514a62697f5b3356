/*
 * Lets the player choose how many attacks one march makes, and sends it. Opening and both step
 * buttons go through choose, which keeps the number within bounds and writes it and its cost on
 * the panel. The confirm button sends the number last chosen.
 */
import { registered } from "#engine";
import { Maths, ModalType, skinned } from "#framework";
import { CfgHead, type EarthBossData, MsgHead } from "#protocol";
import { EarthOpt } from "#protocol/requests/world-map";
import { User } from "#rules";
import { Game, send } from "#runtime";
import { Dialog } from "#uikit";
import { attackCost } from "./attack-cost";

const FEWEST = 2;

/** How often a march attacks. Its data is the beast. */
@registered("game.scene.world.WorldBossHuntingTimesUI")
export class WorldBossHuntingTimesUI extends skinned(Dialog, "ui_world_boss_hunting_times") {
  declare data: EarthBossData;
  private times = FEWEST;

  constructor() {
    super();
    this.SetValues({ modalType: ModalType.TapToClose, closeType: 0 });
  }

  private cost(times: number): number {
    const row = Game.ConfigData.getValue(CfgHead.guild_world_boss, this.data.tblid);
    return row ? attackCost(row, times) : 0;
  }

  override OnLoad(): void {
    super.OnLoad();
    // Far beyond any limit, so choose cuts it down and the panel opens with the most that can be
    // paid.
    this.choose(Number.MAX_SAFE_INTEGER);
    this.onTap(this.plusBtn, () => this.choose(this.times + 1));
    this.onTap(this.minusBtn, () => this.choose(this.times - 1));
    this.onTap(this.confirmBtn, this.attack);
  }

  /** As far as the power reaches, which may have changed since the last tap. */
  private choose(wanted: number): void {
    const limit = Game.ConfigData.getValue(CfgHead.guild_world_base, 1)?.hunting_limits ?? FEWEST;
    const cost = this.cost(1);
    // 35 power at a cost of 10 gives 3. A cost of 0 would divide by zero, so the limit counts
    // instead.
    const affordable = cost ? Math.floor(User.User().currency.action_power / cost) : limit;
    // The outer Math.max keeps the upper bound from falling below FEWEST when the power pays for
    // less than two.
    this.times = Maths.KeepRange(FEWEST, wanted, Math.max(FEWEST, Math.min(affordable, limit)));
    this.labelTimes.text = String(this.times);
    this.confirmBtn.label = `出征 ${this.cost(this.times)}`;
  }

  private attack(): void {
    const { cityno: param, bossid: strparam } = this.data;
    send(MsgHead.DceGuildBigEarthOpt, { type: EarthOpt.Attack, param, strparam, times: this.times });
    this.Release();
    Game.Module.GetModule("game.scene.world.WorldBossInfoUI").Release();
  }
}
