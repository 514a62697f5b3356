let token = 0;

/** Rises with every call of the run. */
export function Token(): number {
  return ++token;
}

/** A whole number from `min` up to but not including `max`; with one value, from 0 up to it. */
export function randomInt(min: number, max?: number): number {
  const [from, to] = max === undefined ? [0, min] : [min, max];
  return Math.floor(Math.random() * (to - from)) + from;
}

export function generateUUID(): string {
  let seed = Date.now();
  return "xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx".replace(/[xy]/g, (place) => {
    const digit = Math.trunc((seed + 16 * Math.random()) % 16);
    seed = Math.floor(seed / 16);
    return (place === "x" ? digit : (digit & 3) | 8).toString(16);
  });
}

/** The part of `scale` that `value` is of `max`: a bar's width, or percent. Whole, never outside 0 … scale. */
export function numPrecentage(value: number, max: number, scale: number): number {
  // multiplied first: 0.57 * 100 falls below 57
  return max > 0 ? KeepRange(0, Math.floor((value * scale) / max), scale) || 0 : 0;
}

/** The text of a count or a currency: 99999, then whole "万", then whole "亿". */
export function short(value: number | string): string {
  const count = Number(value) || 0;
  if (count >= 100000000) return `${Math.floor(count / 100000000)}亿`;
  if (count >= 100000) return `${Math.floor(count / 10000)}万`;
  return String(Math.floor(count));
}

export function KeepRange(min: number, value: number, max: number): number {
  return Math.max(min, Math.min(value, max));
}

export function GetPointDistance(x1: number, y1: number, x2: number, y2: number): number {
  return Math.hypot(x2 - x1, y2 - y1);
}

/** Degrees clockwise from straight up: 90 is right, -90 left. */
export function GetVectorDirection(x1: number, y1: number, x2: number, y2: number): number {
  return (Math.atan2(x2 - x1, y1 - y2) * 180) / Math.PI;
}

/** The point at `t` (0 to 1) of a cubic curve with two control points. */
export function bazierTypeEvaluators(
  t: number,
  startX: number,
  startY: number,
  endX: number,
  endY: number,
  c1X: number,
  c1Y: number,
  c2X: number,
  c2Y: number,
): { x: number; y: number } {
  const u = 1 - t;
  const at = (start: number, c1: number, c2: number, end: number) =>
    u ** 3 * start + 3 * u * u * t * c1 + 3 * u * t * t * c2 + t ** 3 * end;
  return { x: at(startX, c1X, c2X, endX), y: at(startY, c1Y, c2Y, endY) };
}
