/*
 * Draws one stage card of the wheel and keeps it in its place on the curve. The record comes in
 * through SetData, SetOffset moves the card between the stored places, and updateSelected picks
 * one of three looks. On a Change of its chapter the card fetches its own record again, so the
 * page need not refill the list. showLight plays an effect and ends with UIEvent.Complete, on
 * which the page rolls its cards.
 */
import { type Emitter, registered, UIEvent } from "#engine";
import { DragonBones, DragonBonesEvent, GScrollRender, skinned } from "#framework";
import { Currency, Drop, type DropDescriptor, DropType, type StageRecord, StoryStage } from "#rules";
import { attemptsText, seesStrategies } from "./stage-controls";
import { StoryStageModel } from "./story-stage-model";

/** Emitted by the wheel when a card comes to its middle. */
export const CENTRED = "centred";

const FIRST_PASS = "assets/ui/story_stage/ui_story_stage_firstpass.png";
const EACH_TIME = "assets/ui/story_stage/ui_story_stage_mustget.png";
/** The place of the chosen card on the curve. */
const MIDDLE = 5;
/**
 * Measured from the card's own origin, as the light is added as its child.
 */
const LIGHT = { x: 280, y: 114 };

interface Prize {
  drop: DropDescriptor;
  badge?: string;
}

/** A stage on the curve of its scene: large in the middle, a plate beside it, dim while it is locked. */
@registered("game.ui.missionStage.StoryStageFightItem")
export class StoryStageFightItem extends skinned(GScrollRender<StageRecord>, "ui_story_stage_fight_item") {
  /**
   * Whether the card was in the middle at the last update, so that CENTRED is emitted on arrival
   * and not at each redraw.
   */
  private hasPlaySelected = false;
  private light: DragonBones | undefined;

  constructor() {
    super();
    this.listenTo(StoryStage.Instance, UIEvent.Change, this.chapterChanged);
  }

  override SetData(stage: StageRecord | null): void {
    super.SetData(stage);
    if (stage) this.draw(stage);
  }

  private chapterChanged(chapter: number): void {
    const stage = this.GetData();
    // A card without a stage has no chapterid to match and is left alone.
    if (stage?.chapterid === chapter) this.SetData(StoryStage.Instance.GetStageInfo(stage.stageid));
  }

  private draw(stage: StageRecord): void {
    for (const label of [this.labelNamePrev, this.labelNameCurr, this.labelNameNext]) {
      label.text = stage.cfg?.name_l ?? "";
    }
    this.labelTimePrev.text = this.labelTimeCurr.text = attemptsText(stage);
    const stars = stage.msg?.star ?? 0;
    for (const [i, yellow] of [this.yellowPrev1, this.yellowPrev2, this.yellowPrev3].entries()) {
      // Two stars light the images at 0 and 1 and leave the third dark.
      yellow.visible = stars > i;
    }
    for (const [i, yellow] of [this.yellowCurr1, this.yellowCurr2, this.yellowCurr3].entries()) {
      yellow.visible = stars > i;
    }
    const prizes = prizesOf(stage.stageid, stars);
    for (const [i, cell] of [this.item0, this.item1, this.item2, this.item3, this.item4].entries()) {
      cell.visible = i < prizes.length;
      cell.SetData(prizes[i]?.drop);
    }
    // Images and cells are matched by place alone. This works because prizesOf puts the prizes
    // with a badge first; one without a badge among them would shift the later badges to the wrong
    // cells.
    const badges = prizes.flatMap(({ badge }) => badge ?? []);
    for (const [i, image] of [this.biaoqian0, this.biaoqian1, this.biaoqian2].entries()) {
      image.visible = i < badges.length;
      if (badges[i]) image.source = badges[i];
    }
    this.btnStrategy.visible = seesStrategies();
    this.updateSelected();
  }

  override SelectEnabled(): boolean {
    return !!this._data && this._data.status !== -1;
  }

  override updateSelected(): void {
    super.updateSelected();
    const isLocked = !this.SelectEnabled();
    const isCentred = this.GetScrollSelected() === 0;
    // Exactly one of the three groups is visible, and locked wins over centred.
    this.groupNext.visible = isLocked;
    this.groupCurr.visible = !isLocked && isCentred;
    this.groupPrev.visible = !isLocked && !isCentred;
    if (isCentred && !this.hasPlaySelected) (this.owner as Emitter | null)?.emit(CENTRED);
    this.hasPlaySelected = isCentred;
  }

  override SetOffset(offset: number): void {
    super.SetOffset(offset);
    const places = StoryStageModel.Instance.GetFightItemsPositions();
    // Offset 0 is the middle, place 5. An offset of -0.25 gives 4.75, three quarters of the way
    // from place 4 to place 5; with 11 places an offset of 7 is held at 10, so far cards wait at
    // the end of the curve.
    const place = Math.min(Math.max(offset + MIDDLE, 0), places.length - 1);
    const [from, to] = [places[Math.floor(place)], places[Math.ceil(place)]];
    const share = place % 1;
    this.x = from.x + (to.x - from.x) * share;
    this.y = from.y + (to.y - from.y) * share;
  }

  /** Shines once, and tells when it is over. */
  showLight(): void {
    // A light still playing is released first, so the card has one at most.
    this.light?.Release();
    const light = new DragonBones();
    this.light = light;
    // The light lies over the card and would otherwise catch its touches.
    light.touchEnabled = light.touchChildren = false;
    Object.assign(light, LIGHT);
    light.once(DragonBonesEvent.LOOP_COMPLETE, () => {
      light.Release();
      this.emit(UIEvent.Complete);
    });
    light.Load("ui_effect_stage_choose", 1, () => light.play("normal", 1));
    this.addChild(light);
    // Covers a card that goes away before the loop has ended.
    this.own(() => light.Release(), "light");
  }

  override Release(): void {
    for (const cell of [this.item0, this.item1, this.item2, this.item3, this.item4]) cell.Release();
    super.Release();
  }
}

/** What the stage gives: at its first pass, each time, and what may be found there. */
function prizesOf(stageId: number, stars: number): Prize[] {
  const row = StoryStage.Instance.GetStageInfo(stageId)?.cfg;
  if (!row) return [];
  // The first gift counts only while the stage has no stars, and a FirstGift of -1 stands for
  // none.
  const firstGift = !stars && row.FirstGift > -1 ? Drop.getGiftDropItem(row.FirstGift) : [];
  const badge = stars ? EACH_TIME : FIRST_PASS;
  return [
    ...firstGift.map((drop) => ({ drop, badge })),
    { drop: Drop.getDropItem(DropType.Currency, Currency.Experience, stars ? row.expSweep : row.exp), badge },
    { drop: Drop.getDropItem(DropType.Gold, 4, row.gold), badge: EACH_TIME },
    ...previewOf(row),
  ];
}

/** What may be found at a stage. */
export function previewOf({ PreviewType, PreviewItem }: { PreviewType: number[]; PreviewItem: number[] }): Prize[] {
  // A type of 0 is an empty place. The index still runs over it, so types [0, 3] with items [0,
  // 12] give one prize, of type 3 and item 12.
  return PreviewType.flatMap((type, i) => (type ? { drop: Drop.getDropItem(type, PreviewItem[i], 1) } : []));
}
