/*
 * Keeps the land centred on `worldView.centre` and builds views just for what lies near it. A drag
 * doesn't move the ground itself: it writes a new centre into `worldView`, and the next `update`
 * reads that, shifts the ground and brings halls, bosses and marches in line with `territory`. All
 * three go by the same set of near cells, so that set is renewed before they are shown. A tap is
 * resolved to a city, and perhaps a march, for the `tapped` callback.
 */
import { Group, Image, type Node, type TouchEvent, UIEvent } from "#engine";
import { type Component, Config } from "#framework";
import type { EarthBossData, EarthGuildData } from "#protocol";
import { WorldMap } from "#rules";
import { WorldBoss } from "./boss";
import { WorldBuilding } from "./building";
import type { Land } from "./land";
import { Marcher } from "./marcher";

const { territory, worldView, MarchState } = WorldMap;
/** Cells are shown as far as this from the middle of the screen. */
const RADIUS = 8;
/** A finger that stays this near to its start taps. */
const DEAD_ZONE = 8;

interface Resident<R> extends Component {
  center: Node;
  draw(record: R): void;
}

/** Shows the residents of one kind that live near the middle of the screen, each with its record as it is now. */
class Residents<R extends { cityno: number }> extends Group {
  /**
   * By city. The record is kept beside its view so that `show` can tell whether it has been
   * replaced.
   */
  private readonly views = new Map<number, { record: R; view: Resident<R> }>();

  constructor(
    private readonly grid: WorldMap.Grid,
    private readonly records: ReadonlyMap<number, R>,
    private readonly make: (record: R) => Resident<R>,
  ) {
    super();
    this.sortableChildren = true;
  }

  at(city: number): Resident<R> | undefined {
    return this.views.get(city)?.view;
  }

  cityOf(part: Node): number | undefined {
    return [...this.views].find(([, { view }]) => view.contains(part))?.[0];
  }

  /**
   * Drops views that are out of sight or have lost their record, then adds or redraws the others.
   * Records are compared by identity, so one that is changed in place isn't drawn again.
   */
  show(near: ReadonlySet<number>): void {
    for (const [city, { view }] of this.views) {
      if (near.has(city) && this.records.has(city)) continue;
      view.destroy();
      this.views.delete(city);
    }
    for (const [city, record] of this.records) {
      if (!near.has(city)) continue;
      const known = this.views.get(city);
      if (known?.record === record) continue;
      const view = known?.view ?? this.enter(city, record);
      // A new view has already drawn its record in the constructor.
      if (known) view.draw(record);
      this.views.set(city, { record, view });
    }
  }

  private enter(city: number, record: R): Resident<R> {
    const view = this.make(record);
    const { x, y } = this.grid.pointOf(this.grid.placeOfCity(city));
    // Puts the view's `center`, not its corner, on the cell's point: with the point at x 500 and
    // `center` at 60, the view goes to 440. Sorting by y lets residents further down cover those
    // behind them.
    Object.assign(view, { x: x - view.center.x, y: y - view.center.y, zIndex: y, touchChildren: false });
    return this.addChild(view);
  }
}

/** The map on the screen: it looks where `worldView` says, and a finger moves that. */
export class MapView extends Group {
  /** What is seen beyond the land's edges. */
  private readonly beyond = Object.assign(new Image("assets/world/cloud_sea.png"), { fillMode: "repeat" as const });
  private readonly ground = new Group();
  private readonly halls: Residents<EarthGuildData>;
  private readonly bosses: Residents<EarthBossData>;
  private readonly marchers = new Group();
  /**
   * The state is the one seen at the last update, which `showMarches` needs to notice a change.
   */
  private readonly views = new Map<string, { view: Marcher; state: WorldMap.MarchState }>();
  private near: ReadonlySet<number> = new Set();
  /**
   * The cell that `near` was made for; undefined until the first update, which therefore always
   * makes it.
   */
  private built: WorldMap.Place | undefined;
  private drag: { x: number; y: number; centre: WorldMap.Place; isMoving: boolean; hasClosed: boolean } | undefined;

  constructor(
    private readonly land: Land,
    private readonly tapped: (city: number, march: WorldMap.March | undefined) => void,
  ) {
    super();
    const { grid } = land;
    this.left = this.right = this.top = this.bottom = 0;
    this.touchEnabled = true;
    this.touchThrough = false;
    this.halls = new Residents(grid, territory.halls, (record) => new WorldBuilding(record));
    this.bosses = new Residents(grid, territory.bosses, (record) => new WorldBoss(record));
    // Later children cover earlier ones: bosses lie over halls, and marches over both, whatever
    // their rows.
    this.ground.addChild(land, this.halls, this.bosses, this.marchers);
    this.ground.isLayer = true;
    this.addChild(this.beyond, this.ground);
    this.on(UIEvent.TouchBegin, this.grasp, this);
    this.on(UIEvent.TouchMove, this.pull, this);
    this.on(UIEvent.Tap, this.tap, this);
  }

  update(now: number): void {
    worldView.follow(now);
    const { centre } = worldView;
    const point = this.land.grid.pointOf(centre);
    // With a screen 640 wide and the centre at x 1000, the ground goes to 320 - 1000 = -680.
    this.ground.x = Config.GameWidth / 2 - point.x;
    this.ground.y = Config.GameHeight / 2 - point.y;
    this.shiftSky();
    const cell = { x: Math.round(centre.x), y: Math.round(centre.y) };
    // A step to the next cell is a distance of 1 and keeps the set; a diagonal one is about 1.41
    // and renews it.
    if (!this.built || Math.hypot(cell.x - this.built.x, cell.y - this.built.y) > 1) this.surround(cell);
    this.halls.show(this.near);
    this.bosses.show(this.near);
    this.showMarches(now);
  }

  /** It goes along, by less than one of its pictures. */
  private shiftSky(): void {
    const { beyond, ground } = this;
    const { width, height } = beyond.texture;
    // `%` keeps the sign, so a positive offset needs one width less, or a gap would open at the
    // left. With a width of 256, 300 gives 44 - 256 = -212, and -300 gives -44.
    beyond.x = (ground.x % width) - (ground.x > 0 ? width : 0);
    beyond.y = (ground.y % height) - (ground.y > 0 ? height : 0);
    beyond.width = Config.GameWidth + width;
    beyond.height = Config.GameHeight + height;
  }

  private surround({ x, y }: WorldMap.Place): void {
    const { grid } = this.land;
    const near = new Set<number>();
    // Cut off at the land's edges: round x = 3 the columns run from 0 to 11.
    for (let row = Math.max(0, y - RADIUS); row <= Math.min(y + RADIUS, grid.height - 1); row++) {
      for (let column = Math.max(0, x - RADIUS); column <= Math.min(x + RADIUS, grid.width - 1); column++) {
        near.add(grid.cityAt({ x: column, y: row }));
      }
    }
    this.built = { x, y };
    this.near = near;
    this.land.show(near);
  }

  private showMarches(now: number): void {
    for (const [uid, { view }] of this.views) {
      if (territory.marches.has(uid)) continue;
      view.destroy();
      this.views.delete(uid);
    }
    for (const [uid, march] of territory.marches) {
      const moment = march.at(now);
      const known = this.views.get(uid);
      const city = this.land.grid.cityNear(this.land.grid.placeOf(moment.point));
      // Out of sight, the remembered state goes along with the view.
      if (!city || !this.near.has(city)) {
        known?.view.destroy();
        this.views.delete(uid);
        continue;
      }
      const view =
        known?.view ?? this.marchers.addChild(new Marcher(march, territory.halls.get(march.home)?.name ?? ""));
      const aside = moment.state === MarchState.Fighting ? territory.stepAside(march, now) : undefined;
      view.draw(moment, aside);
      // Happens once, at the change. A march that comes into sight already fighting has no earlier
      // state, so the boss doesn't flinch for it.
      if (moment.state === MarchState.Fighting && known?.state === MarchState.Marching) {
        (this.bosses.at(march.target) as WorldBoss | undefined)?.flinch();
      }
      this.views.set(uid, { view, state: moment.state });
    }
  }

  private grasp({ stageX: x, stageY: y }: TouchEvent): void {
    // Stays after the finger has gone, because `tap` still reads `hasClosed`.
    this.drag = { x, y, centre: worldView.centre, isMoving: false, hasClosed: worldView.closePopUp() };
  }

  private pull(event: TouchEvent): void {
    const { drag } = this;
    if (!drag || (event.owner && event.owner !== (this as unknown as Node))) return;
    const [dx, dy] = [event.stageX - drag.x, event.stageY - drag.y];
    if (!drag.isMoving && Math.hypot(dx, dy) < DEAD_ZONE) return;
    // a finger that moves the map taps nothing
    if (!drag.isMoving) event.takeOver(this as unknown as Node);
    drag.isMoving = true;
    const { grid } = this.land;
    const from = grid.pointOf(drag.centre);
    // Measured from the centre at the start of the touch, so the moves don't add up. A finger 30
    // to the right takes the centre 30 to the left, and the land follows the finger.
    worldView.lookAt(grid.placeOf({ x: from.x - dx, y: from.y - dy }));
  }

  private tap({ target, stageX, stageY }: TouchEvent): void {
    const { x, y } = this.ground.globalToLocal(stageX, stageY);
    // A touched figure counts before the cell under the finger, since it may reach over other
    // cells.
    const city =
      this.bosses.cityOf(target) ??
      this.halls.cityOf(target) ??
      this.land.grid.cityNear(this.land.grid.placeOf({ x, y }));
    const uid = [...this.views].find(([, { view }]) => view.contains(target))?.[0];
    // a touch that closes a pop-up opens no other
    if (this.drag?.hasClosed && !this.bosses.at(city ?? 0)) return;
    if (city) this.tapped(city, territory.marches.get(uid ?? ""));
  }
}
