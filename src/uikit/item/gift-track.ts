import type { Component as Box, Node } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import type { Component } from "#framework";
import * as Drop from "#rules/drop";
import { openPanel } from "#runtime";
import { EffectPlayer } from "../effect-player";

/** One box on a bar. */
export interface TrackGift {
  /** What a claim names. */
  id: number;
  goal: number;
  gift: number;
  isTaken: boolean;
}

/** The middle of the chest, from the upper edge of its box. */
const CHEST = 44;

type GiftBox = Box & SkinParts["gift_box"];

/** Draws the bar, full at the last goal or at `full`. Answers whether a box waits to be opened. */
type DrawTrack = (points: number, gifts: readonly TrackGift[], full?: number) => boolean;

/** Shows what a gift holds. */
export function previewGift(gift: number, isTaken = false): void {
  openPanel("game.ui.alert.CommonPreviewUI", { data: [Drop.getGiftDropItem(gift), isTaken ? 1 : 0, 0] });
}

/** The bar alone, and the boxes in their states. */
export function drawTrack(
  bar: Node,
  boxes: readonly GiftBox[],
  ...[points, gifts, full = Math.max(...gifts.map(({ goal }) => goal))]: Parameters<DrawTrack>
): boolean {
  bar.percentWidth = Math.min(100, (100 * points) / full);
  for (const [place, { goal, isTaken }] of gifts.entries()) {
    boxes[place].boxText.text = String(goal);
    boxes[place].state = isTaken ? "taken" : points >= goal ? "ready" : "waiting";
  }
  return boxes.some(({ state }) => state === "ready");
}

/** A bar with boxes, as in `reward_track`: a tap on a box that is reached claims it, one on any other shows what it holds. */
export function giftTrack(
  panel: Component,
  bar: Node,
  boxes: readonly GiftBox[],
  claim: (gift: TrackGift) => void,
): DrawTrack {
  let drawn: readonly TrackGift[] = [];
  const lights = boxes.map((box) => {
    const light = new EffectPlayer(panel, box, "ui_effect_task_box");
    light.x = box.width / 2;
    light.y = CHEST;
    light.visible = false;
    // behind the chest
    box.addChildAt(light, 0);
    light.playLoop("normal");
    return light;
  });
  for (const [place, box] of boxes.entries()) {
    panel.onTap(box, () => {
      const gift = drawn[place];
      if (box.state === "ready") claim(gift);
      else if (gift) previewGift(gift.gift, gift.isTaken);
    });
  }
  return (points, gifts, full) => {
    drawn = gifts;
    const isAnyReady = drawTrack(bar, boxes, points, gifts, full);
    for (const [place, box] of boxes.entries()) lights[place].visible = box.state === "ready";
    return isAnyReady;
  };
}
