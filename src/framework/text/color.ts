/** The game's colours: plain ones and one for each item quality. */
const ColorKeywords = {
  black: 0x000000,
  white: 0xffffff,
  q_white: 0xffffff,
  q_green: 0x8fed63,
  q_blue: 0x79dcfa,
  q_purple: 0xd683f6,
  q_orange: 0xffa70e,
  q_red: 0xeb3535,
};

/**
 * All three run from 0 to 1; the hue is a fraction of a full turn, so 1/3 is green.
 */
export interface HSL {
  h: number;
  s: number;
  l: number;
}

/** A colour with components from 0 to 1; white at first. Every change returns the colour itself. */
export class Color {
  static readonly ColorKeywords = ColorKeywords;

  r = 1;
  g = 1;
  b = 1;

  constructor(value?: Color | number | string | [number, number, number]) {
    if (Array.isArray(value)) this.fromArray(value);
    else this.set(value);
  }

  set(value: unknown): this {
    if (value instanceof Color) return this.copy(value);
    if (typeof value === "number") return this.setHex(value);
    return typeof value === "string" ? this.setStyle(value) : this;
  }

  setHex(hex: number): this {
    const value = Math.floor(hex);
    return this.setRGB(((value >> 16) & 255) / 255, ((value >> 8) & 255) / 255, (value & 255) / 255);
  }

  setRGB(r: number, g: number, b: number): this {
    this.r = r;
    this.g = g;
    this.b = b;
    return this;
  }

  /** Reads "#rrggbb", "#rgb" and the colour keywords; an unknown word is black, other text changes nothing. */
  setStyle(style: string): this {
    if (/^#[0-9a-f]{6}$/i.test(style)) return this.setHex(Number.parseInt(style.slice(1), 16));
    // Each digit is doubled: #fa0 becomes ffaa00.
    if (/^#[0-9a-f]{3}$/i.test(style)) return this.setHex(Number.parseInt(style.slice(1).replace(/./g, "$&$&"), 16));
    if (/^\w+$/.test(style)) {
      // hasOwn keeps inherited names such as constructor from passing as keywords.
      return this.setHex(Object.hasOwn(ColorKeywords, style) ? ColorKeywords[style as keyof typeof ColorKeywords] : 0);
    }
    return this;
  }

  copy(color: Color): this {
    return this.setRGB(color.r, color.g, color.b);
  }

  /**
   * Takes gamma as 2, so squaring here and the square root in copyLinearToGamma undo each other
   * for components from 0 up.
   */
  copyGammaToLinear(color: Color): this {
    return this.setRGB(color.r ** 2, color.g ** 2, color.b ** 2);
  }

  copyLinearToGamma(color: Color): this {
    return this.setRGB(Math.sqrt(color.r), Math.sqrt(color.g), Math.sqrt(color.b));
  }

  convertGammaToLinear(): this {
    return this.copyGammaToLinear(this);
  }

  convertLinearToGamma(): this {
    return this.copyLinearToGamma(this);
  }

  /**
   * Expects components from 0 to 1, since the bytes are joined without a mask.
   */
  getHex(): number {
    const [r, g, b] = this.getRGB(true);
    return (r << 16) | (g << 8) | b;
  }

  getHexString(): string {
    return this.getHex().toString(16).padStart(6, "0");
  }

  /**
   * Fills and returns the given target. For 8fed63 (143, 237, 99) green is largest and the range
   * is 138, so h is ((99 - 143) / 138 + 2) / 6, about 0.28, l is 336 / 510, about 0.66, and s is
   * 138 / 174, about 0.79.
   */
  getHSL(target: HSL = { h: 0, s: 0, l: 0 }): HSL {
    const { r, g, b } = this;
    const max = Math.max(r, g, b);
    const min = Math.min(r, g, b);
    const range = max - min;
    target.l = (max + min) / 2;
    target.h = 0;
    target.s = 0;
    // Greys have no hue, and dividing by their range would give NaN.
    if (range === 0) return target;
    target.s = range / (target.l <= 0.5 ? max + min : 2 - max - min);
    // Adding 6 before the remainder keeps the hue from going negative when blue exceeds green.
    if (max === r) target.h = ((g - b) / range + 6) % 6;
    else if (max === g) target.h = (b - r) / range + 2;
    else target.h = (r - g) / range + 4;
    target.h /= 6;
    return target;
  }

  setHSL(h: number, s: number, l: number): this {
    const reach = s * Math.min(l, 1 - l);
    const channel = (offset: number) => {
      // k is the hue in twelfths of a turn, shifted for the channel; the second remainder lifts
      // negative hues into range. Pure red (0, 1, 0.5) gives k = 0, 8 and 4, hence 1, 0 and 0.
      const k = (((offset + h * 12) % 12) + 12) % 12;
      return l - reach * Math.max(-1, Math.min(k - 3, 9 - k, 1));
    };
    return this.setRGB(channel(0), channel(8), channel(4));
  }

  /**
   * The hue may pass either end, as setHSL wraps it; saturation and lightness aren't limited.
   */
  offsetHSL(h: number, s: number, l: number): this {
    const own = this.getHSL();
    return this.setHSL(own.h + h, own.s + s, own.l + l);
  }

  getStyle(): string {
    return `rgb(${this.getRGB(true).join(",")})`;
  }

  getRGB(asBytes = false): [number, number, number] {
    // Cuts off rather than rounds: 0.5 gives 127, and 255 takes a full 1.
    const byte = (value: number) => Math.trunc(value * 255);
    return asBytes ? [byte(this.r), byte(this.g), byte(this.b)] : [this.r, this.g, this.b];
  }

  add(color: Color): this {
    return this.addColors(this, color);
  }

  /**
   * Sums aren't capped at 1. Either argument may be this colour, as the sums are worked out before
   * setRGB writes.
   */
  addColors(a: Color, b: Color): this {
    return this.setRGB(a.r + b.r, a.g + b.g, a.b + b.b);
  }

  addScalar(amount: number): this {
    return this.setRGB(this.r + amount, this.g + amount, this.b + amount);
  }

  multiply(color: Color): this {
    return this.setRGB(this.r * color.r, this.g * color.g, this.b * color.b);
  }

  multiplyScalar(factor: number): this {
    return this.setRGB(this.r * factor, this.g * factor, this.b * factor);
  }

  /**
   * t = 0 keeps this colour and 1 gives the other; values beyond that range overshoot.
   */
  lerp(color: Color, t: number): this {
    const step = (from: number, to: number) => from + (to - from) * t;
    return this.setRGB(step(this.r, color.r), step(this.g, color.g), step(this.b, color.b));
  }

  /**
   * Compares exactly, so colours with the same hex can still differ.
   */
  equals(color: Color): boolean {
    return this.r === color.r && this.g === color.g && this.b === color.b;
  }

  fromArray([r, g, b]: [number, number, number]): this {
    return this.setRGB(r, g, b);
  }

  toArray(): [number, number, number] {
    return [this.r, this.g, this.b];
  }

  clone(): Color {
    return new Color(this);
  }
}
