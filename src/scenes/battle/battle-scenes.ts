import { Clock, classByName, registered, Storage, uploadPicture } from "#engine";
import {
  audio,
  busySpinner,
  DragonBones,
  ObjectState,
  reportException,
  reportFailure,
  Scene,
  Scenes,
} from "#framework";
import {
  type BattleAction,
  type BattleInfo,
  type BattleOneUnit,
  type BattleSpirits,
  CfgHead,
  type DseBattleOpt,
  type DseBattleStart,
  MsgHead,
} from "#protocol";
import { BattleOpt, FightType } from "#protocol/requests/battle";
import { Battle, EnumStopType, type FightOutcome, Guild, Sprite as Sprites } from "#rules";
import { floatError, floatText, Game, openPanel, text } from "#runtime";
import { fall } from "./acts/fall";
import { rejoice } from "./acts/finish";
import { play } from "./acts/index";
import { timeCast } from "./cast";
import { headOf } from "./face";
import { Field } from "./field";
import { FightLoop, type FightShow } from "./loop";
import { EnumRes } from "./names";
import { showOpening } from "./opening";
import { resultPanelOf } from "./outcome";
import { planAction } from "./plan";

const { ConfigData, GameData } = Game;
/** Types of fights that differ in more than their result. */
/** In place of a type of fights. */
const BROKEN_OFF = -1;
const NORMAL_SKILL = 1;
const FURY_SKILL = 3;
const AUTO_REFUSED = 4501;
/** The help picture of fights. */
const HELP = 20;
/** Stored once the player has switched the automatic fight on or off. */
const AUTO_KNOWN = "battleScenes.battle_switch.visible";
/** Rounds that are shown in their own time; each later one is faster, up to a little over twice. */
const CALM_ROUNDS = 1;
const HURRY = 0.25;
const MOST_HURRY = 1.2;
/** A step that takes longer has gone wrong: the fight goes on without it. */
const LONGEST_STEP = 6000;

const startMessage = () => GameData.getValue(MsgHead.DseBattleStart);

function fightersOf(info?: BattleInfo | null): BattleSpirits[] {
  return [info?.attackTac, info?.defendTac]
    .flatMap((side) => [...(side?.spiritslist ?? []), ...(side?.reserverspiritslist ?? [])])
    .filter(({ id }) => id !== "0");
}

/** Shows a fight that the server works out. The scene, its controls and its ten units stay from fight to fight. */
@registered("game.scene.BattleScenes")
export class BattleScenes extends Scene {
  /** For how long (ms) the coming fight can't be skipped, and what a tap on "skip" says until then. */
  static isSkipTime = 0;
  static isSkipTipText = "";
  /** 1: who never used it is shown the automatic fight. */
  static isShowAutoBtnTip = 0;
  static _BattleBgId = { o1: 7, o2: 7 };
  /** Figures that fights have loaded since the player was at home, with the number of their pages. */
  static readonly LoadDbResNames = new Map<string, number>();

  private readonly field = new Field();
  private loop: FightLoop | null = null;
  private start!: DseBattleStart;
  private lines: number[] = [];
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
    const { figures, heads } = BattleScenes.cast();
    for (const [name, pages] of figures) BattleScenes.LoadDbResNames.set(name, pages);
    return [
      "ui_battle",
      ...Object.values(backgrounds()),
      ...heads,
      ...[...figures].flatMap(([name, pages]) => DragonBones.getLoadResGroup(name, pages)),
    ];
  }

  /** Figures and portraits of the fight at hand. */
  private static cast(): { figures: Map<string, number>; heads: Set<string> } {
    const figures = new Map<string, number>(Object.values(EnumRes).map((name) => [name, 1]));
    const heads = new Set<string>();
    for (const { spiritsid, upgrade, skin } of fightersOf(startMessage()?.battleinfo)) {
      const { mode, FurySkill } = Sprites.getSpriteCfg(spiritsid, upgrade, skin);
      if (mode) figures.set(mode.SpiritsModel, mode.TextureCounts);
      if (mode) heads.add(headOf(mode.SpiritsHeadSculp));
      if (mode?.fightEffect?.[1]) figures.set(mode.fightEffect[0], 1);
      if (FurySkill?.SkillCartoon === "") reportException(`缺少技能动画配置SkillCartoon，技能ID：${FurySkill.id}`);
      else if (FurySkill && FurySkill.SkillCartoon !== "-1") figures.set(FurySkill.SkillCartoon, 1);
    }
    figures.delete("");
    return { figures, heads };
  }

  /** Gives up the figures of the last fights, but for those that the next one needs. */
  static removeBattleCacheDb(needed?: ReadonlyMap<string, number>): void {
    for (const [name, pages] of BattleScenes.LoadDbResNames) {
      if (needed?.has(name)) continue;
      BattleScenes.LoadDbResNames.delete(name);
      DragonBones.removeClock(name);
      DragonBones.remove(name, pages);
    }
  }

  /** From a result panel back to the home screen, which opens the panels again that were open before the fight. */
  static goHome(): void {
    BattleScenes.removeBattleCacheDb();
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

  override async OnLoad(): Promise<void> {
    busySpinner()?.stopLoading();
    Game.Module.closeModule();
    BattleScenes.removeBattleCacheDb(BattleScenes.cast().figures);
    await this.warmUp();
    this.prepare();
    super.OnLoad();
    this.run();
  }

  private prepare(): void {
    const { time, hud } = this.field;
    const isAgain = this.GetValue(Scenes.dataEnum.data)?.[0] !== -1;
    this.start = startMessage() as DseBattleStart;
    const show: FightShow = { time, action: this.showAction.bind(this), cast: this.timeCast.bind(this) };
    this.loop = new FightLoop(this.start, show, isAgain && this.loop ? this.loop : undefined);
    if (this.getBattleType() === BROKEN_OFF && !this.loop.isReplay) this.loop.end();
    this.isAuto = !!this.info?.isauto;
    this.lines = [...(this.nameRow()?.BattleDialog ?? [])];

    this.listen(MsgHead.DseBattleOpt, this.onReply);
    this.onTap(hud.btnExplain, () => openPanel("game.ui.user.CommonExplainPanel", { panelType: [HELP] }));
    for (const button of [hud.btnAuto, hud.btnHandy]) this.onTap(button, this.switchAuto);
    for (const button of [hud.btnSkip, hud.btnSkip2, hud.btnSkipCD]) this.onTap(button, this.skip);
    const music = [FightType.Arena, FightType.Duel].includes(this.getBattleType()) ? "pvp_fight.mp3" : "pve_fight.mp3";
    audio.play(audio.AudioEnum.music, music, music, null, { loop: true, autoplay: true, loadTimePlay: 5000 });
    this.setUp();
  }

  /** Reads the figures behind the curtain, one with each tick, and sends them to the GPU: no blow has to wait for one. */
  private async warmUp(): Promise<void> {
    for (const [name, pages] of BattleScenes.LoadDbResNames) {
      const figure = new DragonBones();
      figure.Load(name, pages);
      figure.destroy();
      for (const file of DragonBones.getLoadResGroup(name, pages)) if (file.endsWith(".png")) uploadPicture(file);
      await this.field.time.wait(1);
    }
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
        else if (i === 0) field.hud.emptyCard(place, !!this.loop?.isReplay);
      }
    });
    field.arrange();
  }

  private async run(): Promise<void> {
    const { loop } = this;
    try {
      const { defendTac } = this.info ?? {};
      await showOpening(this.field, this.info, this.nameRow()?.name_l ?? defendTac?.name ?? "");
      this.startTime = Clock.now();
      this.watchSkip();
      await loop?.run();
    } catch (error) {
      reportFailure(error);
    }
    try {
      await this.end();
    } catch (error) {
      reportFailure(error);
      BattleScenes.goHome();
    }
  }

  // ---- one action

  private async showAction(action: BattleAction): Promise<void> {
    const { field } = this;
    const { nowround } = action;
    field.hud.showRound(nowround, this.info?.maxround ?? 0);
    field.hud.showControls();
    // the longer it takes, the faster it goes
    const hurry = Math.min(MOST_HURRY, Math.max(0, nowround - CALM_ROUNDS) * HURRY);
    Clock.rate = BattleScenes.PLAYFRAMES * (1 + hurry);
    for (const unit of field.units) {
      unit.target = action.targetlist.findLast(({ id }) => id === unit.Id) ?? null;
      unit.isFalling = action.deadspiritslist.some(({ id }) => id === unit.Id);
      unit.record = action.allspiritslist.find(({ id }) => id === unit.Id && id !== "0") ?? null;
      // who takes part stands there before the first blow
      const isInvolved = unit.Id === action.attackid || !!unit.target;
      if (unit.isOwn && unit.isStanding) isInvolved ? unit.stepOut(field.time) : unit.stepBack(field.time);
    }
    const isEmpty = (side: BattleOneUnit[]) => side.length > 0 && side.every(({ hp }) => hp <= 0);
    field.isDeciding = isEmpty(action.allspiritslist.slice(0, 5)) || isEmpty(action.allspiritslist.slice(5));
    const skill = ConfigData.getValue(CfgHead.skill_data, action.skillid);
    if (skill?.SkillType === FURY_SKILL) field.unit(action.attackid)?.face?.spendFury();
    // great skills are seen to their end
    if (skill) field.hud.touchChildren = skill.SkillType === NORMAL_SKILL;
    for (const step of this.plan(action)) await this.showStep(step);
    this.refresh();
  }

  private plan(action: BattleAction) {
    const { field, info } = this;
    const before = this.loop?.before?.allspiritslist;
    return planAction(action, {
      isCalm: field.isCalm,
      isUnattended: this.isAuto || !!this.loop?.isReplay,
      slotOf: (id) => field.unit(id)?.slot,
      skill: (id) => ConfigData.getValue(CfgHead.skill_data, id),
      isNamedEvent: (event) => !!ConfigData.getValue(CfgHead.buff_battle_event, event)?.showName,
      lines: this.takeLines(action.nowround),
      reserve: (slot, index) => (slot < 5 ? info?.attackTac : info?.defendTac)?.reserverspiritslist[index],
      wasAlive: (slot) => (before?.[slot]?.hp ?? 0) > 0,
    });
  }

  /** The lines that are said in this round, once. */
  private takeLines(round: number) {
    if (this.lines[0] !== round) return [];
    const [, group] = this.lines.splice(0, 2);
    return ConfigData.getTableArray(CfgHead.first_battle_dialog).filter(({ DialogGroup }) => DialogGroup === group);
  }

  private async showStep(step: ReturnType<typeof planAction>[number]): Promise<void> {
    let isOver = false;
    const patience = LONGEST_STEP + ("ms" in step ? step.ms : 0);
    const givenUp = this.field.time.wait(patience).then(() => {
      if (!isOver) console.warn(`battle: "${step.do}" doesn't end`);
    });
    try {
      await Promise.race([play(step, this.field), givenUp]);
    } catch (error) {
      reportFailure(error);
    }
    isOver = true;
  }

  /** The server's record has the last word on everybody. */
  private refresh(): void {
    for (const unit of this.field.standing) {
      const { record, face } = unit;
      if (!record && !unit.isFalling) continue;
      if (!record || record.hp <= 0) {
        fall(this.field, unit);
        continue;
      }
      face?.setHp(record.hp, record.maxhp, true);
      face?.setFury(record.furypoint, true);
      unit.refreshBuffs();
    }
    this.field.showEdges();
  }

  private async timeCast(id: string): Promise<number | undefined> {
    const unit = this.field.unit(id);
    if (unit?.face) return timeCast(this.field, unit);
    reportException("战斗异常,获取不到正在释放怒气技能的角色");
    return undefined;
  }

  // ---- what the player does

  private onReply(reply: DseBattleOpt): void {
    if (reply.opt_type !== BattleOpt.Auto && reply.res !== AUTO_REFUSED) {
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

  /** After a new login the server knows nothing of the fight any more. */
  testBattleEnd(): void {
    const info = startMessage()?.battleinfo;
    if (info) info.battletype = BROKEN_OFF;
    // one that still loads ends once it is there
    if (this.State === ObjectState.Ready) this.loop?.end(true);
  }

  private async end(): Promise<void> {
    const { field, loop } = this;
    BattleScenes.isSkipTime = 0;
    Battle.stopType = EnumStopType.default;
    Clock.rate = BattleScenes.PLAYFRAMES;
    field.cut();
    field.hud.slide(false);
    field.hud.touchChildren = false;
    const last = loop?.last;
    if (last) {
      this.showFinal(last);
      if (field.isCalm) await field.time.wait(900);
      else await rejoice(field);
    }
    this.showResult();
  }

  /** Who stands where in the end, also after a fight that was skipped. */
  private showFinal({ allspiritslist }: BattleAction): void {
    const { field } = this;
    const fighters = fightersOf(this.info);
    allspiritslist.forEach((record, slot) => {
      const unit = field.units[slot];
      const fighter = record.id !== unit.Id && fighters.find(({ id }) => id === record.id);
      if (fighter) field.enter(fighter, slot);
      unit.record = record;
    });
    field.arrange();
    this.refresh();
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
      const World = classByName("game.scene.World") as unknown as { EnterWorld(): void } | undefined;
      if (World) {
        World.EnterWorld();
        return;
      }
    }
    BattleScenes.goHome();
  }

  override OnRelease(): void {
    super.OnRelease();
    audio.stop(audio.AudioEnum.music);
    Clock.rate = 1;
    this.field.clear();
  }
}

function backgrounds(): { background: string; plate: string } {
  const { o1, o2 } = BattleScenes._BattleBgId;
  return {
    background: `assets/battle_bg/battle_background${o1}.jpg`,
    plate: `assets/battle_bg/battle_plate${o2}.png`,
  };
}
