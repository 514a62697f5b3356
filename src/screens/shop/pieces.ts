import { MsgHead, type TableRow } from "#protocol";
import { type DropDescriptor, User } from "#rules";
import { Game, keepWhenRefused } from "#runtime";

/** The panel value of the dialog that buys pieces of a spirit. */
export interface FragmentGoodsData {
  dropData: DropDescriptor;
  config: TableRow<"decree_shop_new">;
}

keepWhenRefused(MsgHead.DseNewDecreeShopOpt, "decreeshop");

/** How many pieces of a spirit the player's VIP level still allows today. */
export function piecesLeft({ id, vipnumDay }: TableRow<"decree_shop_new">, bought = boughtOf(id)): number {
  const most = vipnumDay[User.User().info.vipLevel] ?? 0;
  return most === -1 ? Number.POSITIVE_INFINITY : Math.max(0, most - bought);
}

const boughtOf = (spirit: number) =>
  Game.GameData.getValue(MsgHead.DseNewDecreeShopOpt)?.decreeshop.find(({ id }) => id === spirit)?.times ?? 0;
