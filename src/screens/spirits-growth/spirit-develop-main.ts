/*
 * Hosts the growth tabs for one spirit at a time and follows the server messages that change it.
 * `OnLoad` picks the spirit and builds the tabs. After that, `show` rebuilds tabs and part when
 * the spirit or its choice of tabs may differ, and `redraw` refreshes just the open part.
 * `changeTab` puts a part on the panel, made on first use and kept in `parts` until the panel
 * closes. `curSpirit` and `tabView` are the shared state; `buildTabs` may move `tabView`, so
 * `show` calls it before `changeTab`.
 */
import { registered } from "#engine";
import { NewLogin, skinned, UIValueType } from "#framework";
import { CfgHead, type DseSpiritDevelop, type DseUseItem, MsgHead, type TableRow } from "#protocol";
import { ItemType } from "#protocol/requests/bag";
import { SpiritDevelop } from "#protocol/requests/spirits";
import { type SpiritData, Spirits } from "#rules";
import { lineup } from "#rules/spirits/data";
import { floatError, floatText, Game, openPanel, text } from "#runtime";
import { GetEnterDetailByID } from "#screens/feature-gate";
import { dotsSpeakOf, refreshDots } from "#screens/spirit-dots";
import { Button, CommonTop, Dot, FullPanel, guideClosed, playSound, showLevelGuide, TopCommonId } from "#uikit";
import type { GrowthPart } from "./growth-part";
import { SpiritAdvancePart } from "./spirit-advance-part";
import { SpiritBreakthroughPart } from "./spirit-breakthrough-part";
import { SpiritLevelupPart } from "./spirit-levelup-part";
import { SpiritSkinPart } from "./spirit-skin-part";
import { SpiritStarPart } from "./spirit-star-part";

/** The ids of `spirit_type`. */
enum Tab {
  Levelup = 1,
  Star = 2,
  Breakthrough = 3,
  Advance = 4,
  Skin = 5,
}

/**
 * An id without an entry yields no part, and `changeTab` then leaves the panel as it is.
 */
const partTypes: Record<number, (new () => GrowthPart) | undefined> = {
  [Tab.Levelup]: SpiritLevelupPart,
  [Tab.Star]: SpiritStarPart,
  [Tab.Breakthrough]: SpiritBreakthroughPart,
  [Tab.Advance]: SpiritAdvancePart,
  [Tab.Skin]: SpiritSkinPart,
};

/** Rows of `level_function` that are asked once more when the tab is tapped. */
const gates: Record<number, number | undefined> = { [Tab.Skin]: 26, [Tab.Star]: 38 };

type Callback = () => void;

/** The growth of one spirit of the line-up: levels and reforms, stars, breakthroughs, the advance and its looks. */
@registered("game.ui.spiritsSystem.spiritsDevelop.SpiritDevelopMain")
export class SpiritDevelopMain extends skinned(FullPanel, "ui_spirits_develop_mian") {
  declare data: number | [tid: number] | null;
  tabView: number = Tab.Levelup;
  curSpirit: SpiritData | null = null;
  tabs: Button[] = [];
  curTabButton: Button | undefined;
  curPart: GrowthPart | null = null;
  private readonly parts = new Map<number, GrowthPart>();
  private opened: Callback | null = null;
  private returned: Callback | null = null;

  /** Runs once, when the panel has opened with a spirit. */
  setOpenCall(callback: Callback, owner?: unknown): void {
    this.opened = callback.bind(owner);
  }

  /** Runs once, when the way back has closed the panel. */
  setReleaseCall(callback: Callback, owner?: unknown): void {
    this.returned = callback.bind(owner);
  }

  // The guides know these buttons by names that have changed places.
  get levelGuildGetChildBreak(): Button | undefined {
    return this.tabOf(Tab.Star);
  }

  get levelGuildGetChildStar(): Button | undefined {
    return this.tabOf(Tab.Breakthrough);
  }

  get levelGuildGetChildAwake(): Button | undefined {
    return this.tabOf(Tab.Skin);
  }

  get spiritLevelupPart(): SpiritLevelupPart | undefined {
    return this.parts.get(Tab.Levelup) as SpiritLevelupPart | undefined;
  }

  get spiritStarPart(): SpiritStarPart | undefined {
    return this.parts.get(Tab.Star) as SpiritStarPart | undefined;
  }

  private tabOf(id: number): Button | undefined {
    return this.tabs.find(({ data }) => data === id);
  }

  override OnLoad(): void {
    super.OnLoad();
    // Takes a plain id or a list: 7 and [7] both give 7. When no spirit has the id, the first of
    // the line-up is shown.
    const tid = Number([this.data].flat()[0]);
    const team = Spirits.getTeamSpiritArray();
    this.curSpirit = Spirits.getSpiritDataByTid(tid) ?? team[0] ?? null;
    if (!this.curSpirit) {
      // Without any spirit the panel closes before taps and messages are hooked up, and the open
      // callback doesn't run.
      this.Release();
      return;
    }
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.SPIRIT_DEVELOP);
    this.leftBtn.visible = this.rightBtn.visible = this.stepTxt.visible = team.length > 1;
    this.buildTabs();
    this.changeTab(this.wantedTab || Tab.Levelup);
    // If the wanted tab was refused, for instance by its gate, there is still no part, and the
    // levels fill the panel instead.
    if (!this.curPart) this.changeTab(Tab.Levelup);

    this.onTap(this.leftBtn, () => this.step(-1));
    this.onTap(this.rightBtn, () => this.step(1));
    this.onTap(this.spiritBtn, this.goBack);
    this.listen(MsgHead.DseSpiritDevelop, this.developed);
    this.listen(MsgHead.DseUseItem, this.itemUsed);
    // it may have grown before the line was lost
    this.listen(NewLogin, () => {
      const spirit = this.curSpirit && Spirits.getSpiritDataByTid(this.curSpirit.data.tid);
      if (spirit) this.show(spirit);
    });
    // Passed as a function so that the dots can ask for the spirit shown at that moment, not the
    // one the panel opened with.
    dotsSpeakOf(this, () => this.curSpirit);
    showLevelGuide(this);
    const { opened } = this;
    // Cleared before the call, so a callback that sets a new one for the next opening doesn't have
    // it wiped.
    this.opened = null;
    opened?.();
  }

  private buildTabs(): void {
    for (const button of this.tabs) button.destroy();
    this.tabs = this.tabRows().map((row) => {
      const button = new Button();
      Object.assign(button, { skinName: "btn_tab", label: row.spiritName_l, name: "tabBtn", data: row.id });
      // Underscores become commas on the way to the dot: "3_4" turns into "3,4".
      if (row.redId)
        button.addChild(Object.assign(new Dot(), { x: 145, data: String(row.redId).replaceAll("_", ",") }));
      this.onTap(button, () => this.changeTab(row.id));
      return this.tabGroup.addChild(button);
    });
    // This still points to a button destroyed above, which `changeTab` must not enable again.
    this.curTabButton = undefined;
  }

  /** Breakthroughs and the advance share a place: the spirit decides which of them it shows. */
  private tabRows(): TableRow<"spirit_type">[] {
    const spirit = this.curSpirit;
    const { IfAdvance, AwakSpiritsModelId } = spirit?.config.data ?? {};
    // A spirit whose `IfAdvance` isn't 1 keeps the breakthrough tab even when no breakthrough is
    // left.
    const mayBreak = !!spirit && Spirits.isBreakthrough(spirit);
    // Besides naming the tab to leave out, this moves `tabView` off it. Stepping from the looks to
    // a spirit that has none therefore lands on the levels.
    const leaveOut = (left: Tab, instead: Tab) => {
      if (this.tabView === left) this.tabView = instead;
      return left;
    };
    const out = [
      IfAdvance === 1 && !mayBreak ? leaveOut(Tab.Breakthrough, Tab.Advance) : leaveOut(Tab.Advance, Tab.Breakthrough),
    ];
    if (!AwakSpiritsModelId) out.push(leaveOut(Tab.Skin, Tab.Levelup));
    return Game.ConfigData.getTableArray(CfgHead.spirit_type)
      .filter(({ id, levelId }) => !out.includes(id) && GetEnterDetailByID(levelId, false))
      .sort((a, b) => a.spiritPosition - b.spiritPosition);
  }

  private changeTab(id: number): void {
    const gate = gates[id];
    // Returns before anything is touched, so a closed gate keeps the present tab and part.
    if (gate && !GetEnterDetailByID(gate)) return;
    const part = this.partOf(id);
    // Looked up anew by id, so that the part draws the stored state and not the object this panel
    // holds.
    const spirit = this.curSpirit && Spirits.getSpiritDataByTid(this.curSpirit.data.tid);
    if (!part || !spirit) return;
    this.tabView = id;
    this.SetValue(UIValueType.panelType, [id]);
    // The button of the open tab is disabled so that it can't be tapped again, and the one before
    // it is freed first.
    if (this.curTabButton) this.curTabButton.enabled = true;
    this.curTabButton = this.tabOf(id);
    if (this.curTabButton) this.curTabButton.enabled = false;
    // The old part may also be the new one, when the same tab is shown for another spirit. The
    // release therefore has to come before the part is added and set up again.
    this.curPart?.Release();
    this.curPart = part;
    this.partGroup.addChild(part);
    // Settles the layout at once, before the part sets itself up and draws.
    this.partGroup.validateNow();
    part.init();
    part.refreshData(spirit);
    part.showTween();
  }

  private partOf(id: number): GrowthPart | undefined {
    const Part = partTypes[id];
    if (Part && !this.parts.has(id)) this.parts.set(id, new Part());
    return this.parts.get(id);
  }

  /** To the neighbour in the line-up; behind the last one comes the first. */
  private step(way: 1 | -1): void {
    const team = Spirits.getTeamSpiritArray();
    const place = team.findIndex(({ data }) => data.tid === this.curSpirit?.data.tid);
    // With two spirits, a step right from place 1 finds nothing at 2 and takes the first; a step
    // left from 0 finds nothing at -1 and takes the last. A spirit outside the line-up has place
    // -1 and enters at one of the ends.
    const next = team[place + way] ?? team.at(way === 1 ? 0 : -1);
    if (next) this.show(next);
  }

  private show(spirit: SpiritData): void {
    this.curSpirit = spirit;
    this.buildTabs();
    refreshDots();
    this.changeTab(this.tabView);
  }

  /** The line-up goes on with the spirit that was shown here. */
  private goBack(): void {
    // Needed before the release below, which clears `curSpirit`.
    const tid = this.curSpirit?.data.tid;
    Game.Module.GetModule("game.ui.spiritsSystem.SpiritsMain").index = lineup().findIndex((entry) => entry.tid === tid);
    const { returned } = this;
    this.returned = null;
    this.Release();
    returned?.();
  }

  private developed({ code, id, action }: DseSpiritDevelop): void {
    const tell = () => floatError(code, MsgHead.DseSpiritDevelop, action);
    if (code) {
      tell();
      return;
    }
    const spirit = Spirits.getSpiritDataByTid(id);
    if (!spirit) return;
    // The cases check the open tab because the player may have moved on before the answer came;
    // its drawing is then skipped.
    switch (action) {
      case SpiritDevelop.Reform:
      case SpiritDevelop.ReformAtOnce:
      case SpiritDevelop.ReformDone:
        if (this.tabView === Tab.Levelup) this.reformed(spirit, action !== SpiritDevelop.Reform);
        break;
      case SpiritDevelop.Breakthrough:
        if (this.tabView === Tab.Breakthrough) this.brokenThrough(spirit);
        break;
      case SpiritDevelop.Advance:
        if (this.tabView !== Tab.Advance) break;
        openPanel("game.ui.spiritsSystem.SpiritAdvanceSuccess", { data: spirit });
        this.redraw(spirit);
        break;
      // Stars pass their code on to be told even when it is 0, and whichever tab is open.
      case SpiritDevelop.Star:
      case SpiritDevelop.StarWithReplacements:
        if (this.tabView === Tab.Star) {
          this.spiritStarPart?.playStarUp();
          this.redraw(spirit);
        }
        tell();
        break;
    }
  }

  private redraw(spirit: SpiritData): void {
    this.curSpirit = spirit;
    this.curPart?.refreshData(spirit);
    refreshDots();
  }

  private reformed(spirit: SpiritData, isDone: boolean): void {
    const part = this.spiritLevelupPart;
    part?.clearSpirit();
    // A reform that has just started is only drawn anew. One that ended or was bought off gets the
    // animations as well, and the text and sound after the redraw.
    if (isDone) {
      part?.playSpiritCartoon();
      part?.playLevelupCartoon();
      part?.shine();
    }
    this.redraw(spirit);
    if (!isDone) return;
    floatText(text("spirit.reformSuc"));
    playSound("congratulations_get.mp3");
  }

  private brokenThrough(spirit: SpiritData): void {
    // Uses `show` and not `redraw`, because the last breakthrough swaps this tab for the advance,
    // and the row has to be built again.
    this.show(spirit);
    openPanel("game.ui.spiritsSystem.SpiritBreakthroughSuccess", { data: spirit });
  }

  /** A refusal is told by whoever hears of all used items. */
  private itemUsed({ code, tid, param }: DseUseItem): void {
    // `param` is the id of the spirit that was fed; an answer for another one than the level part
    // holds is dropped.
    if (code || this.tabView !== Tab.Levelup || param !== this.spiritLevelupPart?.curSpirit?.data.tid) return;
    // The same message answers for other kinds of items, which don't change the levels.
    if (Game.ConfigData.getValue(CfgHead.item, tid)?.Type !== ItemType.SpiritExp) return;
    const spirit = Spirits.getSpiritDataByTid(param);
    if (spirit) this.redraw(spirit);
  }

  override OnRelease(): void {
    guideClosed(this);
    // Parts stay alive through changes of tab, so the ones not on show have to be let go here too.
    for (const part of this.parts.values()) {
      part.ReleaseAll();
      part.destroy();
    }
    this.parts.clear();
    // `splice` empties the list and hands over its buttons, so no destroyed button stays behind in
    // `tabs`.
    for (const button of this.tabs.splice(0)) button.destroy();
    this.curTabButton = undefined;
    this.curPart = this.curSpirit = null;
    this.tabView = Tab.Levelup;
    super.OnRelease();
  }
}
