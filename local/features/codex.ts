/*
 * Lets players activate the codex entries they have found, and open one box for each recommended
 * team whose spirits they own. The show reports new entries without being asked, while requests
 * run through tryToGain, which returns a code and what was gained. Every message except a refusal
 * is sent by answer, which adds the lists of entries.
 */
import type { MessageFields, MessageTypes } from "#protocol";
import { CollectOpt } from "#protocol/requests/codex";
import { Refusal } from "#protocol/requests/common";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../game/feature";
import { kept, type Player } from "../game/player";
import { refuse } from "../game/refusal";
import { show } from "../game/show";
import { row } from "../game/tables";
import { tryToGain } from "../own/answers";
import { codex } from "../own/collection";
import { gift, owned, type Thing, thing } from "../own/things";

/** Boxes of the recommended teams that were opened. */
const boxesOf = kept("team-boxes", () => ({ open: [] as number[] }));

/** Both lists of entries travel whole every time; an activated one leaves the first of them. */
function answer(player: Player, fields: MessageFields<MessageTypes["DseCollectOpt"]>): void {
  const { found, active } = codex(player);
  const collect_id_list = found.filter((entry) => !active.includes(entry));
  player.send("DseCollectOpt", { res: 0, ...fields, collect_id_list, active_id_list: active });
}

function activate(player: Player, entry: number): void {
  const { found, active } = codex(player);
  // An entry can be activated once, and only after it was found. Both failures get the same code.
  if (!found.includes(entry) || active.includes(entry)) refuse(Refusal.ConditionMissing);
  active.push(entry);
}

function openBox(player: Player, id: number): Thing[] {
  const { open } = boxesOf(player);
  const team = row("troop_recommend_data", id) ?? refuse(Refusal.Invalid);
  if (open.includes(id)) refuse(Refusal.AlreadyTaken);
  // The spirits only have to be owned at this moment; opening the box doesn't take them.
  if (!team.spiritId.every((tid) => owned(player, thing(DropType.Spirit, tid)) > 0)) refuse(Refusal.ConditionMissing);
  // The box is noted after all checks, so one that was refused can be tried again later.
  open.push(id);
  return gift(team.rewardid);
}

export default {
  shows: [
    show<number>((player, known) => {
      const { found } = codex(player);
      // known is the length that the last run returned, so the slice holds what was added since:
      // with 5 known and 7 found, the last two are sent, one message each. The first run has no
      // known length and sends nothing. This needs found to grow only at its end.
      for (const active_id of found.slice(known ?? found.length)) answer(player, { type: CollectOpt.Found, active_id });
      return found.length;
    }),
  ],
  fills: {
    DseCollectOpt: { active_id: [2, 3], param: [4], troop_id: [1, 4], reward: [4] },
  },
  on: {
    DceCollectOpt(player, { type, param }) {
      const { res, gained } = tryToGain(player, () => {
        if (type === CollectOpt.OpenBox) return openBox(player, param);
        if (type === CollectOpt.Activate) activate(player, param);
        else if (type !== CollectOpt.State) refuse(Refusal.NotOpen);
        return [];
      });
      // This is read after the attempt, so that a box opened just now is already on the list.
      const troop_id = boxesOf(player).open;
      if (res) player.send("DseCollectOpt", { res, type });
      else if (type === CollectOpt.State) answer(player, { type, troop_id });
      else if (type === CollectOpt.Activate) answer(player, { type, active_id: param });
      else answer(player, { type, param, troop_id, reward: gained });
    },
  },
} satisfies Feature;
