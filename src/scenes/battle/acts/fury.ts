import { Ease, Image, Label } from "#engine";
import { audio, Config, DragonBones, EnumRes } from "#framework";
import type { TableRow } from "#protocol";
import { type BattleEnemyUnit, CfgHead } from "#protocol";
import { Game } from "#runtime";
import type { Clip } from "../effects";
import type { Field } from "../field";
import { popFuryDamage } from "../numbers";
import { Buff, offsetOf, type Unit } from "../unit";
import type { Acts } from "./act";
import { fall } from "./fall";
import { dodge, recoil } from "./recoil";
import { wound } from "./wound";

function speak({ look }: Unit): void {
  if (look.mode?.FuryDubbing) audio.play(audio.AudioEnum.effect, look.mode.FuryDubbing);
}

/** The caster's portrait rises from its card in a burst of light. */
export const windUp: Acts["windUp"] = async (field, _step, unit) => {
  const { time, top } = field;
  const at = unit.at();
  speak(unit);
  field.effect(EnumRes.furyin, { ...at, isBelow: true });
  await time.wait(250);
  field.effect(EnumRes.kuosan, { ...at, isBelow: true });
  field.effect(EnumRes.shuidu, { ...at, isBelow: true });
  const portrait = new Image(`assets/spirits/circle/circle_${unit.look.mode?.SpiritsHeadSculp}.png`);
  Object.assign(portrait, { pivotX: portrait.width / 2, pivotY: portrait.height / 2, ...at });
  top.addChild(portrait);
  await time.move(portrait, { y: at.y - 300, scaleX: 2, scaleY: 2 }, 400, Ease.circOut);
  time.move(portrait, { alpha: 0, scaleX: 2.6, scaleY: 2.6 }, 180).then(() => portrait.destroy());
};

/** An enemy's cast is announced across the screen. */
export const warn: Acts["warn"] = async (field, _step, unit) => {
  const { look, isEmpty } = unit;
  const { mode } = look;
  if (!mode || isEmpty) return;
  const [x, y, scale] = offsetOf(mode.OffsetEnemyFury);
  const copies = [
    { x, y: y + 300, scaleX: -2 * scale, scaleY: 2 * scale, tint: 0xffb239 },
    { x: 0, y: 200, scaleX: scale, scaleY: scale },
  ].map((place) => {
    const copy = Object.assign(new DragonBones(), place);
    copy.Load(mode.SpiritsModel, mode.TextureCounts, () => copy.gotoAndOne("standby"));
    return copy;
  });
  const name = new Label();
  Object.assign(name, { text: look.FurySkill?.SkillName_l ?? "", size: 38, stroke: 2, strokeColor: 0xff6917 });
  Object.assign(name, { x: -180, y: -20 });
  speak(unit);
  for (const other of field.standing) other.stop(true);
  const middle = { x: Math.floor(Config.GameWidth / 2), y: Math.floor(Config.GameHeight / 2) };
  const { ended } = field.effect(EnumRes.nuqi_difang_jineng, middle, "normal", (banner) => {
    banner.replaceSlotDisplay("nameTxt", name);
    banner.replaceSlotDisplay("faceImg", copies[0]);
    banner.replaceSlotDisplay("spriteImg", copies[1]);
  });
  await ended;
  for (const other of field.standing) other.stop(false);
};

/** One blow of a fury skill on one target: `index` of the strikes that its table tells. */
function blow(field: Field, row: TableRow<"skill_cartoon">, index: number, target: BattleEnemyUnit): void {
  const unit = field.unit(target.id);
  if (!unit?.isStanding) return;
  const isLast = index >= row.frames.length - 1;
  const { x, y } = unit.at(row.FurySkillPos === 1 ? "head" : "chest");
  if (!target.hit) {
    if (index > 0) return;
    field.picture("miss", { x, y: y - 60 }, -20);
    dodge(field, unit);
    return;
  }
  if (target.shield > 0) field.picture("shield_absorb", { x, y: y - 50 }, -50);
  const share = Math.floor((target.damage * (row.percentage[index] ?? 0)) / 100);
  const rise = 40 * (row.frames.length - 1 - index);
  popFuryDamage(field.time, field.top, { x, y: y - 60 }, { value: share, crit: target.cri, rise, isLast });
  wound(unit, share);
  if (!unit.buffs.has(Buff.Stun)) recoil(field, unit, isLast ? 1.6 : 0.8);
  if (isLast && unit.isFalling) field.time.wait(250).then(() => fall(field, unit));
}

/** A skill's own show, which strikes at the frames that its table tells. */
function showCartoon(
  field: Field,
  caster: Unit,
  place: { x: number; y: number; isBelow?: boolean },
  clip: string,
  targets: readonly BattleEnemyUnit[],
): Promise<void> {
  const name = caster.look.FurySkill?.SkillCartoon ?? "-1";
  const row = Game.ConfigData.getTableArray(CfgHead.skill_cartoon).find((each) => each.name_l === name);
  const strikes = row?.frames.length ? row : plainStrike;
  const { figure, ended }: Clip = field.effect(name, place, clip);
  const rate = figure.armatureDisplay?.frameRate ?? 24;
  strikes.frames.forEach(async (frame, index) => {
    await field.time.wait((frame / rate) * 1000);
    for (const target of targets) blow(field, strikes, index, target);
    const ms = strikes.shake[index] ?? 0;
    if (ms > 0) field.shake(ms, 12);
  });
  return ended;
}

/** For a skill without a show. */
const plainStrike: TableRow<"skill_cartoon"> = {
  id: 0,
  name_l: "",
  frames: [4],
  percentage: [100],
  shake: [200],
  FurySkillPos: 2,
};

export const cartoon: Acts["cartoon"] = async (field, { targets }, caster) => {
  const isOnOwn = targets[0] ? field.unit(targets[0].id)?.isOwn : caster.isOwn;
  const x = Math.floor(Config.GameWidth / 2);
  const y = isOnOwn ? Config.GameHeight - 160 : Math.floor(Config.GameHeight / 2);
  await showCartoon(field, caster, { x, y }, isOnOwn ? "atk" : "def", targets);
};

export const cartoonOn: Acts["cartoonOn"] = async (field, { at, target, index, count }, caster) => {
  const unit = field.unit(at);
  if (!unit) return;
  const place = { ...unit.at("chest"), isBelow: true };
  const show = showCartoon(field, caster, place, unit.isOwn ? "atk" : "def", target ? [target] : []);
  if (index === count || Number(caster.look.FurySkill?.ATKTimes) > 1) await show;
  else await field.time.wait(120);
};

/** How well the cast was timed. */
export const grade: Acts["grade"] = (field, { grade }, unit) => {
  if (!unit.isOwn || grade <= 1) return;
  const at = { x: Math.floor(Config.GameWidth / 2), y: 140 };
  field.effect(EnumRes.jineng_shanghaibaoji, at, "normal", (banner) => {
    banner.replaceSlotDisplay("zhanwei_shuzi", pictureIn(banner, `p_${grade}`));
    banner.replaceSlotDisplay("zhanwei_zimu", pictureIn(banner, `b_${grade}`));
  });
};

function pictureIn(figure: DragonBones, slot: string): Image | null {
  const picture = figure.getSlotByNewBitmap(slot);
  if (picture) Object.assign(picture, { pivotX: picture.width / 2, pivotY: picture.height / 2 });
  return picture;
}
