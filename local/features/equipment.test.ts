import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { EquipmentRefusal } from "#protocol/requests/equipment";
import { mainValue } from "#rules/equipment/sums";
import { row } from "../game/tables";
import { last } from "../testing/client";
import { TestServers } from "../testing/servers";

const servers = new TestServers();
beforeAll(() => servers.start());
afterAll(() => servers.stop());

test.each([
  ["by one tap", "DceOnekeyEquipmentOpt", { type: 1, pos: 1 }],
  ["piece by piece", "DceEquipmentGearUp", { oid: "11", pos: 1 }],
] as const)("dressed %s, no slot is weaker than before", async (way, request, fields) => {
  const client = await servers.connect();
  const { infos } = last(await client.logIn(`olddresser ${way}`), "DseAllEquipmentInfo");
  const pieces = new Map(infos.map((piece) => [piece.oid, piece]));
  const strengths = () =>
    [1, 2, 3, 4].map((slot) => {
      const worn = [...pieces.values()].find(({ pos, tid }) => pos === 1 && row("equipment", tid)?.Type === slot);
      const data = worn && row("equipment", worn.tid);
      return data ? mainValue(data, worn.enhanceLevel) : 0;
    });
  const before = strengths();
  const answer = await client.ask(request, fields);
  for (const piece of last(answer, "DseUpdateEquipmentInfo").infos) pieces.set(piece.oid, piece);
  const after = strengths();
  expect(after.filter((strength, slot) => strength < before[slot])).toEqual([]);
  expect(after).not.toEqual(before);
  client.close();
});

test("a refinement costs what the table says, whether it succeeds or not", async () => {
  const client = await servers.connect();
  const entered = await client.logIn("oldrefiner");
  let [piece] = last(entered, "DseAllEquipmentInfo").infos;
  let points = last(entered, "DseUserInfo").currency?.refine_point ?? 0;
  const quality = row("equipment", piece.tid)?.Quality as 1;
  for (let i = 0; i < 4; i++) {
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
  vi.spyOn(Math, "random").mockReturnValue(0.99);
  const codes: number[] = [];
  while (codes.at(-1) !== 501) {
    const news = await client.ask("DceEquipmentRefine", { oid: piece.oid, times: 5 });
    codes.push(last(news, "DseEquipmentRefine").code);
    // whoever was refused for money hasn't spent any
    if (codes.at(-1) === 501) expect(news.some(({ name }) => name === "DseUserInfo")).toBe(false);
  }
  vi.restoreAllMocks();
  expect(new Set(codes.slice(0, -1))).toEqual(new Set([EquipmentRefusal.RefiningFailed]));
  client.close();
});
