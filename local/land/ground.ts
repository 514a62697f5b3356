import { readLandPlan } from "../../tools/land-plan";

const plan = readLandPlan();

export interface Place {
  x: number;
  y: number;
}

export const CITIES = plan.width * plan.height;
export const placeOf = (city: number): Place => ({
  x: (city - 1) % plan.width,
  y: Math.floor((city - 1) / plan.width),
});
export const cityAt = ({ x, y }: Place) => y * plan.width + x + 1;

export function distance(from: number, to: number): number {
  const [a, b] = [placeOf(from), placeOf(to)];
  return Math.hypot(a.x - b.x, a.y - b.y);
}

const isOnLand = ({ x, y }: Place) => x >= 0 && y >= 0 && x < plan.width && y < plan.height;

/** The cells of a square whose first one is the city; those beyond the edge are missing. */
export const squareOf = (city: number, size: number) => surroundingsOf(city, size, 0);

/** The same with so many cells more on each side. */
export function surroundingsOf(city: number, size: number, more: number): number[] {
  const { x, y } = placeOf(city);
  const side = size + 2 * more;
  return Array.from({ length: side * side }, (_, i) => ({
    x: x - more + (i % side),
    y: y - more + Math.floor(i / side),
  }))
    .filter(isOnLand)
    .map(cityAt);
}

/** Whether nothing grows or stands there by nature. */
export function isOpen(city: number): boolean {
  const { x, y } = placeOf(city);
  return !plan.at(x, y).isBlocked;
}

/** Whether a square of so many cells lies on the land, and is open. */
export function isGround(city: number, size: number): boolean {
  const square = squareOf(city, size);
  return square.length === size * size && square.every(isOpen);
}

export function isMeadow(city: number): boolean {
  const { x, y } = placeOf(city);
  return isOpen(city) && plan.at(x, y).ground === "meadow";
}
