export { BattleScenes } from "./battle/battle-scenes";
