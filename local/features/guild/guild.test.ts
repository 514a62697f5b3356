/*
 * Logs clients in to one set of test servers and checks guild requests by the answers that come
 * back. The tests share those servers and whatever guilds earlier tests left there, so each uses
 * account names of its own. Clients are first brought to a known membership by a console line,
 * then send requests whose res is compared with a refusal code, 0 meaning success. What the other
 * side sees is read afterwards from fresh guild data, mail or lists.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { MessageFields, MessageTypes } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { GuildEdit, GuildRefusal } from "#protocol/requests/guild";
import type { ClientMessage, ServerMessage } from "../../game/frames";
import { last, type TestClient } from "../../testing/client";
import { TestServers } from "../../testing/servers";

const servers = new TestServers();
beforeAll(() => servers.start());
afterAll(() => servers.stop());

/**
 * With guild 0 the setguild command merely takes the player out of the guild he is in. Waiting for
 * DseClientGMResult makes sure the membership is settled before the test sends its first request.
 * A login without user info would leave uid empty.
 */
async function join(name: string, guild = 0, grade = 5) {
  const client = await servers.connect();
  const uid = last(await client.logIn(name), "DseUserInfo").info?.uid ?? "";
  client.line(`gm,setguild,u${uid},${guild},${grade}`);
  await client.until("DseClientGMResult");
  return { client, uid };
}

/**
 * The answer is found by its name: DceGuildQuit is answered by DseGuildQuit. The cast hides from
 * the type checker that the answer must have a res, so use this just for requests that are
 * answered that way.
 */
async function result<N extends ClientMessage>(
  client: TestClient,
  name: N,
  fields: MessageFields<MessageTypes[N]> = {},
) {
  const answers = await client.ask(name, fields);
  return (last(answers, name.replace("Dce", "Dse") as ServerMessage) as { res: number }).res;
}

const guildOf = async (client: TestClient) => last(await client.ask("DceGuildData", {}), "DseGuildData");

test("a rank allows what its row says, and nothing above itself", async () => {
  const [leader, officer] = [await join("oldchief"), await join("oldofficer")];
  await result(leader.client, "DceGuildCreate", { name: "半盏灯", badge: "1|11", autoapproval: true });
  const { id: guildid } = await guildOf(leader.client);
  expect(await result(officer.client, "DceGuildApplyJoin", { guildid, isjoin: true })).toBe(0);
  const rename = { type: GuildEdit.Notice, content: "今晚添油" };
  const promote = (grade: number) => result(leader.client, "DceGuildAdjustGrade", { uid: officer.uid, grade });

  // The same request goes out before and after the promotion to grade 2, so the grade alone makes
  // the difference between NotAllowed and 0.
  expect(await result(officer.client, "DceGuildEdit", rename)).toBe(GuildRefusal.NotAllowed);
  expect(await promote(2)).toBe(0);
  expect(await result(officer.client, "DceGuildEdit", rename)).toBe(0);
  expect(await result(officer.client, "DceGuildKickMember", { uid: leader.uid })).toBe(GuildRefusal.NotAllowed);
  // Grade 2 may edit the notice, but it can neither throw out the leader nor raise itself to grade
  // 1.
  expect(await result(officer.client, "DceGuildAdjustGrade", { uid: officer.uid, grade: 1 })).toBe(
    GuildRefusal.NotAllowed,
  );
  expect(await result(leader.client, "DceGuildQuit")).toBe(GuildRefusal.LeaderStays);
  // Giving grade 1 away is a swap: the officer gets 1 and the old leader falls to 2, so the guild
  // has one leader throughout. The expected list also fixes the order, with the new leader first.
  expect(await promote(1)).toBe(0);
  const { chairname, memberlist } = await guildOf(officer.client);
  expect([chairname, memberlist.map(({ uid, grade }) => [uid, grade])]).toEqual([
    "oldofficer",
    [
      [officer.uid, 1],
      [leader.uid, 2],
    ],
  ]);
});

test("whoever is sent away belongs to nothing any more, and when a guild ends all hear of it", async () => {
  const [leader, guest] = [await join("oldhost"), await join("oldguest")];
  await result(leader.client, "DceGuildCreate", { name: "一夜灯", badge: "1|11", autoapproval: true });
  const { id: guildid } = await guildOf(leader.client);
  // Used twice, because the guest has to be a member again before the guild is dismissed. The
  // guild approves by itself, so one request is enough to get in.
  const enter = () => result(guest.client, "DceGuildApplyJoin", { guildid, isjoin: true });
  await enter();
  expect(await result(leader.client, "DceGuildKickMember", { uid: guest.uid })).toBe(0);
  expect(last(await guest.client.until("DseGuildBeKick"), "DseGuildBeKick").guildname).toBe("一夜灯");
  expect((await guildOf(guest.client)).id).toBe("0");
  // The three commands share one check: without a guild they must answer NotInGuild for the type
  // sent here. The name is passed to expect so that a failure tells which command it was.
  for (const name of ["DceGuildDonate", "DceGuildGift", "DceGuildHelp"] as const) {
    expect(await result(guest.client, name, { type: 2 }), name).toBe(Refusal.NotInGuild);
  }
  expect(await result(guest.client, "DceChat", { type: 3, content: "还在吗" })).toBe(Refusal.NotInGuild);

  await enter();
  expect(await result(leader.client, "DceGuildDismiss")).toBe(0);
  expect((await guildOf(guest.client)).id).toBe("0");
  // A dismissed member gets no answer of his own to look at, so the news is looked for in his
  // mail, by the guild's name in the text.
  const { maillist } = last(await guest.client.ask("DceMailOpt", { type: 1, mailtype: 2 }), "DseMailOpt");
  expect(maillist.some(({ content }) => content.includes("一夜灯"))).toBe(true);
  const { guildlist } = last(await guest.client.ask("DceGuildList", { type: 2 }), "DseGuildList");
  expect(guildlist.some(({ id }) => id === guildid)).toBe(false);
});

test("whoever founds a guild asks no other any more, and nobody comes in who didn't ask", async () => {
  const [leader, founder] = [await join("oldcareful"), await join("oldfounder")];
  // Leaves out autoapproval, so an application waits in applylist until the leader decides.
  const create = (client: TestClient, name: string) => result(client, "DceGuildCreate", { name, badge: "1|11" });
  await create(leader.client, "慢慢看");
  const { id: guildid } = await guildOf(leader.client);
  await result(founder.client, "DceGuildApplyJoin", { guildid, isjoin: true });
  expect((await guildOf(leader.client)).applylist.map(({ uid }) => uid)).toEqual([founder.uid]);
  expect(await create(founder.client, "自己来")).toBe(0);
  // The first uid did apply but has founded a guild since, which must have withdrawn the
  // application. The other two never applied. All three have to look the same to the leader:
  // already settled.
  for (const uid of [founder.uid, "0", "3999999999"]) {
    const res = await result(leader.client, "DceGuildManageApply", { uid, agree: true });
    expect(res, uid).toBe(GuildRefusal.AlreadySettled);
  }
  expect((await guildOf(leader.client)).memberlist).toHaveLength(1);
});

// The two guilds are there from the start and differ in whether their leader has been away long
// enough. The player enters at grade 2, right below the leader.
test.each([
  ["who is here", 8001, GuildRefusal.LeaderIsHere],
  ["who has been away for too long", 8003, 0],
])("a leader %s", async (_case, guild, res) => {
  const { client, uid } = await join(`oldheir${guild}`, guild, 2);
  // the next in rank is whoever has given the most
  await result(client, "DceGuildDonate", { type: 2, donatetype: 1, id: 1 });
  expect(await result(client, "DceGuildImpeach")).toBe(res);
  const leaders = (await guildOf(client)).memberlist.filter(({ grade }) => grade === 1);
  // Comparing with a list of one checks two things at once: there is exactly one leader, and it is
  // the player just when the impeachment went through.
  expect(leaders.map((one) => one.uid === uid)).toEqual([res === 0]);
});
