import { Config } from "#framework";
import type { Place } from "./grid";
import { territory } from "./territory";

/** How far the largest thing on the map, a hall, reaches from its middle. */
const LARGEST = 320;

/** Where the player looks on the guild map. Panels say it here, and the map on the screen follows. */
class WorldView {
  /** The place in the middle of the screen, with a fraction. */
  centre: Place = { x: 0, y: 0 };
  /** The march that stays in the middle, by its uid. */
  followed = "";

  /** What stands open on the map, and on which place if it is about one; a touch on the map closes it. */
  popUp: { readonly place?: Place; Release(): void } | null = null;

  closePopUp(): boolean {
    const { popUp } = this;
    this.popUp = null;
    popUp?.Release();
    return popUp !== null;
  }

  /** Where a point of the map is on the stage. */
  onStage({ x, y }: Place): Place {
    const middle = territory.grid.pointOf(this.centre);
    return { x: x - middle.x + Config.GameWidth / 2, y: y - middle.y + Config.GameHeight / 2 };
  }

  /** Whether something at a point of the map shows on the screen, however large it is. */
  sees(point: Place): boolean {
    const { x, y } = this.onStage(point);
    return x > -LARGEST && y > -LARGEST && x < Config.GameWidth + LARGEST && y < Config.GameHeight + LARGEST;
  }

  /** Also ends the following: the next frame would undo the move. */
  lookAt(place: Place): void {
    const { width, height } = territory.grid;
    const within = (value: number, count: number) => Math.min(Math.max(value, 1), count - 1);
    this.followed = "";
    this.centre = { x: within(place.x, width), y: within(place.y, height) };
  }

  lookAtCity(city: number | undefined): void {
    if (city) this.lookAt(territory.grid.placeOfCity(city));
  }

  /** With each frame. */
  follow(): void {
    const march = territory.marches.get(this.followed);
    if (march) this.centre = territory.grid.placeOf(march.moment.point);
    else this.followed = "";
  }
}

export const worldView = new WorldView();
