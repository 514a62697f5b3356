/*
 * Fills the rows of a skin with the bonuses of each breakthrough, lit up to the one reached. For
 * each row the texts are built first, and their number then decides which of its places show.
 */
import type { Component, Label } from "#engine";
import { Effect, HTMLParser, Strings } from "#framework";
import { Spirits } from "#rules";
import { text } from "#runtime";
import { showHideElementArray } from "./talents";

const ROWS = 5;
const LINES = 3;
const LIT = 0xffa225;
const UNLIT = 0xffffff;

/** What each breakthrough of an advance stage brings; the first `lit` of them have come true. */
export function refreshUpProperty(
  component: Component,
  tid: number,
  lit: number,
  upgraded: number,
  showGround = true,
): void {
  // Steps count from 1 but the parts from 0: with `lit` at 2, `star_property_0` and
  // `star_property_1` are lit.
  for (let step = 1; step <= ROWS; step++) {
    const row = component.getPart<Component>(`star_property_${step - 1}`);
    if (!row) continue;
    const isLit = step <= lit;
    const count = row.getPart<Label>("starCount");
    if (count) count.text = text(`common.num_${step}`);
    Effect.SetDisabledColor(row, !isLit);
    const lines = bonusLines(tid, step, upgraded, isLit ? LIT : UNLIT);
    for (let line = 0; line < LINES; line++) {
      const label = row.getPart<Label>(`spirits_bufftype_${line}`);
      showHideElementArray([row.getPart(`item_${line}`)], line < lines.length);
      const ground = row.getPart(`itemBg_${line}`);
      if (ground) ground.visible = showGround;
      // A place without a line gets an empty text, so nothing stays from the spirit shown before.
      if (label) label.runs = HTMLParser.parse(lines[line] ?? "");
    }
  }
}

/**
 * Only what exists takes a line, so the rest moves up: without a buff the passive skill comes
 * first. Three kinds at most, as many as `LINES`.
 */
function bonusLines(tid: number, breakthrough: number, upgraded: number, color: number): string[] {
  const { buffData, passiveData, skinData } = Spirits.getBuffDepictArray(tid, breakthrough, upgraded);
  const marked = (value: string) => Strings.getColorHtmlStr(value, color);
  const lines: string[] = [];
  if (buffData) {
    const whom = buffData.isAll ? text("spiritType.l-1") : "";
    lines.push(whom + buffData.depict_l + marked(buffData.valueStr));
  }
  if (passiveData) lines.push(text("spirit.passiveSkill", marked(passiveData.depict_l)));
  if (skinData) lines.push(text("spirit.skin_name", marked(skinData.depict_l)));
  return lines;
}
