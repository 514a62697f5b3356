import { measureWidth } from "./measure";
import { fontOf, type TextRun, type TextStyle } from "./text-run";

/** A stretch of one run on one line. */
interface TextPiece {
  run: TextRun;
  text: string;
  font: string;
  size: number;
  x: number;
  width: number;
}

interface TextLine {
  pieces: TextPiece[];
  width: number;
  /** Size of the largest font on the line. */
  size: number;
  y: number;
  height: number;
}

export interface TextFlow {
  lines: TextLine[];
  width: number;
  height: number;
}

interface FlowOptions {
  /** Width at which lines break; Infinity: only at line feeds. */
  width: number;
  lineSpacing: number;
  /** 0: no limit. The last line then ends in "…". */
  maxLines: number;
}

const LINE_HEIGHT = 1.25;
const ELLIPSIS = "…";
const WORD = /[\p{Script=Latin}\p{Script=Cyrillic}\p{Script=Greek}\p{M}\p{Nd}_'’%+\-.,:/@#$&]/u;
const NO_START = /[，。、；：！？）》」』】”’…·～,.!?;:)\]}%]/;
const NO_END = /[（《「『【“‘([{￥$#]/;
const SPACE = /[ \t\u3000]/;

function mayBreak(before: string, after: string): boolean {
  if (SPACE.test(before)) return !SPACE.test(after);
  if (SPACE.test(after)) return false;
  return !(WORD.test(before) && WORD.test(after)) && !NO_START.test(after) && !NO_END.test(before);
}

/** Places styled runs on lines: Chinese breaks anywhere but around its punctuation, words of letters stay whole. */
export function flowText(runs: readonly TextRun[], style: TextStyle, options: FlowOptions): TextFlow {
  const lines: TextLine[] = [];
  let line = newLine(style.size);
  const endLine = (): void => {
    lines.push(line);
    line = newLine(style.size);
  };

  for (const unit of unitsOf(runs, style)) {
    if (unit === "\n") {
      endLine();
      continue;
    }
    if (line.pieces.length > 0 && line.width + unit.solidWidth > options.width + 0.01) {
      dropSpaces(line);
      endLine();
    }
    if (unit.solidWidth <= options.width) {
      for (const piece of unit.pieces) append(line, piece);
      continue;
    }
    // A word that is wider than the label breaks between its characters.
    for (const piece of unit.pieces) {
      for (const char of piece.text) {
        const width = measureWidth(char, piece.font);
        if (line.pieces.length > 0 && line.width + width > options.width) endLine();
        append(line, { ...piece, text: char, width });
      }
    }
  }
  if (lines.length > 0 || line.pieces.length > 0) endLine();

  if (options.maxLines > 0 && lines.length > options.maxLines) {
    lines.length = options.maxLines;
    addEllipsis(lines[lines.length - 1], options.width);
  }
  return stack(lines, options.lineSpacing);
}

interface Unit {
  pieces: TextPiece[];
  /** Width without the spaces at its end, which may hang over the edge. */
  solidWidth: number;
}

/** Carriage returns, and the marks that turn the direction of writing: in a player's name they would turn its whole line. */
const UNSEEN = /[\r\u061c\u200e\u200f\u202a-\u202e\u2066-\u2069]/g;

/** Cuts runs into the stretches that no line break may part; a stretch may span several runs. */
function* unitsOf(runs: readonly TextRun[], style: TextStyle): Generator<Unit | "\n"> {
  let pieces: TextPiece[] = [];
  let before = "";
  for (const run of runs) {
    const font = fontOf(run, style);
    const size = run.size ?? style.size;
    let text = "";
    const cut = (): void => {
      if (text) pieces.push({ run, text, font, size, x: 0, width: measureWidth(text, font) });
      text = "";
    };
    for (const char of run.text.replace(UNSEEN, "")) {
      if (before && (char === "\n" || mayBreak(before, char))) {
        cut();
        yield unitOf(pieces);
        pieces = [];
      }
      if (char === "\n") {
        yield char;
        before = "";
      } else {
        text += char;
        before = char;
      }
    }
    cut();
  }
  if (pieces.length > 0) yield unitOf(pieces);
}

function unitOf(pieces: TextPiece[]): Unit {
  let solidWidth = 0;
  for (const piece of pieces) solidWidth += piece.width;
  const last = pieces[pieces.length - 1];
  const solid = last.text.trimEnd();
  if (solid.length < last.text.length) solidWidth += measureWidth(solid, last.font) - last.width;
  return { pieces, solidWidth };
}

function newLine(size: number): TextLine {
  return { pieces: [], width: 0, size, y: 0, height: 0 };
}

function append(line: TextLine, piece: TextPiece): void {
  const last = line.pieces[line.pieces.length - 1];
  if (last && last.run === piece.run) {
    last.text += piece.text;
    last.width += piece.width;
  } else {
    line.pieces.push({ ...piece, x: line.width });
  }
  line.width += piece.width;
}

/** Spaces at a break would push a centred line aside. */
function dropSpaces(line: TextLine): void {
  const last = line.pieces[line.pieces.length - 1];
  const solid = last.text.trimEnd();
  if (solid.length === last.text.length) return;
  const width = measureWidth(solid, last.font);
  line.width += width - last.width;
  last.width = width;
  last.text = solid;
}

function addEllipsis(line: TextLine, maxWidth: number): void {
  const last = line.pieces[line.pieces.length - 1];
  if (!last) return;
  const room = maxWidth - measureWidth(ELLIPSIS, last.font);
  while (line.width > room && line.pieces.length > 0) {
    const piece = line.pieces[line.pieces.length - 1];
    const chars = [...piece.text];
    const width = measureWidth(chars.pop() ?? "", piece.font);
    piece.text = chars.join("");
    piece.width -= width;
    line.width -= width;
    if (!piece.text) line.pieces.pop();
  }
  append(line, { ...last, text: ELLIPSIS, width: measureWidth(ELLIPSIS, last.font) });
}

function stack(lines: TextLine[], spacing: number): TextFlow {
  let width = 0;
  let y = 0;
  for (const line of lines) {
    // A line takes the height of what stands on it; an empty one that of the label's own size.
    if (line.pieces.length > 0) line.size = Math.max(...line.pieces.map((piece) => piece.size));
    line.height = Math.ceil(line.size * LINE_HEIGHT);
    line.y = y;
    y += line.height + spacing;
    width = Math.max(width, line.width);
  }
  return { lines, width: Math.ceil(width), height: Math.max(0, y - spacing) };
}
