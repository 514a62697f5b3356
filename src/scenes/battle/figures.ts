import { keepPicture } from "#engine";
import { DragonBones, reportException } from "#framework";
import { type BattleInfo, type BattleSpirits, MsgHead } from "#protocol";
import { Sprite as Sprites } from "#rules";
import { Game } from "#runtime";
import { headOf } from "./face";
import { EnumRes } from "./names";
import type { FightTime } from "./time";

// The figures of fights stay from one to the next, until the player is at home again.

/** Those that are loaded, with the number of their pages. */
const loaded = new Map<string, number>();

export const startMessage = () => Game.GameData.getValue(MsgHead.DseBattleStart);

export function fightersOf(info?: BattleInfo | null): BattleSpirits[] {
  return [info?.attackTac, info?.defendTac]
    .flatMap((side) => [...(side?.spiritslist ?? []), ...(side?.reserverspiritslist ?? [])])
    .filter(({ id }) => id !== "0");
}

/** Figures and portraits of the fight at hand. */
function cast(): { figures: Map<string, number>; heads: Set<string> } {
  const figures = new Map<string, number>(Object.values(EnumRes).map((name) => [name, 1]));
  const heads = new Set<string>();
  for (const { spiritsid, upgrade, skin } of fightersOf(startMessage()?.battleinfo)) {
    const { mode, FurySkill } = Sprites.getSpriteCfg(spiritsid, upgrade, skin);
    if (mode) figures.set(mode.SpiritsModel, mode.TextureCounts);
    if (mode) heads.add(headOf(mode.SpiritsHeadSculp));
    if (mode?.fightEffect?.[1]) figures.set(mode.fightEffect[0], 1);
    if (FurySkill?.SkillCartoon === "") reportException(`缺少技能动画配置SkillCartoon，技能ID：${FurySkill.id}`);
    else if (FurySkill && FurySkill.SkillCartoon !== "-1") figures.set(FurySkill.SkillCartoon, 1);
  }
  figures.delete("");
  return { figures, heads };
}

/** The files of the fight at hand. */
export function filesOfCast(): string[] {
  const { figures, heads } = cast();
  for (const [name, pages] of figures) loaded.set(name, pages);
  return [...heads, ...[...figures].flatMap(([name, pages]) => DragonBones.getLoadResGroup(name, pages))];
}

/** Gives up the figures of the last fights, but for those in `needed`. */
export function dropFigures(needed?: ReadonlyMap<string, number>): void {
  for (const [name, pages] of loaded) {
    if (needed?.has(name)) continue;
    loaded.delete(name);
    DragonBones.removeClock(name);
    DragonBones.remove(name, pages);
  }
}

/**
 * Before a fight, behind the curtain: gives up what it doesn't need, reads the other figures, one with each tick, and
 * has the GPU keep them. No blow has to wait for one.
 */
export async function warmUp(time: FightTime): Promise<void> {
  dropFigures(cast().figures);
  for (const [name, pages] of loaded) {
    const figure = new DragonBones();
    figure.Load(name, pages);
    figure.destroy();
    for (const file of DragonBones.getLoadResGroup(name, pages)) if (file.endsWith(".png")) keepPicture(file);
    await time.wait(1);
  }
}
