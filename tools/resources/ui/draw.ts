/** Pixels drawn for each unit of the layout. */
export const PIXELS_PER_UNIT = 2;

/** A picture of the theme, in layout units. */
export interface Drawing {
  path: string;
  width: number;
  height: number;
  body: string;
  /** Nine-slice borders: left, top, right, bottom. */
  grid?: readonly [number, number, number, number];
  /** A file of its own in place of a frame in the sheet, at one pixel for each unit: large or soft pictures. */
  apart?: boolean;
  /** Resource groups that load a picture with a file of its own. */
  groups?: string[];
}

export function svgOf({ width, height, body }: Pick<Drawing, "width" | "height" | "body">, scale: number): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width * scale}" height="${height * scale}" viewBox="0 0 ${width} ${height}">${body}</svg>`;
}

/** A gradient from top to bottom: colours at even distances, or [place, colour]. */
export function vertical(id: string, ...colors: (string | [number, string])[]): string {
  return gradient(id, 'x1="0" y1="0" x2="0" y2="1"', colors);
}

export function horizontal(id: string, ...colors: (string | [number, string])[]): string {
  return gradient(id, 'x1="0" y1="0" x2="1" y2="0"', colors);
}

function gradient(id: string, line: string, colors: (string | [number, string])[]): string {
  const stops = colors.map((entry, i) => {
    const [at, color] = typeof entry === "string" ? [i / (colors.length - 1), entry] : entry;
    const [, solid, alpha] = /^(#[0-9a-f]{6})([0-9a-f]{2})?$/i.exec(color) ?? [color, color];
    const opacity = alpha ? ` stop-opacity="${(Number.parseInt(alpha, 16) / 255).toFixed(3)}"` : "";
    return `<stop offset="${at}" stop-color="${solid}"${opacity}/>`;
  });
  return `<linearGradient id="${id}" ${line}>${stops.join("")}</linearGradient>`;
}

export function glow(id: string, ...colors: [number, string, number][]): string {
  const stops = colors.map(
    ([at, color, alpha]) => `<stop offset="${at}" stop-color="${color}" stop-opacity="${alpha}"/>`,
  );
  return `<radialGradient id="${id}">${stops.join("")}</radialGradient>`;
}

export function blur(id: string, deviation: number): string {
  return `<filter id="${id}" x="-50%" y="-50%" width="200%" height="200%"><feGaussianBlur stdDeviation="${deviation}"/></filter>`;
}

export function rect(x: number, y: number, w: number, h: number, r: number, attrs: string): string {
  return `<rect x="${x}" y="${y}" width="${w}" height="${h}" rx="${r}" ${attrs}/>`;
}

export function circle(x: number, y: number, r: number, attrs: string): string {
  return `<circle cx="${x}" cy="${y}" r="${r}" ${attrs}/>`;
}

export function path(d: string, attrs: string): string {
  return `<path d="${d}" ${attrs}/>`;
}

/** A frame line whose corners are cut in by a quarter circle of radius `r`. */
export function notched(x: number, y: number, w: number, h: number, r: number): string {
  const right = x + w;
  const bottom = y + h;
  return `M${x + r} ${y}H${right - r}A${r} ${r} 0 0 0 ${right} ${y + r}V${bottom - r}A${r} ${r} 0 0 0 ${right - r} ${bottom}H${x + r}A${r} ${r} 0 0 0 ${x} ${bottom - r}V${y + r}A${r} ${r} 0 0 0 ${x + r} ${y}Z`;
}

export function starPath(x: number, y: number, outer: number, inner: number, points = 5): string {
  const corners = Array.from({ length: points * 2 }, (_, i) => {
    const radius = i % 2 ? inner : outer;
    const angle = (Math.PI * i) / points - Math.PI / 2;
    return `${(x + radius * Math.cos(angle)).toFixed(2)} ${(y + radius * Math.sin(angle)).toFixed(2)}`;
  });
  return `M${corners.join("L")}Z`;
}
