import type { Component, Node } from "#engine";
import { findTarget } from "#engine/touch/hit-test";
import { Game } from "#runtime";
import type { Area } from "./guide-overlay";

export interface Target extends Area {
  /** It is the way back from a panel that lies over the control. */
  isWay?: boolean;
}

/**
 * The control of that name in a view, once it can be seen and touched; or what keeps it from that. Several names: the
 * first that the view has.
 */
export function findControl(view: object | null | undefined, names: string, isHome: boolean): Target | string {
  if (!view) return "nothing has been announced";
  if (!(view as Node).stage) {
    const reason = "the view isn't on the stage";
    return isHome ? wayBack(reason) : reason;
  }
  const part = controlOf(view, names);
  if (!part) return `the view has no ${names}`;
  const area = areaOf(part);
  if (typeof area === "string") return `${names} ${area}`;
  // what the view lays over its own control is the view's business
  if (isInside(touched(area), view as Node)) return area;
  return wayBack(`${names} is covered`);
}

function controlOf(view: object, names: string): Node | undefined {
  const named = (name: string) => (view as Component).getPart?.(name) ?? (view as Record<string, unknown>)[name];
  return names.split(" ").map(named).find(Boolean) as Node | undefined;
}

export const hasControl = (view: object | null, names: string) => !!view && !!controlOf(view, names);

function areaOf(part: Node): Area | string {
  const { stage } = part;
  if (!stage) return "isn't on the stage";
  for (let node: Node | null = part; node; node = node.parent as Node | null) if (!node.visible) return "is hidden";
  if (!part.width || !part.height) return "has no size";
  const [a, b] = [part.localToGlobal(0, 0), part.localToGlobal(part.width, part.height)];
  const [x, y, width, height] = [Math.min(a.x, b.x), Math.min(a.y, b.y), Math.abs(b.x - a.x), Math.abs(b.y - a.y)];
  const [middleX, middleY] = [x + width / 2, y + height / 2];
  if (middleX < 0 || middleY < 0 || middleX > stage.width || middleY > stage.height) return "lies beyond the screen";
  return { x, y, width, height };
}

/** The layers below the tutorial's, from the top. */
const layers = () =>
  [...(Game.Layer.children as unknown as Node[])].reverse().filter(({ name }) => !/NewPlayer|topLay/.test(name ?? ""));

function touched({ x, y, width, height }: Area): Node | null {
  for (const layer of layers()) {
    const hit = findTarget(layer, x + width / 2, y + height / 2);
    if (hit && hit !== layer) return hit;
  }
  return null;
}

const WAY_BACK = "common_button_release";

/** The button in the corner that closes what lies on top: every screen has the same. */
function wayBack(reason: string): Target | string {
  for (const layer of layers()) {
    const waiting = [...(layer.children as unknown as Node[])];
    for (let node = waiting.pop(); node; node = waiting.pop()) {
      if (!node.visible) continue;
      if ((node as Component).skinName === WAY_BACK) {
        const area = areaOf(node);
        if (typeof area !== "string" && isInside(touched(area), node)) return { ...area, isWay: true };
      }
      waiting.push(...(node.children as unknown as Node[]));
    }
  }
  return reason;
}

function isInside(hit: Node | null, part: Node): boolean {
  for (let node = hit; node; node = node.parent as Node | null) if (node === part) return true;
  return false;
}
