/*
 * Limits a container's drawing, bounds and point tests to one rectangle in its own coordinates.
 * While instructions are built, a pipe puts one instruction before the container's content and one
 * with a null clip after it. On execution WebGL keeps a stack of pixel rectangles and sets the
 * scissor from its top, while canvas nests save, clip and restore. Beginnings and ends must
 * therefore come in matched pairs.
 */
import {
  Bounds,
  type CanvasRenderer,
  type Container,
  type Effect,
  ExtensionType,
  extensions,
  type InstructionSet,
  Matrix,
  Point,
  Rectangle,
  type RenderTarget,
  type WebGLRenderer,
} from "pixi.js";
import { askForPicture } from "./changes";

/**
 * Scratch objects shared by all clips: the next use overwrites them.
 */
const corner = new Point();
const matrix = new Matrix();

/** The upright box around a clip after a transform. */
function boxOf({ x, y, right, bottom }: Rectangle, transform: Matrix): Bounds {
  const box = new Bounds();
  box.addFrame(x, y, right, bottom, transform);
  return box;
}

/** Cuts an object and its children to an upright rectangle, without the extra drawing that a mask takes. */
export class ClipRect implements Effect {
  readonly pipe = "clipRect";
  readonly priority = 0;
  readonly rect = new Rectangle();

  constructor(
    readonly owner: Container,
    rect: { x: number; y: number; width: number; height: number },
  ) {
    this.set(rect);
    owner.addEffect(this);
  }

  set(rect: { x: number; y: number; width: number; height: number }): void {
    // Fields are copied, so `rect` stays the same object for whoever holds it.
    this.rect.x = rect.x;
    this.rect.y = rect.y;
    this.rect.width = rect.width;
    this.rect.height = rect.height;
    askForPicture();
  }

  remove(): void {
    this.owner.removeEffect(this);
  }

  addBounds(bounds: Bounds): void {
    bounds.addBoundsMask(boxOf(this.rect, this.owner.worldTransform));
  }

  addLocalBounds(bounds: Bounds, root: Container): void {
    matrix.identity();
    // Prepending from the owner upwards gives the transform from the clip to `root`, whose own
    // transform is left out.
    for (let node: Container | null = this.owner; node && node !== root; node = node.parent) {
      node.updateLocalTransform();
      matrix.prepend(node.localTransform);
    }
    bounds.addBoundsMask(boxOf(this.rect, matrix));
  }

  containsPoint(point: Point): boolean {
    // Under a rotated owner this follows the turned rectangle, not its upright box.
    const local = this.owner.worldTransform.applyInverse(point, corner);
    return this.rect.contains(local.x, local.y);
  }

  destroy(): void {}
}

interface ClipInstruction {
  clip: ClipRect | null;
}

/** The part that both renderers share: a clip begins and ends between two batches. */
abstract class ClipPipe<R extends WebGLRenderer | CanvasRenderer> {
  constructor(protected readonly renderer: R) {}

  push(clip: ClipRect, _container: Container, instructions: InstructionSet): void {
    this.add(clip, instructions);
  }

  pop(_clip: ClipRect, _container: Container, instructions: InstructionSet): void {
    this.add(null, instructions);
  }

  private add(clip: ClipRect | null, instructions: InstructionSet): void {
    // Without the break, objects inside and outside the clip could share a batch and so one
    // scissor.
    this.renderer.renderPipes.batch.break(instructions);
    instructions.add({ renderPipeId: "clipRect", canBundle: false, clip } as never);
  }

  destroy(): void {}
}

interface PixelRect {
  left: number;
  top: number;
  right: number;
  bottom: number;
  /** The screen, or the texture that a filter or a snapshot draws into: each has coordinates of its own. */
  target: RenderTarget;
}

class GlClipPipe extends ClipPipe<WebGLRenderer> {
  static extension = { type: [ExtensionType.WebGLPipes], name: "clipRect" } as const;
  /**
   * Each entry is already cut to the one beneath it on the same target, so the top alone decides.
   */
  private readonly stack: PixelRect[] = [];
  private hooked = false;

  execute({ clip }: ClipInstruction): void {
    if (clip) this.stack.push(this.pixelsOf(clip));
    else this.stack.pop();
    this.hookTargets();
    this.apply();
  }

  private pixelsOf(clip: ClipRect): PixelRect {
    const target = this.renderer.renderTarget.renderTarget;
    const { resolution } = target;
    // A copy, since `append` changes the matrix it is called on and the renderer still needs its
    // uniform.
    matrix.copyFrom(this.renderer.globalUniforms.uniformGroup.uniforms.uWorldTransformMatrix as Matrix);
    const box = boxOf(clip.rect, matrix.append(clip.owner.groupTransform));
    const pixels = {
      left: Math.round(box.minX * resolution),
      top: Math.round(box.minY * resolution),
      right: Math.round(box.maxX * resolution),
      bottom: Math.round(box.maxY * resolution),
      target,
    };
    // Pixels compare only within one target. There the overlap counts: 50 to 150 inside 0 to 100
    // leaves 50 to 100.
    const outer = this.stack.at(-1);
    if (outer?.target === target) {
      pixels.left = Math.max(pixels.left, outer.left);
      pixels.top = Math.max(pixels.top, outer.top);
      pixels.right = Math.min(pixels.right, outer.right);
      pixels.bottom = Math.min(pixels.bottom, outer.bottom);
    }
    return pixels;
  }

  /** A filter changes the target between two clips; clearing a target must not be cut either. */
  private hookTargets(): void {
    if (this.hooked) return;
    this.hooked = true;
    const targets = this.renderer.renderTarget;
    const bind = targets.bind.bind(targets);
    targets.bind = ((...args: Parameters<typeof bind>) => {
      // After the bind the top clip returns only if it belongs to the target now bound, so coming
      // back from a filter restores it.
      this.renderer.gl.disable(this.renderer.gl.SCISSOR_TEST);
      const target = bind(...args);
      this.apply();
      return target;
    }) as typeof bind;
  }

  private apply(): void {
    const { gl, renderTarget } = this.renderer;
    const clip = this.stack.at(-1);
    if (!clip || clip.target !== renderTarget.renderTarget) {
      gl.disable(gl.SCISSOR_TEST);
      return;
    }
    const { left, top, right, bottom, target } = clip;
    gl.enable(gl.SCISSOR_TEST);
    // the screen counts its rows from below
    const y = target.isRoot ? target.pixelHeight - bottom : top;
    // Clips that don't overlap end with right below left; WebGL rejects a negative size and would
    // keep the former scissor, while zero draws nothing. On a screen 600 pixels high, a bottom of
    // 200 gives y 400.
    gl.scissor(left, y, Math.max(0, right - left), Math.max(0, bottom - top));
  }
}

class CanvasClipPipe extends ClipPipe<CanvasRenderer> {
  static extension = { type: [ExtensionType.CanvasPipes], name: "clipRect" } as const;

  execute({ clip }: ClipInstruction): void {
    const { canvasContext } = this.renderer;
    const context = canvasContext.activeContext;
    if (!clip) {
      context.restore();
      return;
    }
    const { x, y, width, height } = clip.rect;
    // A canvas clip can only shrink until the matching `restore`, so nested clips intersect
    // without a stack here.
    context.save();
    canvasContext.setContextTransform(clip.owner.groupTransform);
    context.beginPath();
    context.rect(x, y, width, height);
    context.clip();
  }
}

extensions.add(GlClipPipe, CanvasClipPipe);
