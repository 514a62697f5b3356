/*
 * Lists the sources of one spirit's pieces and leads to them. The id in data gives the drop, whose
 * table row holds a column for each source; waysOf turns the columns into rows, and the buttons of
 * a row open a panel, go to a stage or sweep it. Messages about sweeps, stages and the collection
 * rebuild the list, so that rows follow the player's progress.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { MsgHead, type TableRow } from "#protocol";
import { Notice, Refusal } from "#protocol/requests/common";
import { ActivityRegistry, Drop, type DropDescriptor, DropType, Prop, Spirits, StoryStage, Sweep, User } from "#rules";
import { floatError, openPanel, type PanelName } from "#runtime";
import { Dialog, goToStage, SpiritsManager } from "#uikit";
import { type DebrisWay, DebrisWayItem, WAYS } from "./debris-way";

const WEEKEND_SUMMON = 430001;
const CHAPTER_MAP = 1;

/** Where the pieces of a spirit come from, with the ways there. */
@registered("game.ui.spiritsSystem.GetSpiritDebrisMain")
export class GetSpiritDebrisMain extends skinned(Dialog, "ui_spiritspiece_get") {
  declare data: number | undefined;
  dropData!: DropDescriptor;

  override OnLoad(): void {
    super.OnLoad();
    const id = Number(this.data);
    this.dropData = Drop.getDropItem(DropType.SpiritPiece, id);
    // Gives a handler and opens nothing yet; the inner arrow runs on the tap.
    const go = (panel: PanelName, tab?: number) => () => this.go(panel, tab);
    this.listRows(this.itemsGroup, DebrisWayItem, {
      challengeBtn: ({ stage }) => stage && goToStage(this, stage, CHAPTER_MAP),
      sweepBtn: (way) => this.sweep(way, true),
      sweepgoBtn: (way) => this.sweep(way, false),
      goinpartBtn: go("game.ui.summon.SummonEntrance", 3),
      gosummonBtn: go("game.ui.summon.SummonEntrance"),
      gosummonBtn4: go("game.ui.summon.SummonEntrance"),
      goexchangeBtn: go("game.ui.shop.ShopPanelUI", 2),
      goexchange1Btn: go("game.ui.shop.ShopPanelUI", 3),
      goinpart1Btn: (way) => this.goToEvent(way, "game.ui.activity.WeekZhaoHuanUI"),
      goinpart2Btn: (way) => this.goToEvent(way, "game.ui.sevenDays.SevenDaysMainUI"),
      challengeBtn13: go("game.ui.recharge.RechargePanelUI", 1),
      gobuyBtn: () => openPanel("game.ui.recharge.RechargePanelUI", { panelType: [5] }),
    });
    this.listen(MsgHead.DseBattleSweep, this.swept);
    this.listen(MsgHead.DseStageInfo, this.refreshData);
    this.listen(MsgHead.DseCollectOpt, this.refreshData);
    // The answer may come after the panel has been closed or opened anew; comparing openIndex
    // keeps a late one from refreshing it. Without stages there is nothing to wait for.
    const opening = this.openIndex;
    if (!this.stageIds.length) this.refreshData();
    else StoryStage.RequestUserData(() => this.openIndex === opening && this.refreshData());
  }

  private get sources(): TableRow<"spirits_piece_data"> | undefined {
    return this.dropData.param;
  }

  private get stageIds(): number[] {
    // An entry of -1 stands for no stage, and a missing table row gives an empty list.
    return (this.sources?.GetWays_1 ?? []).filter((id) => id !== -1);
  }

  private refreshData(): void {
    const { name, nameColor, desc } = this.dropData;
    this.itemIcon.SetData({ ...this.dropData, count: 0 });
    this.nameTxt.text = name ?? "";
    if (nameColor !== undefined) this.nameTxt.color = nameColor;
    this.remarkTxt.text = desc ?? "";
    this.itemsGroup.items = WAYS.flatMap((column) => this.waysOf(column));
  }

  private waysOf(column: DebrisWay["column"]): DebrisWay[] {
    // A column holds a number or a list, and flat makes both alike: 7 and [7, 8] both give 7. A
    // missing value becomes -1, which means no such source.
    const value = [this.sources?.[column]].flat()[0] ?? -1;
    if (value === -1) return [];
    switch (column) {
      case "GetWays_1":
        return this.stageIds.map((id) => ({ column, stage: Sweep.getStageRecord(id) ?? undefined }));
      case "GetWays_4": {
        // A value above 1 is the lowest VIP level that may enter: 3 hides the row at level 2. The
        // spirit must be collected in either case.
        const mayEnter = (value <= 1 || User.User().info.vipLevel >= value) && this.isCollected;
        return mayEnter ? [{ column }] : [];
      }
      case "GetWays_6":
        return [{ column, isOpen: ActivityRegistry.getActIsOpen(WEEKEND_SUMMON) }];
      case "GetWays_8":
        return [{ column, isOpen: ActivityRegistry.isOpenActivityThree(2, value) }];
      default:
        return [{ column }];
    }
  }

  private get isCollected(): boolean {
    return !!Spirits.getDseCollectOptByTid(this.dropData.id);
  }

  private go(panel: PanelName, tab?: number): void {
    // The other panels are closed before the new one opens, so it is not closed along with them.
    this.closeOtherPanel();
    openPanel(panel, tab === undefined ? {} : { panelType: [tab] });
  }

  private goToEvent({ isOpen }: DebrisWay, panel: PanelName): void {
    if (isOpen) this.go(panel);
    else floatError(Refusal.ActivityOver);
  }

  /** For as many pieces as the spirit's next step needs. */
  private sweep({ stage }: DebrisWay, multiple: boolean): void {
    // A stage without a record or with no stars can't be swept yet, so the player gets a notice
    // and no request is sent.
    if (!stage?.msg?.star) {
      floatError(Notice.WalkFirst);
      return;
    }
    const { id } = this.dropData;
    const spirit = Spirits.getSpiritDataByTid(id);
    // The first entry of the breakthrough list gives the number of pieces; without a spirit or an
    // entry, -1 is sent in its place.
    const needed = spirit && Prop.getSpiritBreakthroughPropArray(spirit)[0]?.data;
    Sweep.RequestStoryStageSweep(stage.stageid, multiple, id, DropType.SpiritPiece, needed ?? -1);
  }

  private swept(): void {
    // The stages are asked for again after a sweep; the list is rebuilt at once, and once more
    // when DseStageInfo arrives.
    SpiritsManager.DceStageListSend(this.stageIds);
    this.refreshData();
  }
}
