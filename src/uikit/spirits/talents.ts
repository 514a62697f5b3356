/*
 * Turns talent descriptions such as "1|A,2|S" into rows of a skin, each with the name of an axis
 * and the picture of its grade. A description is parsed into pairs, and the place of a pair in the
 * list picks the row it fills. Parts that a skin lacks come back as undefined and are passed over.
 * Marking the advance as active or not changes colours only, so it is independent of filling the
 * rows.
 */
import type { Component, Image, Label, Node } from "#engine";
import { Effect } from "#framework";
import { CfgHead } from "#protocol";
import type { SpiritData } from "#rules/spirits/data";
import { Game, text } from "#runtime";
import { toggle } from "../pieces";

// The grades of a spirit's talents. The parts are found by their numbers: a skin may have fewer rows than eight.

const ROWS = 8;
/**
 * The index is the number in the picture's file name, so the order must not change. The first
 * entry only keeps place 0 free.
 */
const GRADES = ["", "A", "B", "C", "D", "S", "SS", "A+", "S-", "S+"];
const ACTIVE = 0xc9ae81;
const INACTIVE = 0x666666;

/** The place of a grade among the pictures. */
export function getTalentType(letter: string): number | undefined {
  const place = GRADES.indexOf(letter);
  // Both an unknown grade (-1) and the unused place 0 end as undefined, so a caller never gets 0
  // from here.
  return place > 0 ? place : undefined;
}

/**
 * Place 0 is a valid picture, which is why the test is for undefined and not for a falsy value.
 * Null clears the image.
 */
const gradePicture = (place: number | undefined) =>
  place === undefined ? null : `assets/icon/spirit/Juage_${place}.png`;

/** "1|A,2|S": axes, counted from 1, with their grades. */
function parseTalent(description: string): { axis: number; grade: string }[] {
  return description.split(",").map((pair) => {
    const [axis, grade] = pair.split("|");
    return { axis: Number(axis), grade };
  });
}

/**
 * Axes count from 1 but the text keys from 0, so axis 1 reads `talentType.l0`.
 */
const axisName = (axis: number) => `${text(`talentType.l${axis - 1}`)}:`;

/**
 * The result has a place for each of the eight rows, with undefined where the skin has none, so an
 * index is the row's number.
 */
function rowsOf<T extends Node>(component: Component, name: string): (T | undefined)[] {
  return Array.from({ length: ROWS }, (_, row) => component.getPart<T>(name + row));
}

export function refreshTalentDesc(description: string, component: Component): void {
  // Rows of an earlier, longer description would stay visible without this.
  showHideElementArray(rowsOf(component, "talentItem_"), false);
  const names = rowsOf<Label>(component, "spirits_talentTxt_");
  const pictures = rowsOf<Image>(component, "talent_gradeImg_");
  for (const [row, { axis, grade }] of parseTalent(description).entries()) {
    showHideElementArray([component.getPart(`talentItem_${row}`)], true);
    const [name, picture] = [names[row], pictures[row]];
    if (name) name.text = axisName(axis);
    if (picture) picture.source = gradePicture(getTalentType(grade));
  }
}

export function clearTalentDesc(component: Component): void {
  // Only the pictures are emptied. Names and the visibility of the rows stay as they were.
  for (const picture of rowsOf<Image>(component, "talent_gradeImg_")) if (picture) picture.source = null;
}

/** The talents before and after the advance. */
export function refreshAdvanceTalent({ config }: SpiritData, component: Component): void {
  const rows = rowsOf(component, "contrastItem_");
  showHideElementArray(rows, false);
  const [before, after] = config.talentDescArray.map((id) => Game.ConfigData.getValue(CfgHead.talent, id));
  // The rows are hidden by now, so a missing talent record leaves the whole comparison blank
  // instead of showing old values.
  if (!before || !after) return;
  const grades = parseTalent(before.TalentDesc);
  // The new talent decides the rows, so an axis found only in the old one is not shown.
  for (const [row, { axis, grade }] of parseTalent(after.TalentDesc).entries()) {
    showHideElementArray([rows[row]], true);
    // Matched by axis and not by position, since the two lists may differ in length or order.
    const old = grades.find((one) => one.axis === axis);
    const name = component.getPart<Label>(`talentTxt_${row}`);
    const [left, right] = [0, 1].map((side) => component.getPart<Image>(`talent_gradeImg_${side}_${row}`));
    if (name) name.text = axisName(axis);
    // An axis that is new gets picture 0, while an old grade that is unknown gets none.
    if (left) left.source = gradePicture(old ? getTalentType(old.grade) : 0);
    if (right) right.source = gradePicture(getTalentType(grade));
  }
}

/** Whether the advance has come true. */
export function talentActive(component: Component, active: boolean): void {
  const names = [component.getPart<Label>("titleTxt"), ...rowsOf<Label>(component, "talentTxt_")];
  talnetTxtColor(names, active ? ACTIVE : INACTIVE);
  // These are prefixes to which the row is added, as in `talent_gradeImg_1_2` for the right side
  // of the third row.
  for (const name of ["talent_gradeImg_0_", "talent_gradeImg_1_", "imgArrow_"]) {
    imgActive(rowsOf(component, name), active);
  }
}

export function imgActive(parts: readonly (Node | undefined)[], active: boolean): void {
  for (const part of parts) Effect.SetDisabledColor(part, !active);
}

export function talnetTxtColor(labels: readonly (Label | undefined)[], color: number): void {
  for (const label of labels) if (label) label.color = color;
}

export function showHideElementArray(parts: readonly (Node | undefined)[], visible: boolean): void {
  for (const part of parts) toggle(part, visible);
}
