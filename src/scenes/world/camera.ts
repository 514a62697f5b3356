import { Clock, Group, Image, type Node, registered, type TouchEvent, UIEvent } from "#engine";
import { Config } from "#framework";
import { WorldMap } from "#rules";
import { Glide } from "./glide";
import type { WorldMapLayers } from "./map-layers";

const { territory, worldView } = WorldMap;
/** A finger that stays this near to its start taps. */
const DEAD_ZONE = 8;

/** What a finger has tapped. A touch that has closed a pop-up opens no other. */
export interface MapTap {
  city: number;
  march: string | undefined;
  hasClosed: boolean;
}

interface Drag {
  x: number;
  y: number;
  /** The middle of the screen when the finger came down. */
  from: WorldMap.Place;
  isMoving: boolean;
  hasClosed: boolean;
}

/** Shows the map where `worldView` looks, and lets a finger move that. */
@registered("game.scene.world.WorldCamera")
export class WorldCamera extends Group {
  /** What is seen beyond the land's edges. */
  private readonly beyond = Object.assign(new Image("assets/world/cloud_sea.png"), { fillMode: "repeat" as const });
  private readonly glide = new Glide();
  private drag: Drag | undefined;

  constructor(
    readonly mapLayers: WorldMapLayers,
    private readonly tapped: (tap: MapTap) => void,
  ) {
    super();
    this.left = this.right = this.top = this.bottom = 0;
    this.touchEnabled = true;
    this.touchThrough = false;
    this.addChild(this.beyond, mapLayers);
    this.on(UIEvent.TouchBegin, this.grasp, this);
    this.on(UIEvent.TouchMove, this.pull, this);
    for (const end of [UIEvent.TouchEnd, UIEvent.ReleaseOutside]) this.on(end, this.letGo, this);
    this.on(UIEvent.Tap, this.tap, this);
  }

  update(now: number): void {
    this.glide.goOn(Clock.now());
    worldView.follow();
    const { centre } = worldView;
    const { x, y } = territory.grid.pointOf(centre);
    this.mapLayers.x = Config.GameWidth / 2 - x;
    this.mapLayers.y = Config.GameHeight / 2 - y;
    this.shiftSky();
    this.mapLayers.update(centre, now);
  }

  /** It goes along, by less than one of its pictures. */
  private shiftSky(): void {
    const { beyond, mapLayers } = this;
    const { width, height } = beyond.texture;
    beyond.x = (mapLayers.x % width) - (mapLayers.x > 0 ? width : 0);
    beyond.y = (mapLayers.y % height) - (mapLayers.y > 0 ? height : 0);
    beyond.width = Config.GameWidth + width;
    beyond.height = Config.GameHeight + height;
  }

  private grasp({ stageX: x, stageY: y }: TouchEvent): void {
    this.glide.stop();
    worldView.followed = "";
    const from = territory.grid.pointOf(worldView.centre);
    this.drag = { x, y, from, isMoving: false, hasClosed: worldView.closePopUp() };
  }

  private pull(event: TouchEvent): void {
    const { drag } = this;
    if (!drag || (event.owner && event.owner !== (this as Node))) return;
    const [dx, dy] = [event.stageX - drag.x, event.stageY - drag.y];
    if (!drag.isMoving && Math.hypot(dx, dy) < DEAD_ZONE) return;
    // a finger that moves the map taps nothing
    if (!drag.isMoving) event.takeOver(this as Node);
    drag.isMoving = true;
    const point = { x: drag.from.x - dx, y: drag.from.y - dy };
    worldView.lookAt(territory.grid.placeOf(point));
    this.glide.note(point, Clock.now());
  }

  private letGo(): void {
    if (this.drag?.isMoving) this.glide.start(Clock.now());
  }

  private tap({ stageX, stageY }: TouchEvent): void {
    const { city, march } = this.mapLayers.find(stageX, stageY);
    if (city) this.tapped({ city, march, hasClosed: !!this.drag?.hasClosed });
  }
}
