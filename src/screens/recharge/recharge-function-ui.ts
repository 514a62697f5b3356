/*
 * Puts four shop pages behind one row of tabs and shows one page at a time. `tab` is the shared
 * state: the owner may set it before the page loads, `show` changes it, and `drawTabs` reads it to
 * mark the chosen tab. Each DseRechargeOpt draws the tabs again, because their dots depend on
 * `rechargeData()`.
 */
import { ItemRenderer, skinned } from "#engine";
import { Config } from "#framework";
import { CfgHead, MsgHead, type TableRow } from "#protocol";
import { FREE_SPECIAL, RechargeKind } from "#protocol/requests/recharge";
import { Game } from "#runtime";
import { TabPage } from "#uikit";
import { GetEnterDetailByID } from "../feature-gate";
import { RechargeCardUI } from "./recharge-card-ui";
import { rechargeData } from "./recharge-data";
import { RechargePreferentialUI } from "./recharge-preferential-ui";
import { RechargeTiers } from "./recharge-tiers";

/** Rows of `recharge_type`. */
enum Tab {
  RechargeCash = 0,
  Cash = 1,
  Cards = 2,
  Specials = 3,
}

const hasReward = (tab: Tab): boolean => {
  if (tab === Tab.Cards) return !!rechargeData()?.daycardlist.some(({ isget }) => !isget);
  // `every` is true for an empty list, so the dot shows until the free special has been taken.
  // Before the data has come the result is undefined, which means no dot.
  return tab === Tab.Specials && !!rechargeData()?.everydaychargelist.every(({ type }) => type !== FREE_SPECIAL);
};

/** Everything that is for sale, on tabs. */
export class RechargeFunctionUI extends skinned(TabPage, "ui_recharge_item_1") {
  /** The tab to begin with; the first one sells cash. */
  tab: Tab | undefined;
  readonly shelves: Record<Tab, TabPage> = {
    [Tab.RechargeCash]: new RechargeTiers(RechargeKind.RechargeCash),
    [Tab.Cash]: new RechargeTiers(RechargeKind.Cash),
    [Tab.Cards]: new RechargeCardUI(),
    [Tab.Specials]: new RechargePreferentialUI(),
  };

  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.tabGroup, RechargeTab, { tab: ({ id }) => this.show(id) });
    this.listen(MsgHead.DseRechargeOpt, this.drawTabs);
    const first = this.tab ?? Tab.Cash;
    // whoever comes back begins at the first tab
    this.own(() => {
      this.tab = undefined;
    });
    this.show(first);
  }

  private show(tab: Tab): void {
    // Has to be set before the tabs are drawn, as `isChosen` is worked out from it.
    this.tab = tab;
    this.drawTabs();
    this.showPage(this.shelves[tab], this.content);
  }

  private drawTabs(): void {
    // Sorted as a copy, since `sort` would reorder the table that others read too. In audit the
    // cut to one row comes before the level filter, so a locked first tab leaves none at all.
    const tabs = [...Game.ConfigData.getTableArray(CfgHead.recharge_type)]
      .sort((a, b) => a.rechargePosition - b.rechargePosition)
      .slice(0, Config.IsAudit ? 1 : undefined)
      .filter(({ levelId }) => GetEnterDetailByID(levelId, false));
    this.tabGroup.items = tabs.map((row) => ({ ...row, isChosen: row.id === this.tab }));
  }
}

class RechargeTab extends skinned(ItemRenderer<TableRow<"recharge_type"> & { isChosen: boolean }>, "ui_recharge_tab") {
  override dataChanged(): void {
    const { id, rechargeName, isChosen } = this.data;
    this.tab.label = rechargeName;
    // The chosen tab can't be tapped again.
    this.tab.enabled = !isChosen;
    this.dot.visible = hasReward(id);
  }
}
