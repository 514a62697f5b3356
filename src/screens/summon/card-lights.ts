import { type Node, skinned } from "#engine";
import { Component, DisplayUtil, DragonBones, DragonBonesEvent } from "#framework";

// The cards of ten draws: their places, and what lights them.

/** The lights were drawn for smaller cards. */
const SCALE = 1.5;

class CardLook extends skinned(Component, "ui_summon_spirits_get_result_look") {}

let places: DisplayUtil.Point[] | undefined;

/** Where the ten cards lie, as a skin shows it. */
export function getCardItemsPosition(): DisplayUtil.Point[] {
  if (places) return places;
  const look = new CardLook();
  const { spirit1, spirit2, spirit3, spirit4, spirit5, spirit6, spirit7, spirit8, spirit9, spirit10 } = look;
  const parts = [spirit1, spirit2, spirit3, spirit4, spirit5, spirit6, spirit7, spirit8, spirit9, spirit10];
  places = parts.map(({ x, y }) => ({ x, y }));
  return places;
}

export function showSummonTenPath(card: Node, x: number, y: number): DragonBones {
  const effect = besideCard(card, x, y, "path");
  effect.once(DragonBonesEvent.LOOP_COMPLETE, () => effect.Release());
  return effect;
}

export function showSummonTenSSRLight(card: Node, x: number, y: number): DragonBones {
  return besideCard(card, x, y, "glow");
}

export function showSummonTenSSRStars(card: Node, x: number, y: number): DragonBones {
  return besideCard(card, x, y, "star");
}

/** Lies behind the card: light and stars leave the face free. */
function besideCard(card: Node, x: number, y: number, clip: string): DragonBones {
  const effect = new DragonBones();
  effect.Load("ui_effect_summon_touxiang", 1, () => {
    Object.assign(effect, { x, y, scaleX: SCALE, scaleY: SCALE });
    DisplayUtil.AddChildBefore(effect, card);
    effect.play(clip);
  });
  return effect;
}
