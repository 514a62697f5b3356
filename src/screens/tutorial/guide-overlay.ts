import type { Group, Node } from "#engine";
import { BaseControl, Config, DragonBones, ResizeAlign, skinned } from "#framework";
import type { TableRow } from "#protocol";
import { Game } from "#runtime";
import { type Area, playSound, surround } from "#uikit";
import { thingsAround } from "./target";

// the guide leads from scene to scene
DragonBones.keep("ui_effect_newguide_strongtips");

/** What a sub-step of any guide says. */
export type GuideRow = TableRow<"newplayer_guide"> | TableRow<"newplayer_levelup_guide">;

/** Room for the hand between what it points at and what the mascot says. */
const HAND = 84;
const SIDE = 24;
const HEADER = 120;
/** Two lines of words. */
const BUBBLE = 140;
/** A place for tall phones may lie above a short one; the way out of the tutorial stands on the words. */
const HIGHEST = 48;
/** Above the heads of those who fight. */
const FIGHT = 250;
/** The mascot looks for a place in such steps. Each one away from the control weighs as much as so many hidden pixels. */
const STEP = 40;
const STEP_WEIGHT = 150;

/**
 * What the player sees of the tutorial: covers that leave one control free, the hand, the mascot and its words. It is
 * always in one way of these: pointing, holding the screen, standing aside, a message that any tap ends, a drag.
 */
export abstract class GuideOverlay extends skinned(BaseControl, "ui_newplayer_guide") {
  protected readonly bonesHand = new DragonBones();
  protected readonly bonesEffect = new DragonBones();
  protected row: GuideRow | undefined;
  /** Tells later which of the ways is on: for tests and for whoever looks at a stuck screen. */
  mode: "aside" | "hold" | "point" | "message" | "tap" | "drag" = "aside";
  area: Area = { x: 0, y: 0, width: 0, height: 0 };

  constructor() {
    super();
    this.AutoRegisterToModuleManager = false;
    this.isShowLoading = false;
    this.resGroupArr = ["ui_newplayer_guide"];
    this.SetValues({ alignType: ResizeAlign.FILL });
  }

  override OnLoad(): void {
    super.OnLoad();
    this.layer.addChild(this);
    this.touchEnabled = this.SkipBtn.visible = false;
    this.handGroup.touchEnabled = this.handGroup.touchChildren = false;
    for (const bones of [this.bonesHand, this.bonesEffect]) {
      this.handGroup.addChild(bones);
      this.own(() => bones.Release(), bones);
    }
    this.bonesHand.Load("ui_effect_newguide_strongtips");
    this.bonesHand.addLoopCompleteEvent(() => {
      if (this.bonesHand.animationName === "normal") this.bonesHand.play("loop", 0);
    });
    for (const cover of this.sides) this.onTap(cover, this.coverTapped);
    this.setBattle(true);
  }

  /** The mascot's moods. */
  private get looks(): Node[] {
    return [this.bailang_1, this.bailang_2, this.bailang_3, this.bailang_4, this.bailang_5];
  }

  /** Above all that opens, but below the tutorial, which goes with its end. */
  protected get layer(): Group {
    return Game.Layer.TipLayout;
  }

  private get sides(): Group[] {
    return [this.cover_0, this.cover_1, this.cover_2, this.cover_3];
  }

  private get screen(): Area {
    return { x: 0, y: 0, width: Config.GameWidth, height: Config.GameHeight };
  }

  protected coverTapped(): void {
    if (this.mode === "point") this.bonesHand.play("normal", 1);
  }

  /** True steps aside: nothing shown, nothing blocked. False holds the whole screen. */
  setBattle(stepAside = false): void {
    this.enter(stepAside ? "aside" : "hold");
    if (!stepAside) this.lay(this.cover_0, this.screen);
  }

  setVisible(isShown = false): void {
    this.handGroup.visible = isShown;
    this.setHandAndDialog(false);
  }

  private enter(mode: GuideOverlay["mode"]): void {
    this.mode = mode;
    this.handGroup.visible = false;
    this.letGo();
    this.setHandAndDialog(false);
  }

  /** Everything can be touched, and the hand stays. */
  protected letGo(): void {
    for (const cover of this.sides) cover.visible = false;
  }

  private lay(cover: Node, { x, y, width, height }: Area): void {
    Object.assign(cover, { x, y, width: Math.max(0, width), height: Math.max(0, height), visible: true });
  }

  protected pointAt(area: Area, speaks = true): void {
    this.enter("point");
    this.area = area;
    surround(this.sides, area, this.screen);
    this.showHand(this.bonesHand, "loop", area.x + area.width / 2, area.y + area.height / 2);
    this.setHandAndDialog(speaks);
  }

  /** The screen takes one tap, wherever it is. */
  protected showMessage(): void {
    this.enter("message");
    this.area = { x: 0, y: this.screen.height / 2, width: this.screen.width, height: 0 };
    this.lay(this.cover_0, this.screen);
    this.setHandAndDialog(true);
  }

  /** Nothing is blocked but the foot of the screen. */
  protected showDrag(clip: string, foot: number, start: Area): void {
    this.enter("drag");
    this.area = start;
    const [x, y] = [start.x + start.width / 2, start.y + start.height / 2];
    this.lay(this.cover_0, { ...this.screen, y: this.screen.height - foot, height: foot });
    this.showHand(this.bonesEffect, clip, x, y);
    this.setHandAndDialog(true);
  }

  /** A hand at that place; a touch anywhere counts. */
  protected showTap(area: Area): void {
    this.enter("tap");
    this.area = area;
    this.showHand(this.bonesHand, "loop", area.x + area.width / 2, area.y + area.height / 2);
    this.setHandAndDialog(true);
  }

  private showHand(bones: DragonBones, clip: string, x: number, y: number): void {
    this.handGroup.visible = true;
    for (const one of [this.bonesHand, this.bonesEffect]) one.visible = one === bones;
    // at the foot of the screen it comes from above, and in a fight, where the hint stands below; at the right edge it
    // comes from the left
    const isHand = bones === this.bonesHand;
    const scaleX = isHand && x + HAND + SIDE > this.screen.width ? -1 : 1;
    const scaleY = isHand && (this.mode === "tap" || y + HAND + SIDE > this.screen.height) ? -1 : 1;
    Object.assign(bones, { x, y, scaleX, scaleY });
    // a switch of scenes takes the drag away
    const name = bones === this.bonesHand ? "ui_effect_newguide_strongtips" : "ui_newplayer_drag";
    if (!bones.play(clip, 0)) bones.Load(name, 1, () => bones.play(clip, 0));
  }

  /** The mascot and its words lie below the control, or above it when there is no room, or further away where they hide less. */
  setHandAndDialog(isShown: boolean): void {
    const { row, bailangGroup, dialogueGroup } = this;
    const mood = isShown ? (row?.Bailang_direc ?? 0) : 0;
    bailangGroup.visible = mood > 0;
    dialogueGroup.visible = mood > 0 && !!row?.Ifword;
    if (!row || !mood) return;
    for (const [place, look] of this.looks.entries()) look.visible = place + 1 === mood;
    const isRight = row.Ifword === 2;
    this.corner_1.visible = !isRight;
    this.corner_2.visible = isRight;
    this.dialogue.text = row.Tips_l ?? "";
    const { y, height } = this.area;
    const room = bailangGroup.height + HAND;
    const isBelow = this.screen.height - y - height >= room + SIDE;
    const near = isBelow ? y + height + HAND : Math.max(HEADER, y - room);
    bailangGroup.x = isRight ? this.screen.width - SIDE - 200 : SIDE;
    dialogueGroup.x = isRight ? SIDE : SIDE + 216;
    const top = this.mode === "tap" ? FIGHT : this.mode === "point" ? this.clearPlace(near) : near;
    bailangGroup.y = Math.min(top, this.screen.height - bailangGroup.height);
    dialogueGroup.y = bailangGroup.y + 10;
    if (row.Bailang_pos) put(bailangGroup, this.area, row.Bailang_pos);
    if (row.Word_pos) put(dialogueGroup, this.wordsFrom, row.Word_pos);
    const { dubbing } = row as { dubbing?: string };
    if (dubbing) playSound(dubbing);
  }

  /** Rows place the words from there. */
  protected get wordsFrom(): Place {
    return this.area;
  }

  /** Where the mascot hides the least of what there is to see, not far from the control. */
  private clearPlace(near: number): number {
    const { area, screen, bailangGroup, dialogueGroup } = this;
    const { height } = bailangGroup;
    const things = thingsAround(area);
    const speaker = [
      { x: bailangGroup.x, width: bailangGroup.width, height },
      { x: dialogueGroup.x, width: dialogueGroup.width, height: BUBBLE },
    ];
    const cost = (top: number) => {
      const hidden = speaker.flatMap((part) => things.map((thing) => sharedPixels({ ...part, y: top }, thing)));
      return hidden.reduce((sum, one) => sum + one, (Math.abs(top - near) / STEP) * STEP_WEIGHT);
    };
    const places = [near];
    for (let top = HEADER; top + height <= screen.height; top += STEP) {
      if (top + height + HAND <= area.y || top >= area.y + area.height + HAND) places.push(top);
    }
    return places.reduce((best, top) => (cost(top) < cost(best) ? top : best));
  }
}

type Place = Pick<Area, "x" | "y">;

function put(group: Group, { x, y }: Place, [right = 0, down = 0]: number[]): void {
  group.x = x + right;
  group.y = Math.max(HIGHEST, y + down);
}

function sharedPixels(a: Area, b: Area): number {
  const width = Math.min(a.x + a.width, b.x + b.width) - Math.max(a.x, b.x);
  const height = Math.min(a.y + a.height, b.y + b.height) - Math.max(a.y, b.y);
  return Math.max(0, width) * Math.max(0, height);
}
