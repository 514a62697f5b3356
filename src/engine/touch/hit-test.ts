import type { Container } from "pixi.js";
import type { Node } from "../display/displayable";

/** Something visible is there that takes no touches itself. */
const SURFACE = 1;

let stageX = 0;
let stageY = 0;

/** The innermost touchable object under a point of the stage. What takes no touches lets them through. */
export function findTarget(root: Node, x: number, y: number): Node | null {
  stageX = x;
  stageY = y;
  const found = find(root, x, y);
  return found === SURFACE ? null : found;
}

// Plain PixiJS objects may stand between ours, inside skeletons for example: they count as surface.
function find(node: Node, parentX: number, parentY: number): Node | typeof SURFACE | null {
  // light is seen, and never felt
  if (!node.visible || !node.measurable || node.localBlendMode === "add") return null;
  node.updateLocalTransform();
  const { a, b, c, d, tx, ty } = node.localTransform;
  let x = parentX - tx;
  let y = parentY - ty;
  if (a !== 1 || b !== 0 || c !== 0 || d !== 1) {
    const scale = a * d - b * c;
    if (scale === 0) return null;
    const flatX = x;
    x = (d * x - c * y) / scale;
    y = (a * y - b * flatX) / scale;
  }
  if (node.effects?.length && !shows(node, x, y)) return null;

  let surface = false;
  const children = node.children as Node[];
  for (let i = children.length - 1; i >= 0; i--) {
    const found = find(children[i], x, y);
    if (!found) continue;
    surface = true;
    if (node.touchChildren === false) break;
    if (found !== SURFACE) return found;
  }
  if (!surface && (node.touchThrough || !covers(node, x, y))) return null;
  return node.touchEnabled ? node : SURFACE;
}

function covers(node: Container, x: number, y: number): boolean {
  if ("covers" in node) return (node as Node).covers(x, y);
  return "containsPoint" in node && (node as { containsPoint(p: object): boolean }).containsPoint({ x, y });
}

function shows(node: Node, x: number, y: number): boolean {
  if (node.clip && !node.clip.contains(x, y)) return false;
  const mask = node.mask as Node | null | undefined;
  if (!mask?.box) return true;
  const point = mask.globalToLocal(stageX, stageY);
  return mask.covers(point.x, point.y);
}
