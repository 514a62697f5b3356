import { registered, Tween, UIEvent } from "#engine";
import { DragonBones } from "#framework";
import { CfgHead, type DseUseItem, MsgHead } from "#protocol";
import { type DropDescriptor, Prop, type SpiritData, Spirits } from "#rules";
import { Game, openPanel } from "#runtime";
import { guideOpened, isGuided, Particle, playSound, SpiritsUtils, sendGuided, tutorial } from "#uikit";
import { ExpItem } from "./exp-item";
import { ReformPart } from "./reform-part";

const PARTICLES = ["ui_shengji01", "ui_shengji02", "ui_shengji03"];
/** Between two uses of an item that is held, and between two looks whether the last one was answered. */
const HOLD = { repeat: 200, look: 20 };

/** Levels from things to read; the last level of a step leads on to the reform. */
@registered("game.ui.spiritsSystem.SpiritLevelupPart")
export class SpiritLevelupPart extends ReformPart {
  /** The level that the bar has come to, and how many it still has to climb. */
  curLevel = 1;
  levelNum = 0;
  /** Levels since the bar was last at rest: the more, the faster it runs. */
  levelSpeed = 0;
  isPlayExp = false;
  /** A strike of the figure for a new level is under way. */
  isAttPlay = false;
  itemArray: ExpItem[] = [];
  /** The item under the finger. */
  dropData: DropDescriptor | null = null;
  private db!: DragonBones;
  private particles: Particle[] = [];
  private stopFeeding: (() => void) | undefined;
  /** What the bar shows: its share, and the number before the stroke. */
  private readonly shown = { share: 0, exp: 0 };

  override init(): void {
    super.init();
    this.curSpiritMC?.setAtkCall(this, () => {
      this.isAttPlay = false;
    });
    this.db = this.cartoonGroup.addChild(new DragonBones());
    this.db.touchEnabled = false;
    this.db.visible = false;
    this.db.addLoopCompleteEvent(() => {
      this.db.visible = false;
    });
    this.db.Load("ui_effect_spiritslevelup");
    this.particles = PARTICLES.map((name) => {
      const particle = Object.assign(new Particle(), { resName: `assets/particle/${name}`, y: -30 });
      return this.spiritsGroup.addChild(particle);
    });
    this.itemArray = Prop.getSpiritLevelupPropArray().map((drop) => this.addItem(drop));
    this.own(() => {
      for (const part of [this.db, ...this.particles, ...this.itemArray.splice(0)]) part.destroy();
    });
    // impatient players see the end at once
    this.onTap(this.curSpiritMC ?? this.spiritsGroup, this.finishClimb);
    this.onTap(this.expGroup, this.finishClimb);
    this.listen(MsgHead.DseItemChange, this.refreshItems);
    this.listen(MsgHead.DseUseItem, this.stopIfRefused);
    this.tellTutorial();
  }

  private addItem(drop: DropDescriptor): ExpItem {
    const item = this.itemGroup2.addChild(new ExpItem());
    item.show(drop);
    this.listenTo(item, UIEvent.TouchBegin, () => this.take(item.drop));
    for (const end of [UIEvent.TouchEnd, UIEvent.ReleaseOutside, UIEvent.TouchCancel] as const) {
      this.listenTo(item, end, this.letGo);
    }
    return item;
  }

  /** The tutorial points at the first item. */
  get newPlayerGetChild(): ExpItem | null {
    return this.itemArray[0] ?? null;
  }

  private tellTutorial(): void {
    if (!isGuided(this)) return;
    this.validateNow();
    guideOpened(this);
  }

  // ---- the spirit

  override refreshData(spirit: SpiritData): void {
    const before = this.curSpirit?.data;
    super.refreshData(spirit);
    this.refreshItems();
    if (before) {
      const gained = Math.max(0, spirit.data.level - before.level);
      this.levelNum += gained;
      this.levelSpeed += gained;
      if (!this.isPlayExp) this.climb();
    } else this.showAtOnce();
    this.showReform();
  }

  /** The next spirit is drawn without the way there. */
  clearSpirit(): void {
    this.stopClimb();
    this.curSpirit = null;
    this.curLevel = 1;
  }

  private refreshItems(): void {
    for (const [place, drop] of Prop.getSpiritLevelupPropArray().entries()) this.itemArray[place]?.show(drop);
    if (this.curSpirit) this.showHint();
  }

  // ---- feeding: an item that is held is used again and again

  private take(drop: DropDescriptor): void {
    this.letGo();
    if (drop.count < 1) {
      openPanel("game.ui.equip.GetResourceMain", { data: [drop.type, drop.id] });
      return;
    }
    this.dropData = drop;
    this.feed();
  }

  private letGo(): void {
    this.dropData = null;
    this.stopFeeding?.();
  }

  /** What was refused once would be refused again and again: holding ends, and the refusal is told once. */
  private stopIfRefused({ code }: DseUseItem): void {
    if (code) this.letGo();
  }

  private feed(): void {
    const { dropData, curSpirit } = this;
    if (!dropData || !curSpirit) return;
    const request = { tid: dropData.id, amount: 1, msgType: 1, param: curSpirit.data.tid };
    const isSent = sendGuided(this, MsgHead.DceUseItem, request);
    // the tutorial wants one touch for each
    if (!tutorial()) this.stopFeeding = this.after(isSent ? HOLD.repeat : HOLD.look, this.feed);
  }

  // ---- the bar runs after the answers, level by level

  /** Experience from a level to the next; -1 beyond the table. */
  getSpiritExpMax(reformed: number, level: number): number {
    const key = reformed ? 1000 * reformed + level : level;
    return Game.ConfigData.getValue(CfgHead.spirits_exp, key)?.Exp ?? -1;
  }

  private showAtOnce(): void {
    const { data, config } = this.spirit;
    this.stopClimb();
    this.curLevel = data.level;
    const need = this.getSpiritExpMax(data.reformed, data.level);
    const isFull = data.level >= (config.reform?.Level ?? 0) || need <= 0;
    Object.assign(this.shown, { share: isFull ? 1 : Math.min(1, data.exp / need), exp: data.exp });
    this.drawBar(isFull ? 0 : need);
    this.showLevel();
    this.showReformStatus();
  }

  private climb(): void {
    const { data } = this.spirit;
    this.isPlayExp = true;
    const need = this.getSpiritExpMax(data.reformed, this.curLevel);
    if (this.levelNum > 0) {
      this.fillBar(1, need, need, () => {
        this.levelNum--;
        this.curLevel++;
        this.showLevel();
        this.celebrateLevel();
        Object.assign(this.shown, { share: 0, exp: 0 });
        this.climb();
      });
      return;
    }
    const share = need > 0 ? Math.min(1, data.exp / need) : 0;
    this.fillBar(share, data.exp, need, () => {
      this.levelSpeed = 0;
      this.isPlayExp = false;
      if (this.levelNum > 0) this.climb();
      else this.showAtOnce();
    });
  }

  private fillBar(share: number, exp: number, need: number, done: () => void): void {
    const way = (this.expGroup.width * share) / 2;
    const ms = Math.max(10, way - 10 * this.levelSpeed);
    this.tween(this.shown, { override: true, onChange: () => this.drawBar(need) })
      .to({ share, exp }, ms)
      .call(done);
  }

  private drawBar(need: number): void {
    this.expImg.percentWidth = 100 * this.shown.share;
    this.expTxt.text = need > 0 ? `${Math.round(this.shown.exp)}/${need}` : "Max";
  }

  private stopClimb(): void {
    Tween.stopAll(this.shown);
    this.isPlayExp = false;
    this.levelNum = this.levelSpeed = 0;
  }

  private finishClimb(): void {
    if (this.isPlayExp) this.showAtOnce();
  }

  private showLevel(): void {
    const { data, config } = this.spirit;
    const { curLevel } = this;
    SpiritsUtils.refreshSpiritsLevel(this.reformlevelComp, curLevel, data.reformed);
    const { InitialATK, InitialDEF, InitialHP } = config.data;
    const { reformed, breakthrough, upgraded, awakened } = data;
    const growth = [reformed, curLevel, breakthrough, upgraded, awakened, config.curTalentId] as const;
    const stats = Spirits.getBaseProperty(...growth, InitialATK, InitialDEF, InitialHP);
    this.spirits_property_affTxt.text = String(stats.attNum ?? "");
    this.spirits_property_defTxt.text = String(stats.defNum ?? "");
    this.spirits_property_hpTxt.text = String(stats.hpNum ?? "");
    this.addAffTxt.text = `+${stats.levelupAttNum ?? 0}`;
    this.addDefTxt.text = `+${stats.levelupDefNum ?? 0}`;
    this.addHpTxt.text = `+${stats.levelupHpNum ?? 0}`;
    const gains = [this.addAffTxt, this.addDefTxt, this.addHpTxt, this.atkarrow, this.defarrow, this.hparrow];
    for (const part of gains) part.visible = !!stats.levelupHpNum;
  }

  private celebrateLevel(): void {
    if (!this.isAttPlay) {
      this.isAttPlay = true;
      this.playSpiritCartoon();
    }
    this.playLevelupCartoon();
  }

  playSpiritCartoon(): void {
    this.curSpiritMC?.showSpiritsAtk();
    for (const particle of this.particles) particle.start(600);
    playSound("congratulations_get.mp3");
  }

  playLevelupCartoon(): void {
    this.db.visible = true;
    this.db.play("newAnimation", 1);
  }

  override Release(): void {
    this.letGo();
    this.clearSpirit();
    this.isAttPlay = false;
    super.Release();
  }
}
