/*
 * Shows one codex entry with its large picture and lets the player leaf through the list that it
 * was opened with. The data gives that list and a starting position; a step moves the position and
 * fills the same page again. The camera slides the texts and arrows off the screen, and a tap on
 * the picture brings them back. Both directions use fixed targets, so where a part happens to be
 * never becomes its new resting place.
 */
import { type Node, registered } from "#engine";
import { skinned } from "#framework";
import { CfgHead } from "#protocol";
import { Spirits } from "#rules";
import { Game, openPanel } from "#runtime";
import { type CodexEntry, FullPanel } from "#uikit";

enum InformationTab {
  Information = 0,
  Biography = 3,
}

/** Between the arrows and the edge of the screen. */
const EDGE = 16;

/** One entry of the codex: the large picture of a spirit, and who it is. */
@registered("game.ui.illustrate.IllustrateSpiritsInfoUI")
export class IllustrateSpiritsInfoUI extends skinned(FullPanel, "ui_illustrated_spirit_details") {
  declare data: [entries: readonly CodexEntry[], index: number];
  private entries: readonly CodexEntry[] = [];
  private index = 0;

  override OnLoad(): void {
    super.OnLoad();
    [this.entries, this.index] = this.data;
    // In no time at all, this puts the parts at rest and replaces a slide that may still be
    // running from the last opening.
    this.showPhoto(false, 0);
    this.onTap(this.leftBtn, () => this.step(-1));
    this.onTap(this.rightBtn, () => this.step(1));
    this.onTap(this.camera, () => this.showPhoto(true));
    this.onTap(this.imgGroup, () => this.showPhoto(false));
    this.onTap(this.buffBtn, () => this.showSpirit(InformationTab.Information));
    this.onTap(this.bookBtn, () => this.showSpirit(InformationTab.Biography));
    this.onTap(this.compareBtn, () => openPanel("game.ui.spiritsSystem.SpiritCompareMain", { data: [this.spiritId] }));
    this.draw();
  }

  private get spiritId(): number {
    // Drops the last digit, which tells the entries of one spirit apart: 70 and 71 both give 7.
    return Math.floor(this.entries[this.index].id / 10);
  }

  private showSpirit(tab: InformationTab): void {
    openPanel("game.ui.spiritsSystem.spiritsInfomation.SpiritsInformation", {
      data: [this.spiritId],
      panelType: [tab],
    });
  }

  private step(by: number): void {
    // Nothing is clamped here: draw hides the left arrow at the first entry and the right one at
    // the last.
    this.index += by;
    this.draw();
  }

  private draw(): void {
    const { id, hdpic, SkinsID, distance = 0 } = this.entries[this.index];
    const { data, curQuality } = Spirits.getSpiritConfigData(this.spiritId);
    // Of the entries 70 and 71, it is 71 that shows the skin's picture and name.
    const isAwakened = id % 10 === 1;
    this.spiritImg.top = distance;
    this.spiritImg.source = `assets/spirits/collect_hd/${hdpic}.png`;
    this.spiritName.runs = Spirits.getSpiritCompoundName(data.Name_l, 0, curQuality);
    this.highLabel.text = String(data.high);
    this.weightLabel.text = String(data.weight);
    this.bornLabel.text = String(data.birthday);
    this.ssrlimit.visible = data.IsLimited === 1;
    this.spirits_evaluateImg0.source = `assets/icon/spirit/summon_evaluate_${data.Grade}.png`;
    this.skinImg.visible = this.skinText.visible = isAwakened;
    // A model that isn't in the table, or has no such name, leaves the text empty.
    this.skinText.text = Game.ConfigData.getValue(CfgHead.spirits_model, SkinsID)?.SpiritsModelName_1 ?? "";
    this.leftBtn.visible = this.index > 0;
    this.rightBtn.visible = this.index < this.entries.length - 1;
  }

  /** Only the picture; a tap on it brings everything back. */
  private showPhoto(isPhoto: boolean, ms = 500): void {
    const move = (part: Node, side: "left" | "right" | "top" | "bottom", rest: number, away: number) =>
      this.tween(part, { override: true }).to({ [side]: isPhoto ? away : rest }, ms);
    move(this.evaluateGroup, "top", 0, -250);
    move(this.information, "bottom", 0, -450);
    // An arrow moves out by its own width: one that is 40 wide goes from 16 to -40, just beyond
    // the edge.
    move(this.leftBtn, "left", EDGE, -this.leftBtn.width);
    move(this.rightBtn, "right", EDGE, -this.rightBtn.width);
  }
}
