import { afterAll, beforeAll, expect, test } from "vitest";
import { DiceBoard, Fishing, SlotMachine, SlotSpin } from "#protocol/requests/games";
import { MailBox } from "#protocol/requests/mail";
import { last, type TestClient } from "../../testing/client";
import { TestServers } from "../../testing/servers";

const servers = new TestServers();
beforeAll(() => servers.start());
afterAll(() => servers.stop());

/** A place on the dice board's list takes 60 points. */
async function walkFar(client: TestClient): Promise<void> {
  for (let score = 0; score < 60; ) {
    const { res, ...news } = last(await client.ask("DceMonopolyData", { type: DiceBoard.Throw }), "DseMonopolyData");
    if (res) await client.ask("DceMonopolyData", { type: DiceBoard.Choose, param: 1 });
    else ({ score } = news);
  }
}

test.each([
  ["灯街棋行", 390001, "5", walkFar],
  [
    "三连好运",
    450001,
    "1",
    (client) => client.ask("DceSlotMachine", { optype: SlotMachine.Spin, param: SlotSpin.Normal }),
  ],
  ["垂钓大师", 460001, "1", (client) => client.ask("DceHokkaidoFishingOpt", { optype: Fishing.Cast, fishtype: 1 })],
] satisfies [string, number, string, (client: TestClient) => Promise<unknown>][])(
  "a place in %s is paid when it is over",
  async (title, event, place, play) => {
    const client = await servers.connect();
    const uid = last(await client.logIn(`oldplayer${event}`), "DseUserInfo").info?.uid;
    client.line(`gm,setevent,u${uid},${event},3`);
    client.line(`gm,adddrop,u${uid},1,1141,90`);
    await play(client);
    client.line(`gm,setevent,u${uid},${event},0`);
    const { maillist } = last(await client.ask("DceMailOpt", { type: 1, mailtype: MailBox.Rewards }), "DseMailOpt");
    expect(maillist.filter((mail) => mail.title === title).map(({ paramlist }) => paramlist[0].param)).toEqual([place]);
    client.close();
  },
);
