import type { MessageFields, MessageTypes } from "#protocol";
import { CollectOpt } from "#protocol/requests/codex";
import { Refusal } from "#protocol/requests/common";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../game/feature";
import { kept, type Player } from "../game/player";
import { attempt, refuse } from "../game/refusal";
import { show } from "../game/show";
import { row } from "../game/tables";
import { codex } from "../own/collection";
import { gain, gift, owned, type Thing, thing } from "../own/things";

/** Boxes of the recommended teams that were opened. */
const boxesOf = kept("team-boxes", () => ({ open: [] as number[] }));

/** All lists travel whole every time; an activated entry leaves the first one. */
function answer(player: Player, fields: MessageFields<MessageTypes["DseCollectOpt"]>): void {
  const { found, active } = codex(player);
  const collect_id_list = found.filter((entry) => !active.includes(entry));
  const troop_id = boxesOf(player).open;
  player.send("DseCollectOpt", { res: 0, ...fields, collect_id_list, active_id_list: active, troop_id });
}

function activate(player: Player, entry: number): void {
  const { found, active } = codex(player);
  if (!found.includes(entry) || active.includes(entry)) refuse(Refusal.ConditionMissing);
  active.push(entry);
}

function openBox(player: Player, id: number): Thing[] {
  const { open } = boxesOf(player);
  const team = row("troop_recommend_data", id) ?? refuse(Refusal.Invalid);
  if (open.includes(id)) refuse(Refusal.AlreadyTaken);
  if (!team.spiritId.every((tid) => owned(player, thing(DropType.Spirit, tid)) > 0)) refuse(Refusal.ConditionMissing);
  open.push(id);
  return gain(player, gift(team.rewardid));
}

export default {
  shows: [
    show<number>((player, known) => {
      const { found } = codex(player);
      if (known === undefined) answer(player, { type: CollectOpt.State });
      else for (const active_id of found.slice(known)) answer(player, { type: CollectOpt.Found, active_id });
      return found.length;
    }),
  ],
  on: {
    DceCollectOpt(player, { type, param }) {
      let drops: Thing[] = [];
      const res = attempt(() => {
        if (type === CollectOpt.Activate) activate(player, param);
        else if (type === CollectOpt.OpenBox) drops = openBox(player, param);
        else if (type !== CollectOpt.State) refuse(Refusal.NotOpen);
      });
      answer(player, { res, type, active_id: type === CollectOpt.Activate ? param : 0, param, reward: { drops } });
    },
  },
} satisfies Feature;
