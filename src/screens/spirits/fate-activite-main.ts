/*
 * Plays a card effect for each bond in turn and ends with a list of them all. OnLoad builds the
 * rows of that list at once but keeps it hidden. After that celebrate and celebrated hand the
 * index to each other until the last bond, when the background fades and the list appears. Effects
 * are tied to the panel through `own`, so closing it midway releases them too.
 */
import { Component, Group, Label, type Node, registered } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import { DragonBones, DragonBonesEvent, HTMLParser, skinned } from "#framework";
import type { FateData } from "#protocol";
import { type SpiritData, Spirits } from "#rules";
import { Dialog, SpiritsUtils } from "#uikit";

const { getSpiritDataBySource, SpiritSource } = Spirits;

const EFFECT = "ui_effect_fate_activate";
const PAUSE = 1000;
const INK = 0x3b2c52;

/** Celebrates bonds that have come true, one after the other, and then lists them. `data` holds the `FateData` of each. */
@registered("game.ui.spiritsSystem.FateActiviteMain")
export class FateActiviteMain extends skinned(Dialog, "ui_fate_activite") {
  declare data: FateData[] | null;
  private fates: FateData[] = [];

  constructor() {
    super();
    // OnLoad adds rows without clearing itemGroup, which relies on the panel not being used a
    // second time.
    this.isDestroyedOnRelease = true;
    this.resGroupArr = DragonBones.getLoadResGroup(EFFECT);
  }

  override OnLoad(): void {
    super.OnLoad();
    // Without data there are no rows and nothing plays, and the list stays hidden.
    this.fates = this.data ?? [];
    this.itemScroller.visible = false;
    this.bgGroup.alpha = 1;
    for (const fate of this.fates) this.itemGroup.addChild(fateRow(fate));
    this.onTap(this.askBtn, this.Release);
    if (this.fates.length) this.celebrate(0);
  }

  private celebrate(index: number): void {
    const { spirit1, spirit2 } = this.fates[index];
    // The first spirit is looked up among the player's own, the second as a newcomer. The keys are
    // the effect's slots that the cards and the text go into.
    this.playEffect(this.cardGroup, "kapai", (effect) => this.celebrated(index, effect), {
      kapai01: cardOf(getSpiritDataBySource(spirit1, SpiritSource.Own)),
      kapai02: cardOf(getSpiritDataBySource(spirit2, SpiritSource.Newcomer)),
      wenzi: fateText(spirit1, spirit2),
    });
  }

  private celebrated(index: number, effect: DragonBones): void {
    // The background effect starts once, when the first card clip has ended.
    if (index === 0) this.playEffect(this.bgGroup, "bg");
    if (index + 1 < this.fates.length) {
      // A finished card stays for 1000 ms and then fades upwards in 200 ms while the next one
      // already begins. With three bonds, indexes 0 and 1 go this way and index 2 goes on to the
      // list.
      this.after(PAUSE, () => {
        this.tween(effect)
          .to({ y: -100, alpha: 0 }, 200)
          .call(() => effect.Release());
        this.celebrate(index + 1);
      });
      return;
    }
    effect.Release();
    // its word would lie on the faces of the first two
    this.tween(this.bgGroup).to({ alpha: 0 }, 200);
    this.itemScroller.visible = true;
    // The list was hidden until now, so it is laid out here to have current heights for the next
    // line. Rows 700 high in a scroller of 500 scroll to 200, and a shorter list stays at 0.
    this.itemScroller.validateNow();
    this.itemScroller.scrollV = Math.max(0, this.itemGroup.height - this.itemScroller.height);
  }

  /** Plays once; what stands in `displays` takes the places of the effect's slots. */
  private playEffect(
    place: Group,
    clip: string,
    ended?: (effect: DragonBones) => void,
    displays: Record<string, Node | null> = {},
  ): void {
    const effect = new DragonBones();
    this.own(() => effect.Release());
    effect.Load(EFFECT, 1, () => {
      // The slots are filled and the listener is attached before the clip plays, so it doesn't
      // start with other displays and its end isn't missed.
      for (const [slot, display] of Object.entries(displays)) effect.replaceSlotDisplay(slot, display);
      place.addChild(effect);
      if (ended) effect.once(DragonBonesEvent.LOOP_COMPLETE, () => ended(effect));
      effect.play(clip, 1);
    });
  }
}

function fateRow({ spirit1, spirit2 }: FateData): Component {
  const row = new Component() as Component & SkinParts["ui_fate_activite_card"];
  row.skinName = "ui_fate_activite_card";
  const own = getSpiritDataBySource(spirit1, SpiritSource.Own);
  const partner = getSpiritDataBySource(spirit2, SpiritSource.Newcomer);
  // A spirit that isn't found leaves its card as the skin has it.
  if (own) SpiritsUtils.setSpiritsCardItem(row.card1, own);
  if (partner) SpiritsUtils.setSpiritsCardItem(row.card2, partner);
  row.fateDesTxt.runs = HTMLParser.parse(Spirits.getSpiritFateActiveStr(spirit1, spirit2));
  return row;
}

/** A slot shows the origin of its display; the card is to lie around it. */
function centred(display: Node, x: number, y: number): Group {
  const group = new Group();
  Object.assign(display, { x, y });
  group.addChild(display);
  return group;
}

/**
 * Moving by -80 and -120 puts the middle of a display of 160 by 240 on the slot's origin. An
 * unknown spirit gives null.
 */
const cardOf = (spirit: SpiritData | undefined) =>
  spirit ? centred(SpiritsUtils.getSpiritsCardItem(spirit), -80, -120) : null;

function fateText(tid: number, partner: number): Group {
  const label = new Label();
  Object.assign(label, { onPaper: true, size: 26, color: INK, align: "center", width: 560 });
  label.runs = HTMLParser.parse(Spirits.getSpiritFateActiveStr(tid, partner));
  // Half the label's width of 560, so the centred text lies evenly around the slot.
  return centred(label, -280, -16);
}
