/*
 * Shows a lantern for each kind of gift that is there and, below, the page of the chosen one.
 * Opening asks the server for the state, and the lanterns are built when an answer comes, not
 * before. From then on answers are looked at just for refusals, which are told here on behalf of
 * the pages. Taps and the first choice both go through choose, which turns a locked tab down and
 * leaves the open page in place.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { Config, PlatformType, platform } from "#framework";
import { CfgHead, type DseDailyActivityOpt, MsgHead, type TableRow } from "#protocol";
import { EventGroup } from "#protocol/requests/events";
import { SingleValue } from "#protocol/requests/player";
import { DailyActivityOpt } from "#protocol/requests/welfare";
import { ActivityRegistry, User } from "#rules";
import { floatText, Game, refused, send, text } from "#runtime";
import { CommonTop, Dot, DotKind, FullPanel, showGained, type TabPage, TopCommonId } from "#uikit";
import { askEachDay } from "../each-day";
import { ChengZhangMoneyUI } from "./cheng-zhang-money-ui";
import { DailySumPanel } from "./daily-sum-panel";
import { EveryDayQianDaoPanel } from "./every-day-qian-dao-panel";
import { FoodBuJiPanel } from "./food-bu-ji-panel";
import { InviteGiftPanel } from "./invite-gift-panel";
import { LvReweadPanel } from "./lv-rewead-panel";
import { ResourceBackPanel } from "./resource-back-panel";
import { ShiShenTouZiPanel } from "./shi-shen-tou-zi-panel";

type Tab = TableRow<"welfare_center_data">;

const INVESTMENT = 4;
/** So many lanterns find room beside each other. */
const IN_SIGHT = 6;

/**
 * Keyed by the id of the row in welfare_center_data. choose takes the entry apart unchecked, so a
 * row that isThere lets through needs one here.
 */
const PAGES: Record<number, { type: new () => TabPage; bar: TopCommonId }> = {
  1: { type: FoodBuJiPanel, bar: TopCommonId.TILIBUJI },
  2: { type: LvReweadPanel, bar: TopCommonId.LVJIANGLI },
  3: { type: EveryDayQianDaoPanel, bar: TopCommonId.YUEQIAN },
  4: { type: ShiShenTouZiPanel, bar: TopCommonId.TOUZI },
  5: { type: DailySumPanel, bar: TopCommonId.DAILY_SUM },
  6: { type: ChengZhangMoneyUI, bar: TopCommonId.DAILY_SUM },
  7: { type: InviteGiftPanel, bar: TopCommonId.INVITE_GIFT },
  8: { type: ResourceBackPanel, bar: TopCommonId.RESOURCES_BACK },
};

/** What this mini-game runtime may not sell or share while it is examined. */
const NOT_IN_REVIEW = [5, 6, 7];

/**
 * Beyond openTurn and the audit, two tabs hang on the player's data: 7 on the invitations being in
 * state 1, and 8 on a single value that is kept as the string "1".
 */
function isThere({ id, openTurn }: Tab): boolean {
  if (
    !openTurn ||
    (Config.IsAudit && platform.platformType === PlatformType.OtherMiniGame && NOT_IN_REVIEW.includes(id))
  )
    return false;
  if (id === 7) return ActivityRegistry.getActivityData(1, EventGroup.Invitations).state === 1;
  return id !== 8 || User.getUserSingleData(SingleValue.MissedRewards) === "1";
}

/** The fund has a dot for each of its lists. */
const FUND_DOTS = "41,45,46";
/**
 * A lantern's dot takes the list as one string, while isDue splits it and is content with one that
 * is lit. A row without redDot gives "0".
 */
const dotsOf = ({ redDot = 0 }: Tab) => (redDot === 41 ? FUND_DOTS : String(redDot));
const isDue = (tab: Tab) =>
  dotsOf(tab)
    .split(",")
    .some((id) => Dot.GetDotState(DotKind.Function, id).dot);

/**
 * Without a row in the base table this is 0, and the investment is locked for nobody.
 */
const investmentLevel = () => Game.ConfigData.getTableArray(CfgHead.spirit_investment_base)[0]?.openLevel ?? 0;
const isLocked = ({ id }: Tab) => id === INVESTMENT && User.User().info.level < investmentLevel();

class Lantern extends skinned(ItemRenderer<Tab>, "ui_welfare_center_type") {
  override dataChanged(): void {
    const { iconBg, unlockIcon } = this.data;
    this.lockLevel.visible = isLocked(this.data);
    // A locked lantern without a picture of its own for that keeps the usual one.
    this.activityType.source = `assets/ui/welfare_center/${(isLocked(this.data) && unlockIcon) || iconBg}.png`;
    this.FuliDot.data = dotsOf(this.data);
  }
}

/** What the town gives away day by day: a lantern for each kind of gift, and its place above. */
@registered("game.ui.fuLiCenter.FuLiCenterPanel")
export class FuLiCenterPanel extends skinned(FullPanel, "ui_welfare_center") {
  private tabs: Tab[] = [];
  private tab: Tab | undefined;

  override OnLoad(): void {
    super.OnLoad();
    this.activityType.items = [];
    // No tab means that the lanterns are still to be built; answered goes by this.
    this.tab = undefined;
    this.listRows(this.activityType, Lantern, {}, this.choose);
    this.listen(MsgHead.DseDailyActivityOpt, this.answered);
    this.listen(MsgHead.DseResourcesBack, ({ res, awardlist }) => showGained(res ? null : awardlist));
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.FULIZHONGXIN);
    askEachDay(this, this.ask);
  }

  private ask(): void {
    send(MsgHead.DceDailyActivityOpt, { type: DailyActivityOpt.State });
  }

  private answered({ res, type }: DseDailyActivityOpt): void {
    // Even a refused answer builds the lanterns, from the data at hand. Later answers about the
    // state itself, which is asked for again each day, are passed over in silence.
    if (!this.tab) this.showTabs();
    else if (type !== DailyActivityOpt.State) refused(res);
  }

  /** Opens what was asked for, else what has something to give. */
  private showTabs(): void {
    const tabs = Game.ConfigData.getTableArray(CfgHead.welfare_center_data).filter(isThere);
    this.tabs = tabs;
    this.activityType.items = tabs;
    // Counts from 1 among the lanterns that are there, not by id: with tabs 2, 4 and 6, a wanted 2
    // is tabs[1], the one with id 4.
    const wanted = tabs[this.wantedTab - 1];
    if (wanted) this.choose(wanted);
    // If the wanted tab was locked, this.tab is still unset and the first open one takes its
    // place. If none was wanted, an open tab with a lit dot goes before the first.
    const open = tabs.filter((tab) => !isLocked(tab));
    // a locked one has only said why
    if (!this.tab) this.choose(wanted ? open[0] : (open.find(isDue) ?? open[0]));
  }

  private choose(tab: Tab): void {
    if (isLocked(tab)) {
      floatText(text("fuliCenter.foodBuJiPanel2", investmentLevel()));
      // Puts the mark back on the page that is open, or on none if there is no page yet.
      this.activityType.selectedIndex = this.tab ? this.tabs.indexOf(this.tab) : -1;
      return;
    }
    if (tab === this.tab) return;
    this.tab = tab;
    const place = this.tabs.indexOf(tab);
    this.activityType.selectedIndex = place;
    // Places 0 to 5 are in sight from the start; from the seventh lantern on the row is moved to
    // its end.
    if (place >= IN_SIGHT) this.lanterns.scrollH = this.lanterns.maxScrollH;
    const { type, bar } = PAGES[tab.id];
    CommonTop.Add(this.compUserInfo, bar);
    this.showPage(this.pageOf(type), this.groupContent);
  }
}
