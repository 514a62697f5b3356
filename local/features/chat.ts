/*
 * Passes on chat lines and keeps a blacklist for each player. A line is checked and counted first,
 * then its sender hears the result, and only an accepted one goes on to say. Blacklists are stored
 * as uids and turned into cards each time they are sent, at the start and after a change.
 */
import { BlackListOpt, ChatRefusal } from "#protocol/requests/chat";
import { Refusal } from "#protocol/requests/common";
import type { Feature } from "../game/feature";
import { kept, type Player } from "../game/player";
import { attempt, refuse } from "../game/refusal";
import { chatsLeft, saidToday } from "../own/chat-allowance";
import { did } from "../own/tally";
import { GUILD, missedBy, say, WORLD, waitForAnswer } from "../people/chat-room";
import { guildOf } from "../people/guilds";
import { card, personByUid } from "../people/people";

const LINES = 1;
const BLACKLIST = 2;
const LONGEST = 60;

const shunnedBy = kept("blacklist", () => ({ uids: [] as string[] }));

function blacklist(player: Player) {
  // A uid that leads to nobody is left out of the message but stays in the stored list.
  return shunnedBy(player).uids.flatMap((uid) => {
    const person = personByUid(player.world, uid);
    return person ? [card(person)] : [];
  });
}

export default {
  start(player) {
    player.send("DseChatMsgAll", { type: LINES, chatmsg: missedBy(player) });
    player.send("DseChatMsgAll", { type: BLACKLIST, blacklist: blacklist(player) });
  },
  fills: {
    DseChatMsgAll: { chatmsg: [LINES], blacklist: [BLACKLIST] },
  },
  on: {
    DceChat(player, { type, content }) {
      const res = attempt(() => {
        // This comes before the general check, so that players without a guild are told the real
        // reason.
        if (type === GUILD && !guildOf(player)) refuse(Refusal.NotInGuild);
        if (![WORLD, GUILD].includes(type) || !content) refuse(Refusal.Invalid);
        if (content.length > LONGEST) refuse(ChatRefusal.TooLong);
        if (chatsLeft(player) <= 0) refuse(Refusal.NoneLeftToday);
        // Only a line that has passed all checks counts, so a refused one takes nothing from the
        // day's allowance.
        saidToday(player).lines++;
        did(player, "said");
      });
      player.send("DseChat", { res, type });
      if (res) return;
      say(player, type, content);
      if (type === WORLD) waitForAnswer(player.world, content);
    },
    DceBlackListOpt(player, { type, uid }) {
      const shunned = shunnedBy(player);
      const res = attempt(() => {
        if (uid === player.uid || !personByUid(player.world, uid)) refuse(Refusal.UnknownPlayer);
        // The uid is taken out in any case, so adding somebody twice leaves one entry, now at the
        // end. Without Add the removal is all that happens.
        shunned.uids = shunned.uids.filter((other) => other !== uid);
        if (type === BlackListOpt.Add) shunned.uids.push(uid);
      });
      if (res === 0) player.send("DseChatMsgAll", { type: BLACKLIST, blacklist: blacklist(player) });
      player.send("DseBlackListOpt", { res, type, uid });
    },
  },
} satisfies Feature;
