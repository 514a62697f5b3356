/*
 * Answers requests about a player's codex and tells the client of new entries. Reading, activating
 * and pushing all end in the same answer, which is rebuilt from the two lists that the player's
 * codex holds. Activation only moves an entry's id into the active list, and the filter in the
 * answer does the rest.
 */
import type { DceCollectOpt, MessageFields, MessageTypes } from "#protocol";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { attempt, refuse } from "../../game/refusal";
import { show } from "../../game/show";
import { codex } from "../../own/collection";

const STATE = 1;
const FOUND = 2;
const ACTIVATE = 3;

/** Both lists travel whole every time; an activated entry leaves the first one. */
function answer(player: Player, fields: MessageFields<MessageTypes["DseCollectOpt"]>): void {
  const { found, active } = codex(player);
  const collect_id_list = found.filter((entry) => !active.includes(entry));
  // The fields come after the default res, so a caller's refusal code replaces the 0, while the
  // two lists cannot be replaced.
  player.send("DseCollectOpt", { res: 0, ...fields, collect_id_list, active_id_list: active });
}

function activate(player: Player, { type, param }: DceCollectOpt): void {
  const { found, active } = codex(player);
  if (type !== ACTIVATE) refuse(3);
  // Activating the same entry twice is refused, which keeps its id from being pushed again.
  if (!found.includes(param) || active.includes(param)) refuse(4);
  active.push(param);
}

export default {
  shows: [
    show<number>((player, known) => {
      const { found } = codex(player);
      // With 5 entries known and 7 found, the last two are told one by one.
      if (known === undefined) answer(player, { type: STATE });
      else for (const active_id of found.slice(known)) answer(player, { type: FOUND, active_id });
      return found.length;
    }),
  ],
  on: {
    DceCollectOpt(player, request) {
      const { type, param } = request;
      const res = attempt(() => {
        if (type !== STATE) activate(player, request);
      });
      answer(player, { res, type, active_id: type === ACTIVATE ? param : 0, param });
    },
  },
} satisfies Feature;
