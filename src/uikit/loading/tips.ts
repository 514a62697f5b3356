import { DragonBones, Maths, PlatformType, platform } from "#framework";
import { FIRST_BATTLE } from "./first-battle";

/** The first two are for those who play for the first time. */
export const tips = [
  "灵怪升级、升星、进阶，换上新模样，都会变得更强。",
  "街上的任务条，办好一件就有一份谢礼，记得回去领。",
  "觉醒后的被动技能不用施放，一上场就生效。",
  "试炼之地每天都能去，突破和升星的材料都有。",
  "派灵怪出去探索，过一会儿就有收获。",
  "怒技的头像走到金色处时点一下，伤害最多加六成。",
  "等守护型的灵怪来了，请它站到前排，队伍更稳。",
  "第一次充值，会有一位特别的灵怪来做伴。",
  "关掉自动战斗，怒技什么时候放由你来定。",
  "一位都没倒下，就有三颗星。",
  "与多余的灵怪告别，它们会留下可以兑换的灵契。",
  "装备穿在位置上，换灵怪上场也不用重新打造。",
  "长街上的灯笼每晚都不一样，记得抬头看看。",
];

const wxTips = [
  "关掉以后，在最近使用里能再找到《灵灯夜话》。",
  "遇到问题时，关掉重新进入就好。",
  "游戏时切换到别处，可能会断开联系。",
];

/** The empty text asks for one of the first tips only. */
export function getRandomTip(flag = "true"): string {
  const list = platform.platformType === PlatformType.OtherMiniGame ? [...wxTips, ...tips] : tips;
  return list[Maths.randomInt(flag ? list.length : 2)];
}

/** What the first battle needs, so that it begins without a pause. */
export function getInitRes(): string[] {
  const { pictures, figures } = FIRST_BATTLE;
  return [...pictures, ...figures.flatMap((name) => DragonBones.getLoadResGroup(name))];
}
