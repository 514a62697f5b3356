import { Ease, registered, Tween } from "#engine";
import { Component, Config, DragonBones, Maths, SpriteShow, skinned } from "#framework";
import { CfgHead, MsgHead } from "#protocol";
import { SetRole } from "#protocol/requests/player";
import { User } from "#rules";
import { Game, send, text } from "#runtime";
import { playSound } from "#uikit";
import { wrapEvenly } from "#uikit/wrap-evenly";
import { Entry } from "../entry";

const LINE_WIDTH = 260;

/** What the spirit does when a part of it is touched, and what it says. */
const ANSWERS: Record<string, [motion: string, voice: string]> = {
  lian: [SpriteShow.mian_facetouch, "bailang_shy.mp3"],
  dabiyou: [SpriteShow.mian_armtouchh, "bailang_happpy.mp3"],
  dabizuo: [SpriteShow.mian_armtouchh, "bailang_happpy.mp3"],
  xiaobiyou: [SpriteShow.mian_armtouchh, "bailang_happpy.mp3"],
  xiaobizuo: [SpriteShow.mian_armtouchh, "bailang_happpy.mp3"],
  shenti: [SpriteShow.mian_shenti, "bailang_standby.mp3"],
};

/** A seal that breathes. */
class WakeUpButton extends skinned(Component, "ui_main_whitewolf") {
  rest(): void {
    Tween.stopAll(this.circle);
  }

  breathe(): void {
    Object.assign(this.circle, { scaleX: 1.05, scaleY: 1.05, alpha: 1, rotation: 0 });
    this.tween(this.circle, { loop: true, override: true })
      .to({ scaleX: 1.15, scaleY: 1.15 }, 800, Ease.sineInOut)
      .to({ scaleX: 1.05, scaleY: 1.05 }, 800, Ease.sineInOut);
  }

  turn(): void {
    this.tween(this.circle, { loop: true, override: true }).to({ angle: 360 }, 5000);
  }

  burst(done: () => void): void {
    const away = { scaleX: 1.2, scaleY: 1.2, alpha: 0 };
    this.tween(this.circle, { override: true }).to({ scaleX: 0.8, scaleY: 0.8 }, 200).to(away, 700).call(done);
    this.tween(this.wolf).wait(200).to(away, 700);
  }
}

/** The chosen spirit in the street. Until the player wakes it, a seal stands in its place. */
@registered("game.ui.mainFace.CoverGirl")
export class CoverGirl extends Entry {
  /** The player has asked to see the spirit. */
  static isShowMainSpirit = false;

  private seal: WakeUpButton | null = null;
  private spirit: DragonBones | null = null;

  OnLoad(): void {
    if (Config.IsAudit) CoverGirl.isShowMainSpirit = true;
    if (CoverGirl.isShowMainSpirit) this.loadSpirit(() => this.showSpirit());
    else this.showSeal();
    this.listen(MsgHead.DseUserInfo, this.changeLook);
  }

  /** The spirit has been given another skin. */
  private changeLook(): void {
    const before = this.spirit;
    if (Config.IsAudit || !before?.parent || before.resName === chosenModel()) return;
    this.loadSpirit(() => {
      before.Release();
      this.showSpirit();
    });
  }

  private showSeal(): void {
    const seal = new WakeUpButton();
    this.seal = seal;
    seal.x = 5;
    seal.y = 160;
    seal.addTouchTapListener(this.wake, this);
    this.mainFace.groupSpirits.addChild(seal);
  }

  private wake(): void {
    const { seal } = this;
    seal?.removeTouchTapListener();
    seal?.turn();
    CoverGirl.isShowMainSpirit = true;
    send(MsgHead.DceSetRole, { type: SetRole.MainSpirit });
    User.User().info.showmodel = true;
    this.loadSpirit(() =>
      seal?.burst(() => {
        this.showSpirit();
        this.say(text("mainFace.woken"));
      }),
    );
  }

  private loadSpirit(loaded: () => void): void {
    const spirit = new DragonBones();
    this.spirit = spirit;
    spirit.addLoopCompleteEvent(() => {
      if (spirit.animationName !== SpriteShow.standby) spirit.play(SpriteShow.standby, 0);
    });
    spirit.Load(chosenModel(), 1, loaded);
  }

  private showSpirit(): void {
    this.dropSeal();
    const { spirit } = this;
    if (!spirit) return;
    spirit.x = 180;
    spirit.y = Config.IsAudit ? 600 : 1250;
    spirit.scaleX = spirit.scaleY = 1.3;
    this.mainFace.groupSpirits.addChild(spirit);
    if (!Config.IsAudit) this.listenToTouches(spirit);
    this.SetEnabled(this.GetEnabled());
  }

  private listenToTouches(spirit: DragonBones): void {
    for (const [part, [motion, voice]] of Object.entries(ANSWERS)) {
      const slot = spirit.getSlot(part);
      if (!slot) continue;
      this.onTap(slot, () => {
        spirit.play(motion, 1);
        playSound(voice);
        this.say(text(`mainFace.${motion}_${Maths.randomInt(1, 4)}`));
      });
    }
  }

  private say(words: string): void {
    const { groupSpirits, spiritWords, spiritLine } = this.mainFace;
    spiritLine.text = words;
    wrapEvenly(spiritLine, LINE_WIDTH);
    // above the head, and spirits are of all sizes
    spiritWords.bottom = groupSpirits.bottom + (this.spirit?.getBounds().height ?? 0) + 8;
    this.tween(spiritWords, { override: true }).to({ alpha: 1 }, 150).wait(2500).to({ alpha: 0 }, 300);
  }

  override SetEnabled(enabled: boolean): void {
    super.SetEnabled(enabled);
    if (enabled) this.spirit?.play(SpriteShow.standby, 0);
    else this.spirit?.stop();
    if (CoverGirl.isShowMainSpirit) return;
    if (enabled) this.seal?.breathe();
    else this.seal?.rest();
  }

  private dropSeal(): void {
    this.seal?.Release();
    this.seal?.destroy();
    this.seal = null;
  }

  override OnRelease(): void {
    super.OnRelease();
    this.mainFace.spiritWords.alpha = 0;
    this.dropSeal();
    this.spirit?.Release();
    this.spirit = null;
  }
}

/** The player's choice; in review any but the first. */
function chosenModel(): string {
  const rows = Game.ConfigData.getTableArray(CfgHead.spirits_model);
  const chosen = Game.ConfigData.getValue(CfgHead.spirits_model, User.User().info.screenspirits);
  return (Config.IsAudit ? rows[Maths.randomInt(1, rows.length)] : chosen)?.SpiritsModel ?? "";
}
