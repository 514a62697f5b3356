import { Component, type Group } from "#engine";
import { layWay } from "#uikit";

/** What stands in a tree, below what it needs. */
export interface Growth {
  id: number;
  needs: readonly number[];
}

interface Spot {
  x: number;
  row: number;
}

/** Rows from top to bottom. In its row each thing stands as far left as what it needs; `x` goes from 0 to 1. */
export function spotsOf(growths: readonly Growth[]): Map<number, Spot> {
  const spots = new Map<number, Spot>();
  let waiting = [...growths];
  for (let row = 0; waiting.length > 0; row++) {
    const isKnown = (id: number) => spots.has(id) || !waiting.some((other) => other.id === id);
    const ready = waiting.filter(({ needs }) => needs.every(isKnown));
    // a ring of needs has no beginning
    const members = ready.length ? ready : waiting;
    const wish = ({ needs }: Growth) =>
      needs.reduce((sum, id) => sum + (spots.get(id)?.x ?? 0), 0) / (needs.length || 1);
    const ordered = members.map((growth) => ({ growth, x: wish(growth) })).sort((a, b) => a.x - b.x);
    for (const [place, { growth }] of ordered.entries()) {
      spots.set(growth.id, { row, x: (place + 0.5) / ordered.length });
    }
    waiting = waiting.filter((growth) => !members.includes(growth));
  }
  return spots;
}

export interface TreeSize {
  /** Of the whole tree. */
  width: number;
  /** From one row to the next. */
  row: number;
  /** Where links reach a node and where they leave it, from its top. */
  link: [into: number, out: number];
}

/** Room above the first row, for what shines. */
const TOP = 28;

/** Draws a tree into a group, whose nodes and links then are at hand by the ids of its rows. */
export class Tree<N extends Component> {
  readonly nodes = new Map<number, N>();
  private readonly links = new Map<string, Component>();

  constructor(place: Group, growths: readonly Growth[], make: () => N, { width, row, link: [into, out] }: TreeSize) {
    const spots = spotsOf(growths);
    const spotOf = (id: number) => {
      const spot = spots.get(id);
      return spot && { x: spot.x * width, y: TOP + spot.row * row };
    };
    for (const { id, needs } of growths) {
      for (const need of needs) {
        const [from, to] = [spotOf(need), spotOf(id)];
        if (!from || !to) continue;
        const link = new Component();
        link.skinName = "tree_link";
        layWay(link, { x: from.x, y: from.y + out }, { x: to.x, y: to.y + into });
        link.touchEnabled = false;
        this.links.set(`${id} ${need}`, place.addChild(link));
      }
    }
    for (const { id } of growths) {
      const node = place.addChild(make());
      const { x, y } = spotOf(id) ?? { x: 0, y: 0 };
      node.x = x - node.width / 2;
      node.y = y;
      this.nodes.set(id, node);
    }
  }

  /** Lights the way to a thing from one that it needs. */
  setLink(id: number, need: number, isOn: boolean): void {
    const link = this.links.get(`${id} ${need}`);
    if (link) link.state = isOn ? "on" : "off";
  }
}
