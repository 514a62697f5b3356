import { registered } from "#engine";
import { getyigouArr, setyigouArr } from "#rules/shop";

/** What the player has bought already, for all who sell: the rules keep it. */
@registered("game.ui.shop.ShopManager")
// biome-ignore lint/complexity/noStaticOnlyClass: others find it by its registered name
export class ShopManager {
  static readonly setyigouArr = setyigouArr;
  static readonly getyigouArr = getyigouArr;
}
