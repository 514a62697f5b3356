import { DAY, Dates, HOUR } from "#framework";
import type { FriendData } from "#protocol";
import { text } from "#runtime";

const TEN_HOURS = 10 * HOUR;
const WEEK = 7 * DAY;

const leftAt = ({ lasttime }: FriendData) => Number.parseInt(lasttime, 10) || 0;

export const isOnline = (friend: FriendData) => leftAt(friend) <= 0;

/** Those who are here first, then the others by how long they are gone. */
export function byPresence(friends: readonly FriendData[]): FriendData[] {
  const gone = (friend: FriendData) => leftAt(friend) || Number.POSITIVE_INFINITY;
  return [...friends].sort((a, b) => (gone(a) === gone(b) ? 0 : gone(b) - gone(a)));
}

/** How long somebody is gone, in the largest unit. */
export function offlineText(friend: FriendData, now = Dates.GetServerTime()): string {
  const seconds = now - leftAt(friend);
  if (seconds > WEEK) return text("friend.lixianWeek");
  const time = Dates.Format2(seconds);
  const isTwoDigits = seconds > TEN_HOURS && seconds <= DAY;
  return text("friend.lixian") + (seconds <= HOUR ? time : time.slice(0, isTwoDigits ? 3 : 2));
}
