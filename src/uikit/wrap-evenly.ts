import type { Label } from "#engine";

/**
 * Gives a centred text lines of about equal length, so that none ends in a lone character. Its room is `maxWidth`.
 * Returns whether it took more than one line.
 */
export function wrapEvenly(label: Label): boolean {
  label.width = Number.NaN;
  label.wordWrap = false;
  const length = label.textWidth;
  label.wordWrap = true;
  const lines = Math.ceil(length / label.maxWidth);
  if (lines > 1 && !label.text.includes("\n")) label.width = Math.min(label.maxWidth, length / lines + label.size);
  return lines > 1;
}
