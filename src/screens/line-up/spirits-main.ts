import { classByName, type Label, registered, Tween } from "#engine";
import { NewLogin, ObjectState, skinned, UIValueType } from "#framework";
import { CfgHead, type DseSpiritDevelop, type DseSwitchFormation, MsgHead } from "#protocol";
import { Notice } from "#protocol/requests/common";
import { SpiritDevelop } from "#protocol/requests/spirits";
import { type SpiritData, Spirits, User } from "#rules";
import { floatError, Game, type Opening, openPanel, refused } from "#runtime";
import {
  Button,
  CommonTop,
  Dot,
  FullPanel,
  guideClosed,
  guideOpened,
  SpiritsManager,
  SpiritsUtils,
  showLevelGuide,
  TopCommonId,
  tutorial,
} from "#uikit";
import { GetEnterDetailByID } from "../feature-gate";
import { dotsSpeakOf, needsCare, refreshDots } from "../spirit-dots";
import type { SpiritMainBasePart } from "../spirit-main-base-part";

const { SpiritSource } = Spirits;

/** The tabs by the ids of `spirits_info_type`. */
const PARTS: Record<number, string> = {
  1: "game.ui.spiritsSystem.SpiritsInfoPart",
  2: "game.ui.spiritsSystem.SpiritsEquipPart",
  3: "game.ui.spiritsSystem.SpiritsFatePart",
  4: "game.ui.incanter.SpiritsIncanterPart",
};

/** Screens that know the way back. */
type Neighbour = "game.ui.spiritsSystem.SpiritsLineup" | "game.ui.spiritsSystem.spiritsDevelop.SpiritDevelopMain";

/** From the front to the reserves. */
const ORDER = [2, 1, 3, 0, 4, 5, 6];

/**
 * The line-up: who stands where, and a tab about the chosen spirit. `panelType` is [10 × whose line-up + tab]: 11 the player's
 * own, 21 that of the player who was asked for last, which can only be looked at.
 */
@registered("game.ui.spiritsSystem.SpiritsMain")
export class SpiritsMain extends skinned(FullPanel, "ui_spirits_main") {
  dataSource = SpiritSource.Own;
  tabView = 1;
  /** The chosen slot, 0 to 6. Set it before the panel opens, or call `refreshTouchIndex` afterwards. */
  index = -1;
  /** By slot; none while the panel is closed. */
  headList: SpiritsUtils.SpiritHead[] | null = null;
  curSpirit: SpiritData | null = null;
  private curPart: SpiritMainBasePart | null = null;
  private tabs: Button[] = [];

  /** Whether something can be done for that spirit at once. */
  static redpointSpirit(spirit: SpiritData): boolean {
    return needsCare(spirit);
  }

  /** What the guides point at. */
  get newPlayerGetChild(): Button | null {
    return this.tabs[1] ?? null;
  }

  get levelGuildGetChild(): Button | null {
    return this.tabs[3] ?? null;
  }

  override OnLoad(): void {
    super.OnLoad();
    const wanted = this.wantedTab || 11;
    if (!this.wantedTab) this.SetValue(UIValueType.panelType, [wanted]);
    this.dataSource = Math.floor(wanted / 10) === SpiritSource.Other ? SpiritSource.Other : SpiritSource.Own;
    tutorial()?.setBattle(false);
    this.headList = [0, 1, 2, 3, 4, 5, 6].map((slot) => this.getPart(`head_${slot}`) as SpiritsUtils.SpiritHead);
    this.refreshSlots();
    if (!this.isOwn && !this.team.length) {
      this.Release();
      return;
    }
    CommonTop.AddTo(this, this.compUserInfo, this.isOwn ? TopCommonId.SPIRIT_MAIN : TopCommonId.OTHER_INFO);
    for (const [slot, head] of this.headList.entries()) {
      const place = this.getPart<Label>(`position_${slot}`);
      if (place) place.text = SpiritsUtils.getPositionStr(slot) ?? "";
      head.touchChildren = false;
      this.onTap(head, () => this.tapSlot(slot));
      this.own(() => pulse(head, false), head);
    }
    this.refreshTouchIndex();
    this.buildTabs(PARTS[wanted % 10] ? wanted % 10 : 1);
    if (this.isOwn)
      dotsSpeakOf(
        this,
        () => this.curSpirit,
        () => this.showDots(),
      );
    else this.showDots();
    this.listen(MsgHead.DseSwitchFormation, this.switched);
    this.listen(NewLogin, this.changed);
    this.listen(MsgHead.DseSpiritDevelop, this.developed);
    this.listen(MsgHead.DseIncanterGearUp, this.UpdateRedpoint);
    // what a spirit wears makes it stronger: its new values may come last
    this.listen(MsgHead.DseAllSpiritInfo, this.refreshSlots);
    this.listen(MsgHead.DseUpdateSpiritInfo, this.refreshSlots);
    guideOpened(this);
    showLevelGuide(this, (chapter) => chapter === 13 || chapter === 14);
  }

  private get isOwn(): boolean {
    return this.dataSource === SpiritSource.Own;
  }

  private get team(): SpiritData[] {
    return this.isOwn ? Spirits.getTeamSpiritArray() : Spirits.getOtherTeamSpiritArray();
  }

  private get locks() {
    const other = Game.GameData.getValue(MsgHead.DseQueryUserInfo);
    return Spirits.getTeamLockArray(this.isOwn ? User.User().info.level : (other?.level ?? 0));
  }

  private refreshSlots(): void {
    const { team, locks, isOwn } = this;
    this.teamPower.text = String(team.reduce((sum, { data }) => sum + data.power, 0));
    for (const [slot, head] of this.headList?.entries() ?? []) {
      const spirit = team.find(({ pos }) => pos === slot + 1);
      head.addGroup.visible = isOwn && locks[slot].isActive;
      head.lockGroup.visible = !locks[slot].isActive;
      SpiritsUtils.setSpiritsHeadItem(head, spirit);
      pulse(head, head.addGroup.visible);
    }
  }

  private showDots(): void {
    const team = this.isOwn ? this.team : [];
    for (const [slot, { dot }] of this.headList?.entries() ?? []) {
      const spirit = team.find(({ pos }) => pos === slot + 1);
      dot.visible = !!spirit && needsCare(spirit);
    }
  }

  /** Shows the spirit at `index`; if nobody stands there, the first one from the front. */
  refreshTouchIndex(): void {
    const heads = this.headList ?? [];
    if (!heads[this.index]?.data) this.index = ORDER.find((slot) => heads[slot].data) ?? -1;
    for (const [slot, head] of heads.entries()) head.chooseframe.visible = slot === this.index;
    const spirit: SpiritData | null = heads[this.index]?.data ?? null;
    if (spirit?.data.tid !== this.curSpirit?.data.tid) this.forgetPicture();
    this.curSpirit = spirit;
    if (!spirit) return;
    if (this.curPart?.State === ObjectState.Ready) this.curPart.setCurSpirits({ tid: spirit.data.tid });
    if (this.isOwn) refreshDots();
  }

  /** The large picture of a spirit is the largest thing that the screen shows. */
  private forgetPicture(): void {
    const picture = this.curSpirit?.config.spiritImg;
    if (picture) Game.Loader.remove(picture);
  }

  private tapSlot(slot: number): void {
    if (this.headList?.[slot].data) {
      this.index = slot;
      this.refreshTouchIndex();
    } else if (this.isOwn) {
      const { isActive, num } = this.locks[slot];
      if (isActive) this.chooseFor(slot);
      else floatError(Notice.SlotOpensAtLevel, undefined, undefined, num);
    }
  }

  /** Lets the player choose who is to stand there. */
  chooseFor(slot: number): void {
    openPanel("game.ui.spiritsSystem.spiritList.SpiritListPanel", {}, (panel) =>
      panel.setCall(slot, (_slot: number, { data }: SpiritData) => SpiritsManager.SendMsgSpirits(slot, data.tid)),
    );
  }

  /** Opens a screen in place of this one; its way back leads to the same tab, and to the same spirit if it names no other. */
  leaveFor<N extends Neighbour>(name: N, values: Opening<N> = {}): void {
    const { index, tabView } = this;
    openPanel(name, values, (panel) => {
      panel.setOpenCall(this.Release, this);
      panel.setReleaseCall(() => {
        if (this.index < 0) this.index = index;
        openPanel("game.ui.spiritsSystem.SpiritsMain", { panelType: [10 * SpiritSource.Own + tabView] });
      }, this);
    });
  }

  private buildTabs(wanted: number): void {
    const rows = Game.ConfigData.getTableArray(CfgHead.spirits_info_type)
      .filter(({ id, levelId }) => classByName(PARTS[id]) && this.isTabOpen(levelId))
      .toSorted((a, b) => a.infoPosition - b.infoPosition);
    this.tabs = rows.map(({ infoName_l, redId }) => {
      const tab = new Button();
      tab.skinName = "btn_tab_pill";
      tab.width = 138;
      tab.label = infoName_l;
      if (this.isOwn && redId) {
        const dot = tab.addChild(new Dot());
        Object.assign(dot, { data: String(redId).replaceAll("_", ","), right: -4, top: -8 });
      }
      return this.tabGroup.addChild(tab);
    });
    this.own(() => this.tabGroup.removeChildren());
    const place = rows.findIndex(({ id }) => id === wanted);
    this.tabButtons(this.tabs, (tab) => this.showPart(rows[tab].id), Math.max(0, place));
  }

  private isTabOpen(levelId: number): boolean {
    if (this.isOwn) return GetEnterDetailByID(levelId, false);
    const level = Game.GameData.getValue(MsgHead.DseQueryUserInfo)?.level ?? 0;
    return (Game.ConfigData.getValue(CfgHead.level_function, levelId)?.Level ?? 0) <= level;
  }

  private showPart(tab: number): void {
    this.tabView = tab;
    this.curPart?.Release();
    this.curPart = null;
    if (!this.curSpirit) return;
    // the part opens it again once it has loaded
    this.btnClose.enabled = false;
    this.btnClose.grey = true;
    const part: SpiritMainBasePart = Game.Module.GetModule(PARTS[tab]);
    this.curPart = part;
    part.SetValue(UIValueType.data, { tid: this.curSpirit.data.tid });
    part.dataSource = this.dataSource;
    part.Load();
    this.partGroup.addChild(part);
  }

  private switched({ code }: DseSwitchFormation): void {
    if (!refused(code, MsgHead.DseSwitchFormation)) this.changed();
  }

  private developed({ code, action }: DseSpiritDevelop): void {
    if (!code && action === SpiritDevelop.Fate) this.changed();
  }

  private changed(): void {
    this.UpdateRedpoint();
    this.refreshTouchIndex();
  }

  /** Draws the slots anew. The tab is left alone: it may ask the server when it is given a spirit. */
  UpdateRedpoint(): void {
    this.refreshSlots();
    if (this.isOwn) refreshDots();
  }

  override OnRelease(): void {
    this.curPart?.Release();
    this.curPart = null;
    this.forgetPicture();
    for (const head of this.headList ?? []) SpiritsUtils.clearSpiritsHeadItem(head);
    this.headList = this.curSpirit = null;
    this.tabs = [];
    this.index = -1;
    super.OnRelease();
    guideClosed(this);
    showLevelGuide("game.scene.MainScene", (chapter) => chapter === 14);
  }
}

function pulse({ addBtn }: SpiritsUtils.SpiritHead, on: boolean): void {
  Tween.stopAll(addBtn);
  addBtn.scaleX = addBtn.scaleY = 1;
  if (on) Button.buttonTween(addBtn);
}
