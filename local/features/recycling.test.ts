/*
 * Checks giving up and resetting spirits and equipment through clients connected to servers that
 * the three tests share. Each test logs in under a different name, sends its requests through a
 * small helper and reads the answer from the last message that came back. The requests within a
 * test build on each other, so their order matters.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { DseReforgeEquip, DseReforgeSpirit, DseStageExplore } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { ReforgeEquip, ReforgeSpirit } from "#protocol/requests/recycling";
import { StageExplore } from "#protocol/requests/stages";
import { DropType } from "#rules/drop-type";
import { rows } from "../game/tables";
import { last, type TestClient } from "../testing/client";
import { TestServers } from "../testing/servers";

const servers = new TestServers();
beforeAll(() => servers.start());
afterAll(() => servers.stop());

/** One who fights, one who has learned a bit and is free, and one who is new. */
const [Fighter, Scholar, Newcomer] = [31000, 31700, 30300];

async function reforge(client: TestClient, action: ReforgeSpirit, ...tid: number[]) {
  const news = await client.ask("DceReforgeSpirit", { action, tid });
  return news.at(-1)?.message as DseReforgeSpirit;
}

/**
 * With no fields this only asks for the state. The fields are spread after the type, so a caller
 * can replace it, as the assignment in the first test does. Free places are falsy and drop out.
 */
async function troop(client: TestClient, fields = {}) {
  const news = await client.ask("DceStageExplore", { type: StageExplore.State, ...fields });
  const answer = news.at(-1)?.message as DseStageExplore | undefined;
  return answer?.info?.explorespirits.filter(Boolean);
}

test("who leaves brings what was told, and nobody looks for them any more", async () => {
  const client = await servers.connect();
  await client.logIn("oldfarewell");
  expect(await troop(client, { type: StageExplore.Assign, pos: 1, param: Scholar })).toEqual([Scholar]);
  // One unsuitable spirit refuses the whole list: Newcomer is still there to be resolved together
  // with Scholar below.
  expect((await reforge(client, ReforgeSpirit.Resolve, Fighter, Newcomer)).code).toBe(Refusal.ConditionMissing);

  const told = await reforge(client, ReforgeSpirit.ResolvePreview, Scholar, Newcomer);
  const won = await reforge(client, ReforgeSpirit.Resolve, Scholar, Newcomer);
  expect([won.code, won.list]).toEqual([0, told.list]);
  expect(await troop(client)).toEqual([]);
  // Scholar has left by now, so the id no longer names a spirit of this player.
  expect((await reforge(client, ReforgeSpirit.Resolve, Scholar)).code).toBe(Refusal.Invalid);
  client.close();
});

test("who begins anew gets back all the pieces that were paid", async () => {
  const client = await servers.connect();
  const { soldiers } = last(await client.logIn("oldanew"), "DseAllSpiritInfo");
  const { breakthrough = 0, upgraded = 0 } = soldiers.find(({ tid }) => tid === Fighter) ?? {};
  // A step is paid once the spirit has moved past its id: with upgraded 1 and breakthrough 2,
  // those are the ids below 1012.
  const steps = rows("break_rate").filter(({ id }) => id < 1000 + 10 * upgraded + breakthrough);
  const paid = steps.reduce((sum, { BreakCostPiece }) => sum + Math.max(0, BreakCostPiece), 0);
  const { list } = await reforge(client, ReforgeSpirit.RebirthPreview, Fighter);
  const returned = list?.drops.find(({ type }) => type === DropType.SpiritPiece);
  // Checking that something was paid keeps this from being a comparison of nothing with nothing.
  expect([paid > 0, returned?.amount]).toEqual([true, paid]);
  client.close();
});

test("a piece of equipment comes apart into what it was made of, but not while somebody wears it", async () => {
  const client = await servers.connect();
  await client.logIn("oldsmith");
  const recycle = async (action: ReforgeEquip, ...tid: string[]) => {
    const news = await client.ask("DceReforgeEquip", { action, tid });
    return news.at(-1)?.message as DseReforgeEquip;
  };
  // The refusal covers both ids, so "11" is still whole for the requests that follow.
  expect((await recycle(ReforgeEquip.Resolve, "1", "11")).code).toBe(Refusal.ConditionMissing);
  // what is new has nothing to begin anew
  expect((await recycle(ReforgeEquip.Rebirth, "11")).code).toBe(Refusal.ConditionMissing);
  expect((await recycle(ReforgeEquip.Resolve, "11")).code).toBe(0);
  expect((await recycle(ReforgeEquip.Rebirth, "11")).code).toBe(Refusal.Invalid);
  client.close();
});
