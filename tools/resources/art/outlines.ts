type Point = [x: number, y: number];

/** One closed line of a drawing. */
export interface Outline {
  /** Starts at an absolute place, so it can be drawn by itself. */
  d: string;
  points: Point[];
  area: number;
  length: number;
}

/** How many numbers each command takes. */
const TAKES: Record<string, number> = { M: 2, L: 2, H: 1, V: 1, C: 6, S: 4, Q: 4, T: 2, A: 7, Z: 0 };
const NUMBER = "[-+]?(?:\\d+\\.?\\d*|\\.\\d+)";
const NUMBERS = new RegExp(NUMBER, "g");
/** An arc's two flags may stand without a gap. */
const ARC = new RegExp(
  `(${NUMBER})[\\s,]*(${NUMBER})[\\s,]*(${NUMBER})[\\s,]*([01])[\\s,]*([01])[\\s,]*(${NUMBER})[\\s,]*(${NUMBER})`,
  "g",
);

/** The commands of a path, one for each piece of its line. */
function* commands(d: string): Generator<[code: string, numbers: number[]]> {
  for (const [, code, rest] of d.matchAll(/([a-z])([^a-z]*)/gi)) {
    const takes = TAKES[code.toUpperCase()];
    const all = takes === 7 ? [...rest.matchAll(ARC)].flatMap((arc) => arc.slice(1)) : (rest.match(NUMBERS) ?? []);
    const numbers = all.map(Number);
    if (takes === 0) yield [code, []];
    for (let i = 0; i < numbers.length; i += takes) {
      // what follows a move without a letter of its own is a line
      const own = i && code === "m" ? "l" : i && code === "M" ? "L" : code;
      yield [own, numbers.slice(i, i + takes)];
    }
  }
}

function measure(d: string, points: Point[]): Outline {
  let [area, length] = [0, 0];
  points.forEach(([x, y], i) => {
    const [nextX, nextY] = points[(i + 1) % points.length];
    area += x * nextY - nextX * y;
    length += Math.hypot(x - nextX, y - nextY);
  });
  return { d, points, area: Math.abs(area / 2), length };
}

/** The closed lines of an SVG drawing, as polygons through the ends of their pieces. */
export function outlines(svg: string): Outline[] {
  const found: Outline[] = [];
  for (const [, path] of svg.matchAll(/ d="([^"]+)"/g)) {
    let [x, y] = [0, 0];
    let d = "";
    let points: Point[] = [];
    const close = () => {
      if (points.length > 2) found.push(measure(d, points));
    };
    for (const [code, numbers] of commands(path)) {
      const kind = code.toUpperCase();
      const [fromX, fromY] = code === kind ? [0, 0] : [x, y];
      if (kind === "Z") [x, y] = points[0];
      else if (kind === "H") x = fromX + numbers[0];
      else if (kind === "V") y = fromY + numbers[0];
      else [x, y] = [fromX + numbers[numbers.length - 2], fromY + numbers[numbers.length - 1]];
      if (kind === "M") {
        close();
        d = `M${x},${y}`;
        points = [[x, y]];
        continue;
      }
      d += code + numbers.join(" ");
      if (kind !== "Z") points.push([x, y]);
    }
    close();
  }
  return found;
}

/** Whether the place lies within the outline. */
export const holds = ({ points }: Outline, [x, y]: Point): boolean =>
  points.reduce((inside, [ax, ay], i) => {
    const [bx, by] = points[(i + 1) % points.length];
    return ay > y !== by > y && x < ((bx - ax) * (y - ay)) / (by - ay) + ax ? !inside : inside;
  }, false);
