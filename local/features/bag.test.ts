import { afterAll, beforeAll, expect, test } from "vitest";
import { mainValue } from "#rules/equip/sums";
import { row, rows } from "../game/tables";
import { last } from "../testing/client";
import { TestServers } from "../testing/servers";

const servers = new TestServers();
beforeAll(() => servers.start());
afterAll(() => servers.stop());

/** `Type` of what the bag doesn't use in place: materials, tickets, keepsakes, marches; research has to be running. */
const NOT_USED_HERE = [2, 3, 5, 8, 9];

test("whatever the bag offers to use brings something", async () => {
  const client = await servers.connect();
  const { uid } = last(await client.logIn("opener"), "DseAuthState");
  const offered = rows("item").filter(({ Type, Aims }) => !Aims && !NOT_USED_HERE.includes(Type));
  expect(offered.length).toBeGreaterThan(40);
  const useless: string[] = [];
  for (const { id, Name_l } of offered) {
    client.line(`gm,adddrop,u${uid},1,${id},1`);
    const answer = await client.ask("DceUseItem", { tid: id, amount: 1, msgType: 1, param: 1 });
    const { code, list } = last(answer, "DseUseItem");
    if (code || !list?.drops.length) useless.push(`${Name_l} ${code}`);
  }
  expect(useless).toEqual([]);
  client.close();
});

test("dressed by one tap, no slot is weaker than before", async () => {
  const client = await servers.connect();
  const { infos } = last(await client.logIn("dresser"), "DseAllEquipmentInfo");
  const pieces = new Map(infos.map((piece) => [piece.oid, piece]));
  const strengths = () =>
    [1, 2, 3, 4].map((slot) => {
      const worn = [...pieces.values()].find(({ pos, tid }) => pos === 1 && row("equipment", tid)?.Type === slot);
      const data = worn && row("equipment", worn.tid);
      return data ? mainValue(data, worn.enhanceLevel) : 0;
    });
  const before = strengths();
  const answer = await client.ask("DceOnekeyEquipmentOpt", { type: 1, pos: 1 });
  for (const piece of last(answer, "DseUpdateEquipmentInfo").infos) pieces.set(piece.oid, piece);
  const after = strengths();
  expect(after.filter((strength, slot) => strength < before[slot])).toEqual([]);
  expect(after).not.toEqual(before);
  client.close();
});
