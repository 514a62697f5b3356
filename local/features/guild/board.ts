/*
 * Keeps a guild's message board and has a neighbour answer what players write. A note from a
 * player is checked, stored and shown to the members, and a later call stores the answer in the
 * same way. The board is found by the guild's id, not by the player's own guild.
 */
import { Refusal } from "#protocol/requests/common";
import { GuildBoard, GuildRefusal, LONGEST_NOTE } from "#protocol/requests/guild";
import { anyOf } from "../../game/chance";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { attempt, refuse } from "../../game/refusal";
import { type Guild, guildById, guildName, neighboursIn, tellMembers } from "../../people/guilds";
import { neighboursOf } from "../../people/neighbours";
import { card, personByUid } from "../../people/people";

const MOST_LETTERS = 30;
const ANSWER_TIME = 4000;

const letters = (player: Player, { board }: Guild) =>
  board.flatMap(({ uid, guildname, content, time }) => {
    // Notes whose writer can't be found any more are left out of the list but stay on the board.
    const person = personByUid(player.world, uid);
    return person ? [{ ...card(person), guildname, content, leavetime: String(time) }] : [];
  });

export function write(person: Player, guild: Guild, content: string): void {
  const { world, uid } = person;
  // Cutting from the end keeps the newest: the note after the thirtieth pushes out the oldest.
  guild.board = [...guild.board, { uid, guildname: guildName(person), content, time: world.now() }].slice(
    -MOST_LETTERS,
  );
  tellMembers(world, guild);
}

function leave(player: Player, guild: Guild, content: string): void {
  if (!content) refuse(GuildRefusal.NameMissing);
  if (content.length > LONGEST_NOTE) refuse(Refusal.Invalid);
  write(player, guild, content);
  const people = neighboursIn(player.world, guild);
  // Without neighbours in the guild the note simply stays unanswered.
  if (!people.length) return;
  const reader = anyOf(people);
  const line = anyOf(neighboursOf(player.world).get(reader.uid)?.lines ?? []);
  // Reader and line are already chosen, only the writing waits. It calls write and not leave, so
  // an answer never brings on another answer.
  player.world.after(ANSWER_TIME, () => write(reader, guild, line));
}

export default {
  fills: {
    DseGuildLeaveMessage: { leavelist: "always" },
  },
  on: {
    DceGuildLeaveMessage(player, { type, id, content }) {
      const guild = guildById(player.world, id);
      const res = attempt(() => {
        if (!guild) refuse(GuildRefusal.NoSuchGuild);
        if (type === GuildBoard.Write) leave(player, guild, content);
      });
      // Letters are sent only if the guild exists and nothing was refused.
      player.send("DseGuildLeaveMessage", { res, type, leavelist: guild && !res ? letters(player, guild) : [] });
    },
  },
} satisfies Feature;
