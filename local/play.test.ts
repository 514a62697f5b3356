/*
 * Plays requests through one client that stays logged in, and after each play compares what its
 * rules hold with what a new client learns by logging in to a copy of the servers. State that the
 * servers changed without telling the first client shows up as a difference. All plays of a group
 * share servers and client, so they run in the order of `plays` and each starts from what the
 * earlier ones left.
 */
import { beforeAll, describe, expect, test } from "vitest";
import {
  type DseBattleStart,
  type DseGuildData,
  type MessageFields,
  type MessageHead,
  type MessageName,
  type MessageTypes,
  MsgHead,
} from "#protocol";
import { BattleOpt } from "#protocol/requests/battle";
import { GameClient } from "./testing/game-client";
import { TestServers } from "./testing/servers";

const ACCOUNT = "oldplayer";

/** What tells of the moment, not of the player. */
const passing = [
  "Activity.timedGift",
  "Chat.instance",
  "Guild.getRandomFlagData()",
  "PowerBuy._power",
  "PowerBuy._linePower",
  "PowerBuy.getPowerRecTime()",
  "StoryStage.instance",
  "StoryStageSpecial.instance",
  "User.cacheDseUserInfo",
  "User.getUserInfo()",
  "WorldMap.territory",
];

function lastingModels(client: GameClient) {
  // the bag keeps the order in which things came
  for (const stacks of client.rules.Drop.cacheDataDictionary.toArray()) stacks.sort((a, b) => a.id - b.id);
  // The record is made anew by each call, so deleting a name only takes it out of the comparison.
  const models = client.models();
  for (const name of passing) delete models[name];
  // whom the last news were for, and how late it was
  const { data } = (models["Guild.getMyGuild()"] ?? {}) as { data?: Partial<DseGuildData> };
  if (data) data.way = 0;
  for (const member of data?.memberlist ?? []) member.lasttime = "";
  // midnight may pass
  models["Championship.season"] = { ...(models["Championship.season"] as object), startDay: 0 };
  const { StoryStage, StoryStageSpecial } = client.rules;
  const roads = [StoryStage.Instance, StoryStageSpecial.Instance].map((road) => {
    const chapters = Array.from({ length: road.GetConfigMaxChapter() }, (_, i) => {
      const chapter = road.GetChapterInfo(i + 1);
      // the way on is told with the chapter that changed; the others keep what they said
      return { awardstate: chapter?.msg?.awardstate, scenes: chapter?.scenelist };
    });
    return { chapters, next: road.NextStage, last: road.LastStage };
  });
  // `passing` drops both story stages as a whole; `roads` brings back those parts of them that
  // must agree.
  return { ...models, roads };
}

/** What a client knows that has just logged in. */
async function modelsAfterLogin(servers: TestServers) {
  // Copying saves the players first, so the new login finds them as they are now, and it happens
  // on other servers than the ones the first client is connected to. The copy has `isStateLate` at
  // its default, false, in both groups.
  const copy = await servers.copy();
  const client = await GameClient.start();
  await client.logIn(copy.port, ACCOUNT);
  await client.settle();
  const models = lastingModels(client);
  client.close();
  copy.stop();
  return models;
}

/**
 * Answers report success in different fields: `res`, `code` or `result`. The first that is there
 * counts, and 0 means that it worked.
 */
type Answer = Partial<DseBattleStart> & { res?: number; code?: number };
type Play = [request: MessageHead, fields: object];
const request = <N extends MessageName>(head: MessageHead<N>, fields: MessageFields<MessageTypes[N]>): Play => [
  head,
  fields,
];

/**
 * The key becomes the test's name. The empty list compares the two clients before anything has
 * been played.
 */
const plays: Record<string, Play[]> = {
  "a login": [],
  "a purchase": [request(MsgHead.DceShopOpt, { type: 2, shopid: 1, count: 10 })],
  "the use of items": [
    request(MsgHead.DceUseItem, { tid: 1221, amount: 2, msgType: 1 }),
    request(MsgHead.DceUseItem, { tid: 1156, amount: 5, msgType: 1 }),
  ],
  "a spirit's growth": [
    request(MsgHead.DceUseItem, { tid: 1005, amount: 1, param: 30200 }),
    request(MsgHead.DceSpiritDevelop, { id: 30200, action: 2 }),
    request(MsgHead.DceSpiritDevelop, { id: 31400, action: 7 }),
  ],
  "the arrival of spirits, and a new line-up": [
    request(MsgHead.DceCombineDebris, { type: 6, id: [31100] }),
    request(MsgHead.DceSummon, { id: 2, mode: 2 }),
    request(MsgHead.DceSwitchFormation, { pos1: 3, tid: 30200 }),
    request(MsgHead.DceReforgeSpirit, { action: 1, tid: [31700] }),
  ],
  "the care of the gear": [
    request(MsgHead.DceEquipmentGearUp, { oid: "11", pos: 3 }),
    request(MsgHead.DceEquipmentEnhance, { oid: "11", times: 5 }),
    request(MsgHead.DceReforgeEquip, { action: 1, tid: ["15"] }),
    request(MsgHead.DceIncanterGearUp, { type: 3, pos: 2 }),
    request(MsgHead.DceIncanterDevelop, { id: "1", action: 1, param: 5 }),
    request(MsgHead.DceReforgeIncanter, { action: 1, id: ["14"] }),
    request(MsgHead.DceGuardianDevelop, { guardianid: 10900, action: 1 }),
  ],
  "a sweep": [request(MsgHead.DceBattleSweep, { targetID: "10106", type: 1, times: 5 })],
  "the start of a guild life": [
    request(MsgHead.DceGuildApplyJoin, { guildid: "0", isjoin: true }),
    request(MsgHead.DceGuildDonate, { type: 2, donatetype: 1, id: 1 }),
  ],
  "a won fight": [
    request(MsgHead.DceBattleStart, { targetID: "1050101", type: 2 }),
    request(MsgHead.DceBattleOpt, { opt_type: BattleOpt.Skip }),
  ],
};

describe.each([
  ["before", false],
  ["after", true],
])("with the news %s the answers, the rules know the same as after a new login,", (_place, isStateLate) => {
  const servers = new TestServers();
  let client: GameClient;
  beforeAll(async () => {
    servers.isStateLate = isStateLate;
    await servers.start();
    client = await GameClient.start();
    await client.logIn(servers.port, ACCOUNT);
    // Vitest runs a function returned from beforeAll as the cleanup of the group.
    return () => {
      client.close();
      servers.stop();
    };
  });

  test.each(Object.entries(plays))("after %s", async (_, steps) => {
    // The server chooses the id of a battle, so `plays` can't contain it. It is taken from the
    // answer that brings `battleinfo` and added to the later requests of the same play:
    // DceBattleOpt gets the id that DceBattleStart was given. Fields written in the play win over
    // it.
    let fight = {};
    for (const [head, fields] of steps) {
      // DceShopOpt, for example, is answered by DseShopOpt. The cast only gives the compiler one
      // head to work with.
      const answerHead = MsgHead[head.name.replace("Dce", "Dse") as "DseBattleStart"];
      const answer: Answer = await client.ask(head, { ...fight, ...fields }, answerHead);
      if (answer.battleinfo) fight = { battleid: answer.battleinfo.battleid };
      // The request's name is compared as well, so that a failure tells which step was refused.
      expect([head.name, answer.res ?? answer.code ?? answer.result]).toEqual([head.name, 0]);
    }
    // With `isStateLate` the news follow the answer, so `ask` can return before they are here. The
    // heartbeat's round trip gives them time to come in.
    await client.settle();
    expect(lastingModels(client)).toEqual(await modelsAfterLogin(servers));
  });
});
