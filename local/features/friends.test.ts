import { beforeAll, expect, test, vi } from "vitest";
import type { DceFriendOpt, DseFriendOpt } from "#protocol";
import { FriendOpt, FriendRefusal } from "#protocol/requests/friends";
import { Player } from "../game/player";
import { Saves } from "../game/saves";
import { refreshTables } from "../game/tables";
import { World } from "../game/world";
import { friendsOf } from "../people/friends";
import friends from "./friends";

beforeAll(refreshTables);

const answerTo = (player: Player, request: Partial<DceFriendOpt>) => {
  const send = vi.spyOn(player, "send").mockReturnValue();
  friends.on.DceFriendOpt(player, { uid: "", ...request } as DceFriendOpt);
  return send.mock.lastCall?.[1] as DseFriendOpt;
};

test("whose application waits is proposed no more", () => {
  const player = new Player(new World([], new Saves("")), "oldbeloved", "1");
  const proposed = () => answerTo(player, { type: FriendOpt.Recommend }).friend_list.map(({ uid }) => uid);
  const [first, second] = proposed();
  answerTo(player, { type: FriendOpt.Apply, uid: first });
  friendsOf(player).applicants = [second];
  expect(proposed().filter((uid) => uid === first || uid === second)).toEqual([]);
});

test("twenty presents a day can be taken", () => {
  const player = new Player(new World([], new Saves("")), "oldbeloved", "1");
  friendsOf(player).friends = Array.from({ length: 21 }, (_, i) => String(100 + i));
  expect(answerTo(player, { type: FriendOpt.TakeAll }).res).toBe(FriendRefusal.GiftsTaken);
});
