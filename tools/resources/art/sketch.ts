/** The one line colour of everything drawn. */
export const INK = "#231a3a";

/** Repeatable numbers from 0 to 1. */
export function dice(seed: number): () => number {
  let state = seed * 7919 + 13;
  return () => {
    state = (state * 48271) % 2147483647;
    return state / 2147483647;
  };
}

/** Blends two "#rrggbb" colours; t = 0 gives the first. */
export function mix(a: string, b: string, t: number): string {
  const channel = (color: string, i: number) => Number.parseInt(color.slice(1 + i * 2, 3 + i * 2), 16);
  return `#${[0, 1, 2]
    .map((i) =>
      Math.round(channel(a, i) * (1 - t) + channel(b, i) * t)
        .toString(16)
        .padStart(2, "0"),
    )
    .join("")}`;
}

/** A gradient from a lighter to a darker tone of one colour, lit from above. */
function shaded(color: string, strength = 1): { id: string; def: string } {
  const id = `s${color.slice(1)}${strength * 10}`;
  const top = mix(color, "#fff6e0", 0.22 * strength);
  const bottom = mix(color, "#2a1c55", 0.3 * strength);
  const def =
    `<linearGradient id="${id}" x1="0.3" y1="0" x2="0.6" y2="1"><stop offset="0" stop-color="${top}"/>` +
    `<stop offset="0.45" stop-color="${color}"/><stop offset="1" stop-color="${bottom}"/></linearGradient>`;
  return { id, def };
}

export function ellipse(x: number, y: number, rx: number, ry = rx): string {
  return `M${x - rx},${y}a${rx},${ry} 0 1,0 ${rx * 2},0a${rx},${ry} 0 1,0 ${-rx * 2},0Z`;
}

export function polygon(points: [number, number][]): string {
  return `M${points.map((p) => p.map((v) => Math.round(v * 10) / 10).join(",")).join("L")}Z`;
}

/** A star or rosette: radius swings between outer and inner. */
export function star(x: number, y: number, outer: number, inner: number, points: number, turn = -90): string {
  return polygon(
    Array.from({ length: points * 2 }, (_, i) => {
      const angle = ((turn + (i * 180) / points) * Math.PI) / 180;
      const radius = i % 2 ? inner : outer;
      return [x + Math.cos(angle) * radius, y + Math.sin(angle) * radius];
    }),
  );
}

/** One drawn piece: filled shapes share an ink outline that runs around all of them together. */
export class Sketch {
  private readonly silhouette: string[] = [];
  private readonly defs = new Set<string>();
  private content = "";

  constructor(private readonly outline = 5) {}

  get empty(): boolean {
    return this.content === "";
  }

  /** A shape that belongs to the silhouette. */
  fill(d: string, color: string, strength = 1): this {
    this.silhouette.push(`<path d="${d}"/>`);
    return this.inside(d, color, strength);
  }

  /** A shape within the silhouette, without an outline of its own. */
  inside(d: string, color: string, strength = 1, opacity = 1): this {
    const { id, def } = shaded(color, strength);
    this.defs.add(def);
    this.content += `<path d="${d}" fill="url(#${id})"${opacity < 1 ? ` opacity="${opacity}"` : ""}/>`;
    return this;
  }

  line(d: string, color = INK, width = 2): this {
    this.content += `<path d="${d}" fill="none" stroke="${color}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;
    return this;
  }

  /** A thick coloured stroke that has an outline too: cords, poles, tails. */
  cord(d: string, color: string, width: number): this {
    this.silhouette.push(`<path d="${d}" fill="none" stroke-width="${width + this.outline}"/>`);
    return this.line(d, color, width);
  }

  /** Ready SVG with the shapes that make its silhouette. */
  raw(svg: string, silhouette = ""): this {
    this.content += svg;
    if (silhouette) this.silhouette.push(silhouette);
    return this;
  }

  add(other: Sketch, transform = ""): this {
    const wrap = (svg: string) => (transform ? `<g transform="${transform}">${svg}</g>` : svg);
    this.silhouette.push(wrap(other.silhouette.join("")));
    for (const def of other.defs) this.defs.add(def);
    this.content += wrap(other.content);
    return this;
  }

  /** The paint is what lies within the outline; a filter shades it without touching the ink. */
  svg(filter?: string): string {
    if (this.empty) return "";
    const defs = this.defs.size ? `<defs>${[...this.defs].join("")}</defs>` : "";
    const paint = filter ? `<g filter="url(#${filter})">${this.content}</g>` : this.content;
    return (
      `${defs}<g fill="${INK}" stroke="${INK}" stroke-width="${this.outline}" stroke-linejoin="round" stroke-linecap="round">` +
      `${this.silhouette.join("")}</g>${paint}`
    );
  }
}
