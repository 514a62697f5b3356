import { readFileSync } from "node:fs";
import { join } from "node:path";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { filesBelow } from "../tools/resources/files";
import type { ClientMessage, ServerMessage } from "./game/frames";
import { TestServers } from "./testing/servers";

const servers = new TestServers();
beforeAll(() => servers.start());
afterAll(() => servers.stop());

/** The server only takes note of it. */
const notes = ["DceSystemType"];

/** Every request that the client's code names. */
async function requests(): Promise<ClientMessage[]> {
  const files = (await filesBelow(join(import.meta.dirname, "../src"), /\.ts$/)).filter(
    (file) => !/generated|testing|\.test\./.test(file),
  );
  const names = files.flatMap((file) => readFileSync(file, "utf8").match(/(?<=MsgHead\.)Dce\w+/g) ?? []);
  return [...new Set(names)].filter((name) => !notes.includes(name)) as ClientMessage[];
}

test("each request of the client has its answer, even when it makes no sense", async () => {
  vi.spyOn(console, "error").mockReturnValue();
  vi.spyOn(console, "warn").mockReturnValue();
  const client = await servers.connect();
  await client.logIn("asker");
  const unanswered: string[] = [];
  for (const name of await requests()) {
    const answer = name.replace("Dce", "Dse") as ServerMessage;
    await client.ask(name, {}, answer).catch(() => unanswered.push(name));
  }
  expect(unanswered).toEqual([]);
  client.close();
});
