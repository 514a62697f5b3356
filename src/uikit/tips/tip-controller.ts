import { Component, type Node, type TouchEvent, UIEvent } from "#engine";
import { type BaseControl, Config } from "#framework";

/** Tips that lie ready in a skin, by the button or picture that shows and hides them. */
const tips = new Map<Node, Node>();

export function RegisterTips(trigger: Node, tip: Node): void {
  Initialize();
  tip.visible = false;
  // a tap on it is none on what lies beneath
  tip.touchEnabled = true;
  if (!(trigger instanceof Component)) trigger.touchEnabled = true;
  trigger.on(UIEvent.Tap, toggle, tips);
  tips.set(trigger, tip);
}

/** The same until the panel closes. */
export function AddTo(panel: Pick<BaseControl, "own">, trigger: Node, tip: Node): void {
  RegisterTips(trigger, tip);
  panel.own(() => UnRegisterTips(trigger));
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
