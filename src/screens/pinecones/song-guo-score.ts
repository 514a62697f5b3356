/*
 * Lists the goods that pinecones buy and redraws them from each accepted reply. Loading asks for
 * the state, and tapping a row opens the purchase dialog with that row's data. The reply to a
 * purchase reaches the same listener, which renews stock and score and shows the reward.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { CfgHead, type DsePineconeExchangeOpt, MsgHead } from "#protocol";
import { EventGroup } from "#protocol/requests/events";
import { PineconeExchange } from "#protocol/requests/games";
import { Activity, ActivityRegistry, Drop } from "#rules";
import { Game, openPanel, refused, send } from "#runtime";
import { BagManager, Button, FullPanel, toggle } from "#uikit";
import { endWithEvent } from "../end-with-event";
import type { ExchangeChoice } from "./song-guo-que-ren-ui";

class ExchangeRow extends skinned(ItemRenderer<ExchangeChoice>, "ui_pinecone_exchange_item") {
  override dataChanged(): void {
    const { row, left } = this.data;
    const isGone = left === 0;
    this.itemComp.SetData(Drop.getDropItem(row.Type, row.Item, row.Count));
    this.soldout.visible = this.blackBg.visible = isGone;
    // A row that is sold out takes no touches, so it cannot open the dialog.
    this.touchEnabled = this.touchChildren = !isGone;
    // A negative Limits means no limit, so there is no stock to show.
    toggle(this.leftGroup, row.Limits >= 0);
    this.count.text = String(left);
    this.moneyNumber.text = String(row.Score);
  }
}

@registered("game.ui.songGuo.SongGuoScore")
export class SongGuoScore extends skinned(FullPanel, "ui_pinecone_exchange") {
  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.itemGroup, ExchangeRow, {}, (data) => openPanel("game.ui.songGuo.SongGuoQueRenUI", { data }));
    this.onTap(this.buyBtn, () => Button.gotoPanel("game.ui.shop.ShopPanelUI", 1));
    this.listen(MsgHead.DsePineconeExchangeOpt, this.answered);
    endWithEvent(this, EventGroup.Pinecones);
    const { start, end } = ActivityRegistry.getActivityData(1, EventGroup.Pinecones);
    this.lasttime.text = Activity.getActivityTimeStr(start, end);
    send(MsgHead.DcePineconeExchangeOpt, { type: PineconeExchange.State });
  }

  private answered({ res, itemlist, ticketcount, droplist }: DsePineconeExchangeOpt): void {
    // After a refusal the rows stay as they were.
    if (refused(res)) return;
    this.owncount.text = String(ticketcount);
    // place counts the server's entries, including those without a config row: if the second of
    // three is dropped, the others keep places 0 and 2, which the purchase relies on.
    this.itemGroup.items = itemlist.flatMap(({ exchangeid, count }, place) => {
      const row = Game.ConfigData.getValue(CfgHead.pinecone_exchange_data, exchangeid);
      return row ? [{ row, left: count, score: ticketcount, place }] : [];
    });
    // A reply without drops yields no gained item and opens no reward panel.
    const [gained] = Drop.getDropDataList(droplist);
    if (gained) BagManager.OpenMultipleRewards([gained]);
  }
}
