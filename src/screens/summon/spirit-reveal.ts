import { type Node, skinned } from "#engine";
import { audio, Console, DragonBones, HTMLParser, SpriteShow, valueKey } from "#framework";
import { type MDropData, MsgHead } from "#protocol";
import { Buff, Drop, DropType, Skill, type SpiritConfig, Spirits, User } from "#rules";
import { floatText, openPanel, text } from "#runtime";
import { FullPanel, ItemGrid, playSound, toggle } from "#uikit";
import { lightOf, SpiritArrival } from "./spirit-arrival";
import { SummonModel } from "./summon-model";

/** A spirit, or so many of its pieces. */
export interface RevealEntry {
  type: number;
  id: number;
  amount: number;
  /** The pieces stand for a spirit that the player has already. */
  trans: boolean;
}

/** Pieces by themselves, not in place of a spirit that the player has already. */
export const isPieces = ({ type, trans }: RevealEntry): boolean => type === DropType.SpiritPiece && !trans;

export const revealEntry = ({ type, index, amount, trans }: MDropData): RevealEntry => ({
  type,
  id: index,
  amount,
  trans,
});

/** Where the figure stands in its group. */
const FEET = { x: 200, y: 644, scaleX: 1.7, scaleY: 1.7 };
/** Where a cell lies, twice its size. */
const CELL = { x: 80, y: 300, scaleX: 2, scaleY: 2 };
const SPECIAL_GRADE = 3;
/** Milliseconds. */
const SPARKLE = 700;

/** Presents one spirit after the other: it comes with light, then one reads who it is. */
export abstract class SpiritReveal extends skinned(FullPanel, "ui_get_spirit") {
  /** Set by whoever opens the panel. */
  static readonly SpiritsDropData = valueKey<MDropData[]>(22);

  protected spiritsData: RevealEntry[] = [];
  protected currentIndex = -1;
  protected currentCfg: SpiritConfig | null = null;
  protected dbLoaded = false;
  protected aniFinished = false;
  /** Rare spirits make an entrance. */
  protected readonly withArrival: boolean = true;
  private figure: DragonBones | null = null;

  override OnLoad(): void {
    super.OnLoad();
    this.onTap(this.imageBg, () => this.advance());
    this.onTap(this.lookTip, this.showSpiritDesc);
    this.listen(MsgHead.DseCollectOpt, () => this.currentCfg && this.markNew());
    const offer = () => this.currentCfg && this.offerMore();
    this.drawOn(offer, MsgHead.DseSummonInterface, MsgHead.DseItemChange, MsgHead.DseUserInfo);
    this.own(() => this.clearStage());
  }

  protected get current(): RevealEntry {
    return this.spiritsData[this.currentIndex];
  }

  /** Begins with the first of them. */
  protected reveal(entries: RevealEntry[]): void {
    this.spiritsData = entries;
    this.currentIndex = -1;
    if (entries.length) this.showNextInfo();
    else Console.error("Cannot find valid spirit data!!!");
  }

  protected showNextInfo(): void {
    if (this.currentIndex >= this.spiritsData.length - 1) return;
    this.currentIndex++;
    this.updateInfos(this.current);
  }

  /** Taps count once the spirit stands there. */
  private advance(): void {
    if (this.dbLoaded && this.aniFinished) this.showNextInfo();
  }

  protected updateInfos(entry: RevealEntry): void {
    this.clearStage();
    this.dbLoaded = this.aniFinished = false;
    this.evaluateGroup.visible = this.information.visible = false;
    const config = Spirits.getSpiritConfigData(entry.id);
    this.currentCfg = config;
    // nothing to see: one can go on
    if (!config.data || !config.model) {
      this.dbLoaded = this.aniFinished = true;
      return;
    }
    this.describe(entry, config);
    const enter = () => this.showBottomEffect();
    if (this.withArrival && (entry.type === DropType.Spirit || entry.trans)) {
      const arrival = SpiritArrival.play(config, this, enter);
      if (arrival) this.own(() => arrival.destroy(), "arrival");
    } else enter();
  }

  private describe(entry: RevealEntry, config: SpiritConfig): void {
    const { data, curQuality } = config;
    const isSpirit = entry.type === DropType.Spirit;
    const hasCome = !isPieces(entry);
    this.labelName.text = hasCome ? data.Name_l : text("summon.name_frags", data.Name_l);
    this.labelName.color = Spirits.getSpiritNameColor(curQuality);
    this.nameInk.visible = hasCome;
    this.nameInk.source = `assets/spirits/name/name_${data.id}.png`;
    this.spiritJob.source = config.jobCharactersImg;
    this.spirits_evaluateImg0.source = config.evaluateNoBgImg;
    this.aura.tint = lightOf(config);
    for (const part of [this.spiritNew, this.canJoin]) toggle(part, false);
    this.markNew();
    this.hadSpirit.runs = isSpirit ? null : piecesText(entry, config);
    this.specialSpirit.visible = hasCome && data.Grade >= SPECIAL_GRADE;
    if (!this.specialSpirit.visible) return;
    const skill = Skill.getSkillConfigData(data.FurySkill);
    this.spiritDes.text = data.Describe_l;
    this.skillimg.source = skill.iconImg;
    this.skillName.runs = skill.skillName_lStr;
    this.skillDes.runs = skill.skillMark_lStr;
  }

  /** The codex may tell of a spirit before it is shown, or after. */
  private markNew(): void {
    const { type, id } = this.current;
    if (type === DropType.Spirit && SummonModel.Instance.checkCollectInfos(id)) toggle(this.spiritNew, true);
  }

  /** Draws the way to another draw, as the pools and the purse are now. */
  protected offerMore(): void {}

  /** For whoever stays: what the codex gives for a new spirit, and how it can join the line-up. */
  protected welcome(): void {
    const { type, id } = this.current;
    if (type !== DropType.Spirit) return;
    const bonus = Buff.getNewSpiritBuffInfo(id, false);
    if (bonus) floatText(bonus);
    this.canJoin.text = invitation(id);
    toggle(this.canJoin, !!this.canJoin.text);
  }

  /** The spirit rises into the light. */
  private showBottomEffect(): void {
    const { groupSpirits, currentCfg } = this;
    this.particle.start(SPARKLE);
    this.playEffect("one_04", 1);
    this.showFigure();
    Object.assign(groupSpirits, { centerY: 244, alpha: 0 });
    this.tween(groupSpirits, { override: true })
      .to({ centerY: -128, alpha: 0.33 }, 300)
      .to({ centerY: -72, alpha: 0.66 }, 300)
      .to({ centerY: -128, alpha: 1 }, 300)
      .call(this.bottomEffectComplete, this);
    playSound("get_spirit.mp3");
    if (!isPieces(this.current)) audio.play(audio.AudioEnum.other, currentCfg?.model.SummonDubbing ?? "");
  }

  protected bottomEffectComplete(): void {
    this.aniFinished = true;
    this.playEffect("one_05", 0);
    this.showTexts();
  }

  private showFigure(): void {
    if (isPieces(this.current)) {
      this.groupSpirits.addChild(this.piecesPicture(this.current));
      this.placed();
      return;
    }
    const model = this.currentCfg?.model.SpiritsModel;
    if (!model) {
      this.placed();
      return;
    }
    const figure = new DragonBones();
    this.figure = figure;
    figure.Load(model, 1, () => {
      if (figure !== this.figure) return;
      Object.assign(figure, FEET);
      this.groupSpirits.addChild(figure);
      figure.play(SpriteShow.standby, 0);
      this.placed();
    });
  }

  /** What lies there when only pieces have come. */
  protected piecesPicture({ type, id, amount }: RevealEntry): Node {
    const cell = new ItemGrid();
    cell.SetData(Drop.getDropItem(type, id, amount));
    return Object.assign(cell, CELL);
  }

  private placed(): void {
    this.dbLoaded = true;
    this.showTexts();
  }

  /** Once the spirit has come and can be seen. */
  private showTexts(): void {
    if (!this.dbLoaded || !this.aniFinished) return;
    this.evaluateGroup.visible = this.information.visible = true;
    this.shown();
  }

  /** Everything can be seen now. */
  protected shown(): void {}

  /** The effect is lent by the model, which may still be loading it. */
  private playEffect(name: string, times: number): void {
    SummonModel.Instance.withEffectOne((effect) => {
      if (!this.onStage) return;
      Object.assign(effect, { x: 0, y: 0 });
      this.effectLayer.addChild(effect);
      effect.play(name, times);
    }, this);
  }

  private clearStage(): void {
    this.effectLayer.removeChildren();
    this.figure?.Release();
    this.figure = null;
    this.groupSpirits.removeChildren();
  }

  private showSpiritDesc(): void {
    openPanel("game.ui.spiritsSystem.spiritsInfomation.SpiritsInformation", { data: [this.current.id] });
  }
}

/**
 * Into a free place. Who is special can also have that of somebody less rare, who hasn't come as far as others; but a team
 * doesn't lose the only one of a kind.
 */
function invitation(id: number): string {
  const places = Spirits.getTeamLockArray(User.User().info.level).filter(({ isActive }) => isActive);
  const team = Spirits.getTeamSpiritArray();
  if (places.length > team.length) return text("summon.can_join");
  const { Grade, Type } = Spirits.getSpiritConfigData(id).data;
  if (Grade < SPECIAL_GRADE) return "";
  const kinds = team.map(({ config }) => config.data.Type);
  const isSpare = (kind: number) => kind === Type || kinds.filter((one) => one === kind).length > 1;
  const common = team.filter(({ config: { data } }) => data.Grade < Grade && isSpare(data.Type));
  const [least] = common.sort((a, b) => a.data.level - b.data.level);
  return least ? text("summon.can_replace", least.config.data.Name_l) : "";
}

function piecesText(entry: RevealEntry, { data, curQuality }: SpiritConfig) {
  const key = isPieces(entry) ? "summon.just_frags" : "summon.decompose_frags";
  return HTMLParser.parse(text(key, data.Name_l, entry.amount, Spirits.getSpiritNameColor(curQuality)));
}
