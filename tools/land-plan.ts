import { readFileSync } from "node:fs";

/** What a letter of the plan stands for. */
export interface Cell {
  ground: string;
  /** Nothing can be built here. */
  isBlocked: boolean;
  /** What grows and stands here. */
  things: string[];
}

export interface LandPlan {
  width: number;
  height: number;
  /** Also beyond the edge, where the land goes on as it is there. */
  at(x: number, y: number): Cell;
}

const file = new URL("../resource/art/world.txt", import.meta.url);

/** The guild's land, as resource/art/world.txt draws it: first what the letters mean, then one letter a cell. */
export function readLandPlan(text = readFileSync(file, "utf8")): LandPlan {
  const [legend, plan] = text.trim().split(/\n\s*\n/);
  const cells = new Map<string, Cell>();
  for (const line of legend.split("\n")) {
    const [ground, ...things] = line.slice(1).trim().split(/\s+/);
    cells.set(line[0], { ground: ground.replace("!", ""), isBlocked: ground.endsWith("!"), things });
  }
  const rows = plan.split("\n");
  const [width, height] = [rows[0].length, rows.length];
  const within = (value: number, count: number) => Math.min(Math.max(value, 0), count - 1);
  for (const [y, row] of rows.entries()) {
    const strange = [...row].find((letter) => !cells.has(letter));
    if (strange || row.length !== width) throw new Error(`world.txt, row ${y + 1}: ${strange ?? "its length"}`);
  }
  return { width, height, at: (x, y) => cells.get(rows[within(y, height)][within(x, width)]) as Cell };
}
