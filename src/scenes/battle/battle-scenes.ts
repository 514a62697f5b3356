import { Clock, classByName, registered, Storage, UIEvent } from "#engine";
import { audio, busySpinner, Config, ObjectState, reportException, reportFailure, Scene, Scenes } from "#framework";
import {
  type BattleAction,
  type BattleInfo,
  CfgHead,
  type DseBattleOpt,
  type DseBattleStart,
  MsgHead,
} from "#protocol";
import { BattleOpt, FightType } from "#protocol/requests/battle";
import { Battle, EnumStopType, type FightOutcome, Guild } from "#rules";
import { floatError, floatText, Game, openPanel, text } from "#runtime";
import { playMusic } from "#uikit";
import { ActionShow, paceOf } from "./action-show";
import { rejoice } from "./acts/finish";
import { timeCast } from "./cast";
import { Field } from "./field";
import { dropFigures, filesOfCast, startMessage, warmUp } from "./figures";
import { FightLoop, type FightShow } from "./loop";
import { showOpening } from "./opening";
import { resultPanelOf } from "./outcome";

const { ConfigData, GameData } = Game;
/** In place of a type of fights. */
const BROKEN_OFF = -1;
const AUTO_REFUSED = 4501;
/** The help picture of fights. */
const HELP = 20;
/** Stored once the player has switched the automatic fight on or off. */
const AUTO_KNOWN = "battleScenes.battle_switch.visible";

/** Shows a fight that the server works out. */
@registered("game.scene.BattleScenes")
export class BattleScenes extends Scene {
  /** For how long (ms) the coming fight can't be skipped, and what a tap on "skip" says until then. */
  static isSkipTime = 0;
  static isSkipTipText = "";
  /** 1: who never used it is shown the automatic fight. */
  static isShowAutoBtnTip = 0;
  static _BattleBgId = { o1: 7, o2: 7 };

  private field!: Field;
  private loop: FightLoop | null = null;
  private start!: DseBattleStart;
  private acts!: ActionShow;
  private isAuto = false;
  private startTime = 0;

  /** How many times faster than life fights run. */
  static PLAYFRAMES = 1;

  /** Numbers of the background and the plate of the next fight; -1 picks one. */
  static setBattleBg(background: number, plate: number): void {
    const any = (number: number) => (number === -1 ? 1 + Math.floor(Math.random() * 2) : number);
    BattleScenes._BattleBgId = { o1: any(background), o2: any(plate) };
  }

  /** What the fight that the server has just sent needs. */
  static LoadBattleRes(): string[] {
    return ["ui_battle", ...Object.values(backgrounds()), ...filesOfCast()];
  }

  static readonly removeBattleCacheDb = dropFigures;

  /** From a result panel back to the home screen, which opens the panels again that were open before the fight. */
  static goHome(): void {
    dropFigures();
    Scenes.openMainScene();
  }

  /** Shows the last fight once more. */
  static watchAgain(): void {
    Game.Scene().Open(BattleScenes, BattleScenes.LoadBattleRes(), [1]);
  }

  private get info(): BattleInfo | null {
    return this.start.battleinfo;
  }

  getBattleType(): number {
    return this.info?.battletype ?? BROKEN_OFF;
  }

  override OnPrepare(): Promise<void> {
    busySpinner()?.stopLoading();
    Game.Module.closeModule();
    this.field = new Field();
    return warmUp(this.field.time);
  }

  override OnLoad(): void {
    this.begin();
    super.OnLoad();
    this.run();
  }

  private begin(): void {
    const { time, hud } = this.field;
    const isAgain = this.GetValue(Scenes.dataEnum.data)?.[0] !== -1;
    this.start = startMessage() as DseBattleStart;
    const show: FightShow = { time, action: this.showAction.bind(this), cast: this.timeCast.bind(this) };
    this.loop = new FightLoop(this.start, show, isAgain && this.loop ? this.loop : undefined);
    if (this.getBattleType() === BROKEN_OFF && !this.loop.isReplay) this.loop.end();
    this.isAuto = !!this.info?.isauto;
    this.acts = new ActionShow(this.field, this.info, [...(this.nameRow()?.BattleDialog ?? [])]);

    this.listen(MsgHead.DseBattleOpt, this.onReply);
    this.listenTo(Config.getRootContainer(), UIEvent.Resize, () => this.field.fit());
    this.onTap(hud.btnExplain, () => openPanel("game.ui.user.CommonExplainPanel", { panelType: [HELP] }));
    for (const button of [hud.btnAuto, hud.btnHandy]) this.onTap(button, this.switchAuto);
    for (const button of [hud.btnSkip, hud.btnSkip2, hud.btnSkipCD]) this.onTap(button, this.skip);
    const music = [FightType.Arena, FightType.Duel].includes(this.getBattleType()) ? "pvp_fight.mp3" : "pve_fight.mp3";
    playMusic(music);
    this.setUp();
  }

  /** What the tables know of an opponent that is no player. */
  private nameRow() {
    const { battletype = 0, defendTac } = this.info ?? {};
    if (battletype === FightType.Arena) return undefined;
    return ConfigData.getValue(CfgHead.npc_name, 10000000 * battletype + Number(defendTac?.uid));
  }

  private setUp(): void {
    Clock.rate = BattleScenes.PLAYFRAMES;
    const { field } = this;
    const { background, plate } = backgrounds();
    Game.Layer.Scenelayout.addChild(field.view);
    field.hud.reset(!!this.loop?.isReplay);
    this.showAuto();
    field.hud.showRound(1, this.info?.maxround ?? 0);
    field.isCalm = this.getBattleType() === FightType.WorldBoss;
    field.setUp(background, plate);
    [this.info?.attackTac, this.info?.defendTac].forEach((side, i) => {
      for (let place = 0; place < 5; place++) {
        const fighter = side?.spiritslist[place];
        if (fighter && fighter.id !== "0") field.enter(fighter, 5 * i + place);
        else if (i === 0) field.hud.emptyCard(place, !!this.start.isreview);
      }
    });
    field.arrange();
  }

  /** From the opening to the result, unless the scene is left before. */
  private async run(): Promise<void> {
    const { field } = this;
    for (const part of [this.introduce, this.fight, this.end, this.showResult]) {
      if (this.field !== field || this.State !== ObjectState.Ready) return;
      try {
        await part.call(this);
      } catch (error) {
        reportFailure(error);
        if (part === this.showResult) BattleScenes.goHome();
      }
    }
  }

  private introduce(): Promise<void> {
    return showOpening(this.field, this.info, this.nameRow()?.name_l ?? this.info?.defendTac?.name ?? "");
  }

  private async fight(): Promise<void> {
    this.startTime = Clock.now();
    this.watchSkip();
    await this.loop?.run();
  }

  private showAction(action: BattleAction): Promise<void> {
    Clock.rate = BattleScenes.PLAYFRAMES * paceOf(action);
    return this.acts.show(action, this.loop?.before, this.isAuto || !!this.loop?.isReplay);
  }

  private async timeCast(id: string): Promise<number | undefined> {
    const unit = this.field.unit(id);
    // late rounds hurry, but the marker is as fast as ever
    Clock.rate = BattleScenes.PLAYFRAMES;
    if (unit?.face) return timeCast(this.field, unit);
    reportException("战斗异常,获取不到正在释放怒气技能的角色");
    return undefined;
  }

  // ---- what the player does

  private onReply(reply: DseBattleOpt): void {
    if (reply.opt_type !== BattleOpt.Auto && reply.res !== AUTO_REFUSED) {
      // a refusal may not say that it means the switch
      if (reply.res) this.showAuto();
      this.loop?.receive(reply);
      return;
    }
    if (reply.res === 0) this.isAuto = reply.param === 1;
    else floatError(reply.res);
    this.showAuto();
  }

  private switchAuto(): void {
    const { btnAuto, btnHandy } = this.field.hud;
    btnAuto.enabled = btnHandy.enabled = false;
    this.loop?.send({ opt_type: BattleOpt.Auto, param: this.isAuto ? 0 : 1 });
    Storage.set(AUTO_KNOWN, "1");
  }

  private showAuto(): void {
    const isNew = !!BattleScenes.isShowAutoBtnTip && Storage.get(AUTO_KNOWN) !== "1";
    this.field.hud.showAuto(this.isAuto, isNew);
  }

  private get skipLock(): number {
    return BattleScenes.isSkipTime - (Clock.now() - this.startTime);
  }

  private watchSkip(): void {
    const show = () => this.field.hud.showSkip(this.skipLock);
    show();
    if (this.skipLock > 0) this.field.time.wait(250).then(() => this.watchSkip());
  }

  private skip(): void {
    const { loop } = this;
    if (this.skipLock > 0) {
      floatText(BattleScenes.isSkipTipText);
      return;
    }
    floatText(text("battle.skipTip"));
    if (loop?.isReplay) loop.end();
    else loop?.send({ opt_type: BattleOpt.Skip });
  }

  // ---- the end

  /** After a new login the server knows nothing of a fight under way. One that is known to its end has its result. */
  testBattleEnd(): void {
    const isHere = this.State === ObjectState.Ready;
    const info = startMessage()?.battleinfo;
    const isKnown = isHere ? this.loop?.isKnown : !!info?.actionlist.length;
    if (info && !isKnown) info.battletype = BROKEN_OFF;
    // one that still loads ends once it is there
    if (isHere) this.loop?.end(true);
  }

  private async end(): Promise<void> {
    const { field, loop } = this;
    BattleScenes.isSkipTime = 0;
    Battle.stopType = EnumStopType.default;
    Clock.rate = BattleScenes.PLAYFRAMES;
    await field.calm();
    field.hud.slide(false);
    field.hud.touchChildren = false;
    const last = loop?.last;
    if (last) {
      this.acts.showFinal(last);
      if (field.isCalm) await field.time.wait(900);
      else await rejoice(field);
    }
  }

  private get outcome(): FightOutcome | null {
    const closing = this.loop?.closing ?? null;
    // a live fight's own record knows of no end
    const info = closing || !this.loop?.isReplay ? closing?.battleinfo : this.info;
    if (!info) return null;
    const isReview = !!this.start.isreview;
    return {
      type: this.getBattleType(),
      isReview,
      isAuto: this.isAuto,
      info,
      settle: closing?.BattleSettle ?? null,
      start: this.start,
      closing,
    };
  }

  private showResult(): void {
    const { outcome } = this;
    const name = outcome && resultPanelOf(outcome);
    if (outcome && name && classByName(name)) {
      // later replies have taken its place
      if (outcome.closing) GameData.push(String(MsgHead.DseBattleOpt.id), outcome.closing);
      openPanel(name, { data: [outcome] }, (panel) => this.own(() => panel.Release()));
      return;
    }
    if (this.getBattleType() === FightType.GuildMap && Guild.isGuild()) {
      const World = classByName("game.scene.World");
      if (World) {
        World.EnterWorld();
        return;
      }
    }
    if (!outcome) floatText(text("battle.brokenOff"));
    BattleScenes.goHome();
  }

  override OnRelease(): void {
    super.OnRelease();
    audio.stop(audio.AudioEnum.music);
    Clock.rate = 1;
    this.loop?.end(true);
    this.field.release();
  }
}

function backgrounds(): { background: string; plate: string } {
  const { o1, o2 } = BattleScenes._BattleBgId;
  return {
    background: `assets/battle_bg/battle_background${o1}.jpg`,
    plate: `assets/battle_bg/battle_plate${o2}.png`,
  };
}
