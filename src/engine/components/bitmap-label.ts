/*
 * Shows a string as a row of sprites, one for each glyph found in a bitmap font. New text, font or
 * spacing goes through `build`, which fits the sprites to the glyphs, asks for a layout and places
 * them; a new alignment or size only places them again. Sprites and glyphs are paired by index, so
 * their order and number must agree. The label holds a use of its font's texture in `Textures`
 * until the font changes or the label is destroyed.
 */
import { Container, Sprite } from "pixi.js";
import { displayable } from "../display/displayable";
import { uploadPicture } from "../display/renderer";
import type { Box } from "../layout/box";
import { registerClass } from "../registry";
import { getFont } from "../resources/asset-adapter";
import { Textures } from "../resources/textures";
import type { BitmapFont } from "../text/bitmap-font";
import { lineOffset, type TextAlign } from "../text/draw-text";

/** Digits that tick or fly: one sprite for each character. Characters that the font lacks are left out. */
export class BitmapLabel extends displayable(Container) {
  private content = "";
  private fontName = "";
  private bitmapFont: BitmapFont | null = null;
  private spacing = 0;
  private alignment: TextAlign = "left";

  get text(): string {
    return this.content;
  }

  set text(value: string | number) {
    const text = String(value ?? "");
    if (text === this.content) return;
    this.content = text;
    this.build();
  }

  /** A font of the resource set, which is loaded if need be. */
  get font(): string {
    return this.fontName;
  }

  set font(name: string) {
    if (name === this.fontName) return;
    this.fontName = name;
    if (!name) this.useFont(null);
    else
      getFont(name, (font) => {
        if (!font) console.warn(`No bitmap font "${name}"`);
        // The answer may come late: by then another name may be set or the label destroyed, and an
        // old font must not replace the newer choice.
        if (name === this.fontName && !this.destroyed) this.useFont(font);
      });
  }

  get letterSpacing(): number {
    return this.spacing;
  }

  set letterSpacing(value: number) {
    this.spacing = value;
    this.build();
  }

  /** Where the text stands in a width that was set. */
  get align(): TextAlign {
    return this.alignment;
  }

  set align(value: TextAlign) {
    this.alignment = value;
    this.place();
  }

  override bringPictures(): void {
    if (this.bitmapFont) uploadPicture(this.bitmapFont.texture);
  }

  override measure(box: Box): void {
    box.naturalWidth = this.textWidth;
    box.naturalHeight = this.bitmapFont?.lineHeight ?? 0;
  }

  override sizeChanged(): void {
    this.place();
  }

  get textWidth(): number {
    let width = 0;
    for (const { advance } of this.glyphs()) width += advance + this.spacing;
    // No gap follows the last glyph: advances 10 and 12 with spacing 2 add up to 26 and give 24.
    // Without glyphs the result would be -2, hence the floor at 0.
    return Math.max(0, width - this.spacing);
  }

  override destroy(options?: Parameters<Container["destroy"]>[0]): void {
    if (this.bitmapFont) Textures.drop(this.bitmapFont.texture);
    this.bitmapFont = null;
    super.destroy(options);
  }

  private useFont(font: BitmapFont | null): void {
    const before = this.bitmapFont;
    this.bitmapFont = font;
    if (font) Textures.use(font.texture);
    if (this.stage) this.bringPictures();
    this.build();
    // The old texture is let go last, after the new one is taken and `build` has moved the sprites
    // off the old glyphs.
    if (before) Textures.drop(before.texture);
  }

  private glyphs() {
    const glyphs = this.bitmapFont?.glyphs;
    // Spreading splits by code point, so a character made of a surrogate pair is looked up whole.
    // Without a font the list is empty, and `build` then removes all sprites.
    return [...this.content].flatMap((char) => glyphs?.get(char) ?? []);
  }

  /** Sprites stay and change their picture. */
  private build(): void {
    const glyphs = this.glyphs();
    while (this.children.length < glyphs.length) this.addChild(new Sprite());
    for (const extra of this.removeChildren(glyphs.length)) extra.destroy();
    glyphs.forEach((glyph, index) => {
      (this.children[index] as Sprite).texture = glyph.texture;
    });
    this.invalidate();
    this.place();
  }

  private place(): void {
    // A box narrower than the text counts as being as wide as the text, so there is no negative
    // space to share out.
    let x = lineOffset(this.textWidth, Math.max(this.box.width, this.textWidth), this.alignment);
    this.glyphs().forEach((glyph, index) => {
      this.children[index].position.set(x + glyph.offsetX, glyph.offsetY);
      x += glyph.advance + this.spacing;
    });
  }
}

registerClass("BitmapLabel", BitmapLabel);
