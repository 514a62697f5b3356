import type { Label } from "#engine";

/**
 * Gives a centred text that is wider than its room lines of about equal length, so that none ends in a lone character.
 * Returns whether it took more than one line.
 */
export function wrapEvenly(label: Label, room: number): boolean {
  label.maxWidth = Number.POSITIVE_INFINITY;
  const length = label.textWidth;
  const lines = Math.ceil(length / room);
  const isParagraph = lines > 1 && !label.text.includes("\n");
  label.maxWidth = isParagraph ? Math.min(room, length / lines + label.size) : room;
  return lines > 1;
}
