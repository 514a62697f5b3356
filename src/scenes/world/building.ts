/*
 * Fills the skin of a guild's hall from its record: the constructor runs `draw` once, and the same
 * method overwrites name, level and both badge pictures whenever a newer record for the hall
 * arrives.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import type { EarthGuildData } from "#protocol";
import { Guild } from "#rules";
import { Standing } from "./standing";

/** A guild's hall. */
@registered("game.scene.world.component.WorldBuilding")
export class WorldBuilding extends skinned(Standing, "ui_world_building") {
  constructor(record: EarthGuildData) {
    super();
    this.draw(record);
  }

  draw({ name, guildlevel, badge }: EarthGuildData): void {
    const { emblem, ground } = Guild.badgeParts(badge);
    this.labelGuild.text = name;
    this.level.text = `Lv.${guildlevel}`;
    this.badge.source = emblem.imgUrl;
    this.flag.source = ground.imgUrl;
  }
}
