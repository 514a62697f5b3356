/*
 * Shows the old and the new values of a level-up side by side, with pictures of what has opened.
 * One instance serves each rise: `cacheUser` supplies the old values, and loading compares, builds
 * the pictures, then informs the guides, in that order, because the guide may point at the first
 * picture. A tap on a picture with a path closes other panels and jumps there, if need be by way
 * of the main scene. `State.Guide.IsLevelGuide`, set while loading, decides later how that jump is
 * made.
 */
import { type Group, Image, registered } from "#engine";
import { Config, Controller, Scenes, State, Strings, skinned } from "#framework";
import { CfgHead, MsgHead } from "#protocol";
import { Notice } from "#protocol/requests/common";
import { User } from "#rules";
import { rowBy } from "#rules/lookup";
import { Game, type PanelPath } from "#runtime";
import {
  announceView,
  Button,
  congratulate,
  guideClosed,
  guideOpened,
  LoadingScene,
  levelGuide,
  surround,
  tutorial,
} from "#uikit";
import { goTo } from "../go-to";
import { RisePopup } from "./rise-popup";

/**
 * Also the distance between pictures and the size of the gap that `pointAtFirst` leaves for
 * touches.
 */
const PICTURE_SIZE = 140;
/** In `err_code`: at which level something opens next. */
const WITH_WALK = 2;

/** Celebrates a new level and shows what it opens; the pictures lead there. */
@registered("game.ui.user.UserLevelup")
export class UserLevelup extends skinned(RisePopup, "ui_user_levelup") {
  /**
   * Kept for good, so whatever one opening changes in the skin is still there at the next.
   */
  private static ins?: UserLevelup;

  static get Ins(): UserLevelup {
    UserLevelup.ins ??= new UserLevelup();
    return UserLevelup.ins;
  }

  constructor() {
    super();
    this.SetValues({ closeType: null, fadeInEffect: null });
  }

  protected override get layer(): Group {
    return Game.Layer.TipLayout;
  }

  override OnLoad(): void {
    super.OnLoad();
    congratulate(this, this.congratulationGroup, "03", "04");
    // any free place closes it, but for those that only let the hand point
    this.leaveOnTap(this, ({ target }) => {
      // The covers and the hand lie in `touchGroup`, so a tap on them doesn't close the pop-up.
      if (!this.touchGroup.contains(target)) this.Release();
    });
    // Undoes what `pointAtFirst` may have left from the last opening; `tellGuides` below may set
    // it again.
    this.touchGroup.visible = false;
    this.point.visible = true;
    this.compare();
    this.rise.play();
    this.showOpened();
    this.tellGuides();
    this.offerRebate();
  }

  private compare(): void {
    const now = User.User();
    // Without a cached player both columns show the present values.
    const before = this.cacheUser ?? now;
    // The cached player may come without level data, which is then looked up by the old level.
    const old = before.levelData ?? User.getLevelData(before.info.level);
    const stamina = (vitality: number, level: User.UserLevelData) => `${vitality}/${level.json?.vitalityLimit ?? 0}`;
    this.levelNowTxt.text = String(before.info.level);
    this.levelNextTxt.text = String(now.info.level);
    this.vitalatyNowTxt.text = stamina(before.currency.vitality, old);
    this.vitalatyNextTxt.text = stamina(now.currency.vitality, now.levelData);
    this.spiritLevelNowTxt.text = String(old.spiritMaxLevel);
    this.spiritLevelNextTxt.text = String(now.levelData.spiritMaxLevel);
    this.equipLevelNowTxt.text = String(old.equipMaxLevel);
    this.equipLevelNextTxt.text = String(now.levelData.equipMaxLevel);
  }

  /** What the new level opens, and what comes next. */
  private showOpened(): void {
    const { json, imgArray } = User.User().levelData;
    const pictures = Config.IsAudit ? [] : imgArray;
    // With no next level given, -1 is looked up; if no row is found the text stays empty.
    const nextLevel = json?.nextFunction ?? -1;
    const next = Game.ConfigData.getValue(CfgHead.level_data, nextLevel);
    this.nextOpenTxt.text = next ? Strings.Format(errorText(Notice.OpensAtLevel), nextLevel, next.desc_l) : "";
    this.usesTxt.text = json?.uses_l ?? "";
    // Pictures go before the notice about the next level; \"plain\" is left when there is neither.
    this.state = pictures.length ? "opening" : next ? "next" : "plain";
    for (const old of this.openNewGroup.removeChildren()) old.destroy();
    pictures.forEach((source, place) => {
      // The paths are numbered from 1: the picture at place 0 belongs to `jumpView1`. The cast is
      // there because the key is put together at run time.
      const path = json?.[`jumpView${place + 1}` as "jumpView1"];
      this.addPicture(source, place * PICTURE_SIZE, path);
    });
  }

  private addPicture(source: string, x: number, path: PanelPath | undefined): void {
    // The picture goes in before its frame, so the group's first child is the first picture, as
    // `pointAtFirst` expects.
    const picture = this.openNewGroup.addChild(new Image(source));
    Object.assign(picture, { x, width: PICTURE_SIZE, height: PICTURE_SIZE });
    if (path) this.onTap(picture, () => this.goTo(path));
    const frame = this.addBones(this.openNewGroup);
    // The animation is placed by the picture's middle: the second picture starts at 140, so its
    // frame stands at 210, 70.
    Object.assign(frame, { x: x + PICTURE_SIZE / 2, y: PICTURE_SIZE / 2, scaleX: 1.3, scaleY: 1.3 });
    frame.Load("ui_effect_itemframe", 1, () => frame.play("normal", 0));
  }

  private tellGuides(): void {
    const guide = tutorial();
    // A running tutorial takes precedence: the level's own guide is neither looked up nor loaded.
    if (guide) {
      guideOpened(this);
      guide.setBattle(true);
      return;
    }
    const row = rowBy(CfgHead.newplayer_levelup, "Level", User.User().info.level);
    // Written on each pass that gets here, so a level without a row clears the flag of an earlier
    // one.
    State.Guide.IsLevelGuide = row?.Classify === WITH_WALK && !Config.IsAudit;
    levelGuide()?.Load();
    if (row) this.pointAtFirst();
  }

  /** Nothing but the first picture can be touched. */
  private pointAtFirst(): void {
    const [picture] = this.openNewGroup.children as Image[];
    const { json } = User.User().levelData;
    // Without a picture or a path for it there is nothing to lead to, and the pop-up stays free to
    // close.
    if (!picture || !json?.jumpView1) return;
    const { touchGroup } = this;
    const stage = Config.getRootContainer();
    touchGroup.visible = true;
    this.point.visible = false;
    // Moves the group's origin to the corner of the stage, so that global positions can be used
    // inside it as they are. A pop-up at x 40 gives -40.
    touchGroup.x = -this.x;
    touchGroup.y = -this.y;
    // The pictures have just been added; the layout must be settled before their position is
    // measured.
    stage.validateNow();
    const { x, y } = picture.localToGlobal(0, 0);
    const covers = [this.cover_0, this.cover_1, this.cover_2, this.cover_3];
    // The order of the covers matters: left, above, right, below. For a picture at 200, 500 the
    // left one ends at x 200, the right one starts at 340, the upper one ends at y 500 and the
    // lower one starts at 640.
    surround(covers, { x, y, width: PICTURE_SIZE, height: PICTURE_SIZE }, stage);

    const hand = this.addBones(touchGroup);
    // The hand lies over the gap, so it must let touches through to the picture.
    Object.assign(hand, {
      x: x + PICTURE_SIZE / 2,
      y: y + PICTURE_SIZE / 2,
      touchEnabled: false,
      touchChildren: false,
    });
    hand.Load("ui_effect_newguide_strongtips", 1, () => hand.play("loop", 0));
    // a tap beside it lights the place up, then the hand comes back
    for (const cover of covers) this.onTap(cover, () => hand.play("normal", 1));
    hand.addLoopCompleteEvent(() => {
      if (hand.animationName === "normal") hand.play("loop", 0);
    });
  }

  private offerRebate(): void {
    const { level } = User.User().info;
    const fund = Game.GameData.getValue(MsgHead.DseRebateFund);
    // Both ends count, 27 and 32. A fund that hasn't been received gives undefined, not 0, and
    // opens nothing.
    if (level >= 27 && level <= 32 && fund?.state.length === 0) Button.gotoPanel("game.ui.activity.RebateFundMain");
  }

  /** Leaves everything that is open for the panel behind a picture. */
  private goTo(path: PanelPath): void {
    if (State.Guide.IsLevelGuide) this.closeOtherPanel();
    else Game.Module.closeModule(false);
    if (Scenes.isStringScene("game.scene.MainScene") || path[0] === "game.scene.World") jump(path);
    else {
      Scenes.openMainScene();
      // The jump waits for the door to open after the change of scene, and `once` keeps it from
      // running again at later ones.
      Controller.once(LoadingScene.OpenDoorEvent, () => jump(path));
    }
  }

  override OnRelease(): void {
    guideClosed(this);
    super.OnRelease();
  }
}

function jump(path: PanelPath): void {
  // Asked here rather than at the tap, since a tutorial may have begun while the scene changed.
  if (tutorial()) return;
  const scene = Scenes.getCurScene();
  if (!State.Guide.IsLevelGuide) goTo(path);
  // the guide leads there
  else if (scene) announceView(scene);
}

const errorText = (id: number) => Game.ConfigData.getValue(CfgHead.err_code, id)?.ErrorWords_l ?? "";
