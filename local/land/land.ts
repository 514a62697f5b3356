import type { EarthBossData, EarthPlayerData, MessageFields } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import type { Player } from "../game/player";
import { refuse } from "../game/refusal";
import type { World } from "../game/world";
import { CITIES, isMeadow, squareOf, surroundingsOf } from "./ground";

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

/** The guilds' land: the same for all who look at it, and new with each start of the server. */
export class Land {
  /** By their city. */
  readonly beasts = new Map<number, Beast>();
  /** Where each guild's hall stands, by the guild's id. */
  readonly halls = new Map<string, number>();
  readonly marches = new Map<string, March>();
  readonly watchers = new Set<Player>();
  /** Kinds of beasts that somebody has felled today. */
  readonly felled = new Set<number>();
  /** Who stood in a city last. */
  readonly gone = new Map<number, Beast>();
  nextBeast = 5;
  /** When the next neighbour may set out. */
  nextHunt = 0;

  constructor(readonly world: World) {}

  tell: Player["send"] = (name, fields) => {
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
