/*
 * Fills the tabbed panel about one spirit. OnLoad turns the opener's id and source into one
 * SpiritData, the draw methods write it into the skin's parts, and only then are the four tabs
 * wired to their pages. `spiritSource` is set before any drawing because the owner's caption, the
 * piece count and the line-up hint depend on it. If no spirit with table data is found, the panel
 * releases itself before any draw method runs.
 */
import { type Component, type Group, type Image, type Label, registered } from "#engine";
import { HTMLParser, Strings, skinned, UIValueType } from "#framework";
import { MsgHead } from "#protocol";
import { DropType, Skill, type SpiritData, Spirits } from "#rules";
import { getCount } from "#rules/bag";
import { Game, openPanel, text } from "#runtime";
import { SpiritsUtils, TopDialog } from "#uikit";

const { SpiritSource } = Spirits;
const { showHideElementArray } = SpiritsUtils;

const FATES = [0, 1, 2, 3];
/**
 * Breakthrough steps that the first property row shows for an upgraded spirit, in place of its
 * current count.
 */
const STEPS = 5;
const ADVANCING_GRADE = 3;
const INACTIVE = 0x8d8d8d;
const BONUS = 0xf85e9f;

/** All that is to know about a spirit. `data` is [id, whose it is], `panelType` the tab. */
@registered("game.ui.spiritsSystem.spiritsInfomation.SpiritsInformation")
export class SpiritsInformation extends skinned(TopDialog, "ui_spirits_information_new") {
  declare data: [tid: number, source?: Spirits.SpiritSource] | null;
  curSpirit: SpiritData | null = null;
  spiritSource = SpiritSource.Newcomer;

  override OnLoad(): void {
    super.OnLoad();
    // With no `data` both values are undefined, and a missing entry turned into NaN is falsy too,
    // so the `||` fallbacks below cover each case.
    const [id, source] = (this.data ?? []).map(Number);
    this.spiritSource = source || SpiritSource.Newcomer;
    // Without an id the first spirit of the team is taken. An empty team leaves the id undefined,
    // so the next check must stand before anything reads `spirit`.
    const spirit = Spirits.getSpiritDataBySource(id || Spirits.getTeamSpiritArray()[0]?.data.tid, this.spiritSource);
    if (!spirit?.config.data) {
      this.Release();
      return;
    }
    this.curSpirit = spirit;
    this.drawHead(spirit);
    this.drawValues(spirit);
    this.drawSkills(spirit);
    for (const place of FATES) this.drawFate(spirit, place);
    this.drawLife(spirit);

    // The order must match that of the tab buttons, since the tab's number is the index here.
    const pages = [this.infoComp, this.skillComp, this.fateComp, this.biographyComp];
    this.tabButtons(
      [this.tab_0, this.tab_1, this.tab_2, this.tab_3],
      (tab) => {
        showHideElementArray(pages, false);
        showHideElementArray([pages[tab]], true);
        // A scroll still under way is stopped first, so that the new page begins at its top.
        this.itemScroller.stop();
        this.itemScroller.scrollV = 0;
      },
      this.wantedTab,
    );
    // Passes the resolved tid, not `data`, so the enlarged view shows the same spirit even when
    // the opener gave no id.
    this.onTap(this.enlargeBtn, () =>
      openPanel("game.ui.spiritsSystem.SpiritEnlargeMain", { data: [spirit.data.tid, this.spiritSource] }),
    );
  }

  private drawHead(spirit: SpiritData): void {
    const { data, config } = spirit;
    const { tid, star, power, level, reformed } = data;
    SpiritsUtils.setSpiritHeadComp(this, spirit);
    SpiritsUtils.refreshSpiritsLevel(this, level, reformed);
    this.nameTxt.runs = Spirits.getSpiritCompoundName(config.data.Name_l, star, config.curQuality);
    this.spiritsDiscribeTxt.text = config.data.Des_l;
    // Reads as owned/needed, such as 12/30. The count comes from the bag, so the next line hides
    // it for another player's spirit.
    this.spiritsPieceTxt.text = `${getCount(DropType.SpiritPiece, tid)}/${config.data.fragmentNumber}`;
    showHideElementArray([this.group_spirits_piece], this.spiritSource !== SpiritSource.Other);
    this.ownerTxt.text = this.whose(tid);
    this.spiritsTypeTxt.text = text(`spiritType.l${config.data.Type}`);
    this.spiritsPowerTxt.text = String(power);
    this.charactersImg.source = config.charactersImg;
    this.spirits_evaluateImg.source = config.evaluateNoBgImg;
    this.ssrlimit.visible = config.data.IsLimited === 1;
  }

  /** The player's own spirits need no word. */
  private whose(tid: number): string {
    if (this.spiritSource === SpiritSource.Own) return "";
    if (this.spiritSource === SpiritSource.Other) {
      return text("spirit.ownerOther", Game.GameData.getValue(MsgHead.DseQueryUserInfo)?.name);
    }
    // What is left is a newcomer: the words depend on whether the player has a spirit of this tid,
    // whatever the panel itself displays.
    return text(Spirits.getSpiritDataByTid(tid) ? "spirit.ownerMet" : "spirit.ownerNone");
  }

  private drawValues(spirit: SpiritData): void {
    const { data, config } = spirit;
    const { infoComp } = this;
    infoComp.spiritsPropertyHpTxt.text = String(data.maxhp);
    infoComp.spiritsPropertyAffTxt.text = String(data.attack);
    infoComp.spiritsPropertyDefTxt.text = String(data.defence);
    infoComp.spiritsPropertySpdTxt.text = String(data.speed);
    const { explore_show_l, Grade, IfAdvance } = config.data;
    infoComp.spiritsPropertyExploreTxt.text = explore_show_l ? text("spirit.exploreReward", explore_show_l) : "";

    const { tid, breakthrough, upgraded } = data;
    const isAdvanced = upgraded > 0;
    const { breakPropertyComp, upgradedPropertyComp, spirits_telent_label1, advanceGroup } = infoComp;
    // Once upgraded, `breakthrough` counts for the second row and the first is shown complete.
    // With breakthrough 3 and upgraded 0 the rows get 3 and 0; with breakthrough 3 and upgraded 1
    // they get 5 and 3.
    SpiritsUtils.refreshUpProperty(breakPropertyComp, tid, isAdvanced ? STEPS : breakthrough, 0, false);
    // `upgraded || 1` lets a spirit that isn't upgraded yet preview the first rank, with no steps
    // reached.
    SpiritsUtils.refreshUpProperty(upgradedPropertyComp, tid, isAdvanced ? breakthrough : 0, upgraded || 1, false);
    showHideElementArray([upgradedPropertyComp, spirits_telent_label1], Grade >= ADVANCING_GRADE);

    SpiritsUtils.refreshTalentDesc(config.talent.TalentDesc, infoComp.talents);
    showHideElementArray([advanceGroup], IfAdvance === 1);
    if (IfAdvance !== 1) return;
    SpiritsUtils.refreshAdvanceTalent(spirit, advanceGroup);
    SpiritsUtils.talentActive(advanceGroup, isAdvanced);
  }

  private drawSkills(spirit: SpiritData): void {
    // The cast is the caller's promise: neither the name nor the type of the part is checked, so
    // the skin needs a numbered part for each skill returned.
    const part = <T>(name: string) => this.skillComp.getPart(name) as T;
    for (const [place, skill] of Skill.getSpiritSkillDataArray(spirit).entries()) {
      part<Label>(`skill_nameTxt_${place}`).runs = skill.skillName_lStr;
      part<Label>(`skill_markTxt_${place}`).runs = skill.skillMark_lStr;
      SpiritsUtils.refreshSpiritsSkillItem(part<Component & { iconImg: Image }>(`skillItem_${place}`), skill);
    }
    // Place 2 holds the passive skill, which has a lock of its own on top of what the loop draws.
    this.skillComp.skillItem_2.skilllock.visible = !Skill.isPassiveAwake(spirit);
  }

  private drawFate({ data, config }: SpiritData, place: number): void {
    const part = <T>(name: string) => this.fateComp.getPart(`${name}_${place}`) as T;
    const { FateID, FateBuff, FateValue } = config.data;
    // A place without a FateID, or with 0, has no partner. Its group is hidden and the rest is
    // skipped, because the lines below read from `partner`.
    const partner = FateID[place] ? Spirits.getSpiritConfigData(FateID[place]) : null;
    showHideElementArray([part<Group>("fate")], !!partner);
    if (!partner) return;
    // `fate` lists partners' ids, not places: FateID [8, 9] with fate [8] makes place 0 active and
    // place 1 grey.
    const isActive = data.fate.includes(FateID[place]);
    const [bonus, value] = Spirits.getCommonBuffDepict(FateBuff[place], FateValue[place]);
    part<Image>("icon").source = partner.headIcon;
    part<Image>("icon").grey = !isActive;
    part<Label>("fateLabel").runs = fateText(partner, bonus, value, isActive);
    // The hint appears when the bond is active but this spirit stands outside the line-up of its
    // owner.
    part<Label>("lineupLabel").visible = isActive && !this.isInLineUp(data.tid);
  }

  private drawLife({ config }: SpiritData): void {
    const { Remak_l, birthday, high, weight } = config.data;
    this.biographyComp.biographyText.runs = HTMLParser.parse(Remak_l);
    this.biographyComp.birthday.text = birthday;
    this.biographyComp.high.text = high;
    this.biographyComp.weight.text = weight;
    this.biographyComp.portrait.source = config.halfLengthPhotoImg;
  }

  private isInLineUp(tid: number): boolean {
    // Own spirits are looked up in the team, those of another player in that player's data; a
    // newcomer is in no line-up.
    if (this.spiritSource === SpiritSource.Own) return Spirits.getTeamSpiritIndex(tid) >= 0;
    return this.spiritSource === SpiritSource.Other && !!Spirits.getOtherSpiritDataByTid(tid);
  }

  override OnRelease(): void {
    // Forgets the tab that the opener asked for, or the next opening without one would land on it
    // again.
    this.SetValue(UIValueType.panelType, null);
    super.OnRelease();
  }
}

/** Names and value have colours of their own once the fate is active. */
function fateText({ data, curQuality }: Spirits.SpiritConfig, bonus: string, value: string, isActive: boolean) {
  // While inactive the parts stay plain, so that the single grey put around the whole line isn't
  // broken by colours inside it.
  const inColor = (part: string, color: number) => (isActive ? Strings.getColorHtmlStr(part, color) : part);
  const name = Spirits.getSpiritNameColor(curQuality);
  const line = text(
    "common.fateTip1",
    inColor(`${data.Name_l}:`, name),
    inColor(data.Name_l, name),
    bonus + inColor(`+${value}`, BONUS),
  );
  return HTMLParser.parse(isActive ? line : Strings.getColorHtmlStr(line, INACTIVE));
}
