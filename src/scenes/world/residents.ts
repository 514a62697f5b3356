import type { Group, Node } from "#engine";
import { WorldMap } from "#rules";
import type { Standing } from "./standing";

const { territory } = WorldMap;

interface Resident<R> extends Standing {
  draw(record: R): void;
  /** With each frame. */
  update?(): void;
}

/** Who lives near the middle of the screen, one kind of them, each with its record as it is now. */
export class Residents<R extends { cityno: number }, V extends Resident<R>> {
  private readonly views = new Map<number, { record: R; view: V }>();

  constructor(
    private readonly ground: Group,
    private readonly records: ReadonlyMap<number, R>,
    private readonly make: (record: R) => V,
  ) {}

  at(city: number): V | undefined {
    return this.views.get(city)?.view;
  }

  cityOf(part: Node): number | undefined {
    return [...this.views].find(([, { view }]) => view.contains(part))?.[0];
  }

  /** Takes a view out of the records' hands: whoever asks for it ends it. */
  release(city: number): V | undefined {
    const view = this.at(city);
    this.views.delete(city);
    return view;
  }

  show(near: ReadonlySet<number>): void {
    for (const [city, { view }] of this.views) {
      if (near.has(city) && this.records.has(city)) continue;
      view.destroy();
      this.views.delete(city);
    }
    for (const [city, record] of this.records) {
      if (!near.has(city)) continue;
      const known = this.views.get(city);
      const view = known?.view ?? this.enter(city, record);
      if (known && known.record !== record) view.draw(record);
      if (known?.record !== record) this.views.set(city, { record, view });
      view.update?.();
    }
  }

  private enter(city: number, record: R): V {
    const view = this.make(record);
    const point = territory.grid.pointOf(territory.grid.placeOfCity(city));
    view.standAt(point);
    view.zIndex = point.y;
    view.touchChildren = false;
    return this.ground.addChild(view);
  }
}
