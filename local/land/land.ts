import type { EarthBossData, EarthPlayerData, MessageFields } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { kept, type Player } from "../game/player";
import { refuse } from "../game/refusal";
import type { World } from "../game/world";
import { CITIES, isGround, isMeadow, squareOf, surroundingsOf } from "./ground";

type Kept<R, Known extends keyof R> = R & { [K in Known]-?: NonNullable<R[K]> };
export type Beast = Omit<Kept<MessageFields<EarthBossData>, "bossid" | "tblid" | "cityno">, "attackrecords"> & {
  attackrecords: { uid: string; attacknum: number }[];
};
export type March = Kept<MessageFields<EarthPlayerData>, "uid" | "targetcity" | "homecity"> & {
  /** So often it attacks. */
  times: number;
  /** Seconds from home to its goal. */
  way: number;
};

/** A hall covers a square of so many cells. */
export const HALL = 2;

/** The land as it is written down. */
export const keptLand = kept("land", () => ({
  beasts: [] as Beast[],
  halls: [] as [guild: string, city: number][],
  marches: [] as March[],
  felled: [] as number[],
  nextBeast: 5,
}));

/** The guilds' land: the same for all who look at it. */
export class Land {
  /** By their city. */
  readonly beasts: Map<number, Beast>;
  /** Where each guild's hall stands, by the guild's id. */
  readonly halls: Map<string, number>;
  readonly marches: Map<string, March>;
  readonly watchers = new Set<Player>();
  /** Kinds of beasts that somebody has felled today. */
  readonly felled: Set<number>;
  /** Who stood in a city last. */
  readonly gone = new Map<number, Beast>();
  nextBeast: number;
  /** When the next neighbour may set out. */
  nextHunt = 0;

  constructor(readonly world: World) {
    const { beasts, halls, marches, felled, nextBeast } = keptLand(world.town);
    // the plan of the land may have changed since
    this.beasts = new Map(beasts.flatMap((beast) => (isGround(beast.cityno, 1) ? [[beast.cityno, beast]] : [])));
    this.halls = new Map(halls.filter(([, city]) => isGround(city, HALL)));
    this.marches = new Map(marches.map((march) => [march.uid, march]));
    this.felled = new Set(felled);
    this.nextBeast = nextBeast;
  }

  private keep(): void {
    const { world, beasts, halls, marches, felled, nextBeast } = this;
    const lists = {
      beasts: [...beasts.values()],
      halls: [...halls],
      marches: [...marches.values()],
      felled: [...felled],
    };
    Object.assign(keptLand(world.town), { ...lists, nextBeast });
    world.keep(world.town);
  }

  /** Tells of a change, and writes it down. */
  tell: Player["send"] = (name, fields) => {
    this.keep();
    for (const watcher of this.watchers) if (watcher.session) watcher.send(name, fields);
  };

  /** Neither a hall nor a beast is there. */
  isFree(city: number): boolean {
    return !this.beasts.has(city) && ![...this.halls.values()].some((hall) => squareOf(hall, HALL).includes(city));
  }

  /** A free square of so many cells, the further on the larger the number. Its neighbours leave it some air while they can. */
  room(size: number, number: number): number {
    for (const air of [2 * size - 1, 0]) {
      for (let tries = 0; tries < CITIES; tries++) {
        // a step that shares no divisor with the number of cells comes by all of them
        const city = 1 + ((number * 397 + 820 + tries * 7) % CITIES);
        const square = squareOf(city, size);
        const isRoom = square.length === size * size && square.every(isMeadow);
        // a roof further down would hide what stands there
        const around = air ? [...surroundingsOf(city, size, air), ...squareOf(city, size + 2)] : square;
        if (isRoom && around.every((cell) => this.isFree(cell))) return city;
      }
    }
    return refuse(Refusal.Failed);
  }
}
