import { HOUR } from "#framework/time/seconds";
import type { Feature } from "./feature";
import { Player } from "./player";
import { Saves } from "./saves";
import type { Shelf } from "./shelf";

/** The number under which the town's own state is kept. */
export const TOWN = "1000000001";

/** All players of this server, and its clock. */
export class World {
  private readonly players = new Map<string, Player>();
  private readonly timers = new Set<NodeJS.Timeout>();
  private readonly shelves = new Map<string, Shelf<unknown>>();
  private shared: Player | undefined;
  private isComplete = false;

  constructor(
    readonly features: Feature[],
    private readonly saves: Saves,
  ) {}

  /** Nobody plays it: it keeps what belongs to several players, such as their guilds. */
  get town(): Player {
    this.shared ??= new Player(this, "town", TOWN, this.saves.read(TOWN)?.parts);
    return this.shared;
  }

  /** Everybody who plays here, also those who haven't come back since the last start. */
  get known(): Player[] {
    if (!this.isComplete) for (const uid of this.saves.uids()) this.byUid(uid);
    this.isComplete = true;
    return [...this.players.values()];
  }

  get online(): Player[] {
    return [...this.players.values()].filter((player) => player.session);
  }

  /** The player of an account; each account begins with its first login. */
  byAccount(account: string): Player {
    return this.enter(Saves.uidOf(account), account);
  }

  /** The same, but only if that has been. */
  find(account: string): Player | undefined {
    return this.byUid(Saves.uidOf(account));
  }

  /** A player who has been here before. */
  byUid(uid: string): Player | undefined {
    if (uid === TOWN) return undefined;
    const account = this.players.get(uid)?.account ?? this.saves.read(uid)?.account;
    return account === undefined ? undefined : this.enter(uid, account);
  }

  private enter(uid: string, account: string): Player {
    let player = this.players.get(uid);
    if (!player) {
      const save = this.saves.read(uid);
      player = new Player(this, account, uid, save?.parts, save?.isBeginner);
      this.players.set(uid, player);
    }
    return player;
  }

  /** Where things lie that are finished, by their kind. */
  shelf<T>(kind: string): Shelf<T> {
    const shelf = this.shelves.get(kind) ?? this.saves.shelf(kind);
    this.shelves.set(kind, shelf);
    return shelf as Shelf<T>;
  }

  keep(player: Player): void {
    this.saves.write(player);
  }

  /** Writes down now what would be written in a moment. */
  save(): void {
    this.saves.writeAll();
  }

  /** Server time in seconds. */
  now(): number {
    return Math.floor(Date.now() / 1000);
  }

  /** Hours between server time and UTC. */
  get zone(): number {
    return -new Date().getTimezoneOffset() / 60;
  }

  /** The number of the day. */
  day(): number {
    return Math.floor((this.now() / HOUR + this.zone) / 24);
  }

  /** Server time at which the day began, or one so many days after it. Not all days have 24 hours. */
  midnight(days = 0): number {
    return new Date(this.now() * 1000).setHours(24 * days, 0, 0, 0) / 1000;
  }

  after(ms: number, act: () => void): void {
    const timer = setTimeout(() => {
      this.timers.delete(timer);
      act();
    }, ms).unref();
    this.timers.add(timer);
  }

  close(): void {
    for (const timer of this.timers) clearTimeout(timer);
    for (const player of this.online) player.session?.close();
    this.save();
  }
}
