import type { Group } from "#engine";
import { WorldMap } from "#rules";
import type { Standing } from "./standing";

const { territory, worldView } = WorldMap;

interface Resident<R> extends Standing {
  draw(record: R): void;
  /** With each frame. */
  update?(): void;
}

/**
 * Who lives near the middle of the screen, one kind of them, each with its record as it is now. What is near and out of
 * sight keeps its view, and costs nothing.
 */
export class Residents<R extends { cityno: number }, V extends Resident<R>> {
  private readonly views = new Map<number, { record: R; view: V }>();

  constructor(
    private readonly ground: Group,
    private readonly records: ReadonlyMap<number, R>,
    /** Another one may have come to the same place. */
    private readonly idOf: (record: R) => string,
    private readonly make: (record: R) => V,
  ) {}

  /** Only who is in sight. */
  at(city: number): V | undefined {
    const view = this.views.get(city)?.view;
    return view?.parent ? view : undefined;
  }

  /** Those in sight. */
  get all(): V[] {
    return [...this.views.values()].flatMap(({ view }) => (view.parent ? view : []));
  }

  /** Whom a finger has met. */
  under(stageX: number, stageY: number): number | undefined {
    return [...this.views.keys()].find((city) => this.at(city)?.body.hitTest(stageX, stageY));
  }

  /** Takes a view out of the records' hands: whoever asks for it ends it. */
  release(city: number): V | undefined {
    const view = this.at(city);
    if (view) this.views.delete(city);
    return view;
  }

  /** Also those out of sight. */
  clear(): void {
    for (const { view } of this.views.values()) view.destroy();
    this.views.clear();
  }

  show(near: ReadonlySet<number>): void {
    for (const [city, { view, record }] of this.views) {
      const now = this.records.get(city);
      if (near.has(city) && now && this.idOf(now) === this.idOf(record)) continue;
      view.destroy();
      this.views.delete(city);
    }
    for (const [city, record] of this.records) if (near.has(city)) this.showOne(city, record);
  }

  private showOne(city: number, record: R): void {
    const point = territory.grid.pointOf(territory.grid.placeOfCity(city));
    const known = this.views.get(city);
    if (!worldView.sees(point)) {
      known?.view.removeFromParent();
      return;
    }
    const view = known?.view ?? this.make(record);
    if (known && known.record !== record) view.draw(record);
    if (known?.record !== record) this.views.set(city, { record, view });
    if (!view.parent) {
      view.standAt(point);
      view.zIndex = point.y;
      this.ground.addChild(view);
    }
    view.update?.();
  }
}
