/*
 * Plays the incanter requests against a started server with prepared accounts. Both tests read the
 * result code that comes last in the news of a request. The first moves one shared player through
 * wearing, preview and cutting, so its steps depend on their order.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { DseIncanterGearUp, DseReforgeIncanter } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { IncanterDraw, IncanterGearUp, IncanterReforge } from "#protocol/requests/incanters";
import { last } from "../testing/client";
import { TestServers } from "../testing/servers";

const servers = new TestServers();
beforeAll(() => servers.start());
afterAll(() => servers.stop());

test("a place wears one incanter of each type, and cutting brings what was told", async () => {
  const client = await servers.connect();
  await client.logIn("oldtalisman");
  // the first three are worn at place 1; the fourth is of the same type as the first
  const wear = async (part: number) => {
    // Only the slot varies: incanter 4 goes to place 1 each time.
    const news = await client.ask("DceIncanterGearUp", { type: IncanterGearUp.PutOn, oid: "4", pos: 1, part });
    return news.at(-1)?.message as DseIncanterGearUp;
  };
  expect((await wear(1)).res).toBe(Refusal.ConditionMissing);
  // Slot 0 holds the first incanter, which is taken off before types are compared, so it no longer
  // stands in the way.
  expect((await wear(0)).res).toBe(0);

  const reforge = async (action: IncanterReforge, id: string[]) => {
    const news = await client.ask("DceReforgeIncanter", { action, id });
    return news.at(-1)?.message as DseReforgeIncanter;
  };
  // Incanter 2 is still worn, and one worn incanter refuses the whole cut.
  expect((await reforge(IncanterReforge.Cut, ["2", "5"])).res).toBe(Refusal.ConditionMissing);
  const told = await reforge(IncanterReforge.Preview, ["5", "6"]);
  const won = await reforge(IncanterReforge.Cut, ["5", "6"]);
  expect([won.res, won.awardlist]).toEqual([0, told.awardlist]);
  // Incanter 5 went with the cut before, so its id finds nothing now.
  expect((await reforge(IncanterReforge.Cut, ["5"])).res).toBe(Refusal.Invalid);
  client.close();
});

test.each([
  [7, 0],
  [IncanterDraw.Layer, 9],
])("an exploration of kind %i with %i is refused and costs nothing", async (action, param) => {
  const client = await servers.connect();
  await client.logIn("oldexplorer");
  const news = await client.ask("DceIncanterDraw", { action, param });
  // A payment would show up as further news, so a lone answer means nothing was spent.
  expect(news.map(({ name }) => name)).toEqual(["DseIncanterDraw"]);
  expect(last(news, "DseIncanterDraw").res).toBe(Refusal.Invalid);
  client.close();
});
