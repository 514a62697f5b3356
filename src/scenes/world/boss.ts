import { type Image, registered } from "#engine";
import { skinned } from "#framework";
import { CfgHead, type EarthBossData } from "#protocol";
import { WorldMap } from "#rules";
import { Game } from "#runtime";
import { WorldArmature } from "./armature";
import { Standing } from "./standing";

const { territory, Attacker } = WorldMap;
const SIDES = 8;
/** A beast at rest looks round after so many ms, sooner or later. */
const CALM = 3000;
const CALMER = 7000;

/** A beast on the map, its hit points, and who comes for it. */
@registered("game.scene.world.component.WorldBoss")
export class WorldBoss extends skinned(Standing, "ui_world_boss") {
  private readonly figure: WorldArmature;
  private attackers: readonly WorldMap.March[] | undefined;
  private share = -1;

  constructor(private record: EarthBossData) {
    super();
    const row = Game.ConfigData.getValue(CfgHead.guild_world_boss, record.tblid);
    this.labelName.text = row?.Name_l ?? "";
    this.labelLevel.text = `Lv.${row?.level ?? 1}`;
    this.figure = new WorldArmature(row?.resources_name ?? "", () => this.rest());
    Object.assign(this.figure, { x: this.center.x, y: this.center.y, scaleX: 0.42, scaleY: 0.42 });
    this.addChildAt(this.figure, this.getChildIndex(this.center) + 1);
    this.draw(record);
  }

  draw(record: EarthBossData): void {
    this.record = record;
    const share = Math.min(1, Math.max(0, Number(record.nowhp) / Number(record.maxhp))) || 0;
    if (share === this.share) return;
    this.share = share;
    this.hpBar.percentWidth = 100 * share;
    this.labelHPPercent.text = `${Math.floor(100 * share)}%`;
    // what was lost is seen a moment longer
    this.tween(this.hpLost, { override: true })
      .wait(400)
      .to({ percentWidth: 100 * share }, 400);
  }

  /** Points to where attackers come from, in the colour of the most important one. */
  update(): void {
    const { cityno } = this.record;
    const attackers = territory.attackersOf(cityno);
    if (attackers === this.attackers) return;
    this.attackers = attackers;
    const sides = territory.sidesOf(cityno);
    for (const [side, kind] of sides.entries()) {
      const arrow = this.getPart<Image>(`dir${side}`) as Image;
      arrow.visible = kind !== Attacker.None;
      const row = Game.ConfigData.getValue(CfgHead.guild_world_boss_direction, (kind - 1) * SIDES + side + 1);
      if (row) arrow.source = `assets/ui/world/${row.path}.png`;
    }
    this.flagAtk.visible = sides.some(Boolean);
  }

  private rest(): void {
    this.after(CALM + Math.random() * CALMER, () => {
      this.figure.play("standby2");
      this.rest();
    });
  }

  /** A march has arrived. */
  Attack(): void {
    this.figure.play("hit", 2);
  }

  /** Falls, and calls when that is over: at once if there is nothing to see. */
  WillBeDie(ended: () => void): void {
    this.endBelongings();
    this.hpBar.percentWidth = this.hpLost.percentWidth = 0;
    this.labelHPPercent.text = "0%";
    if (!this.figure.play("dead", 1, ended)) ended();
  }
}
