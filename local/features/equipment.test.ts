/*
 * Tests wearing, strengthening and refining equipment through clients connected to test servers,
 * which start once for all tests. Each test logs in with an account of its own, takes the state
 * before from the login messages, and compares it with what comes back after a request. Some
 * replace Math.random, which works because the servers run in the same process; they restore it as
 * soon as the answers are in.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import type { DseAllSpiritInfo } from "#protocol";
import { EquipmentRefusal } from "#protocol/requests/equipment";
import { row } from "../game/tables";
import { last } from "../testing/client";
import { TestServers } from "../testing/servers";

const servers = new TestServers();
beforeAll(() => servers.start());
afterAll(() => servers.stop());

// The last column names a piece that is given to the player first, or is 0 for none. It also
// decides what is expected: a refusal with it, more power without.
test.each([
  ["by one tap, a better piece", "DceOnekeyEquipmentOpt", { type: 1, pos: 2 }, 0],
  ["by hand, a better piece", "DceEquipmentGearUp", { oid: "11", pos: 2 }, 0],
  ["by one tap, a finer piece that would tear up a set", "DceOnekeyEquipmentOpt", { type: 1, pos: 1 }, 50501],
] as const)("nobody gets weaker by what is put on: %s", async (way, request, fields, found) => {
  const client = await servers.connect();
  const entered = await client.logIn(`old${way.replace(/\W/g, "")}`);
  if (found) await client.line(`gm,adddrop,u${last(entered, "DseUserInfo").info?.uid},7,${found},1`);
  // This is the spirit on the position that the request names, whose power is compared.
  const tid = last(entered, "DseFormationInfo").forms.find(({ pos }) => pos === fields.pos)?.tid;
  // A spirit that is missing from a message counts as 0, so an update without it can't pass as a
  // gain.
  const powerIn = ({ soldiers }: DseAllSpiritInfo) => soldiers.find((spirit) => spirit.tid === tid)?.power ?? 0;
  const before = powerIn(last(entered, "DseAllSpiritInfo"));
  const answer = await client.ask(request, fields);
  if (found) expect(last(answer, "DseOnekeyEquipmentOpt").res).toBe(EquipmentRefusal.NothingToWear);
  else expect(powerIn(last(answer, "DseUpdateSpiritInfo"))).toBeGreaterThan(before);
  client.close();
});

test("one tap strengthens all four pieces alike, and leaves half of the copper", async () => {
  const client = await servers.connect();
  const entered = await client.logIn("oldsmith");
  const goldIn = (news: typeof entered) => Number(last(news, "DseUserInfo").currency?.gold);
  // With every draw at 0 chance plays no part, and the gains of the pieces can be compared.
  vi.spyOn(Math, "random").mockReturnValue(0);
  const answer = await client.ask("DceOnekeyEquipmentOpt", { type: 2, pos: 1 });
  vi.restoreAllMocks();
  const before = new Map(last(entered, "DseAllEquipmentInfo").infos.map((piece) => [piece.oid, piece.enhanceLevel]));
  const { infos } = last(answer, "DseUpdateEquipmentInfo");
  const gained = infos.map(({ oid, enhanceLevel }) => enhanceLevel - (before.get(oid) ?? 0));
  // A set of size 1 means that all pieces gained the same: 6, 6, 6 and 6 would pass, 6, 6, 6 and 5
  // would not.
  expect([gained.length, Math.min(...gained) >= 5, new Set(gained).size]).toEqual([4, true, 1]);
  // The limit lies a little under one half, as levels cost whole amounts: of 1000 gold more than
  // 450 have to be left.
  expect(goldIn(answer) / goldIn(entered)).toBeGreaterThan(0.45);
  client.close();
});

test("a refinement costs what the table says, whether it succeeds or not", async () => {
  const client = await servers.connect();
  const entered = await client.logIn("oldrefiner");
  let [piece] = last(entered, "DseAllEquipmentInfo").infos;
  let points = last(entered, "DseUserInfo").currency?.refine_point ?? 0;
  // The cast only serves the type checker. When the test runs, the piece's own quality picks the
  // column, such as upCost3 for quality 3.
  const quality = row("equipment", piece.tid)?.Quality as 1;
  for (let i = 0; i < 4; i++) {
    // The cost depends on the level of the refinement, which a success may change, so it is looked
    // up anew for the piece as the last answer left it.
    const [cost] = row("refining_equipment", piece.refineLevle)?.[`upCost${quality}`] ?? [];
    const answer = await client.ask("DceEquipmentRefine", { oid: piece.oid, times: 1 });
    const left = last(answer, "DseUserInfo").currency?.refine_point;
    expect(left).toBe(points - cost);
    points = left ?? 0;
    [piece] = last(answer, "DseUpdateEquipmentInfo").infos;
  }
  client.close();
});

test("who can pay for one refinement of five is told how it went, not that something is missing", async () => {
  const client = await servers.connect();
  const [piece] = last(await client.logIn("old poor refiner"), "DseAllEquipmentInfo").infos;
  // So high a draw lets every refinement fail, and the points run out while the piece stays as it
  // is.
  vi.spyOn(Math, "random").mockReturnValue(0.99);
  const codes: number[] = [];
  // The list is empty at first, so at least one request is sent. The loop ends when the points no
  // longer pay for a single refinement.
  while (codes.at(-1) !== 501) {
    const news = await client.ask("DceEquipmentRefine", { oid: piece.oid, times: 5 });
    codes.push(last(news, "DseEquipmentRefine").code);
    // whoever was refused for money hasn't spent any
    if (codes.at(-1) === 501) expect(news.some(({ name }) => name === "DseUserInfo")).toBe(false);
  }
  vi.restoreAllMocks();
  // All answers before the last have to report a failed refinement. There must be at least one,
  // since an empty set wouldn't be equal.
  expect(new Set(codes.slice(0, -1))).toEqual(new Set([EquipmentRefusal.RefiningFailed]));
  client.close();
});
