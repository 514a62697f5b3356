import type { MessageFields, MessageTypes } from "#protocol";
import { type ServerMessage, serverFrame } from "./frames";
import { alwaysFirst } from "./order";
import type { Message, Session } from "./session";
import type { World } from "./world";

type Parts = Record<string, object>;

/** Names that begin so have played for long: the tutorial lies behind them, and everything is open. All others begin. */
export const isVeteran = (account: string) => account.startsWith("old");

/** Names that begin so are refused, to see what players are told then. */
export const isBanned = (account: string) => account.startsWith("banned");

/** One account's player. Its state consists of parts, each declared where it is used: see `kept`. */
export class Player {
  session: Session | null = null;
  readonly parts: Parts = {};
  /** Seconds by which the GM console has moved this player's clock: what has its hours can be seen at any time. */
  ahead = 0;
  /** While changes are told; another one each time. */
  telling: object | null = null;

  constructor(
    readonly world: World,
    readonly account: string,
    readonly uid: string,
    /** The parts of the last run. */
    readonly stored: Parts = {},
    /** Whether they started at the very beginning. */
    readonly isBeginner = !isVeteran(account),
  ) {}

  /** The time as the player's clock shows it. */
  now(): number {
    return this.world.now() + this.ahead;
  }

  /** Sends a message. Outside of `act`, what has changed in the player's state goes first. */
  send<N extends ServerMessage>(name: N, fields: MessageFields<MessageTypes[N]> = {}): void {
    if (!this.session?.isGathering) this.showChanges();
    this.session?.write(name, serverFrame(name, fields), this.telling !== null);
  }

  /** Does something for the player, and tells what has changed: before what is said meanwhile, or after it. */
  act(does: () => void, isStateLate = false): void {
    const place = ({ name, isState }: Message) => (!isState ? 1 : isStateLate && !alwaysFirst.includes(name) ? 2 : 0);
    const tell = () => {
      does();
      this.showChanges();
    };
    if (this.session) this.session.inOrder(place, tell);
    else tell();
  }

  /** One feature's failure must not end the server for all. */
  private try(show: (player: Player) => void): void {
    try {
      show(this);
    } catch (error) {
      console.error("[game server]", error);
    }
  }

  showChanges(): void {
    if (this.telling || !this.session) return;
    this.telling = {};
    try {
      for (const feature of this.world.features) for (const show of feature.shows ?? []) this.try(show);
    } finally {
      this.telling = null;
    }
  }
}

/** A part of the player's state that is kept on disk. Fields that an older one lacks are made anew. */
export function kept<T extends object>(name: string, make: (player: Player) => T): (player: Player) => T {
  return (player) => {
    // a copy, because players may begin with the same things
    player.parts[name] ??= structuredClone({ ...make(player), ...player.stored[name] });
    return player.parts[name] as T;
  };
}

/** The same for what counts for one day only. */
export function keptToday<T extends object>(name: string, make: (player: Player) => T): (player: Player) => T {
  const days = kept(name, (player) => ({ day: 0, ...make(player) }));
  return (player) => {
    const today = days(player);
    const day = player.world.day();
    return today.day === day ? today : Object.assign(today, make(player), { day });
  };
}

/** What several shows look at: worked out once while changes are told, because nothing changes then. */
export function workedOut<T, A = void>(work: (player: Player, about: A) => T): (player: Player, about: A) => T {
  const tellings = new WeakMap<object, Map<A, T>>();
  return (player, about) => {
    if (!player.telling) return work(player, about);
    const known = tellings.get(player.telling) ?? new Map<A, T>();
    tellings.set(player.telling, known);
    if (!known.has(about)) known.set(about, work(player, about));
    return known.get(about) as T;
  };
}
