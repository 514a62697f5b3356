import { Button, type ClassMap, type Component, classNameOf, Image, Label, type Node } from "#engine";
import { findTarget } from "#engine/touch/hit-test";
import { Game } from "#runtime";
import { type Area, areaOf } from "#uikit";

export interface Target extends Area {
  /** It is the way back from a panel that lies over the control. */
  isWay?: boolean;
  /** It is words, which say that a tap anywhere will do. */
  isAnywhere?: boolean;
}

/** What a view has in place of a control when there is nothing to do there. */
export const STOP = "stop";

/** What the guides themselves lay over the screen. */
const OVERLAYS: string[] = [
  "game.ui.newPlayerGuide.NewPlayerGuideUI2",
  "game.ui.user.NewPlayerLevelUpGuide",
  "game.ui.guide.commonGuide",
] satisfies (keyof ClassMap)[];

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
  if (part === STOP) return STOP;
  const area = shownArea(part);
  if (typeof area === "string") return `${names} ${area}`;
  // what the view lays over its own control is the view's business
  if (isInside(touched(area), view as Node)) return isWords(part) ? { ...area, isAnywhere: true } : area;
  return wayBack(`${names} is covered`);
}

function isWords(part: Node): boolean {
  const children = part.children as Node[];
  return part instanceof Label || (children.length > 0 && children.every((child) => child instanceof Label));
}

/** The view stands there without it, which won't change: the player has done that already. */
export function isAbsent(view: object, names: string): boolean {
  const part = controlOf(view, names);
  return !!(view as Node).stage && (!part || (part !== STOP && isHidden(part)));
}

export function controlOf(view: object, names: string): Node | typeof STOP | undefined {
  const named = (name: string) => (view as Component).getPart?.(name) ?? (view as Record<string, unknown>)[name];
  return names.split(" ").map(named).find(Boolean) as Node | typeof STOP | undefined;
}

function isHidden(part: Node): boolean {
  for (let node: Node | null = part; node; node = node.parent as Node | null) if (!node.visible) return true;
  return false;
}

function shownArea(part: Node): Area | string {
  const { stage } = part;
  if (!stage) return "isn't on the stage";
  if (isHidden(part)) return "is hidden";
  if (!part.width || !part.height) return "has no size";
  const area = areaOf(part);
  const [middleX, middleY] = [area.x + area.width / 2, area.y + area.height / 2];
  if (middleX < 0 || middleY < 0 || middleX > stage.width || middleY > stage.height) return "lies beyond the screen";
  return area;
}

/** Everything that is open, from the top. */
const views = () =>
  [...(Game.Layer.children as Node[])]
    .filter(({ name }) => name !== "topLayout")
    .flatMap((layer) => [...(layer.children as Node[])])
    .filter((view) => !OVERLAYS.includes(classNameOf(view) ?? ""))
    .reverse();

function touched({ x, y, width, height }: Area): Node | null {
  for (const view of views()) {
    const hit = findTarget(view, x + width / 2, y + height / 2);
    if (hit) return hit;
  }
  return null;
}

/** Larger pictures are backgrounds. */
const PICTURE = 180;

/** What there is to see in the view that has the control: words, buttons and small pictures. */
export function thingsAround(control: Area): Area[] {
  const hit = touched(control);
  const waiting = views().filter((view) => isInside(hit, view));
  const things: Area[] = [];
  for (const node of waiting) {
    if (!node.visible) continue;
    const isPicture = node instanceof Image && Math.max(node.width, node.height) <= PICTURE;
    if (isPicture || node instanceof Label || node instanceof Button) things.push(areaOf(node));
    else waiting.push(...(node.children as Node[]));
  }
  return things;
}

const WAY_BACK = "common_button_release";

/** The button in the corner that closes what lies on top: every screen has the same. */
function wayBack(reason: string): Target | string {
  const waiting = views();
  for (let node = waiting.shift(); node; node = waiting.shift()) {
    if (!node.visible) continue;
    if ((node as Component).skinName === WAY_BACK) {
      const area = shownArea(node);
      if (typeof area !== "string" && isInside(touched(area), node)) return { ...area, isWay: true };
    }
    waiting.push(...(node.children as Node[]));
  }
  return reason;
}

function isInside(hit: Node | null, part: Node): boolean {
  for (let node = hit; node; node = node.parent as Node | null) if (node === part) return true;
  return false;
}
