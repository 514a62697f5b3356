import { Group, Image } from "#engine";
import { WorldMap } from "#rules";

/** What the map needs of the tile map that the build writes. */
export interface TileMap {
  width: number;
  height: number;
  tilewidth: number;
  tileheight: number;
  layers: { data: number[] }[];
  tilesets: { tiles: { image: string; imageheight: number }[] }[];
}

const MIRRORED = 0x80000000;
/** The three highest bits turn a tile. */
const TURNS = 0x20000000;

/** The ground and what grows on it, near the middle of the screen. */
export class Land extends Group {
  readonly grid: WorldMap.Grid;
  private readonly shown = new Map<number, Image[]>();
  private readonly spare: Image[] = [];
  private readonly sheets: Group[];

  constructor(private readonly map: TileMap) {
    super();
    this.grid = new WorldMap.Grid(map.width, map.height, map.tilewidth, map.tileheight);
    this.touchEnabled = this.touchChildren = false;
    this.sheets = map.layers.map(() => new Group());
    // trees stand before each other
    for (const sheet of this.sheets.slice(1)) sheet.sortableChildren = true;
    this.addChild(...this.sheets);
  }

  /** Something on the second layer keeps buildings away. */
  isOpen(city: number): boolean {
    return !this.map.layers[1]?.data[city - 1];
  }

  show(cities: ReadonlySet<number>): void {
    for (const [city, tiles] of this.shown) {
      if (cities.has(city)) continue;
      this.spare.push(...tiles);
      this.shown.delete(city);
    }
    for (const city of cities) if (!this.shown.has(city)) this.shown.set(city, this.lay(city));
    for (const tile of this.spare) tile.visible = false;
  }

  private lay(city: number): Image[] {
    const { tileheight, tilewidth, layers, tilesets } = this.map;
    const point = this.grid.pointOf(this.grid.placeOfCity(city));
    return layers.flatMap(({ data }, layer) => {
      const id = data[city - 1];
      const kind = tilesets[0].tiles[(id % TURNS) - 1];
      if (!kind) return [];
      const tile = this.spare.pop() ?? new Image();
      const isMirrored = id >= MIRRORED;
      tile.visible = true;
      tile.source = `assets/world/${kind.image}`;
      tile.scaleX = isMirrored ? -1 : 1;
      tile.x = point.x + (isMirrored ? tilewidth : -tilewidth) / 2;
      // tall ones reach above their cell
      tile.y = point.y + tileheight / 2 - kind.imageheight;
      tile.zIndex = point.y;
      if (tile.parent !== this.sheets[layer]) this.sheets[layer].addChild(tile);
      return [tile];
    });
  }
}
