import { MailBox } from "#protocol/requests/mail";
import { kept, type Player } from "../game/player";
import { row, rows } from "../game/tables";
import { dayOf } from "../own/events";
import { gift } from "../own/things";
import { post } from "./mailbox";

/** A friend who has come plays on by himself. */
const LEVELS_A_DAY = 10;

export const invitationsOf = kept("invitations", () => ({
  /** The player's days on which somebody came along. */
  friends: [] as number[],
  /** Gifts that have been sent: the milestones of the friends, and the tasks. */
  sent: [] as string[],
}));

export const isSharedToday = (player: Player) => invitationsOf(player).friends.includes(dayOf(player));

/** How many friends have reached the level of a task. */
export const reached = (player: Player, level: number) =>
  invitationsOf(player).friends.filter((day) => (dayOf(player) - day + 1) * LEVELS_A_DAY >= level).length;

function thank(player: Player, gifts: number): void {
  const content = "你请来的朋友到了，镇上又多了一盏灯。这份礼请收下。";
  post(player, { box: MailBox.Rewards, title: "邀请有礼", content, reward: gift(gifts) });
}

/** Sends the gifts that are due. */
export function thankForFriends(player: Player): void {
  const { friends, sent } = invitationsOf(player);
  const due = [
    ...rows("invite_gift_in").map(({ id, Count, Reward }) => ({
      key: `friends ${id}`,
      isDone: friends.length >= Count,
      gifts: Reward,
    })),
    ...rows("invite_gift_task").map(({ id, level, Times, GiftID }) => ({
      key: `task ${id}`,
      isDone: reached(player, level) >= Times,
      gifts: GiftID,
    })),
  ];
  for (const { key, isDone, gifts } of due) {
    if (!isDone || sent.includes(key)) continue;
    sent.push(key);
    thank(player, gifts);
  }
}

/** The publisher says that the player has shared an invitation. The first one of a day brings a friend, and today's gift. */
export function invited(player: Player): void {
  if (isSharedToday(player)) return;
  invitationsOf(player).friends.push(dayOf(player));
  const [today] = row("event_calendar", 60001)?.gifts ?? [];
  thank(player, today);
  thankForFriends(player);
  player.world.keep(player);
}
