/*
 * Trades a player's points for goods of the exchange table. A purchase checks everything before it
 * changes the player's record, and the reply then reads that same record, so the list and the
 * points it shows already include the purchase.
 */
import { Refusal } from "#protocol/requests/common";
import { PineconeExchange } from "#protocol/requests/games";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { rows } from "../../game/tables";
import { answer } from "../../own/answers";
import { exchangeOf } from "../../own/pinecones";
import { type Thing, thing } from "../../own/things";

/**
 * Below zero a limit means unlimited and comes out as -1. Otherwise it is what remains: a limit of
 * 5 with 2 bought gives 3.
 */
const left = (player: Player, id: number, limit: number) =>
  limit < 0 ? -1 : limit - (exchangeOf(player).bought[id] ?? 0);

/** @param place in the list, from 1 */
function buy(player: Player, place: number, count: number): Thing[] {
  // Places count from 1, so place 1 is row 0, and 0 or a place past the end finds no row and is
  // refused.
  const goods = rows("pinecone_exchange_data")[place - 1] ?? refuse(Refusal.Invalid);
  const exchange = exchangeOf(player);
  const rest = left(player, goods.id, goods.Limits);
  // The -1 of unlimited goods must skip the comparison, or every count would exceed it.
  if (count < 1 || (rest >= 0 && count > rest)) refuse(Refusal.Invalid);
  if (exchange.points < goods.Score * count) refuse(Refusal.ConditionMissing);
  exchange.points -= goods.Score * count;
  exchange.bought[goods.id] = (exchange.bought[goods.id] ?? 0) + count;
  return [thing(goods.Type, goods.Item, goods.Count * count)];
}

export default {
  fills: {
    DsePineconeExchangeOpt: { itemlist: "always", ticketcount: "always", droplist: [2] },
  },
  on: {
    DcePineconeExchangeOpt(player, { type, exchangeid, count }) {
      answer(
        player,
        "DsePineconeExchangeOpt",
        { type, exchangeid, count },
        () => (type === PineconeExchange.Buy ? buy(player, exchangeid, count) : []),
        (droplist) => ({
          itemlist: rows("pinecone_exchange_data").map(({ id, Limits }) => ({
            exchangeid: id,
            count: left(player, id, Limits),
          })),
          ticketcount: exchangeOf(player).points,
          droplist,
        }),
      );
    },
  },
} satisfies Feature;
