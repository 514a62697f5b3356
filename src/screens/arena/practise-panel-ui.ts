/*
 * Shows the arena ladder and starts fights from it. Loading the panel asks the server for the
 * ladder and the shop list; the two answers fill the rank, prizes, opponents and ticket offer. The
 * side buttons stay disabled until a ladder has been drawn whole, and the ticket button until the
 * shop has given an offer. A fight passes on the player's own rank as kept from the ladder's
 * answer, and with no ticket left it turns to the ways of getting one instead.
 */
import { classByName, registered } from "#engine";
import { busySpinner, Scenes, skinned } from "#framework";
import { CfgHead, type DseArenaOpt, type DseShopOpt, MsgHead } from "#protocol";
import { ItemId } from "#protocol/requests/bag";
import { FightType } from "#protocol/requests/battle";
import { Notice } from "#protocol/requests/common";
import { Gate, Option } from "#protocol/requests/options";
import { ShopOpt } from "#protocol/requests/shop";
import { Drop, DropType, isRobot, Prop, Shop, Spirits, User } from "#rules";
import { confirm, floatError, floatText, Game, openPanel, refused, send, text } from "#runtime";
import {
  bracketDrops,
  bracketOf,
  CommonTop,
  FullPanel,
  levelGuide,
  openCard,
  showLevelGuide,
  showPrizes,
  TopCommonId,
} from "#uikit";
import { backToHub } from "../challenge-hub";
import { askEachDay } from "../each-day";
import { GetEnterDetailByID } from "../feature-gate";
import { ArenaRow, type Opponent, robotLook } from "./arena-row";

/**
 * Compared with the `shopid` of a shop answer, to tell a ticket purchase from other answers of the
 * same message.
 */
const TICKET_OFFER = 16;
const GROUND = 9;

/** The arena's ladder: who stands there to be challenged, and what a fight costs. */
@registered("game.ui.practise.PractisePanelUI")
export class PractisePanelUI extends skinned(FullPanel, "ui_arena") {
  /**
   * Stays 0 until a ladder with entries has come; the reward panel and the battle both receive it.
   */
  private selfrank = 0;
  /** What buys tickets; known when the shop has answered. */
  private offer: Shop.ShopData | undefined;

  override Load(): void {
    // The inherited loading runs only if the gate's lookup gives something; otherwise the call has
    // no effect.
    if (GetEnterDetailByID(Gate.Arena)) super.Load();
  }

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.ARENA);
    this.ownRank.text = "";
    this.tonight.visible = false;
    this.champion.source = null;
    this.shine.play();
    this.listRows(this.ItemGroup, ArenaRow, {
      fight: this.challenge,
      datum: ({ uid }) => openPanel("game.ui.user.OtherPlayerUI", {}, (card) => Object.assign(card, { userId: uid })),
      arrayBtn: () => openPanel("game.ui.spiritsSystem.SpiritsLineup"),
      userhead: ({ uid }) => (isRobot(uid) ? floatText(text("common.cpcInfo")) : openCard(uid)),
    });
    // Rows, offer and buttons start from nothing, because only the answers to the requests below
    // can fill or enable them.
    this.ItemGroup.items = [];
    this.offer = undefined;
    for (const way of this.ways) way.enabled = false;
    this.onTap(this.btnRank, () => openPanel("game.ui.rank.RankPanel", { panelType: [1] }));
    this.onTap(this.btnReward, () => openPanel("game.ui.practise.YanWuRewardPanel", { data: this.selfrank }));
    this.onTap(this.btnShop, () => openPanel("game.ui.shop.ShopPanelUI", { panelType: [3] }));
    this.onTap(this.explain, () => openPanel("game.ui.user.CommonExplainPanel", { panelType: [6] }));
    this.addBtn.enabled = !!this.offer;
    this.onTap(this.addBtn, this.getTickets);
    // The listeners are set before the requests go out, so that no answer can come unheard.
    this.listen(MsgHead.DseArenaOpt, this.answered);
    this.listen(MsgHead.DseShopOpt, this.bought);
    this.drawOn(this.countTickets, MsgHead.DseItemChange);
    this.sendMsg();
    askEachDay(this, () => send(MsgHead.DceShopOpt, { type: ShopOpt.List }));
  }

  override OnRelease(): void {
    super.OnRelease();
    backToHub();
  }

  sendMsg(): void {
    busySpinner()?.playLoading();
    send(MsgHead.DceArenaOpt, { type: 1 });
  }

  /** The level guide points at it. */
  get levelGuildGetChild() {
    // Null as long as the list has no rows, that is, before the ladder has been answered.
    return (this.ItemGroup.rows[0] as ArenaRow | undefined)?.fight ?? null;
  }

  private get ways() {
    return [this.btnRank, this.btnReward, this.btnShop];
  }

  private answered({ type, res, targetlist }: DseArenaOpt): void {
    // Stopped before any check, so that a refused or odd answer also ends the spinner that
    // `sendMsg` started.
    busySpinner()?.stopLoading();
    if (refused(res)) return;
    if (type !== 1) {
      confirm({ text: `演武场类型异常type=${type}` });
      return;
    }
    const { ranklist = [], selfrank = 0 } = targetlist ?? {};
    // An answer without `targetlist` counts as an empty ladder, and an empty ladder changes
    // nothing on the panel.
    if (!ranklist.length) return;
    this.selfrank = selfrank;
    this.ownRank.text = String(selfrank);
    const bracket = bracketOf(selfrank);
    // A rank outside the brackets hides this part, and the empty prize list below goes with it.
    this.tonight.visible = !!bracket;
    showPrizes(
      [
        [this.icon1, this.number1],
        [this.icon2, this.number2],
        [this.icon3, this.number3],
      ],
      bracket ? bracketDrops(bracket) : [],
    );
    // The ladder is cut at the first robot without a look. If that is index 2 of five opponents,
    // only indexes 0 and 1 become rows; -1 means that all of them can be drawn.
    const unknown = ranklist.findIndex(({ uid }) => isRobot(uid) && !robotLook(uid));
    const drawn = unknown < 0 ? ranklist : ranklist.slice(0, unknown);
    // The player's own row is told by its rank, not by a user id.
    this.ItemGroup.items = drawn.map((one): Opponent => ({ ...one, isOwn: one.rank === selfrank }));
    // Searched in the whole ladder, not in the cut one, so the picture appears even if the
    // player's own row was cut off.
    const own = ranklist.find(({ rank }) => rank === selfrank);
    this.champion.source = (own && Spirits.getSpiritHalfLengthPhotoImgUrl(own.bestskin)) ?? null;
    // After a cut the method ends here: the side buttons aren't enabled and the level guide isn't
    // shown.
    if (unknown >= 0) {
      console.warn(`the tables don't know the opponent ${ranklist[unknown].uid}`);
      return;
    }
    for (const way of this.ways) way.enabled = true;
    showLevelGuide(this);
  }

  private challenge({ uid, rank }: Opponent): void {
    levelGuide()?.setCover(false);
    if (!User.hasName(this)) return;
    // Without a ticket no battle opens: the error floats and the way to get tickets follows.
    if (!Prop.getPropItemCount(ItemId.ArenaTicket)) {
      floatError(Notice.NoArenaTicket);
      this.getTickets();
      return;
    }
    // With a `Num` of 30, level 29 takes the first branch and is given the option's text, level 30
    // the second. Without the option everybody takes the second.
    const skip = Game.ConfigData.getValue(CfgHead.global_options, Option.ArenaSkipLevel);
    if (skip && User.User().info.level < skip.Num) Scenes.setBattleSkip(999999, skip.Tips_l);
    else Scenes.setBattleSkip(-1);
    // Results and background are set before the battle opens; a class that isn't registered is
    // just passed over.
    classByName("game.ui.battle.ResultsArena")?.setRank(rank, this.selfrank);
    classByName("game.scene.BattleScenes")?.setBattleBg(GROUND, GROUND);
    Scenes.openBattle(FightType.Arena, uid, this.selfrank, rank);
  }

  // ---- tickets

  private countTickets(): void {
    this.ticketNumber.text = String(Prop.getPropItemCount(ItemId.ArenaTicket));
  }

  private getTickets(): void {
    if (!this.offer) return;
    // Packs the player already has come first; the shop is only offered when there are none.
    if (Prop.getPropItemCount(ItemId.ArenaTicketPack))
      openPanel("game.ui.bagSystem.batchUse.BatchUse", { data: [1, ItemId.ArenaTicketPack] });
    else openPanel("game.ui.shop.ShopBuyUI", { data: { ...this.offer, AlreadyBuy: Shop.getyigouArr() } });
  }

  /**
   * Hears the shop's list as well as purchases; a falsy `res` means success. Each success rebuilds
   * the offer from the config table, and if no row sells the ticket the offer is undefined and the
   * button is disabled.
   */
  private bought({ res, shopid, droplist, buylist }: DseShopOpt): void {
    if (!res) {
      Shop.setyigouArr(buylist);
      const row = Game.ConfigData.getTableArray(CfgHead.shop_data).find(({ itemId }) => itemId === ItemId.ArenaTicket);
      this.offer = row && { config: row, dropData: Drop.getDropItem(DropType.Item, ItemId.ArenaTicket, 1) };
      this.addBtn.enabled = !!this.offer;
    }
    const isTicket = !res && shopid === TICKET_OFFER && Drop.dropsIn(droplist).length === 1;
    // the shop may lie above, and tells it
    if (!Game.Module.GetModule("game.ui.shop.ShopPanelUI").onStage) {
      if (isTicket) floatText(text("common.buy_complate"));
      else refused(res);
    }
    this.countTickets();
  }
}
