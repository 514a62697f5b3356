export interface Place {
  x: number;
  y: number;
}

/** Clockwise from the top of the screen. */
export type Direction = "t" | "tr" | "r" | "br" | "b" | "bl" | "l" | "tl";
const DIRECTIONS: Direction[] = ["t", "tr", "r", "br", "b", "bl", "l", "tl"];

/** Cells that lie on the screen as diamonds. A cell's place counts cells, a point counts pixels from the middle of cell (0, 0). */
export class Grid {
  constructor(
    readonly width: number,
    readonly height: number,
    readonly blockWidth: number,
    readonly blockHeight: number,
  ) {}

  has({ x, y }: Place): boolean {
    return x >= 0 && y >= 0 && x < this.width && y < this.height;
  }

  pointOf({ x, y }: Place): Place {
    return { x: ((x - y) * this.blockWidth) / 2, y: ((x + y) * this.blockHeight) / 2 };
  }

  /** With a fraction. */
  placeOf({ x, y }: Place): Place {
    const [across, down] = [x / this.blockWidth, y / this.blockHeight];
    return { x: down + across, y: down - across };
  }

  /** Cities are counted along the rows, from 1. */
  cityAt({ x, y }: Place): number {
    return y * this.width + x + 1;
  }

  placeOfCity(city: number): Place {
    return { x: (city - 1) % this.width, y: Math.floor((city - 1) / this.width) };
  }

  /** Whether the place has a cell, and which. */
  cityNear(place: Place): number | undefined {
    const cell = { x: Math.round(place.x), y: Math.round(place.y) };
    return this.has(cell) ? this.cityAt(cell) : undefined;
  }
}

/** The way from one point to another, as an eighth of the compass from 0 (up) to 7. */
export function eighthOf(from: Place, to: Place): number {
  const turns = Math.atan2(to.x - from.x, from.y - to.y) / (Math.PI / 4);
  return (Math.round(turns) + 8) % 8;
}

export const directionOf = (from: Place, to: Place): Direction => DIRECTIONS[eighthOf(from, to)];
