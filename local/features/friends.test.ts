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

test("twenty presents a day can be taken", () => {
  const player = new Player(new World([], new Saves("")), "oldbeloved", "1");
  friendsOf(player).friends = Array.from({ length: 21 }, (_, i) => String(100 + i));
  const send = vi.spyOn(player, "send").mockReturnValue();
  friends.on.DceFriendOpt(player, { type: FriendOpt.TakeAll } as DceFriendOpt);
  const answer = send.mock.lastCall?.[1] as DseFriendOpt | undefined;
  expect(answer?.res).toBe(FriendRefusal.GiftsTaken);
});
