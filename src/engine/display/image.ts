import { Sprite, Texture, Transform } from "pixi.js";
import { UIEvent } from "../events";
import type { Box } from "../layout/box";
import { getAsset } from "../resources/asset-adapter";
import { Resources } from "../resources/resources";
import { Textures } from "../resources/textures";
import { displayable } from "./displayable";
import { uploadPicture } from "./renderer";

export type ImageSource = string | Texture | null;
/** "contain" and "cover" keep the shape of the picture: all of it is seen, or all of the size is filled. */
export type FillMode = "scale" | "repeat" | "contain" | "cover";

/**
 * A picture. It fills its layout size, which is that of the picture unless something else was set. One PixiJS object
 * serves all ways of drawing: PixiJS's pipes for nine-slice and tiling pictures ask only for the members below.
 */
export class Image extends displayable(Sprite) {
  private readonly quad = { minX: 0, minY: 0, maxX: 0, maxY: 0 };
  private wanted: ImageSource = null;
  private request = 0;
  private counted: Texture | null = null;
  private borders: number[] | null = null;
  private mode: FillMode = "scale";
  /** Takes the small copy of its picture, if the resource set has one. The size must be set. */
  isSmall = false;

  // what the nine-slice pipe reads
  leftWidth = 0;
  topHeight = 0;
  rightWidth = 0;
  bottomHeight = 0;
  originalWidth = 0;
  originalHeight = 0;
  // what the tiling pipe reads
  applyAnchorToTexture = false;
  _tileTransform: Transform | undefined = undefined;

  constructor(source: ImageSource = null) {
    super(Texture.EMPTY);
    if (source) this.source = source;
  }

  /** A resource name, the name of a frame in a sheet, a full address, or a texture. null clears the picture. */
  get source(): ImageSource {
    return this.wanted;
  }

  set source(source: ImageSource) {
    if (this.destroyed) return;
    source ||= null;
    if (source === this.wanted && this.counted) {
      this.tellLoaded();
      return;
    }
    this.wanted = source;
    const request = ++this.request;
    if (typeof source !== "string") this.show(source);
    else
      getAsset(this.isSmall ? Resources.smallCopy(source) : source, (texture) => {
        // another source was set meanwhile, or nobody needs it any more
        if (request === this.request) this.show(texture);
      });
  }

  private show(texture: Texture | null): void {
    const before = this.counted;
    if (texture) Textures.use(texture);
    this.counted = texture;
    if (this.stage) this.bringPictures();
    this.texture = texture ?? Texture.EMPTY;
    this.updatePipe();
    this.invalidate();
    if (before) Textures.drop(before);
    if (this.wanted) this.tellLoaded();
  }

  override bringPictures(): void {
    if (this.counted) uploadPicture(this.counted);
  }

  /** Later, so that whoever sets the source can still listen; also when there is no picture: somebody may wait. */
  private tellLoaded(): void {
    const { request } = this;
    queueMicrotask(() => {
      if (request === this.request) this.emit(UIEvent.Loaded, this);
    });
  }

  /** Borders that keep their size: "left,top,right,bottom". */
  get grid(): number[] | null {
    return this.borders;
  }

  set grid(value: string | readonly number[] | null) {
    this.borders = !value ? null : typeof value === "string" ? value.split(",").map(Number) : [...value];
    this.updatePipe();
  }

  get fillMode(): FillMode {
    return this.mode;
  }

  set fillMode(value: FillMode) {
    this.mode = value;
    this.updatePipe();
  }

  private updatePipe(): void {
    const { orig, defaultBorders } = this.texture;
    const [left, top, right, bottom] = this.borders ?? [
      defaultBorders?.left ?? 0,
      defaultBorders?.top ?? 0,
      defaultBorders?.right ?? 0,
      defaultBorders?.bottom ?? 0,
    ];
    this.leftWidth = left;
    this.topHeight = top;
    this.rightWidth = right;
    this.bottomHeight = bottom;
    this.originalWidth = orig.width;
    this.originalHeight = orig.height;
    if (this.mode === "repeat") this._tileTransform ??= new Transform();
    const sliced = this.mode === "scale" && left + top + right + bottom > 0;
    const pipe = sliced ? "nineSliceSprite" : this.mode === "repeat" ? "tilingSprite" : "sprite";
    if (pipe !== this.renderPipeId) {
      this.unload();
      (this as { renderPipeId: string }).renderPipeId = pipe;
      const renderGroup = this.renderGroup ?? this.parentRenderGroup;
      if (renderGroup) renderGroup.structureDidChange = true;
    }
    this.onViewUpdate();
  }

  override measure(box: Box): void {
    box.naturalWidth = this.counted?.orig.width ?? 0;
    box.naturalHeight = this.counted?.orig.height ?? 0;
  }

  override sizeChanged(): void {
    this.onViewUpdate();
  }

  /** The corners that PixiJS draws at: the layout size in place of the texture's. */
  override get visualBounds() {
    const quad = this.quad;
    const { trim, orig } = this._texture;
    let { width, height } = this.box;
    let x = 0;
    let y = 0;
    if ((this.mode === "contain" || this.mode === "cover") && orig.width && orig.height) {
      const choose = this.mode === "cover" ? Math.max : Math.min;
      const scale = choose(width / orig.width, height / orig.height);
      x = (width - orig.width * scale) / 2;
      y = (height - orig.height * scale) / 2;
      width = orig.width * scale;
      height = orig.height * scale;
    }
    if (trim) {
      const scaleX = width / orig.width;
      const scaleY = height / orig.height;
      x += trim.x * scaleX;
      y += trim.y * scaleY;
      width = trim.width * scaleX;
      height = trim.height * scaleY;
    }
    quad.minX = x;
    quad.minY = y;
    quad.maxX = x + width;
    quad.maxY = y + height;
    return quad;
  }

  override updateBounds(): void {
    this._bounds.set(0, 0, this.box.width, this.box.height);
  }

  override destroy(options?: Parameters<Sprite["destroy"]>[0]): void {
    if (this.counted) Textures.drop(this.counted);
    this.counted = null;
    this.request++;
    super.destroy(options);
  }
}
