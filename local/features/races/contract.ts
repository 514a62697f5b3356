import { Refusal } from "#protocol/requests/common";
import { SpiritContract } from "#protocol/requests/events";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { rows } from "../../game/tables";
import { during, EventGifts, groupOf, keptDuring, tryToGain } from "../../own/events";
import { pay, type Thing, thing } from "../../own/things";

const CONTRACT = 38;
/** What the panel's label says as well. */
const PRICE = 980;

const contractOf = keptDuring(CONTRACT, "contract", () => ({ state: 0 }));
const gifts = new EventGifts(CONTRACT, "spirit_contract_challenge", {
  count: (player) => during(player, CONTRACT, "swept"),
  goal: ({ times }) => times,
  gift: ({ reawardid }) => reawardid[0],
});

function act(player: Player, type: number, param: number): Thing[] {
  const contract = contractOf(player);
  if (type === SpiritContract.Claim) {
    if (!contract.state) refuse(Refusal.ConditionMissing);
    return gifts.claim(player, param);
  }
  if (type === SpiritContract.Sign) {
    if (contract.state) refuse(Refusal.AlreadyTaken);
    pay(player, [thing(DropType.Cash, 0, PRICE)]);
    contract.state = 1;
  }
  if (type === SpiritContract.Receive) {
    if (contract.state !== 1) refuse(Refusal.ConditionMissing);
    contract.state = 2;
    const spirit = rows("event_calendar").find(({ id }) => groupOf(id) === CONTRACT)?.param?.[2];
    return [thing(DropType.Spirit, Number(spirit))];
  }
  return [];
}

export default {
  on: {
    DceSpiritContractChallenge(player, { type, param }) {
      const { res, drops } = tryToGain(player, () => act(player, type, param));
      const droplist = drops.length ? { drops } : undefined;
      const contract = contractOf(player).state;
      player.send("DseSpiritContractChallenge", {
        res,
        type,
        param,
        contract,
        rewardlist: gifts.tasks(player),
        droplist,
      });
    },
  },
} satisfies Feature;
