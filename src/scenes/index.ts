export { BattleScenes } from "./battle/battle-scenes";
export type { FightOutcome } from "./battle/outcome";
