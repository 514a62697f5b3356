/*
 * Checks two rules of the friends feature by calling its handler directly on a lone player, with
 * no server between them.
 */
import { beforeAll, expect, test, vi } from "vitest";
import type { DceFriendOpt, DseFriendOpt } from "#protocol";
import { FriendOpt, FriendRefusal } from "#protocol/requests/friends";
import type { Player } from "../game/player";
import { refreshTables } from "../game/tables";
import { friendsOf } from "../people/friends";
import { lonePlayer } from "../testing/player";
import friends from "./friends";

beforeAll(refreshTables);

/**
 * Sending is replaced by a spy, and the message is the second argument of its last call.
 */
const answerTo = (player: Player, request: Partial<DceFriendOpt>) => {
  const send = vi.spyOn(player, "send").mockReturnValue();
  friends.on.DceFriendOpt(player, { uid: "", ...request } as DceFriendOpt);
  return send.mock.lastCall?.[1] as DseFriendOpt;
};

test("whose application waits is proposed no more", () => {
  const player = lonePlayer("oldbeloved");
  const proposed = () => answerTo(player, { type: FriendOpt.Recommend }).friend_list.map(({ uid }) => uid);
  const [first, second] = proposed();
  // The two cases run in opposite directions: the player applies to the first, while the second
  // applies to the player.
  answerTo(player, { type: FriendOpt.Apply, uid: first });
  friendsOf(player).applicants = [second];
  expect(proposed().filter((uid) => uid === first || uid === second)).toEqual([]);
});

test("twenty presents a day can be taken", () => {
  const player = lonePlayer("oldbeloved");
  // One friend more than the day's limit, so the last present of the round is the one refused.
  friendsOf(player).friends = Array.from({ length: 21 }, (_, i) => String(100 + i));
  expect(answerTo(player, { type: FriendOpt.TakeAll }).res).toBe(FriendRefusal.GiftsTaken);
});
