import { Ease, Group, Image, Label } from "#engine";
import { Config, DragonBones, SpriteShow } from "#framework";
import type { TableRow } from "#protocol";
import { type BattleEnemyUnit, CfgHead } from "#protocol";
import { Game } from "#runtime";
import { playSound } from "#uikit";
import { headOf } from "../face";
import type { Field } from "../field";
import { EnumRes } from "../names";
import { popFuryDamage, type Spot } from "../numbers";
import { Buff, offsetOf, type Unit } from "../unit";
import type { Acts } from "./act";
import { fall } from "./fall";
import { finish } from "./finish";
import { dodge, recoil } from "./recoil";
import { wound } from "./wound";

type CartoonRow = TableRow<"skill_cartoon">;

/** How much faster than drawn they play. */
const WARNING_SPEED = 2;
const CARTOON_SPEED = 1.25;
/** So near a whole side fits into the picture; the shows of skills are drawn for enemies of the other size. */
const NEAR = 0.62;
const DRAWN_FOR = 0.5;
/** After the last blow the eye needs a moment. */
const AFTERMATH = 300;

function speak({ look }: Unit): void {
  if (look.mode?.FuryDubbing) playSound(look.mode.FuryDubbing);
}

/** The caster's portrait rises from its card in a burst of light. */
export const windUp: Acts["windUp"] = async (field, _step, unit) => {
  const { time, top } = field;
  const { x, y } = unit.card;
  const below = { ...field.on(x, y), isBelow: true };
  speak(unit);
  field.effect(EnumRes.furyin, below);
  await time.wait(150);
  field.effect(EnumRes.kuosan, below);
  field.effect(EnumRes.shuidu, below);
  field.effect(EnumRes.baiguang, { ...middle(field), isBelow: true });
  const portrait = new Image(headOf(unit.look.mode?.SpiritsHeadSculp));
  Object.assign(portrait, { pivotX: portrait.width / 2, pivotY: portrait.height / 2, x, y });
  top.addChild(portrait);
  await time.move(portrait, { y: y - 300, scaleX: 2, scaleY: 2 }, 350, Ease.circOut);
  time.move(portrait, { alpha: 0, scaleX: 2.6, scaleY: 2.6 }, 180).then(() => portrait.destroy());
};

/** An enemy's cast is announced across the screen. */
export const warn: Acts["warn"] = async (field, _step, unit) => {
  const { mode, FurySkill } = unit.look;
  if (!mode) return;
  const [x, y, scale] = offsetOf(mode.OffsetEnemyFury);
  const copy = (look: object) => {
    const figure = Object.assign(new DragonBones(), look);
    figure.Load(mode.SpiritsModel, mode.TextureCounts, () => figure.gotoAndOne("standby"));
    return figure;
  };
  // a large face within the band's rims, and the figure in front of it
  const face = new Group();
  face.clip = { x: -260, y: -120, width: 460, height: 261 };
  face.addChild(copy({ x, y: y + 380, scaleX: -2 * scale, scaleY: 2 * scale }));
  const figure = copy({ scaleX: scale, scaleY: scale });
  const name = new Label();
  Object.assign(name, { text: FurySkill?.SkillName_l ?? "", size: 38, bold: true, stroke: 2, strokeColor: 0xff6917 });
  name.pivotX = Math.floor(name.width / 2);
  speak(unit);
  for (const other of field.standing) other.stop(true);
  const warning = field.effect(EnumRes.nuqi_difang_jineng, middle(field), "normal", (banner) => {
    banner.replaceSlotDisplay("nameTxt", name);
    banner.replaceSlotDisplay("faceImg", face);
    banner.replaceSlotDisplay("spriteImg", figure);
  });
  warning.figure.timeScale(WARNING_SPEED);
  await warning.ended;
  for (const other of field.standing) other.stop(false);
};

const middle = (field: Field): Spot => field.on(Math.floor(Config.GameWidth / 2), Math.floor(Config.GameHeight / 2));

/** One blow of a fury skill on one target: `index` of the strikes that its table tells. */
function blow(field: Field, row: CartoonRow, index: number, target: BattleEnemyUnit): void {
  const unit = field.unit(target.id);
  if (!unit?.isStanding) return;
  const isLast = index >= row.frames.length - 1;
  if (!target.hit) {
    if (index > 0) return;
    field.picture("miss", field.newsOf(unit), -20);
    dodge(field, unit);
    return;
  }
  if (target.shield > 0) field.picture("shield_absorb", field.newsOf(unit), -50);
  const value = Math.floor((target.damage * (row.percentage[index] ?? 0)) / 100);
  // neighbours' numbers stand at two heights, and the player's own stand close to one another
  const spot = field.at(unit, row.FurySkillPos === 1 ? "head" : "chest", unit.place % 2 ? 112 : 60);
  if (unit.isOwn) spot.scale = 0.75;
  popFuryDamage(field.time, spot, { value, crit: target.cri, isLast });
  wound(unit, value);
  if (!unit.buffs.has(Buff.Stun)) recoil(field, unit, isLast ? 1.6 : 0.8);
  if (isLast && unit.isFalling) field.time.wait(250).then(() => fall(field, unit));
}

/** For a skill without a show. */
const plain: CartoonRow = { id: 0, name_l: "", frames: [4], percentage: [100], shake: [200], FurySkillPos: 2 };

/** A skill's own show, which strikes at the frames that its table tells; over when the last blow has been felt. */
async function strikeWith(
  field: Field,
  caster: Unit,
  spot: Spot,
  clip: "atk" | "def",
  targets: readonly BattleEnemyUnit[],
  isLast = true,
): Promise<void> {
  const { time, camera } = field;
  const name = caster.look.FurySkill?.SkillCartoon ?? "-1";
  const row = Game.ConfigData.getTableArray(CfgHead.skill_cartoon).find((each) => each.name_l === name);
  const strikes = row?.frames.length ? row : plain;
  const { figure } = field.effect(name, spot, clip);
  figure.timeScale(CARTOON_SPEED);
  const perFrame = 1000 / (figure.armatureDisplay?.frameRate ?? 24) / CARTOON_SPEED;
  // each from the beginning: one after the other they would lag behind the show where pictures are few
  const blows = strikes.frames.map(async (frame, index) => {
    await time.wait(frame * perFrame);
    for (const target of targets) blow(field, strikes, index, target);
    const ms = strikes.shake[index] ?? 0;
    if (ms > 0) camera.shake(ms, index === strikes.frames.length - 1 ? 20 : 10);
  });
  await Promise.all(blows);
  if (isLast) await finish(field);
  await time.wait(AFTERMATH);
}

export const cartoon: Acts["cartoon"] = async (field, { targets }, caster) => {
  const isOnOwn = targets[0] ? field.unit(targets[0].id)?.isOwn : caster.isOwn;
  const spot = middle(field);
  if (isOnOwn) spot.y = Config.GameHeight - 320;
  else if (caster.isOwn) {
    if (!field.isCalm) field.camera.zoom(NEAR, 400);
    spot.scale = NEAR / DRAWN_FOR;
  }
  caster.act(field.time, SpriteShow.magicout);
  await strikeWith(field, caster, spot, isOnOwn ? "atk" : "def", targets);
};

export const cartoonOn: Acts["cartoonOn"] = async (field, { at, target, index, count }, caster) => {
  const unit = field.unit(at);
  if (!unit) return;
  if (index === 1) {
    caster.act(field.time, SpriteShow.magicout);
    // the camera has shown everybody: now it comes to those who are struck
    const struck = field.standing.filter((other) => !other.isOwn && other.target).map(({ place }) => place);
    if (caster.isOwn && struck.length > 0 && !field.isCalm) field.camera.frame(struck, 300);
  }
  const strike = strikeWith(
    field,
    caster,
    field.at(unit),
    unit.isOwn ? "atk" : "def",
    target ? [target] : [],
    index === count,
  );
  if (index === count || Number(caster.look.FurySkill?.ATKTimes) > 1) await strike;
  else await field.time.wait(120);
};

/** How well the cast was timed. */
export const grade: Acts["grade"] = (field, { grade }, unit) => {
  if (!unit.isOwn || grade <= 1) return;
  field.effect(EnumRes.jineng_shanghaibaoji, { ...middle(field), y: 270 }, "normal", (banner) => {
    banner.replaceSlotDisplay("zhanwei_shuzi", pictureIn(banner, `p_${grade}`));
    banner.replaceSlotDisplay("zhanwei_zimu", pictureIn(banner, `b_${grade}`));
  });
};

function pictureIn(figure: DragonBones, slot: string): Image | null {
  const picture = figure.getSlotByNewBitmap(slot);
  if (picture) Object.assign(picture, { pivotX: picture.width / 2, pivotY: picture.height / 2 });
  return picture;
}
