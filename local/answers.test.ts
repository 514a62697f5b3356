/*
 * Sends the local server every request named in the client's sources, apart from three, and
 * expects the matching answer to each. The names are read from the source text, so a new request
 * is covered as soon as the client uses it. Which numbers are tried for a request comes from
 * `filledBy`, by the name of its answer.
 */
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { filesBelow } from "../tools/resources/files";
import type { ClientMessage, ServerMessage } from "./game/frames";
import { filledBy } from "./testing/contract";
import { TestServers } from "./testing/servers";

const servers = new TestServers();
beforeAll(() => servers.start());
afterAll(() => servers.stop());

/** The first is only taken note of, the next one's answer takes its time, and the last one follows each request here. */
const notes = ["DceSystemType", "DceTutorialOpt", "DceHeartbeat"];

/** Every request that the client's code names. */
async function requests(): Promise<ClientMessage[]> {
  // Generated code, test helpers and tests are left out, so that a name found there doesn't count
  // as a request of the client.
  const files = (await filesBelow(join(import.meta.dirname, "../src"), /\.ts$/)).filter(
    (file) => !/generated|testing|\.test\./.test(file),
  );
  const names = files.flatMap((file) => readFileSync(file, "utf8").match(/(?<=MsgHead\.)Dce\w+/g) ?? []);
  return [...new Set(names)].filter((name) => !notes.includes(name)) as ClientMessage[];
}

/**
 * DceArenaOpt, for example, is answered by DseArenaOpt.
 */
const answerTo = (name: ClientMessage) => name.replace("Dce", "Dse") as ServerMessage;
const operations = (name: ClientMessage) => Object.values(filledBy[answerTo(name)] ?? {}).flat();
/**
 * "always" is no number and would make the maximum NaN. The 0 stands in for an empty list, so each
 * request is sent at least once, with type 0.
 */
const lastOperation = (name: ClientMessage) =>
  Math.max(0, ...operations(name).filter((operation) => operation !== "always"));

test("each request of the client has its answer, even when it makes no sense", async () => {
  vi.spyOn(console, "error").mockReturnValue();
  vi.spyOn(console, "warn").mockReturnValue();
  const client = await servers.connect();
  await client.logIn("oldasker");
  const unanswered: string[] = [];
  for (const name of await requests()) {
    // what is wanted is mostly said by a number
    for (let type = 0; type <= lastOperation(name); type++) {
      // The same number goes into all three fields, as requests differ in which of them they read.
      client.send(name, { type, optype: type, action: type } as object);
      // The heartbeat marks the end: the answer is looked for among all that arrives with it, so a
      // missing one shows without a timeout.
      const received = (await client.ask("DceHeartbeat", {})).map((one) => one.name);
      if (!received.includes(answerTo(name))) unanswered.push(`${name} ${type}`);
    }
  }
  // Comparing the whole list names all failures at once, each with its number.
  expect(unanswered).toEqual([]);
  client.close();
});
