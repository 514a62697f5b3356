/*
 * Shows the chosen spirit in full and opens the panels that tell more. Two ways lead to
 * drawSpirit: setCurSpirits, for a spirit that has just been chosen, also slides the columns in,
 * while redraw, for new data about the same one, doesn't move them. Both look the spirit up by tid
 * in the part's data source and keep the former one if it isn't found. Leaving for another screen
 * and choosing a replacement go through SpiritsMain; the other taps open a panel directly.
 */
import { Ease, registered } from "#engine";
import { skinned } from "#framework";
import { MsgHead } from "#protocol";
import { Skill, type SpiritData, Spirits } from "#rules";
import { Game, openPanel, text } from "#runtime";
import { guideOpened, SpiritsUtils, showLevelGuide } from "#uikit";
import { SpiritMainBasePart } from "../spirit-main-base-part";
import { SpiritsMain } from "./spirits-main";

const RADAR_COLOR = 0x3cb3ff;

/** Where the columns at both sides rest, and how far beyond them they come from. */
const REST = 12;
const SLIDE = 500;

/** The first tab of the line-up: what the chosen spirit can do, and the ways to everything about it. */
@registered("game.ui.spiritsSystem.SpiritsInfoPart")
export class SpiritsInfoPart extends skinned(SpiritMainBasePart, "ui_spirits_info_part") {
  curSpirit: SpiritData | null = null;

  override OnLoad(): void {
    super.OnLoad();
    this.breath.play();
    this.own(() => this.breath.stop());
    // Chosen on each load, since the same part serves the player's own spirits and those of
    // others. In the other state the group with the ways to grow is hidden.
    this.state = this.dataSource === Spirits.SpiritSource.Own ? "own" : "other";
    this.setCurSpirits(this.data);
    // whoever comes to a place wears what lies there: the new values may come last
    this.listen(MsgHead.DseAllSpiritInfo, this.redraw);
    // A switch of places can be answered before the new strength is known: a spirit drawn with 100
    // gets its 250 only through this message.
    this.listen(MsgHead.DseUpdateSpiritInfo, this.redraw);

    this.onTap(this.spiritImg, () => this.curSpirit && SpiritsUtils.playSpiritVoice(this.curSpirit));
    // The info button and the talents lead to tab 0, the skills to tab 1.
    for (const part of [this.infoBtn, this.telentGroup]) this.onTap(part, () => this.openInformation(0));
    this.onTap(this.skillGroup, () => this.openInformation(1));
    this.onTap(this.telentBtnG, this.turnCard);
    this.onTap(this.compareBtn, () => openPanel("game.ui.spiritsSystem.SpiritCompareMain", { data: [this.tid] }));
    this.onTap(this.enlargeBtn, () =>
      openPanel("game.ui.spiritsSystem.SpiritEnlargeMain", { data: [this.tid, this.dataSource] }),
    );
    this.onTap(this.developBtn, () =>
      this.main.leaveFor("game.ui.spiritsSystem.spiritsDevelop.SpiritDevelopMain", {
        panelType: [1],
        data: [this.tid],
      }),
    );
    this.onTap(this.spiritLineupBtn, () => this.main.leaveFor("game.ui.spiritsSystem.SpiritsLineup"));
    // pos counts from 1 and slots from 0, so the spirit at pos 3 asks for slot 2.
    this.onTap(this.lineupBtn, () => this.curSpirit && this.main.chooseFor(this.curSpirit.pos - 1));

    this.after(200, () => guideOpened(this));
    showLevelGuide(this, (chapter) => chapter !== 13 && chapter !== 14);
  }

  private get main(): SpiritsMain {
    return Game.Module.Get(SpiritsMain);
  }

  /**
   * 0 while no spirit has been drawn, so that the panels are still given a number.
   */
  private get tid(): number {
    return this.curSpirit?.data.tid ?? 0;
  }

  override setCurSpirits({ tid }: { tid: number }): void {
    const spirit = Spirits.getSpiritDataBySource(tid, this.dataSource);
    // Nothing is drawn and nothing slides for an unknown tid; the spirit before it stays, together
    // with its tid.
    if (!spirit) return;
    this.drawSpirit(spirit);
    this.slideIn();
  }

  /**
   * Without slideIn, because these messages may come at any time and the columns would jump out
   * and in again under the player's eyes.
   */
  private redraw(): void {
    const spirit = Spirits.getSpiritDataBySource(this.tid, this.dataSource);
    if (spirit) this.drawSpirit(spirit);
  }

  private drawSpirit(spirit: SpiritData): void {
    // Changes together with the picture, so that the taps, which read curSpirit or tid, mean the
    // spirit on the screen.
    this.curSpirit = spirit;
    const { data, config } = spirit;
    SpiritsUtils.showSpiritPicture(this.spiritImg, spirit);
    this.nameTxt.runs = Spirits.getSpiritCompoundName(config.data.Name_l, data.star, config.curQuality, 25);
    this.spiritsPowerTxt.text = String(data.power);
    this.spirits_evaluateImg.source = config.evaluateImg;
    this.charactersImg.source = config.jobCharactersImg;
    this.spiritsTypeTxt.text = text(`spiritType.l${config.data.Type}`);
    this.awakeIcon.visible = data.awakened > 0;
    SpiritsUtils.refreshSpiritsLevel(this, data.level, data.reformed);
    SpiritsUtils.refreshBreakthroughStar2(this, data.breakthrough);
    SpiritsUtils.refreshSpiritsBaseInfo(spirit, this);
    SpiritsUtils.refreshTalentDesc(config.talent.TalentDesc, this.talents);
    SpiritsUtils.setSpiritRadar(this.radarComp, config.radarArray, RADAR_COLOR);
    this.drawSkills(spirit);
  }

  private drawSkills(spirit: SpiritData): void {
    const cells = [this.skill_0, this.skill_1, this.skill_2];
    // The order of the array picks the cell. There must be at most three skills, as a fourth would
    // find no cell, and the passive one has to be the third, because the lock below sits on
    // skill_2.
    for (const [place, skill] of Skill.getSpiritSkillDataArray(spirit).entries()) {
      SpiritsUtils.refreshSpiritsSkillItem(cells[place], skill);
      cells[place].skillName.runs = skill.skillName_lStr;
    }
    // Set on every draw, so that the lock left by one spirit doesn't stay on for the next.
    this.skill_2.skilllock.visible = !Skill.isPassiveAwake(spirit);
  }

  private slideIn(): void {
    const { leftGroup, rightGroup } = this;
    // Both columns start at 12 - 500 = -488 and come to rest at 12 after 400 ms. The start is set
    // outright, so a spirit chosen in the middle of a slide begins from outside again.
    leftGroup.left = rightGroup.right = REST - SLIDE;
    this.tween(leftGroup, { override: true }).to({ left: REST }, 400, Ease.circOut);
    this.tween(rightGroup, { override: true }).to({ right: REST }, 400, Ease.circOut);
  }

  private turnCard(): void {
    // The visible talents are the only record of which side is up: if they show, the radar is
    // next. The three groups have to change together, or the next tap would start from a mixed
    // card.
    const showRadar = this.telentGroup.visible;
    this.telentGroup.visible = this.skillGroup.visible = !showRadar;
    this.radarGroup.visible = showRadar;
  }

  private openInformation(tab: number): void {
    openPanel("game.ui.spiritsSystem.spiritsInfomation.SpiritsInformation", {
      panelType: [tab],
      data: [this.tid, this.dataSource],
    });
  }
}
