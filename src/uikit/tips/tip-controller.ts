import { Component, type Node, type TouchEvent, UIEvent } from "#engine";
import { Config } from "#framework";

/** Tips that lie ready in a skin, by the button or picture that shows and hides them. */
const tips = new Map<Node, Node>();

export function RegisterTips(trigger: Node, tip: Node): void {
  Initialize();
  tip.visible = false;
  if (!(trigger instanceof Component)) trigger.touchEnabled = true;
  trigger.on(UIEvent.Tap, toggle, tips);
  tips.set(trigger, tip);
}

export function UnRegisterTips(trigger: Node): void {
  const tip = tips.get(trigger);
  if (!tip) return;
  tips.delete(trigger);
  tip.visible = false;
  trigger.off(UIEvent.Tap, toggle, tips);
}

/** A touch that ends anywhere but on a trigger hides all tips. It comes before the tap of the same touch. */
export function Initialize(): void {
  Config.getRootContainer().on(UIEvent.TouchEnd, hideAll, tips);
}

function toggle({ currentTarget }: TouchEvent): void {
  const tip = tips.get(currentTarget);
  if (tip) tip.visible = !tip.visible;
}

function hideAll({ target }: TouchEvent): void {
  if (!tips.has(target)) for (const tip of tips.values()) tip.visible = false;
}
