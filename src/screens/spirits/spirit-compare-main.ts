/*
 * Compares two spirits, which the player picks from a list with a tab for each grade. The switch
 * button decides which side the next choice fills, and the list, its selection frame and a tap on
 * a head all follow it through `side`. `shown` keeps the spirit of each side and is written by
 * drawSide, so drawing a side and remembering it go together. Turning the switch moves the list to
 * the tab of the spirit that the side holds.
 */
import { Component, type Image, type Label, registered, UIEvent } from "#engine";
import { skinned } from "#framework";
import { CfgHead } from "#protocol";
import { Skill, type SpiritData, Spirits } from "#rules";
import { Game } from "#runtime";
import { FullPanel, SpiritsUtils } from "#uikit";

/** The sides by their numbers in the skin. */
type Side = 1 | 2;

const COLORS = { 1: 0x3cb3ff, 2: 0xff0000 };
/** The grade of each tab; the lowest one stands with the next. */
const GRADES = [2, 3, 4, 5];

const newcomer = (tid: number) => Spirits.getSpiritDataBySource(tid, Spirits.SpiritSource.Newcomer);

/** Two spirits side by side, each as it would join the player. `data` holds the id of the first. */
@registered("game.ui.spiritsSystem.SpiritCompareMain")
export class SpiritCompareMain extends skinned(FullPanel, "ui_spirits_compare") {
  declare data: [tid: number];
  private shown: Partial<Record<Side, SpiritData>> = {};
  private showTab: (tab: number) => void = () => {};

  override OnLoad(): void {
    super.OnLoad();
    // Takes a bare id as well as an array. With no id, Number gives NaN, and the first spirit of
    // the team is used.
    const [id] = [this.data].flat().map(Number);
    const first = newcomer(id || Spirits.getTeamSpiritArray()[0]?.data.tid);
    // Without a spirit there is nothing to compare, so the panel closes before anything is drawn.
    if (!first?.config.data) {
      this.Release();
      return;
    }
    this.shown = {};
    // Both sides are emptied first, so that side 2 starts blank. Side 1 is then drawn with the
    // first spirit.
    for (const side of [1, 2] as const) this.drawSide(side, undefined);
    this.drawSide(1, first);
    // Not selected means side 2, so the first choice goes next to the spirit that is already
    // there.
    this.switchBtn.selected = false;
    this.listenTo(this.switchBtn, UIEvent.Change, this.turned);
    const tabs = [this.tab_0, this.tab_1, this.tab_2, this.tab_3];
    this.showTab = this.tabButtons(tabs, this.listSpirits, tabOf(first));
  }

  /** The side that the next choice fills. */
  private get side(): Side {
    return this.switchBtn.selected ? 1 : 2;
  }

  private turned(): void {
    // A side that is still empty goes to the tab of the spirit on side 1.
    const spirit = this.shown[this.side] ?? this.shown[1];
    if (spirit) this.showTab(tabOf(spirit));
  }

  private listSpirits(tab: number): void {
    this.side1.visible = this.side === 1;
    this.side2.visible = this.side === 2;
    this.itemGroup.removeChildren();
    // Stopped before the reset, so that a scroll under way doesn't carry on in the new list.
    this.itemScroller.stop();
    this.itemScroller.scrollV = 0;
    const rows = Game.ConfigData.getTableArray(CfgHead.spirits_data);
    // Tab 0 lists all of grade 2 and then grade 1; tab 3 lists grade 5 alone.
    const grades = GRADES[tab] === 2 ? [2, 1] : [GRADES[tab]];
    for (const { id } of grades.flatMap((grade) => rows.filter((row) => row.Grade === grade))) {
      const spirit = newcomer(id);
      if (spirit) this.addHead(spirit);
    }
  }

  private addHead(spirit: SpiritData): void {
    const head = new Component() as SpiritsUtils.SpiritHead;
    head.skinName = "common_spirits_aquarehead";
    head.touchChildren = false;
    SpiritsUtils.setSpiritsHeadItem(head, spirit);
    head.chooseframe.visible = this.shown[this.side]?.data.tid === spirit.data.tid;
    head.on(UIEvent.Tap, () => {
      // The side is read at the tap, not when the head was built.
      this.drawSide(this.side, spirit);
      for (const other of this.itemGroup.children as SpiritsUtils.SpiritHead[]) {
        other.chooseframe.visible = other === head;
      }
    });
    this.itemGroup.addChild(head);
  }

  private drawSide(side: Side, spirit: SpiritData | undefined): void {
    this.shown[side] = spirit;
    const radar = this[`radar${side}`];
    const talents = this[`spirits_talent_${side}`];
    const label = (name: string) => this.getPart(name + side) as Label;
    const picture = this.getPart(`spiritsImg${side}`) as Image;
    // The skin's parts carry the side at the end of their names, such as spiritsName1 and
    // spiritsName2.
    const texts = ["spiritsName", "spiritsSkill", "spiritsPassive"].map(label);
    radar.visible = talents.visible = !!spirit;
    picture.source = spirit?.config.halfLengthPhotoImg ?? null;
    if (!spirit) {
      for (const text of texts) text.text = "";
      return;
    }
    // The hint stays until side 2 has a spirit. `shown` is set above, so the choice that fills it
    // hides the hint at once.
    this.hint.visible = !this.shown[2];
    const { data, config } = spirit;
    const [name, fury, passive] = texts;
    name.runs = Spirits.getSpiritCompoundName(config.data.Name_l, data.star, config.curQuality);
    fury.runs = Skill.getSkillConfigData(config.data.FurySkill).skillMark_lStr;
    passive.runs = Skill.getSkillConfigData(config.data.PassiveSkill).skillMark_lStr;
    SpiritsUtils.setSpiritRadar(radar, config.radarArray, COLORS[side], side === 1);
    SpiritsUtils.refreshTalentDesc(config.talent.TalentDesc, talents);
  }

  override OnRelease(): void {
    super.OnRelease();
    this.shown = {};
    this.itemGroup?.removeChildren();
  }
}

/**
 * Grade 1 isn't in GRADES, so its index of -1 is raised to 0, the tab that lists it after grade 2.
 */
const tabOf = ({ config }: SpiritData) => Math.max(0, GRADES.indexOf(config.data.Grade));
