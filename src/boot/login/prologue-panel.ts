/*
 * Loads an animation, plays it once with its sound, and hands over to what follows. Nearly every
 * branch hangs on resName, so setResName belongs before loading. The run goes from OnLoad through
 * play to end, which a tap or the finished loop calls. With a tutorial to go to, the first
 * cut-scene releases itself there; otherwise the panel covers the change to the main scene and is
 * released when that comes. OnRelease cleans up and notifies the tutorial or makes room for the
 * main scene.
 */
import { classByName, registered } from "#engine";
import {
  audio,
  BaseControl,
  Controller,
  DragonBones,
  DragonBonesEvent,
  ResizeAlign,
  Scenes,
  skinned,
} from "#framework";
import { Game, MainScene, whenSceneIsFree } from "#runtime";
import { PlatformRuntimeSdkSupport } from "../editions/sdk-support";
import { showsScreen } from "../page";
import { loss_before_guide } from "../web-api/marks";
import { tutorial } from "./enter-game";

/**
 * The longest the panel waits for the scene change before it goes anyway.
 */
const CurtainPatience = 8000;

/**
 * Plays the two opening cut-scenes: "piantou_1" before the tutorial, "piantou_2" on the way from it to the main scene.
 * One that can't be played ends at once, so that nobody is stuck.
 */
@registered("game.ui.login.LoginProloguePanel")
export class LoginProloguePanel extends skinned(BaseControl, "LoginPrologue") {
  private readonly db = new DragonBones();
  private resName = "piantou_1";
  private resNum = 1;

  constructor() {
    super();
    this.resGroupArr = ["LoginPrologue"];
    this.SetValues({ alignType: ResizeAlign.FILL });
  }

  /** Chooses the cut-scene. */
  setResName(name: string, pages: number): void {
    this.resName = name;
    this.resNum = pages;
  }

  private get leadsToMain(): boolean {
    return this.resName === "piantou_2";
  }

  override OnLoad(): void {
    super.OnLoad();
    this.continue.visible = false;
    this.onTap(this.continue, this.end);
    this.listenTo(this.db, DragonBonesEvent.LOOP_COMPLETE, this.end);
    const opening = this.openIndex;
    this.db.Load(this.resName, this.resNum, () => {
      // A load that finishes after openIndex has moved on belongs to an earlier opening and must
      // not start playing.
      if (this.openIndex === opening) this.play();
    });
  }

  private play(): void {
    const { music, effect } = audio.AudioEnum;
    this.dbGroup.addChild(this.db);
    this.db.play("1", 1);
    this.lit.visible = !this.leadsToMain;
    if (!this.leadsToMain) this.goingOut.play();
    Game.Layer.TipLayout.addChild(this);
    this.continue.visible = true;
    showsScreen("prologue");
    if (this.leadsToMain) {
      // makeRoomForMain undoes both of these on release.
      audio.close(music);
      MainScene.isPlaySound = false;
    } else PlatformRuntimeSdkSupport.createJob();
    audio.play(effect, `${this.resName}.mp3`);
  }

  private end(): void {
    // Without a tutorial the first cut-scene also takes the way below, to the main scene.
    if (!this.leadsToMain && tutorial()) {
      this.Release();
      return;
    }
    // nothing ends it twice
    this.endBelongings();
    this.continue.visible = false;
    // the street stays until the curtain has come down over it
    Game.Layer.AlertUilayout.addChild(this);
    // Whichever comes first, the scene change or the end of the wait, releases the panel.
    this.listen(Scenes.Scene_Change_Event, this.Release);
    this.after(CurtainPatience, this.Release);
    // Registered on Controller itself, since the panel is normally released at the change event,
    // before the change is complete.
    if (this.leadsToMain) Controller.once(Scenes.Scene_Change_Complete_Event, () => tutorial()?.sendMsg(3, 1));
    // Comes last, so that the listeners above are in place even if the scene changes at once.
    whenSceneIsFree(Scenes.openMainScene);
  }

  override OnRelease(): void {
    super.OnRelease();
    loss_before_guide("dce_end_text");
    this.db.Release(true);
    audio.stop(audio.AudioEnum.effect);
    // Built from resName just as in play, so the name must not change while the panel is open.
    audio.removeSound(`${this.resName}.mp3`);
    if (this.leadsToMain) this.makeRoomForMain();
    else tutorial()?.sendMsg(1, 1);
  }

  private makeRoomForMain(): void {
    const Battle = classByName("game.scene.BattleScenes");
    Battle?.removeBattleCacheDb?.();
    audio.open(audio.AudioEnum.music);
    MainScene.isPlaySound = true;
    this.Destroy();
  }
}
