/*
 * Answers with the player's invitations: whether today's share is done, how many friends came, and
 * how often each task's level was reached. Thanking for friends happens in the pass, not in the
 * answer.
 */
import type { Feature } from "../../game/feature";
import { rows } from "../../game/tables";
import { invitationsOf, isSharedToday, reached, thankForFriends } from "../../people/invitations";

export default {
  pass: thankForFriends,
  on: {
    DceInviteShare: (player) =>
      player.send("DseInviteShare", {
        istodayinvite: isSharedToday(player),
        invitenum: invitationsOf(player).friends.length,
        tasklist: rows("invite_gift_task").map(({ id, level }) => ({ taskid: id, gettimes: reached(player, level) })),
      }),
  },
} satisfies Feature;
