import { ItemRenderer, registered, skinned } from "#engine";
import { CfgHead, type DseDailyActivityOpt, MsgHead, type TableRow } from "#protocol";
import { DailyActivityOpt } from "#protocol/requests/welfare";
import { User } from "#rules";
import { floatError, floatText, Game, send, text } from "#runtime";
import { CommonTop, Dot, DotKind, FullPanel, type TabPage, TopCommonId } from "#uikit";
import { ChengZhangMoneyUI } from "./cheng-zhang-money-ui";
import { DailySumPanel } from "./daily-sum-panel";
import { EveryDayQianDaoPanel } from "./every-day-qian-dao-panel";
import { FoodBuJiPanel } from "./food-bu-ji-panel";
import { LvReweadPanel } from "./lv-rewead-panel";
import { ShiShenTouZiPanel } from "./shi-shen-tou-zi-panel";

type Tab = TableRow<"welfare_center_data">;

const INVESTMENT = 4;
/** So many lanterns find room beside each other. */
const IN_SIGHT = 6;

const PAGES: Record<number, { type: new () => TabPage; bar: TopCommonId }> = {
  1: { type: FoodBuJiPanel, bar: TopCommonId.TILIBUJI },
  2: { type: LvReweadPanel, bar: TopCommonId.LVJIANGLI },
  3: { type: EveryDayQianDaoPanel, bar: TopCommonId.YUEQIAN },
  4: { type: ShiShenTouZiPanel, bar: TopCommonId.TOUZI },
  5: { type: DailySumPanel, bar: TopCommonId.DAILY_SUM },
  6: { type: ChengZhangMoneyUI, bar: TopCommonId.DAILY_SUM },
};

const isDue = ({ redDot = "" }: Tab) =>
  String(redDot)
    .split(",")
    .some((id) => Dot.GetDotState(DotKind.Function, id).dot);

const investmentLevel = () => Game.ConfigData.getTableArray(CfgHead.spirit_investment_base)[0]?.openLevel ?? 0;
const isLocked = ({ id }: Tab) => id === INVESTMENT && User.User().info.level < investmentLevel();

class Lantern extends skinned(ItemRenderer<Tab>, "ui_welfare_center_type") {
  override dataChanged(): void {
    const { iconBg, redDot = "" } = this.data;
    this.activityType.source = `assets/ui/welfare_center/${iconBg}.png`;
    this.lockLevel.visible = isLocked(this.data);
    this.FuliDot.data = String(redDot);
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
    this.tab = undefined;
    this.listRows(this.activityType, Lantern, {}, this.choose);
    this.listen(MsgHead.DseDailyActivityOpt, this.answered);
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.FULIZHONGXIN);
    send(MsgHead.DceDailyActivityOpt, { type: DailyActivityOpt.State });
  }

  private answered({ res, type }: DseDailyActivityOpt): void {
    if (type === DailyActivityOpt.State) this.showTabs();
    else if (res) floatError(res);
  }

  /** Opens what was asked for, else what has something to give. */
  private showTabs(): void {
    const tabs = Game.ConfigData.getTableArray(CfgHead.welfare_center_data).filter(
      ({ id, openTurn }) => openTurn === 1 && id in PAGES,
    );
    this.tabs = tabs;
    this.activityType.items = tabs;
    this.choose(tabs[this.wantedTab - 1] ?? tabs.find(isDue) ?? tabs[0]);
  }

  private choose(tab: Tab): void {
    if (isLocked(tab)) {
      floatText(text("fuliCenter.foodBuJiPanel2", investmentLevel()));
      return;
    }
    if (tab === this.tab) return;
    this.tab = tab;
    const place = this.tabs.indexOf(tab);
    this.activityType.selectedIndex = place;
    if (place >= IN_SIGHT) this.lanterns.scrollH = this.lanterns.maxScrollH;
    const { type, bar } = PAGES[tab.id];
    CommonTop.Add(this.compUserInfo, bar);
    this.showPage(this.pageOf(type), this.groupContent);
  }
}
