import { type Button, classByName, Ease, type Group, type Label, registered, skinned } from "#engine";
import { audio, busySpinner, DragonBones, DragonBonesEvent, ResizeAlign, Scenes, UIValueType } from "#framework";
import { CfgHead } from "#protocol";
import { type DropDescriptor, User } from "#rules";
import { floatText, Game, GameDot, openPanel, type PanelName, text } from "#runtime";
import { countUp, Dot, DotKind, type ItemGrid, Panel, playSound, toggle } from "#uikit";
import { chooseSpirit, isSomebodyBare } from "./go-to";

const TITLE = "jiesuanshengli";
/** The words of the title, by the score. */
const WORDS = ["", "xiansheng", "shengli", "wansheng"];
const BY_HAND = "battle_handful";
const BEST_ADVICE = "results_advice_best";
/** Red dots that tell whether some advice helps at once. */
const dots: Record<string, number> = {
  lineup: GameDot.ACTIVE_TIP_TYPE.ACTIVE_TIP_SOLDIER,
  levelup: GameDot.enumClient.spiritLevelup,
  equip: GameDot.enumClient.spiritEquip,
  star: GameDot.enumClient.spiritStar,
};
/** What was tried after the last defeat: another way comes next, if there is one. */
let tried = "";
/** When the stars of the title's clip land. */
const FIRST_STAR_MS = 300;
const STAR_GAP_MS = 300;
const MOST_STARS = 3;
/** How long a number runs up to what has been won. */
const COUNT_MS = 900;
const POP_MS = 260;
const POP_GAP_MS = 120;

/** What all results share, of fights that were shown and of those that were only told: title, advice, and the way home. */
@registered("game.ui.battle.ResultsBase")
export abstract class ResultsBase extends skinned(Panel, "results_frame") {
  declare data: [unknown] | null;
  /** What comes into view after the title. */
  declare protected readonly middle: Group;
  /** How long it takes for that. */
  protected readonly revealMs: number = 1000;
  /** What moves when it comes into view. */
  protected shows: (() => void)[] = [];

  constructor() {
    super();
    this.isSubPanel = true;
    this.SetValues({ alignType: ResizeAlign.FILL });
  }

  override wearSkin(name: string): void {
    super.wearSkin(name);
    this.resGroupArr = [name, ...DragonBones.getLoadResGroup(TITLE)];
  }

  override OnLoad(): void {
    super.OnLoad();
    busySpinner()?.stopLoading();
    const result = this.data?.[0];
    if (!result) {
      this.Release();
      return;
    }
    this.shows = [];
    this.setTouchEnabled(false);
    const { lose, nextBtn, oncemoreBtn, countBtn, repeatBtn, shareBtn } = this;
    for (const part of [lose, nextBtn, oncemoreBtn, countBtn, repeatBtn, shareBtn]) toggle(part, false);
    // again when the next fight hasn't begun before the line was lost
    this.drawOn(() => {
      nextBtn.enabled = true;
    });
    this.best.visible = this.starTip.visible = false;
    this.onTap(this.btnCity, this.onBtnCity);
    for (const button of this.advices) this.onTap(button, () => this.onGotoPanel(button));
    this.draw(result);
  }

  /** Shows what `data` holds. */
  protected abstract draw(result: unknown): void;

  private get advices(): Button[] {
    return [this.increaseWay1, this.increaseWay2, this.increaseWay3];
  }

  /** Whether the next fight only waits for a tap. */
  protected get canPayNext(): boolean {
    return true;
  }

  // ---- the title

  /** Shows title and music for a score; what has been won follows. `stars` land one by one. */
  protected celebrate(score: number, stars?: number): void {
    const { nextBtn, oncemoreBtn, btnCity } = this;
    const isAdvised = this.lose.visible && this.advices.some(({ skinName }) => skinName === BEST_ADVICE);
    const canGoOn = nextBtn.visible && nextBtn.enabled && this.canPayNext;
    nextBtn.skinName = canGoOn ? "btn_primary" : "btn_secondary";
    btnCity.skinName = isAdvised || oncemoreBtn.visible || canGoOn ? "btn_secondary" : "btn_primary";
    oncemoreBtn.skinName = isAdvised ? "btn_secondary" : "btn_primary";
    const title = this.addFigure(TITLE);
    for (const part of [this.middle, this.lose, this.down]) part.alpha = 0;
    if (score > 0) {
      this.dbInit(title, score);
      this.listenTo(title, DragonBonesEvent.FRAME_EVENT, ({ EventObject }: DragonBonesEvent) => {
        const [word, frame] = EventObject.frameLabel.split("_");
        if (word === "gotoandplay") title.gotoAndPlayByFrame("win", Number(frame));
      });
    }
    title.play(score > 0 ? "win" : "fail", 1);
    this.playMusic(score);
    this.after(score > 0 ? 1000 : 300, () => {
      if (score > 0 && stars !== undefined) this.landStars(stars);
      this.reveal();
    });
  }

  private landStars(stars: number): void {
    this.starTip.visible = stars < MOST_STARS;
    this.addFigure(TITLE, -100).play(`star_0${stars}`, 1);
    for (let star = 0; star < stars; star++)
      this.after(FIRST_STAR_MS + star * STAR_GAP_MS, () => {
        playSound("spirit_position.mp3");
      });
  }

  protected addFigure(name: string, y = 0): DragonBones {
    const figure = new DragonBones();
    figure.y = y;
    figure.touchEnabled = figure.touchChildren = false;
    figure.Load(name);
    this.emblem.addChild(figure);
    this.own(() => figure.destroy());
    return figure;
  }

  /** The word of the title tells how clear the victory was. */
  dbInit(title: DragonBones, score: number): void {
    for (const part of [1, 2]) {
      const word = title.getSlotByNewBitmap(WORDS[score] + part);
      for (const name of WORDS.slice(1)) {
        const slot = title.getSlot(name + part);
        if (slot) slot.alpha = 0;
      }
      if (!word) continue;
      Object.assign(word, { pivotX: word.width / 2, pivotY: word.height / 2 });
      title.replaceSlotDisplay(`zhanwei_wenzi${part}`, word);
    }
  }

  playMusic(score: number): void {
    audio.play(audio.AudioEnum.music, score > 0 ? "settle_win.mp3" : "settle_lose.mp3");
  }

  // ---- what has been won

  private reveal(): void {
    this.setTouchEnabled(true);
    for (const show of this.shows.splice(0)) show();
    for (const part of [this.middle, this.lose]) this.tween(part).to({ alpha: 1 }, this.revealMs, Ease.cubicOut);
    this.tween(this.down).to({ alpha: 1 }, this.revealMs + 200, Ease.cubicOut);
    // a finger that hurried the fight on would tap the result away unread
    this.after(this.revealMs, () => this.onTap(this.resultsTransBg, this.onBtnCity));
  }

  /** A number will run up to what has been won. */
  protected countUp(label: Label, amount: number): void {
    label.text = "0";
    this.shows.push(() => countUp(this, label, 0, amount, { wait: 200, ms: COUNT_MS, ease: Ease.quadOut }));
  }

  /** Rewards will pop up one after the other, as many as there are cells. */
  protected showDrops(cells: ItemGrid[], drops: readonly DropDescriptor[]): void {
    for (const [place, cell] of cells.entries()) {
      toggle(cell, !!drops[place]);
      cell.SetData(drops[place]);
      cell.scaleX = cell.scaleY = 1;
    }
    // small cells would stand closer together
    this.validateNow();
    for (const [place, cell] of cells.entries()) {
      cell.scaleX = cell.scaleY = 0;
      const wait = 400 + place * POP_GAP_MS;
      this.shows.push(() => this.tween(cell).wait(wait).to({ scaleX: 1, scaleY: 1 }, POP_MS, Ease.backOut));
    }
  }

  // ---- after a defeat

  /** What helps a player of this level, or `last` in place of the third. The first that helps at once is golden. */
  protected drawLose(last?: string[]): void {
    toggle(this.lose, true);
    const { level } = User.User().info;
    const advice = Game.ConfigData.getTableArray(CfgHead.battle_lost).find(
      ({ StartLevel, EndLevel }) => StartLevel <= level && level <= EndLevel,
    );
    if (!advice) {
      console.warn("error results.drawLose.item = null");
      return;
    }
    const targets = [advice.Target1, advice.Target2, last ?? advice.Target3];
    const helpful = targets.filter(([key]) => Dot.GetDotState(DotKind.Function, dots[key]).dot);
    // nothing else helps as much
    const gear = isSomebodyBare() ? helpful.find(([key]) => key === "equip") : undefined;
    const best = gear ?? helpful.find(([key]) => key !== tried) ?? helpful[0];
    for (const [i, button] of this.advices.entries()) {
      button.skinName = targets[i] === best ? BEST_ADVICE : "results_advice";
      this.advise(button, targets[i]);
    }
  }

  private advise(button: Button, target: readonly string[]): void {
    const [key] = target;
    button.name = target.join("|");
    button.icon = `assets/icon/battle_lost/${key}.png`;
    button.label = text(`battle.advice_${key}`);
  }

  protected playByHand(): void {
    floatText(text("battle.resultsSetAutoTip1"));
  }

  /** The button's name tells what to try, in which panel and on which of its tabs. */
  onGotoPanel({ name }: Button): void {
    const [key, panelName, tab] = name.split("|");
    if (key === BY_HAND) {
      this.playByHand();
      return;
    }
    tried = key;
    const Target = classByName(panelName);
    chooseSpirit([panelName as PanelName, tab]);
    this.Release();
    this.closeOtherPanel();
    if (Scenes.isStringScene("game.scene.MainScene")) openPanel(panelName as PanelName, { panelType: [Number(tab)] });
    else if (Target) {
      const panel = Game.Module.GetModule(panelName);
      panel.SetValue(UIValueType.panelType, [Number(tab)]);
      Game.Module.addModule2LastOpenPanels(panel);
    }
    classByName("game.scene.BattleScenes")?.goHome();
  }

  onBtnCity(): void {
    this.Release();
    classByName("game.scene.BattleScenes")?.goHome();
  }
}
