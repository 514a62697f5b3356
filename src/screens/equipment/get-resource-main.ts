/*
 * Shows a thing and lists the ways to get it: stages of the story, which can be fought or swept,
 * and other panels. The ways are worked out once on loading, and each refresh turns them into rows
 * with the stage records or level gates of that moment. Sweeps and new stage records refresh the
 * list. A tap on a way checks its gate first, then what that way asks for besides.
 */
import { type Button as EngineButton, registered } from "#engine";
import { skinned } from "#framework";
import { CfgHead, MsgHead, type TableRow } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { Drop, type DropDescriptor, Guild, Prop, type StageRecord, StoryStage, Sweep } from "#rules";
import { confirm, floatError, Game, openPanel, text } from "#runtime";
import {
  ALL_EQUIPMENT,
  announceView,
  Button,
  Dialog,
  goToStage,
  levelGuide,
  SpiritsManager,
  showLevelGuide,
  toggle,
  type Wanted,
  wayRow,
  waysTo,
} from "#uikit";
import { GetEnterDetailByID, GetEnterInfoByID } from "../feature-gate";
import { type Way, WayItem } from "./way-item";

/** `title` of things that are called by their own name. */
const OWN_NAME = "-1";
/** Ways that ask for more than a level. */
const GUILD_WORLD = 5;
const PINE_CONES = 7;
const AWAKENING = 14;
/** The book of spirits and the three bosses open over what was there. */
const OPENS_ABOVE = [13, 15];

/** The list of a scene's stages, opened by another screen. */
const FROM_OUTSIDE = 3;

/** Where a thing comes from, with the ways there. Its data: drop type, id and, if the player needs some, how many. */
@registered("game.ui.equip.GetResourceMain")
export class GetResourceMain extends skinned(Dialog, "ui_general_get") {
  declare data: Wanted | null;
  private wanted = ALL_EQUIPMENT;
  /**
   * A number is a stage; anything else is a row of the table of ways.
   */
  private ways: ReturnType<typeof waysTo> = [];

  override OnLoad(): void {
    super.OnLoad();
    this.wanted = this.data ?? ALL_EQUIPMENT;
    const [type, id] = this.wanted;
    this.ways = waysTo(type, id);
    this.showThing(type, id);
    this.listRows(this.itemsGroup, WayItem, {
      goBtn: ({ way }) => way && this.go(way),
      challengeBtn: ({ stage }) => stage && goToStage(this, stage, FROM_OUTSIDE),
      sweepBtn: ({ stage }) => stage && this.sweep(stage, true),
      sweepgoBtn: ({ stage }) => stage && this.sweep(stage, false),
    });
    // Rows of an earlier opening must not show while the stage records are on their way.
    this.itemsGroup.items = [];
    toggle(this.noWays, false);
    this.listen(MsgHead.DseBattleSweep, this.swept);
    this.listen(MsgHead.DseStageInfo, this.refreshData);
    // The records may arrive after the panel was closed or opened for another thing; the index no
    // longer matches then, and the answer is passed over. Without stages there is nothing to wait
    // for.
    const opening = this.openIndex;
    if (this.stages.length === 0) this.refreshData();
    else StoryStage.RequestUserData(() => this.openIndex === opening && this.refreshData());
    showLevelGuide(this);
  }

  /** What the level guide points at: a sweep in the first row. */
  get levelGuildGetChild(): EngineButton | undefined {
    return (this.itemsGroup.rowAt(0) as WayItem | undefined)?.sweepgoBtn;
  }

  override OnRelease(): void {
    if (levelGuide()) announceView("game.ui.spiritsSystem.spiritsDevelop.SpiritDevelopMain");
    super.OnRelease();
  }

  private get stages(): number[] {
    return this.ways.filter((way) => typeof way === "number");
  }

  /**
   * A row with a title of its own describes the thing. With no row, or with "-1" as title, name
   * and text come from the drop itself.
   */
  private showThing(type: number, id: number): void {
    const row = wayRow(type, id);
    const isNamed = row && row.title !== OWN_NAME;
    const icon = `assets/icon/equip/${row?.picture}.png`;
    const thing: DropDescriptor = isNamed
      ? { type, id, count: 0, name: row.title, icon, desc: row.content, qualityUrl: "assets/frames/item_frame_0.png" }
      : Drop.getDropItem(type, id);
    this.itemIcon.SetData(thing);
    this.titleTxt.text = thing.name ?? "";
    if (thing.nameColor !== undefined) this.titleTxt.color = thing.nameColor;
    this.remarkTxt.text = thing.desc ?? "";
  }

  /**
   * A stage without a record yet gives a row with neither stage nor way, and its buttons do
   * nothing.
   */
  private refreshData(): void {
    this.itemsGroup.items = this.ways.map(
      (way): Way =>
        typeof way === "number" ? { stage: Sweep.getStageRecord(way) ?? undefined } : { way, missing: missingFor(way) },
    );
    toggle(this.noWays, this.ways.length === 0);
  }

  private go(way: TableRow<"general_ways">): void {
    const { id, Panel, levelId } = way;
    // A levelId of 0 means no gate. A closed one ends the tap here, before the special cases.
    if (levelId && !GetEnterDetailByID(levelId)) return;
    if (id === GUILD_WORLD && !Guild.isGuild()) floatError(Refusal.NotInGuild);
    else if (id === PINE_CONES && !Prop.getSongGuoNum()) {
      confirm({ text: text("task.notEnoughSongGuo"), yes: () => this.leaveFor("game.ui.shop.ShopPanelUI", 1) });
    } else if (id === AWAKENING) openPanel("game.ui.challengeAwaken.ChallengeAwaken");
    else if (OPENS_ABOVE.includes(id)) {
      // These panels go on top and only this one closes, whereas leaveFor closes the others as
      // well.
      Button.gotoPanel(Panel[0], Panel[1]);
      this.Release();
    } else this.leaveFor(...Panel);
  }

  private leaveFor(...[panel, tab]: TableRow<"general_ways">["Panel"]): void {
    this.closeOtherPanel();
    Button.gotoPanel(panel, tab);
  }

  private sweep({ stageid }: StageRecord, multiple: boolean): void {
    const [type, id, needed] = this.wanted;
    // The goal puts the id before the type, the other way round than in wanted. It stays empty
    // when equipment in general is looked for or no number is needed.
    const goal: [number?, number?, number?] =
      type === ALL_EQUIPMENT[0] || needed === undefined ? [] : [id, type, needed];
    Sweep.RequestStoryStageSweep(stageid, multiple, ...goal);
  }

  /**
   * Draws at once from the records at hand; the stage records asked for here refresh the list
   * again when they arrive.
   */
  private swept(): void {
    SpiritsManager.DceStageListSend(this.stages);
    this.refreshData();
  }
}

/**
 * The level that a closed way asks for, or undefined when it has no gate or the gate is open.
 */
function missingFor({ levelId }: TableRow<"general_ways">): string | undefined {
  if (!levelId || GetEnterInfoByID(levelId)) return undefined;
  return text("missionStage.levelNotEnoughLabel", Game.ConfigData.getValue(CfgHead.level_function, levelId)?.Level);
}
