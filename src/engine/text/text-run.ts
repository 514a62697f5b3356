/** A piece of text with a style of its own; what it leaves out comes from the label. */
export interface TextRun {
  text: string;
  color?: string | number;
  size?: number;
  bold?: boolean;
  italic?: boolean;
  underline?: boolean;
  /** Width of the outline. */
  stroke?: number;
  strokeColor?: string | number;
  font?: string;
  /** Makes the run a link: a tap on it emits `UIEvent.Link` with this value. */
  href?: string;
  target?: string;
}

export type TextStyle = Required<Omit<TextRun, "text" | "href" | "target" | "underline">>;

/** Colours made for a dark ground, and the same for a light one. The theme fills it. */
export const inks = new Map<string, string>();

/** CSS font text of a run. */
export function fontOf(run: TextRun, base: TextStyle): string {
  const italic = (run.italic ?? base.italic) ? "italic " : "";
  const bold = (run.bold ?? base.bold) ? "bold " : "";
  return `${italic}${bold}${run.size ?? base.size}px ${run.font ?? base.font}`;
}

/** Numbers are 0xrrggbb. */
export function cssColor(color: string | number): string {
  return typeof color === "number" ? `#${color.toString(16).padStart(6, "0")}` : color;
}
