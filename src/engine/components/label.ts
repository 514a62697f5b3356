import { Sprite, Texture } from "pixi.js";
import { askForPicture } from "../display/changes";
import { displayable } from "../display/displayable";
import { UIEvent } from "../events";
import type { Box } from "../layout/box";
import { registerClass } from "../registry";
import { lineOffset, type TextAlign } from "../text/draw-text";
import { flowText, type TextFlow } from "../text/text-flow";
import { OwnPicture, type TextPicture } from "../text/text-picture";
import type { TextRun, TextStyle } from "../text/text-run";
import { SheetPicture } from "../text/text-sheet";
import type { TouchEvent } from "../touch/touch-event";

interface LabelLook extends TextStyle {
  text: string;
  runs: TextRun[] | null;
  align: TextAlign;
  verticalAlign: "top" | "middle" | "bottom";
  lineSpacing: number;
  wordWrap: boolean;
  maxLines: number;
  onPaper: boolean;
  isOneOfMany: boolean;
}

export interface PlacedRun {
  run: TextRun;
  x: number;
  y: number;
  width: number;
  height: number;
}

/** What changes neither lines nor size. */
const PAINT = new Set<keyof LabelLook>([
  "color",
  "stroke",
  "strokeColor",
  "align",
  "verticalAlign",
  "onPaper",
  "isOneOfMany",
]);

/**
 * Text, plain or in styled runs. It wraps at its width if it has one. It is drawn when it is first seen, and its
 * picture freed when it leaves the stage.
 */
export class Label extends displayable(Sprite) {
  static readonly defaults: LabelLook = {
    text: "",
    runs: null,
    font: 'SimHei, "PingFang SC", "Microsoft YaHei", "Noto Sans CJK SC", sans-serif',
    size: 24,
    color: "#ffffff",
    bold: false,
    italic: false,
    stroke: 0,
    strokeColor: "#000000",
    align: "left",
    verticalAlign: "top",
    lineSpacing: 4,
    wordWrap: true,
    maxLines: 0,
    onPaper: false,
    isOneOfMany: false,
  };

  declare text: string;
  /** Styled runs. `text` then reads as their plain text; setting it ends them. */
  declare runs: TextRun[] | null;
  declare font: string;
  declare size: number;
  /** "#rrggbb" or 0xrrggbb. */
  declare color: string | number;
  declare bold: boolean;
  declare italic: boolean;
  /** Width of the outline. */
  declare stroke: number;
  declare strokeColor: string | number;
  declare align: TextAlign;
  declare verticalAlign: LabelLook["verticalAlign"];
  declare lineSpacing: number;
  declare wordWrap: boolean;
  /** 0: as many as it takes. Else the last line ends in "…". */
  declare maxLines: number;
  /** It stands on a light ground: colours made for a dark one are drawn in their inks. */
  declare onPaper: boolean;
  /** One of dozens on the screen, a short name that seldom changes: all of them stand on one sheet and are drawn at once. */
  declare isOneOfMany: boolean;

  static {
    for (const key of Object.keys(Label.defaults) as (keyof LabelLook)[]) {
      Object.defineProperty(Label.prototype, key, {
        get(this: Label) {
          return this.look[key];
        },
        set(this: Label, value) {
          this.change(key, value);
        },
      });
    }
  }

  private readonly look: LabelLook = { ...Label.defaults };
  private flow: TextFlow | null = null;
  private flowWidth = 0;
  private picture: TextPicture | null = null;
  /** What the picture shows. */
  private drawn: TextFlow | null = null;

  constructor(text = "") {
    super(Texture.EMPTY);
    this.look.text = text;
    this.roundPixels = true;
    this.onRender = this.draw;
    this.on(UIEvent.RemovedFromStage, this.leaveStage, this);
  }

  get textWidth(): number {
    return this.flowNow().width;
  }

  get textHeight(): number {
    return this.flowNow().height;
  }

  /** Where the runs stand, in own coordinates; one that wraps has a place on each of its lines. */
  placedRuns(): PlacedRun[] {
    const flow = this.flowNow();
    const { x, y } = this.textPlace(flow);
    return flow.lines.flatMap((line) => {
      const left = x + lineOffset(line.width, flow.width, this.align);
      return line.pieces.map((piece) => ({
        run: piece.run,
        x: left + piece.x,
        y: y + line.y,
        width: piece.width,
        height: line.height,
      }));
    });
  }

  override measure(box: Box): void {
    const flow = this.flowAt(this.wrapWidth(box));
    box.naturalWidth = flow.width;
    box.naturalHeight = flow.height;
  }

  override sizeChanged(): void {
    if (this.flow && this.wrapWidth(this.box) !== this.flowWidth) {
      // the layout gave another width than the one that was measured: other lines, another height
      this.measure(this.box);
      this.box.invalidatePlace();
    }
    if (this.picture && this.flow) this.placePicture(this.picture, this.flow);
  }

  override destroy(): void {
    this.freePicture();
    super.destroy();
  }

  private change<K extends keyof LabelLook>(key: K, value: LabelLook[K]): void {
    const { look } = this;
    if (key === "text") {
      const text = String(value ?? "");
      if (text === look.text && !look.runs) return;
      look.text = text;
      look.runs = null;
    } else {
      if (look[key] === value) return;
      look[key] = value;
      if (key === "runs") this.runsChanged();
    }
    this.drawn = null;
    askForPicture();
    if (key === "isOneOfMany") this.freePicture();
    if (PAINT.has(key)) return;
    this.flow = null;
    this.invalidate();
  }

  private wrapWidth(box: Box): number {
    if (!this.look.wordWrap) return Number.POSITIVE_INFINITY;
    if (!Number.isNaN(box.explicitWidth)) return box.explicitWidth;
    return box.widthIsGiven ? box.width : box.maxWidth;
  }

  private flowNow(): TextFlow {
    void this.width; // lays out first, if the width hangs on it
    return this.flowAt(this.wrapWidth(this.box));
  }

  private flowAt(width: number): TextFlow {
    if (this.flow && this.flowWidth === width) return this.flow;
    const { look } = this;
    this.flowWidth = width;
    this.flow = flowText(look.runs ?? [{ text: look.text }], look, {
      width,
      lineSpacing: look.lineSpacing,
      maxLines: look.maxLines,
    });
    return this.flow;
  }

  private textPlace(flow: TextFlow): { x: number; y: number } {
    const { align, verticalAlign } = this.look;
    const spare = this.box.height - flow.height;
    const y = verticalAlign === "top" ? 0 : verticalAlign === "bottom" ? spare : spare / 2;
    return { x: lineOffset(flow.width, this.box.width, align), y };
  }

  private readonly draw = ({ resolution }: { resolution: number }): void => {
    const { flow } = this;
    if (!flow || (flow === this.drawn && this.picture?.resolution === resolution)) return;
    if (flow.width === 0) this.freePicture();
    else if (this.isShown()) this.paint(flow, resolution);
  };

  private paint(flow: TextFlow, resolution: number): void {
    this.drawn = flow;
    this.picture ??= this.isOneOfMany ? new SheetPicture() : OwnPicture.take(flow, this.look, resolution);
    this.picture.draw(flow, this.look, this.look.align, resolution);
    this.texture = this.picture.texture;
    this.placePicture(this.picture, flow);
  }

  private isShown(): boolean {
    for (let node: typeof this.parent = this; node; node = node.parent) if (!node.visible) return false;
    return true;
  }

  private placePicture(picture: TextPicture, flow: TextFlow): void {
    const { x, y } = this.textPlace(flow);
    picture.place(x, y, this.box.width, this.box.height);
    this.onViewUpdate();
  }

  /** A place on a sheet costs little, and who runs in and out of sight comes back. */
  private leaveStage(): void {
    if (!this.isOneOfMany) this.freePicture();
  }

  private freePicture(): void {
    this.drawn = null;
    if (!this.picture) return;
    this.texture = Texture.EMPTY;
    this.picture.free();
    this.picture = null;
  }

  private runsChanged(): void {
    const runs = this.look.runs ?? [];
    this.look.text = runs.map((run) => run.text).join("");
    if (!runs.some((run) => run.href)) return;
    this.touchEnabled = true;
    this.on(UIEvent.Tap, this.followLink, this);
  }

  private followLink(event: TouchEvent): void {
    const { x, y } = this.globalToLocal(event.stageX, event.stageY);
    const hit = this.placedRuns().find(
      (place) => x >= place.x && x < place.x + place.width && y >= place.y && y < place.y + place.height,
    );
    if (hit?.run.href) this.emit(UIEvent.Link, hit.run.href, hit.run.target);
  }
}

registerClass("Label", Label);
