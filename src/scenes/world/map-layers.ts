import { Group, registered } from "#engine";
import type { EarthBossData, EarthGuildData } from "#protocol";
import { WorldMap } from "#rules";
import { WorldBoss } from "./boss";
import { WorldBuilding } from "./building";
import { CloudShadows } from "./cloud-shadows";
import { showDamage } from "./damage";
import type { Land } from "./land";
import { Marchers } from "./marchers";
import { Residents } from "./residents";

const { territory } = WorldMap;
/** Cells are shown as far as this from the middle of the screen. */
const RADIUS = 8;
/** Seconds between two looks at whose names have room. */
const SORTING = 0.2;

/** What the land shows round the middle of the screen: the ground, who lives there, the marches, and what flies. */
@registered("game.scene.world.WorldMapLayers")
export class WorldMapLayers extends Group {
  private readonly standing = new Group();
  private readonly halls: Residents<EarthGuildData, WorldBuilding>;
  private readonly bosses: Residents<EarthBossData, WorldBoss>;
  private readonly marchers = new Marchers((city) => this.bosses.at(city)?.Attack());
  private readonly clouds = new CloudShadows();
  private readonly air = new Group();
  private near: ReadonlySet<number> = new Set();
  private middle: WorldMap.Place | undefined;
  private sortedAt = 0;

  constructor(private readonly land: Land) {
    super();
    this.isLayer = true;
    // what a finger meets is looked up when it taps, not with each of its moves
    this.measurable = false;
    // who comes into sight leaves the ground as it was drawn
    land.isLayer = true;
    this.standing.sortableChildren = true;
    this.halls = new Residents(
      this.standing,
      territory.halls,
      ({ guildid }) => guildid,
      (record) => new WorldBuilding(record),
    );
    this.bosses = new Residents(
      this.standing,
      territory.bosses,
      ({ bossid }) => bossid,
      (record) => new WorldBoss(record),
    );
    this.addChild(land, this.standing, this.marchers, this.clouds, this.air);
  }

  /** With each frame; `centre` is the place in the middle of the screen. */
  update(centre: WorldMap.Place, now: number): void {
    this.clouds.drift(territory.grid.pointOf(centre), now);
    const cell = { x: Math.round(centre.x), y: Math.round(centre.y) };
    const { middle } = this;
    if (!middle || Math.hypot(cell.x - middle.x, cell.y - middle.y) > 1) this.surround(cell);
    this.halls.show(this.near);
    this.bosses.show(this.near);
    this.marchers.show(this.near);
    if (now - this.sortedAt < SORTING) return;
    this.sortedAt = now;
    this.marchers.sortNames([...this.halls.all, ...this.bosses.all]);
  }

  private surround(cell: WorldMap.Place): void {
    const { grid } = territory;
    const near = new Set<number>();
    for (let y = Math.max(0, cell.y - RADIUS); y <= Math.min(cell.y + RADIUS, grid.height - 1); y++) {
      for (let x = Math.max(0, cell.x - RADIUS); x <= Math.min(cell.x + RADIUS, grid.width - 1); x++) {
        near.add(grid.cityAt({ x, y }));
      }
    }
    this.middle = cell;
    this.near = near;
    this.land.show(near);
  }

  override destroy(options?: Parameters<Group["destroy"]>[0]): void {
    this.halls.clear();
    this.bosses.clear();
    super.destroy(options);
  }

  /** The cell, and the march if it is one, that a touch has met. */
  find(stageX: number, stageY: number): { city: number | undefined; march: string | undefined } {
    const { grid } = territory;
    const city =
      this.bosses.under(stageX, stageY) ??
      this.halls.under(stageX, stageY) ??
      grid.cityNear(grid.placeOf(this.globalToLocal(stageX, stageY)));
    return { city, march: this.marchers.under(stageX, stageY) };
  }

  /** A boss has lost so many hundredths of a percent. */
  hurt(city: number, rate: number): void {
    if (this.bosses.at(city)) showDamage(this.air, territory.grid.pointOf(territory.grid.placeOfCity(city)), rate);
  }

  /** A boss is beaten: it is no longer on the map, and falls before it goes. */
  fell(city: number): void {
    const boss = this.bosses.release(city);
    boss?.WillBeDie(() => boss.destroy());
  }
}
