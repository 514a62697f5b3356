import type { MessageTypes, TableRow } from "#protocol";
import type { Thing } from "../own/things";
import type { ClientMessage, ServerMessage } from "./frames";
import type { Player } from "./player";
import type { Show } from "./show";

/**
 * A part of the game, as the default export of a file under ../features:
 * `export default { on: { DceSetRole(player, request) { … } } } satisfies Feature;`
 */
export interface Feature {
  /** What the client is told at login, and again before the next answer whenever it has changed. */
  shows?: Show[];
  /** The red dots that the server lights, by their ids. */
  dots?: Record<number, (player: Player) => boolean>;
  /** Further start data. */
  start?(player: Player): void;
  /** Time passes: called before each request, and each second. */
  pass?(player: Player): void;
  /** What a payment for a row of `recharge_data` brings. */
  sells?(player: Player, offer: TableRow<"recharge_data">): Thing[];
  /** Lines of the GM console: `name,u<uid>,<numbers>`. */
  commands?: Record<string, (player: Player, ...numbers: number[]) => void>;
  /**
   * What the game server puts into its answers: the fields, and the numbers of the operations that fill them. Refusals have
   * none of it. Tests hold us to it, or the client comes to count on what nobody else sends.
   */
  fills?: { [N in ServerMessage]?: { [F in keyof MessageTypes[N]]?: "always" | readonly number[] } };
  on?: { [N in ClientMessage]?: (player: Player, request: MessageTypes[N]) => void };
}

/** The features by their files. A request has one home: two answers would confuse the client. */
export function allFeatures(files: Record<string, Feature>): Feature[] {
  const homes = new Map<string, string>();
  for (const [file, { on = {}, fills = {}, commands = {} }] of Object.entries(files)) {
    for (const name of [...Object.keys(on), ...Object.keys(fills), ...Object.keys(commands)]) {
      const other = homes.get(name);
      if (other) throw new Error(`${name} is answered twice: in ${other} and in ${file}`);
      homes.set(name, file);
    }
  }
  return Object.values(files);
}
