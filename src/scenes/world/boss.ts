import { registered } from "#engine";
import { Component, DragonBones, skinned } from "#framework";
import { CfgHead, type EarthBossData } from "#protocol";
import { Game } from "#runtime";

/** A beast on the map, with its hit points. */
@registered("game.scene.world.component.WorldBoss")
export class WorldBoss extends skinned(Component, "ui_world_boss") {
  private readonly figure = new DragonBones();

  constructor(record: EarthBossData) {
    super();
    const row = Game.ConfigData.getValue(CfgHead.guild_world_boss, record.tblid);
    this.labelName.text = row?.Name_l ?? "";
    this.labelLevel.text = `Lv.${row?.level ?? 1}`;
    Object.assign(this.figure, { x: this.center.x, y: this.center.y, scaleX: 0.42, scaleY: 0.42 });
    this.addChildAt(this.figure, 0);
    if (row) this.figure.Load(row.resources_name, 1, () => this.figure.play("standby", 0));
    this.draw(record);
  }

  draw({ nowhp, maxhp }: EarthBossData): void {
    const share = Math.max(0, Number(nowhp) / Number(maxhp)) || 0;
    this.hpBar.percentWidth = this.hpLost.percentWidth = 100 * share;
    this.labelHPPercent.text = `${Math.floor(100 * share)}%`;
  }

  /** A march has arrived. */
  flinch(): void {
    this.figure.play("gethit", 1);
    this.figure.once("loopComplete", () => this.figure.play("standby", 0));
  }
}
