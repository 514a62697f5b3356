/*
 * Rewards time spent online today with a row of boxes that open one after the other. The pass adds
 * up the seconds, open compares them with the unlock time of the next box, and tell reports the
 * state to the client. All three share the record of the day, which starts afresh with the next
 * one.
 */
import { Refusal } from "#protocol/requests/common";
import type { Feature } from "../../game/feature";
import { keptToday, type Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { row } from "../../game/tables";
import { answer } from "../../own/answers";
import { gift, type Thing, times } from "../../own/things";

/** Every so many boxes one holds five times as much. */
const LUCKY = 5;
/**
 * Sent as the box id once the table has no row for the next box.
 */
const NO_BOX_LEFT = -1;

/**
 * box is the next one to open, counted from 1; since is the moment of the last count.
 */
const onlineToday = keptToday("online-gift", () => ({ seconds: 0, since: 0, claims: 0, box: 1 }));

/** Counts the time online; a pause of more than a few seconds was spent elsewhere. */
function count(player: Player): void {
  const today = onlineToday(player);
  const now = player.world.now();
  // A gap of 3 adds 3, a gap of 60 adds nothing. With since at 0 the first count of a day only
  // sets the mark.
  if (now - today.since <= 5) today.seconds += now - today.since;
  today.since = now;
}

function tell(player: Player): void {
  const { seconds, claims, box } = onlineToday(player);
  const next = row("online_reward_data", box);
  player.send("DseDailyOlineAwardData", {
    onlinetime: String(seconds),
    times: claims % LUCKY,
    awardboxid: next ? box : NO_BOX_LEFT,
    luckytimes: LUCKY,
    droplist: next ? { drops: gift(next.gift) } : null,
  });
}

function open(player: Player, box: number): Thing[] {
  const today = onlineToday(player);
  const { unlockTime, gift: id } = row("online_reward_data", box) ?? refuse(Refusal.Invalid);
  if (box !== today.box) refuse(Refusal.AlreadyTaken);
  // Exactly the unlock time is still too soon.
  if (today.seconds <= unlockTime) refuse(Refusal.TooSoon);
  today.box++;
  today.claims++;
  // claims has been raised already, so the fifth claim gives 5 % 5 = 0 and five times the gift.
  return times(gift(id), today.claims % LUCKY === 0 ? LUCKY : 1);
}

export default {
  pass: count,
  on: {
    DceDailyOlineAwardData: tell,
    DceDailyOlineGetAward(player, { boxid }) {
      const act = () => open(player, boxid);
      answer(player, "DseDailyOlineGetAward", { boxid }, act, (droplist) => ({ droplist }));
      // Comes after open has moved on, so the client learns of the next box.
      tell(player);
    },
  },
} satisfies Feature;
