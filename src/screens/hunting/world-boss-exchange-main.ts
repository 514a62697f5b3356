/*
 * Lists the exchange offers from the config and sends a request when a row's button, or the one
 * for everything, is tapped. Both ways meet in exchange, and the server's answer comes back to
 * answered. The amounts are read from the storage when a row is drawn, so the list is redrawn on
 * opening, on item changes and after a success.
 */
import { ItemRenderer, registered } from "#engine";
import { skinned } from "#framework";
import { CfgHead, type DseGuildBigEarthExchangeOpt, MsgHead, type TableRow } from "#protocol";
import { ALL_TROPHIES } from "#protocol/requests/world-map";
import { Drop, Prop } from "#rules";
import { Game, openPanel, refused, send } from "#runtime";
import { Dialog, showGained } from "#uikit";

const SOME = 0x000000;
const NONE = 0xeb3535;

type Offer = TableRow<"guild_world_boss_exchange">;

@registered("game.ui.worldActivities.WorldBossExchangeItem")
export class WorldBossExchangeItem extends skinned(ItemRenderer<Offer>, "ui_guild_world_boss_exchange_item") {
  override dataChanged(): void {
    const { fromtype, fromid, fromcount, totype, toid, tocount } = this.data;
    const owned = Prop.getPropItemCount(fromid);
    this.itemSource.SetData(Drop.getDropItem(fromtype, fromid, fromcount));
    this.itemTarget.SetData(Drop.getDropItem(totype, toid, tocount));
    this.labelAmount.text = `剩余信物：${owned}`;
    this.labelAmount.color = owned > 0 ? SOME : NONE;
  }
}

/** Trophies of the beasts for things that one can use. */
@registered("game.ui.worldActivities.WorldBossExchangeMain")
export class WorldBossExchangeMain extends skinned(Dialog, "ui_guild_world_boss_exchange_main") {
  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.groupContent, WorldBossExchangeItem, {
      btnExchange: ({ id, fromid }) => {
        // One trophy is enough to ask. With 4 of 5 the request still goes out, and the server's
        // refusal is told.
        if (Prop.getPropItemCount(fromid) > 0) this.exchange(id);
      },
    });
    // the trophies may change before the answer or after it
    this.drawOn(this.draw, MsgHead.DseItemChange);
    this.listen(MsgHead.DseGuildBigEarthExchangeOpt, this.answered);
    this.onTap(this.btnExchangeAll, () =>
      openPanel("game.ui.worldActivities.WorldBossExchangeConfirm", { data: () => this.exchange(ALL_TROPHIES) }),
    );
  }

  private draw(): void {
    // A new array, so the list never holds the config table's own one.
    this.groupContent.items = [...Game.ConfigData.getTableArray(CfgHead.guild_world_boss_exchange)];
  }

  private exchange(id: number): void {
    send(MsgHead.DceGuildBigEarthExchangeOpt, { id, times: 1 });
  }

  private answered({ res, reward }: DseGuildBigEarthExchangeOpt): void {
    // After a refusal nothing was gained and the rows stay as they are.
    if (refused(res, MsgHead.DseGuildBigEarthExchangeOpt)) return;
    showGained(reward);
    this.draw();
  }
}
