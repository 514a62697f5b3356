/*
 * Lists the gift boxes of a guild and the progress of the shared chest. Taps send requests through
 * GuildManager, and the answers come back to one listener, which plays the opening effect, redraws
 * chest and list, and shows gains. Rows derive their look from status and time left, and the panel
 * has them do so again once a second, because a box can run out while it is on screen. For an
 * opened box the effect must start before the list is replaced, as it needs the old row.
 */
import { Image, ItemRenderer, registered } from "#engine";
import { Dates, skinned } from "#framework";
import { CfgHead, type DseGuildGift, type GuildGift, type GuildGiftData, MsgHead } from "#protocol";
import { GuildGift as Gift, OPEN_ALL_LEVEL } from "#protocol/requests/guild";
import { Gate, Privilege } from "#protocol/requests/options";
import { Drop, DropType, privilege, User } from "#rules";
import { Game, openPanel, refused } from "#runtime";
import { CommonTop, DropItemIcon, EffectPlayer, FloatAward, FullPanel, showGained, TopCommonId, toggle } from "#uikit";
import { GetEnterDetailByID } from "../feature-gate";
import { GuildManager } from "./guild-manager";
import { closeWithGuild, orLeave } from "./membership";

const OPENED = 1;
const FLIGHT_MS = 300;

const rowOf = (tblid: number) => Game.ConfigData.getValue(CfgHead.guild_gift, tblid);
/**
 * Expiry comes as text in seconds on the server's clock: "1900" at server time 1000 leaves 900,
 * and a moment already past gives 0 instead of a negative number.
 */
const secondsLeft = ({ expiretime }: GuildGift) => Math.max(0, Number.parseInt(expiretime, 10) - Dates.GetServerTime());

/**
 * Only the first drop stands for the content; a reward without drops gives undefined, and callers
 * fall back on that.
 */
function contentOf({ reward }: Pick<GuildGift, "reward">) {
  const [drop] = Drop.dropsIn(reward);
  return drop && Drop.getDropItem(drop.type, drop.index, drop.amount);
}

/** A box from somebody: closed, opened, or forgotten for too long. */
@registered("game.ui.guild.GuildGiftItem")
export class GuildGiftItem extends skinned(ItemRenderer<GuildGift>, "ui_guild_gift_item") {
  override dataChanged(): void {
    const { tblid, status, fromname } = this.data;
    const isOpened = status === OPENED;
    // An opened box shows what was in it. A closed one, or an opened one with an empty reward,
    // shows the box itself.
    const shown = (isOpened && contentOf(this.data)) || Drop.getDropItem(DropType.GuildGift, tblid);
    this.itemComp.SetData(shown);
    this.nameTxt.text = shown.name ?? "";
    this.fromTxt.text = fromname;
    this.keyNumTxt.text = `x${rowOf(tblid)?.key ?? 0}`;
    this.pass();
  }

  /** Time passes. */
  pass(): void {
    // Runs from dataChanged and again each second, so it may only depend on the row's data and the
    // clock. Status 0 with 900 seconds left shows the open button and the time; at 0 seconds these
    // give way to the delete button and the overdue mark, without any message.
    const { tblid, status } = this.data;
    const isOpened = status === OPENED;
    const rest = secondsLeft(this.data);
    const isForgotten = !isOpened && !rest;
    this.timeTxt.text = Dates.Format1(rest);
    this.timeTxt.visible = this.drawBtn.visible = !isOpened && rest > 0;
    this.delBtn.visible = isOpened || !rest;
    this.receiveImg.visible = isOpened;
    this.overdueImg.visible = isForgotten;
    // A forgotten box shows the key group even when its count is 0; others need a key in their
    // config row.
    this.keyGroup.visible = isForgotten || !!rowOf(tblid)?.key;
    const content = contentOf(this.data);
    // what was in it comes with the next list
    if (isForgotten && content) this.itemComp.SetData(content);
  }
}

/** Boxes that members share with each other, and the chest that all their keys open. */
@registered("game.ui.guild.GuildGiftMain")
export class GuildGiftMain extends skinned(FullPanel, "ui_guild_gift_main") {
  override Load(): void {
    if (GetEnterDetailByID(Gate.GuildDonations)) super.Load();
  }

  override OnLoad(): void {
    super.OnLoad();
    closeWithGuild(this);
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.GuildGift);
    this.listRows(this.itemList, GuildGiftItem, {
      drawBtn: ({ id }) => GuildManager.DceGuildGiftSend(Gift.Open, id),
      delBtn: ({ id }) => GuildManager.DceGuildGiftSend(Gift.Delete, id),
    });
    const { level } = User.User().info;
    const forVip = privilege(Privilege.OpenAllGifts);
    toggle(this.receiveBtn, !!forVip || level >= OPEN_ALL_LEVEL);
    // Both stay off until a list with at least one box has been drawn.
    this.receiveBtn.enabled = this.confirmBtn.enabled = false;
    this.listen(MsgHead.DseGuildGift, this.answered);
    this.onTap(this.confirmBtn, () => GuildManager.DceGuildGiftSend(Gift.Tidy));
    this.onTap(this.receiveBtn, () => GuildManager.DceGuildGiftSend(Gift.OpenAll));
    this.onTap(this.ruleBtn, () => openPanel("game.ui.user.CommonExplainPanel", { panelType: [8] }));
    this.every(1000, () => {
      for (const row of this.itemList.rows as GuildGiftItem[]) row.pass();
    });
    // Sent last, when the listener already stands. Only this first request carries orLeave, so a
    // later refusal keeps the panel and its list.
    GuildManager.DceGuildGiftSend(Gift.List, null, orLeave(this));
  }

  private answered({ res, type, id, guildgift, reward }: DseGuildGift): void {
    if (refused(res, MsgHead.DseGuildGift, type)) return;
    // Has to come before draw: the new list may no longer hold this box at the same place, or at
    // all.
    if (type === Gift.Open) this.burst(id, reward);
    // Taken before the items change and put back after, so that opening a box doesn't move the
    // view. Tidying goes to the top instead.
    const place = this.itemScroller.scrollV;
    if (guildgift) this.draw(guildgift);
    this.itemScroller.scrollV = type === Gift.Tidy ? 0 : place;
    if (type === Gift.OpenAll) showGained(reward);
  }

  private draw(state: GuildGiftData): void {
    const { nextgiftid, giftlevel, nexthaveexp, nextneedexp, keyenergy, nextgiftneedkey, giftlist } = state;
    const next = rowOf(nextgiftid);
    // An unknown next gift leaves the chest as it was, while the list below is still drawn.
    if (next) {
      this.nameTxt.text = next.name_l;
      this.levelTxt.text = `Lv.${giftlevel}`;
      this.iconImg.source = `assets/icon/items/${next.icon}.png`;
      // Also true for 0 of 0, which keeps the division below from a zero divisor.
      const isFull = nexthaveexp >= nextneedexp;
      this.expTxt.text = isFull ? "max" : `${nexthaveexp}/${nextneedexp}`;
      this.expImg.percentWidth = isFull ? 100 : (100 * nexthaveexp) / nextneedexp;
      this.progressTxt.text = `${keyenergy}/${nextgiftneedkey}`;
      // Keys may exceed the need: 30 of 40 gives 75, 50 of 40 stops at 100, and a need of 0 shows
      // an empty bar.
      this.progressImg.percentWidth = nextgiftneedkey ? Math.min(100, (100 * keyenergy) / nextgiftneedkey) : 0;
    }
    this.itemList.items = giftlist;
    toggle(this.noGiftGroup, !giftlist.length);
    this.receiveBtn.enabled = this.confirmBtn.enabled = giftlist.length > 0;
  }

  /** The box bursts; what was in it flies to the player, its keys to the chest. */
  private burst(id: string, reward: GuildGift["reward"]): void {
    // A box that has no row at the moment opens without an effect; the rest of the answer is
    // handled all the same.
    const row = (this.itemList.rows as GuildGiftItem[]).find(({ data }) => data.id === id);
    if (!row) return;
    const { x, y } = row.localToGlobal(50, 40);
    const effect = new EffectPlayer(this, this.burstGroup, "ui_guild_gift_baodian");
    const local = this.burstGroup.globalToLocal(x + 20, y + 30);
    Object.assign(effect, { x: local.x, y: local.y });
    effect.playOnce("normal", () => effect.Release());
    // Keys, content and start point are settled now, because the row may hold another box once the
    // delay is over.
    const hasKeys = !!rowOf(row.data.tblid)?.key;
    const content = contentOf({ reward });
    this.after(FLIGHT_MS, () => {
      const icon = new DropItemIcon();
      icon.data = content;
      const bag = this.giftPointGroup.localToGlobal(0, 0);
      FloatAward.Ins.play(icon, x, y, bag.x, bag.y);
      if (!hasKeys) return;
      const chest = this.progressTxt.localToGlobal(0, 0);
      FloatAward.Ins.play(new Image("assets/icon/currency/icon_energy.png"), x, y, chest.x, chest.y);
    });
  }
}
