import { Group } from "#engine";
import { WorldMap } from "#rules";
import { Marcher } from "./marcher";
import type { Standing } from "./standing";

const { territory, worldView, MarchState } = WorldMap;

/** The marches near the middle of the screen. */
export class Marchers extends Group {
  private readonly views = new Map<string, { march: WorldMap.March; view: Marcher; state: WorldMap.MarchState }>();

  /** `arrived` hears the city of a march that has just reached its goal. */
  constructor(private readonly arrived: (city: number) => void) {
    super();
  }

  /** Names that would cover another one, or one of these signs, are left out; who has shown his goes on doing so. */
  sortNames(others: readonly Standing[]): void {
    const taken = [...others];
    const own = territory.own;
    const rank = (march: WorldMap.March, view: Marcher) => (march === own ? 0 : view.sign.visible ? 1 : 2);
    const shown = [...this.views.values()].filter(({ view }) => view.parent);
    for (const { march, view } of shown.sort((a, b) => rank(a.march, a.view) - rank(b.march, b.view))) {
      view.sign.visible = march === own || !taken.some((one) => one.crowds(view));
      if (view.sign.visible) taken.push(view);
    }
  }

  /** Whom a finger has met, by his uid. */
  under(stageX: number, stageY: number): string | undefined {
    return [...this.views].findLast(([, { view }]) => view.parent && view.body.hitTest(stageX, stageY))?.[0];
  }

  show(near: ReadonlySet<number>): void {
    const { grid, marches } = territory;
    for (const [uid, { march }] of this.views) if (marches.get(uid) !== march) this.drop(uid);
    for (const [uid, march] of marches) {
      const { state, point } = march.moment;
      const city = grid.cityNear(grid.placeOf(point));
      if (state === MarchState.None || !city || !near.has(city)) {
        this.drop(uid);
        continue;
      }
      const known = this.views.get(uid);
      if (!worldView.sees(point)) {
        known?.view.removeFromParent();
        continue;
      }
      const shown = known ?? { march, view: new Marcher(march), state };
      if (!shown.view.parent) this.addChild(shown.view);
      if (state === MarchState.Fighting && shown.state !== state) this.arrived(march.target);
      shown.state = state;
      shown.view.draw(city);
      if (!known) this.views.set(uid, shown);
    }
  }

  /** Also those out of sight. */
  override destroy(options?: Parameters<Group["destroy"]>[0]): void {
    for (const uid of this.views.keys()) this.drop(uid);
    super.destroy(options);
  }

  private drop(uid: string): void {
    this.views.get(uid)?.view.destroy();
    this.views.delete(uid);
  }
}
