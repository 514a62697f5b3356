import { Maths } from "#framework";
import type { ServerEntry } from "../web-api/replies";

/** The server with that id. Without one it is any of those for new accounts except the last, which fills up later. */
export function getServerItem(servers: readonly ServerEntry[], id: number): ServerEntry {
  const known = id ? servers.find((server) => server.id === id) : undefined;
  const forNew = servers.filter((server) => server.hot === 0);
  return known ?? forNew[Maths.randomInt(0, forNew.length - 1)] ?? servers[servers.length - 1];
}
