/*
 * Runs a contract that a player pays for once while its event is on. The kept state goes from 0 to
 * 1 on signing and to 2 when the spirit is received, and no request moves it back. Task gifts hang
 * on the same state, since their count stays at 0 until the signing. A request passes through act,
 * and the answer carries the state, the tasks and what was given.
 */
import { Refusal } from "#protocol/requests/common";
import { EventGroup, SpiritContract } from "#protocol/requests/events";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { row } from "../../game/tables";
import { answer } from "../../own/answers";
import { EventGifts, isRunning, keptDuring, progress, runOf } from "../../own/events";
import { pay, type Thing, thing } from "../../own/things";

/** What the panel's label says as well. */
const PRICE = 980;

const contractOf = keptDuring(EventGroup.SpiritContract, "contract", () => ({ state: 0 }));
const gifts = new EventGifts(EventGroup.SpiritContract, "spirit_contract_challenge", {
  // nothing counts before the contract is signed, and then everything does
  count: (player, { counts }) => (contractOf(player).state ? progress(player, EventGroup.SpiritContract, counts) : 0),
  goal: ({ times }) => times,
  // The last digit of the run's id picks the entry: 381002 takes the second, at index 1. Without a
  // run the id counts as 1 and gives the first.
  gift: ({ reawardid }, player) => reawardid[((runOf(player, EventGroup.SpiritContract)?.id ?? 1) % 10) - 1],
});

function act(player: Player, type: number, param: number): Thing[] {
  if (!isRunning(player, EventGroup.SpiritContract)) refuse(Refusal.ActivityOver);
  const contract = contractOf(player);
  if (type === SpiritContract.Claim) return gifts.claim(player, param);
  if (type === SpiritContract.Sign) {
    if (contract.state) refuse(Refusal.AlreadyTaken);
    // The price is taken before the state moves, so a refusal in pay leaves the contract unsigned.
    pay(player, [thing(DropType.Cash, 0, PRICE)]);
    contract.state = 1;
  }
  if (type === SpiritContract.Receive) {
    // Unsigned is 0 and already received is 2, so both end in the same refusal.
    if (contract.state !== 1) refuse(Refusal.ConditionMissing);
    contract.state = 2;
    const spirit = row("event_calendar", runOf(player, EventGroup.SpiritContract)?.id ?? 0)?.param?.[2];
    return [thing(DropType.Spirit, Number(spirit))];
  }
  return [];
}

export default {
  fills: {
    DseSpiritContractChallenge: {
      rewardlist: "always",
      contract: "always",
      droplist: [SpiritContract.Claim, SpiritContract.Sign, SpiritContract.Receive],
    },
  },
  on: {
    DceSpiritContractChallenge(player, { type, param }) {
      const asked = { type, param };
      answer(
        player,
        "DseSpiritContractChallenge",
        asked,
        () => act(player, type, param),
        (droplist) => ({
          contract: contractOf(player).state,
          rewardlist: gifts.tasks(player),
          droplist,
        }),
      );
    },
  },
} satisfies Feature;
