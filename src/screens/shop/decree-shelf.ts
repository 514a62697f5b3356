/*
 * Offers spirit pieces for decrees, filtered by grade. Loading the shelf asks the server for the
 * day's purchases, and for the codex too when no ids are known yet; the answers lead to a redraw.
 * A redraw turns codex ids into offers, keeps the chosen grades, sorts them and hands them to the
 * list, whose tiles work out for themselves how many pieces are left. A purchase made in the
 * dialog is answered by the same message as the day's state, so the shelf redraws after it as
 * well.
 */
import { ItemRenderer, skinned } from "#engine";
import { CfgHead, type DseCollectOpt, MsgHead, type TableRow } from "#protocol";
import { CollectOpt } from "#protocol/requests/codex";
import { DecreeShopOpt } from "#protocol/requests/shop";
import { Collect, Currency, Drop, DropType, Spirits } from "#rules";
import { Game, openPanel, refused, send, text } from "#runtime";
import { TabPage, TipController, toggle } from "#uikit";
import { askEachDay } from "../each-day";
import { type FragmentGoodsData, piecesLeft } from "./pieces";

/**
 * Extends the dialog's panel value, so that a tapped row can be handed to the dialog as it is.
 */
interface PieceOffer extends FragmentGoodsData {
  grade: number;
  order: number;
  isFielded: boolean;
}

/** The grades that each filter shows. */
const filters = [[5, 4, 3, 2], [5], [4], [3, 2]];

/** Under pieces of R and SR; the rest is precious. */
const grounds: Record<number, string | undefined> = {
  2: "assets/common/card_blue.png",
  3: "assets/common/card_purple.png",
};

/** Pieces of all spirits that the codex knows; those in the team come first. */
export class DecreeShelf extends skinned(TabPage, "ui_shop_decree") {
  private grades = filters[0];

  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.list, PieceTile, {}, (data) => {
      if (piecesLeft(data.config) > 0) openPanel("game.ui.shop.ShopYuZhaBuyUI2", { data });
    });
    this.tabButtons([this.all, this.ur, this.ssr, this.sr], this.filter);
    this.onTap(this.getDecreeBtn, () => openPanel("game.ui.reforge.ReforgeMain"));
    TipController.AddTo(this, this.rewardInformation, this.decreeTip);
    this.listen(MsgHead.DseNewDecreeShopOpt, this.draw);
    this.listen(MsgHead.DseCollectOpt, this.collected);
    askEachDay(this, () => send(MsgHead.DceNewDecreeShopOpt, { type: DecreeShopOpt.State }));
    if (!collection().length) send(MsgHead.DceCollectOpt, { type: CollectOpt.State });
  }

  private filter(place: number): void {
    this.grades = filters[place];
    this.scroller.scrollV = 0;
    this.draw();
  }

  private collected({ res }: DseCollectOpt): void {
    if (!refused(res)) this.draw();
  }

  private draw(): void {
    // Compared by identity, which holds because the filter stores the arrays of `filters`
    // themselves and not copies.
    const isAll = this.grades === filters[0];
    // the team leads the whole list, and within a grade the list of that grade
    const rank = ({ isFielded, grade }: PieceOffer) => (isAll && isFielded ? 100 : 2 * grade + Number(isFielded));
    // With the last filter a fielded grade 3 ranks 7, another grade 3 ranks 6 and a fielded grade
    // 2 ranks 5, so the team moves up only inside its grade. In the whole list its 100 beats the
    // 10 of an unfielded grade 5.
    const offers = collection()
      .flatMap(offerOf)
      .filter(({ grade }) => this.grades.includes(grade))
      .sort((a, b) => rank(b) - rank(a) || b.order - a.order);
    this.list.items = offers;
    toggle(this.noSpirit, offers.length === 0);
  }
}

/**
 * Empty while the codex is unknown, which is what makes OnLoad ask for it.
 */
const collection = () => {
  const codex = Collect.collectMsgData();
  return codex ? [...codex.collect_id_list, ...codex.active_id_list] : [];
};

/** Awakened forms, whose ids end in 1, are not sold. */
function offerOf(id: number): PieceOffer[] {
  const entry: TableRow<"spirit_collect_data"> | undefined = Game.ConfigData.getValue(CfgHead.spirit_collect_data, id);
  // Id 70 leads to row 7, while 71 leaves a remainder and gets no row.
  const config = id % 10 ? undefined : Game.ConfigData.getValue(CfgHead.decree_shop_new, id / 10);
  // Passing 0 as bought gives the whole daily allowance: a spirit with none is hidden, but one
  // whose allowance is used up stays and shows as sold out.
  if (!entry || !config || piecesLeft(config, 0) === 0) return [];
  const isFielded = Spirits.getTeamSpiritArray().some(({ data }) => data.tid === config.id);
  const dropData = Drop.getDropItem(DropType.SpiritPiece, config.id, config.count);
  return [{ config, dropData, grade: entry.grade, order: entry.order, isFielded }];
}

export class PieceTile extends skinned(ItemRenderer<PieceOffer>, "ui_shop_item_decree") {
  override dataChanged(): void {
    const { config, dropData, isFielded } = this.data;
    const left = piecesLeft(config);
    this.state = left > 0 ? "up" : "soldout";
    if (left > 0) this.goodsGround.source = grounds[dropData.param?.Grade] ?? "assets/common/card_orange.png";
    this.goodsItem.SetData(dropData);
    this.goodsName.text = config.name_l;
    this.goodsName.color = dropData.nameColor ?? 0;
    // Without a daily limit `left` is infinite, and no number is shown.
    this.goodsLimit.text = Number.isFinite(left) ? text("shop.everyIdNumber", left) : "";
    this.online.visible = isFielded;
    this.btnBuy.icon = Drop.getDropIcon(DropType.Currency, Currency.Decree);
    this.btnBuy.label = String(config.discountCost);
  }
}
