import { Component, Ease, Group, Image, skinned, UIEvent } from "#engine";
import { Config, Controller, DragonBones } from "#framework";
import { Battle, EnumStopType, Spirits } from "#rules";
import { playSound } from "#uikit";
import { windUp } from "./acts/fury";
import { headOf } from "./face";
import type { Field } from "./field";
import { EnumRes } from "./names";
import type { Unit } from "./unit";

/** The marker's way along the bar, from end to end. */
const RUN = 2000;
/** Here the tutorial stops it and asks for a tap: well inside the best zone. */
const LESSON = 380;

/** Zones of the way (px) and their grades, 5 the best. The worse come first: a border belongs to them. */
const ZONES: readonly [from: number, to: number, grade: number][] = [
  [0, 235, 2],
  [562, 592, 2],
  [235, 326, 3],
  [479, 562, 3],
  [326, 372, 4],
  [432, 479, 4],
  [372, 432, 5],
];

/** What it is worth to stop the marker there; 1 at the very end. */
export function gradeAt(way: number): number {
  return ZONES.find(([from, to]) => way >= from && way <= to)?.[2] ?? 1;
}

/** The tutorial explains the bar. */
const isLesson = () => Battle.stopType === EnumStopType.furyP;

const WORDS = ["", "", "good", "great", "excellent", "perfect"];

class FuryBar extends skinned(Component, "ui_battle_fury_p") {
  readonly start = this.faceGroup.x;

  get way(): number {
    return this.faceGroup.x - this.start;
  }
}

/** The player times a cast: a marker runs along a bar, and one touch anywhere stops it. Gives the grade. */
export async function timeCast(field: Field, unit: Unit): Promise<number> {
  const { time, hud, front } = field;
  const { mode, data, curQuality, FurySkill } = unit.look;
  const [width, height] = [Config.GameWidth, Config.GameHeight];
  hud.slide(true);
  await windUp(field, { do: "windUp", id: unit.Id }, unit);

  const veil = new Image("assets/common/common_bg_black.png");
  Object.assign(veil, { width, height, alpha: 0 });
  const figure = new DragonBones();
  Object.assign(figure, { x: Math.floor(width / 2), y: height + 500, scaleX: 2, scaleY: 2 });
  if (mode) figure.Load(mode.SpiritsModel, mode.TextureCounts, () => figure.play("magicin", 0));
  const bar = new FuryBar();
  Object.assign(bar, { y: height - bar.height - 40, alpha: 0 });
  Object.assign(bar.nameTxt, { text: data?.Name_l ?? "", color: Spirits.getSpiritNameColor(curQuality) });
  bar.skillTxt.text = FurySkill?.SkillName_l ?? "";
  bar.face.source = headOf(mode?.SpiritsHeadSculp);
  const touch = new Group();
  Object.assign(touch, { name: "castTouch", width, height, touchEnabled: true, touchThrough: false });
  front.addChild(veil, figure, bar, touch);

  if (!isLesson()) Controller.SendName("BattleCoverEvent", bar);
  time.move(veil, { alpha: 0.45 }, 250);
  time.move(bar, { alpha: 1 }, 250);
  time.play(bar.progressMask1, (tween) => tween.to({ alpha: 0 }, 400).to({ alpha: 1 }, 400), { loop: true });
  await time.move(figure, { y: height - 40 }, 350, Ease.backOut);
  const grade = gradeAt(await runMarker(field, bar, touch));

  playSound("battle_click.mp3");
  const { x, y } = bar.faceGroup.localToGlobal();
  if (grade > 1)
    field.effect(EnumRes.jineng_shanghaibaoji, { ...field.on(width / 2, y - 190), scale: 1.4 }, WORDS[grade]);
  field.effect(EnumRes.battle_mpskillbase, field.on(x, y), "burst");
  field.camera.shake(200, 4 + 2 * grade);
  await time.wait(320);
  figure.play("magicout", 1);
  time.move(bar, { alpha: 0 }, 200);
  time.move(figure, { scaleX: 2.6, scaleY: 2.6, alpha: 0 }, 380, Ease.quadIn);
  field.effect(EnumRes.battle_mpskillbase, field.on(width / 2, height / 2), "transitions");
  await time.move(veil, { alpha: 0 }, 380);
  Controller.SendName("BattleCoverEvent", bar);
  for (const part of [veil, figure, bar, touch]) part.destroy();
  hud.slide(false);
  return grade;
}

/** How far the marker came when it was stopped, or ran out. */
async function runMarker({ time }: Field, bar: FuryBar, touch: Group): Promise<number> {
  const { faceGroup, progress, start } = bar;
  const marker = { way: 0 };
  const end = progress.x + progress.width - start;
  let stop = () => {};
  const touched = time.until((done) => {
    stop = done;
    touch.once(UIEvent.TouchBegin, done);
  });
  const follow = () => {
    faceGroup.x = start + marker.way;
  };
  const run = (way: number) =>
    time.play(marker, (tween) => tween.to({ way }, ((way - marker.way) / end) * RUN), { onChange: follow });
  if (isLesson()) {
    await run(LESSON);
    Controller.SendName("BattleStopEvent", [faceGroup.localToGlobal(faceGroup.width / 2, faceGroup.height / 2)]);
  } else run(end).then(stop);
  await touched;
  return marker.way;
}
