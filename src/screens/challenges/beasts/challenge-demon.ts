/*
 * Shows the shared beast, driven by the clock, by answers and by taps. A step each second draws
 * phase, life and rest time; a request every five seconds brings the state, which updateAll writes
 * into the labels. The player's own damage is held back at the last seen value until the scene is
 * free and the beast is loaded, and then counted up. The model's static fields keep phase and seen
 * damage beyond this panel, and its CheckPhase must run before its life ratio is read.
 */
import { classByName, registered, skinned } from "#engine";
import { busySpinner, Config, Dates, ObjectState, SpriteShow } from "#framework";
import { CfgHead, type DseWorldBossOpt, MsgHead } from "#protocol";
import { FightType } from "#protocol/requests/battle";
import { ChallengeRefusal, WorldBossOpt } from "#protocol/requests/challenges";
import { Refusal } from "#protocol/requests/common";
import { Gate } from "#protocol/requests/options";
import { Drop, Sprite, User } from "#rules";
import { floatError, Game, GlobalSystem, Purse, send, text, whenSceneIsFree } from "#runtime";
import { CommonTop, countDown, countUp, EffectPlayer, fillCells, playSound, TopCommonId } from "#uikit";
import { ModePanel } from "../mode-panel";
import { demonRules, ChallengeDemonModel as Model, Phase } from "./challenge-demon-model";

const HELP = 14;
/**
 * Sent as buffid, and used by inspire to choose between the two prices and limits.
 */
const [GOLD, CASH] = [1, 2];
/**
 * Width of the life bar when the ratio is full; a ratio of 5000 out of 10000 gives 190.
 */
const BAR = 380;
const ASK_AGAIN = 5000;
const SHADOW = 0x1c2a3c;
/** Such a blow makes the beast flinch. */
const HARD = 300_000;

/** What a place on the board brings; without one, what the first blow would bring. */
function giftOf(place: number) {
  const rows = Game.ConfigData.getTableArray(CfgHead.demon_disrupt_rank);
  // With scope a row covers rank to rank_1, otherwise rank alone. Place 0 lies before a table that
  // starts at 1, so it falls through to the last row.
  const row = rows.find(({ scope, rank, rank_1 }) => rank <= place && place <= (scope ? rank_1 : rank)) ?? rows.at(-1);
  return row ? Drop.getGiftDropItem(row.gift) : [];
}

/** The beast that comes for all: how long it stays, what it has left, and how hard the player strikes. */
@registered("game.ui.challengeDemon.ChallengeDemon")
export class ChallengeDemon extends skinned(ModePanel, "ui_demon_disrupt") {
  protected readonly feature = Gate.WorldBoss;
  /**
   * Set by fight and cleared by the next world boss answer, which is then not drawn.
   */
  private isFightPending = false;
  /**
   * Stays null until an answer finds a model for the beast, so updateAll tries again with each
   * accepted answer until then.
   */
  private boss: EffectPlayer | null = null;
  private drum!: EffectPlayer;
  private cheer!: EffectPlayer;

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.DEMON_DISRUPT);
    // Visible hp is the sign that the beast has loaded; showOwnBlow does nothing before that, so
    // it has to start hidden.
    this.hp.visible = this.isFightPending = false;
    this.boss = null;
    fillCells([this.best0, this.best1, this.best2, this.best3], giftOf(1));
    if (this.rank.parent) this.rank.parent.visible = !Config.IsAudit;
    this.drum = new EffectPlayer(this, this.drumPlace, "ui_effect_taigu");
    this.cheer = new EffectPlayer(this, this.cheerPlace, "ui_demon_disrupt_buff");
    this.drum.visible = this.cheer.visible = false;
    this.onTap(this.btnRepel, this.fight);
    this.onTap(this.btnEncouragingGold, () => this.inspire(GOLD));
    this.onTap(this.btnEncouragingMagatama, () => this.inspire(CASH));
    this.onTap(this.btnResurrection, this.revive);
    this.onTap(this.help, () => this.showHelp(HELP));
    this.listen(MsgHead.DseWorldBossOpt, this.updateAll);
    this.every(1000, this.step);
    this.every(ASK_AGAIN, this.ask);
    // Draws at once instead of a second later. The step renews the countdown only when the beast's
    // presence differs from what is shown, so drawTurn is also called on its own below.
    this.step();
    this.ask();
    this.drawTurn();
  }

  private get told(): DseWorldBossOpt | null | undefined {
    return Game.GameData.getValue(MsgHead.DseWorldBossOpt);
  }

  private ask(): void {
    send(MsgHead.DceWorldBossOpt, { optype: WorldBossOpt.State });
  }

  /** Once a second: the beast's life, and whether the player has caught his breath. */
  private step(): void {
    // Starts from window 1 and walks on to the one that counts now. That window is remembered in
    // the model, and GetBossHPRatio below reads it.
    Model.phase = Model.CheckPhase(1);
    const isHere = Model.phase === Phase.Fighting;
    // Has to compare before the next line overwrites the old visibility.
    if (isHere !== this.have.visible) this.drawTurn();
    this.have.visible = isHere;
    this.no.visible = !isHere;
    // only its shadow is left between the trees
    this.groupSpirits.tint = isHere ? 0xffffff : SHADOW;
    this.blood2.width = (BAR * Model.GetBossHPRatio()) / Model.BossMaxHP;
    // The told time is in seconds of the server's clock. 90 seconds ahead gives 90, and a time
    // already past gives 0, which lets the player strike again.
    const wait = Math.round(Math.max(0, Number(this.told?.countdowntime || 0) - Dates.GetServerTime()));
    this.btnRepel.visible = wait === 0;
    for (const part of [this.btnResurrection, this.labelResurrectionTime, this.reviveCost]) part.visible = wait > 0;
    this.labelResurrectionTime.text = text("activity.demonDisruptRevival", wait);
  }

  /**
   * Both labels count to the same moment, since nextTurn gives the end while the beast is here and
   * the next start otherwise.
   */
  private drawTurn(): void {
    const turn = Model.nextTurn();
    for (const label of [this.goesIn, this.comesIn]) countDown(label, turn);
  }

  updateAll({ res, buff, param, ranklist }: DseWorldBossOpt): void {
    // The first answer after a fight was opened, refused or not, only clears the flag and stops
    // the spinner two seconds later.
    if (this.isFightPending) {
      this.isFightPending = false;
      this.after(2000, () => busySpinner()?.stopLoading());
      return;
    }
    if (res) {
      floatError(res);
      return;
    }
    const { goldBuffPrice = 0, cashBuffPrice = 0, coolDownPrice = 0 } = demonRules() ?? {};
    this.labelGold.text = String(goldBuffPrice);
    this.labelMagatama.text = String(cashBuffPrice);
    this.revivePrice.text = String(coolDownPrice);
    // The buff comes in hundredths of a percent and is cut, not rounded: 1550 shows as +15%.
    this.labelAttack.text = `+${Math.floor(buff / 100)}%`;
    this.myRank.text = ranklist?.selfrank
      ? text("activity.demonDisruptRankSingle", ranklist.selfrank)
      : text("rank.noNameOnList");
    fillCells([this.gift0, this.gift1, this.gift2], giftOf(ranklist?.selfrank ?? 0));
    if (!this.boss) this.showBoss();
    // Keeps the old number until the blow is shown: with 300 seen and 500 told it reads 300. At
    // the first look the seen damage is infinite, so the told number stands at once.
    this.myDamage.text = String(Math.min(param, Model.damageSeen));
    whenSceneIsFree(() => this.showOwnBlow());
  }

  private showBoss(): void {
    // The first positive id in pos names the beast; zeros are passed over.
    const { npc, model } = Sprite.getNpcData(demonRules()?.pos.find((id) => id > 0) ?? 0);
    if (!model) return;
    this.bossName.text = npc?.Name_l ?? "";
    // An answer may have come before the model was ready, so the callback shows the player's blow
    // again, and it starts the chain of the others' blows.
    this.boss = new EffectPlayer(this, this.groupSpirits, model.SpiritsModel, () => {
      this.hp.visible = true;
      whenSceneIsFree(() => this.showOwnBlow());
      this.popDamage();
    });
    this.boss.position.set(200, 600);
    this.boss.playLoop("standby");
  }

  /** What the player has struck since he last looked comes down on the beast before his eyes. */
  private showOwnBlow(): void {
    // Leaves damageSeen untouched when it can't show anything, so the blow is not lost and a later
    // call shows it.
    if (!this.onStage || !this.hp.visible) return;
    const { param = 0 } = this.told ?? {};
    // With 300 seen and 500 told, 200 comes down. At the first look, or when the told damage has
    // fallen, before equals param and nothing is shown.
    const before = Math.min(param, Model.damageSeen);
    // Written before the early return, so that the first look also sets the base for later blows
    // and a second call does not repeat one.
    Model.damageSeen = param;
    this.myDamage.text = String(param);
    if (param === before) return;
    countUp(this, this.myDamage, before, param);
    Model.PopDamageNum(0, 0, param - before, true, this.ownBlow);
    this.flinch();
  }

  private flinch(): void {
    this.boss?.playOnce(SpriteShow.gethit, () => this.boss?.playLoop(SpriteShow.standby));
  }

  /** The others strike too. */
  private popDamage(): void {
    const { width, height } = this.digital;
    // Made up here, not told by the server: between 15000 and 400000, so about one in four is
    // above HARD.
    const value = Math.ceil(385000 * Math.random() + 15000);
    if (Model.phase === Phase.Fighting) {
      Model.PopDamageNum(Math.random() * width, Math.random() * height, value, Math.random() > 0.5, this.digital);
      if (value > HARD) this.flinch();
    }
    // Goes on even while the beast is away, so blows appear again by themselves when it returns;
    // the gap is 250 to 1500 milliseconds.
    this.after(250 + 1250 * Math.random(), this.popDamage);
  }

  private celebrate(): void {
    for (const [light, clip] of [
      [this.cheer, "normal"],
      [this.drum, "taigu"],
    ] as const) {
      light.visible = true;
      // Each effect hides itself at the end of its own clip, as the two may differ in length.
      light.playOnce(clip, () => {
        light.visible = false;
      });
    }
    playSound("taigu.mp3");
  }

  private fight(): void {
    this.isFightPending = true;
    const { battle_bg = 3, battle_patle = 3 } = demonRules() ?? {};
    classByName("game.scene.BattleScenes")?.setBattleBg(Number(battle_bg), Number(battle_patle));
    Game.Scene().openBattle(FightType.WorldBoss, "0");
  }

  private async inspire(buffid: number): Promise<void> {
    const { goldBuffPrice = 0, goldBuffTime = 0, cashBuffPrice = 0, cashBuffTime = 0 } = demonRules() ?? {};
    // These are the inspirations already taken, not the player's money.
    const { gold = 0, cash = 0 } = this.told ?? {};
    // The price is checked before the limit, and a purse that holds exactly the price passes. With
    // a limit of 2, the third inspiration is refused here without a request.
    if (buffid === GOLD && Number(User.User().currency.gold) < goldBuffPrice) floatError(Refusal.NoGold);
    else if (buffid === CASH && !(await GlobalSystem.CostCheck(Purse.Cash, cashBuffPrice))) return;
    else if (buffid === GOLD ? gold >= goldBuffTime : cash >= cashBuffTime) floatError(ChallengeRefusal.InspiredEnough);
    else {
      send(MsgHead.DceWorldBossOpt, { optype: WorldBossOpt.Inspire, buffid }, ({ res }) => {
        // The answer may come after the panel has closed, so its state is checked before the
        // effects are played.
        if (!res && this.State === ObjectState.Ready) this.celebrate();
      });
    }
  }

  private async revive(): Promise<void> {
    if (await GlobalSystem.CostCheck(Purse.Cash, demonRules()?.coolDownPrice ?? 0))
      send(MsgHead.DceWorldBossOpt, { optype: WorldBossOpt.Revive });
  }
}
