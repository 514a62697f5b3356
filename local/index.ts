import type { IncomingMessage, ServerResponse } from "node:http";
import { join } from "node:path";
import type { Duplex } from "node:stream";
import { allFeatures, type Feature } from "./game/feature";
import type { ClientMessage } from "./game/frames";
import { GameServer } from "./game/game-server";
import { Saves } from "./game/saves";
import { World } from "./game/world";
import { LoginServer } from "./web/login-server";
import { isFromOwnPage } from "./web/own-page";

export interface LocalServers {
  /** Answers the login web server's paths; everything else goes on with `next`. */
  handle(request: IncomingMessage, response: ServerResponse, next: (error?: unknown) => void): void;
  /** Takes a connection to the game server. */
  upgrade(request: IncomingMessage, socket: Duplex, head: Buffer): void;
  /** Writes down the players as they are now. */
  save(): void;
  close(): void;
}

interface Options {
  /** The folder where the players are kept. */
  saves?: string;
  /** Told of each request before it is answered. */
  hears?(name: ClientMessage): void;
  /** Whether the answer to this request comes before the state that it has changed. */
  isStateLate?(name: ClientMessage): boolean;
}

/** Every other time: nobody shall count on one order. */
function everyOtherTime(): (name: ClientMessage) => boolean {
  const late: Partial<Record<ClientMessage, boolean>> = {};
  return (name) => {
    late[name] = !late[name];
    return !late[name];
  };
}

export const features = import.meta.glob<Feature>(["./features/**/*.ts", "!**/*.test.ts"], {
  eager: true,
  import: "default",
});
const savesFolder = join(import.meta.dirname, "../.players");

export function createLocalServers({
  saves = savesFolder,
  hears = () => {},
  isStateLate = everyOtherTime(),
}: Options = {}): LocalServers {
  const world = new World(allFeatures(features), new Saves(saves));
  const game = new GameServer(world, hears, isStateLate);
  const web = new LoginServer(world);
  return {
    handle: (request, response, next) => web.handle(request, response, next),
    upgrade(request, socket, head) {
      if (isFromOwnPage(request)) game.upgrade(request, socket, head);
      else socket.end("HTTP/1.1 403 Forbidden\r\n\r\n");
    },
    save: () => world.save(),
    close() {
      world.close();
      game.close();
    },
  };
}
