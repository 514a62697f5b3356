import { Clock } from "#engine";
import type { BaseControl } from "#framework";
import { CfgHead, MsgHead } from "#protocol";
import { Equip, Incanter, type SpiritData, Spirits } from "#rules";
import { Game, GameDot, onMessage } from "#runtime";
import { Dot, DotKind } from "#uikit";
import { GetEnterDetailByID } from "./feature-gate";

// The red dots of the spirits. They light up where something can be done at once: for the spirit whose screen is open, else
// for anyone in the line-up.

const { enumClient } = GameDot;

/** In the order in which they are asked. */
const CONDITIONS: [dot: GameDot.enumClient, isDue: (spirit: SpiritData) => boolean][] = [
  [enumClient.spiritLevelup, Spirits.satisfyTheConditionLevelup],
  [enumClient.spiritBreakthrough, Spirits.satisfyTheConditionBreakthrough],
  [enumClient.spiritAdvance, Spirits.satisfyTheConditionUpgraded],
  [enumClient.spiritReformed, Spirits.satisfyTheConditionReformed],
  [enumClient.spiritStar, Spirits.satisfyTheConditionStar],
  [enumClient.spiritFate, Spirits.spiritIsActive],
  [enumClient.spiritIncanterOn, Incanter.repointIncanterOn],
  [enumClient.spiritEquip, ({ pos }) => Equip.AllSpiritsAreDot(pos)],
];

const GROWTH = CONDITIONS.slice(0, 5);

/** Whether the tabs that lead there are open to the player. */
function isReachable(dot: GameDot.enumClient): boolean {
  const tabs = [CfgHead.spirits_info_type, CfgHead.spirit_type].flatMap((table) =>
    Game.ConfigData.getTableArray(table),
  );
  return tabs
    .filter(({ redId = "" }) => String(redId).split("_").includes(String(dot)))
    .every(({ levelId }) => GetEnterDetailByID(levelId, false));
}

const isAnyDue = (conditions: typeof CONDITIONS, spirit: SpiritData) =>
  conditions.some(([dot, isDue]) => isDue(spirit) && isReachable(dot));

export const needsCare = (spirit: SpiritData) => isAnyDue(CONDITIONS, spirit);
export const canGrow = (spirit: SpiritData) => isAnyDue(GROWTH, spirit);

/** Who has a screen open, the latest last. */
const shown: (() => SpiritData | null | undefined)[] = [];

/** While the panel is open the dots speak of this spirit. */
export function dotsSpeakOf(panel: BaseControl, spirit: () => SpiritData | null | undefined): void {
  shown.push(spirit);
  panel.own(() => {
    shown.splice(shown.indexOf(spirit), 1);
    refreshDots();
  });
  refreshDots();
}

export function refreshDots(): void {
  const spirit = shown.at(-1)?.();
  const spirits = spirit ? [spirit] : Spirits.getTeamSpiritArray();
  for (const [dot, isDue] of CONDITIONS) {
    Dot.SetDotState(DotKind.Function, dot, spirits.some(isDue) && isReachable(dot));
  }
}

// A change brings several messages at once.
const changed = () => Clock.nextFrame(refreshDots);
const NEWS = [
  MsgHead.DseUserInfo,
  MsgHead.DseStorageList,
  MsgHead.DseItemChange,
  MsgHead.DseAllSpiritInfo,
  MsgHead.DseUpdateSpiritInfo,
  MsgHead.DseFormationInfo,
  MsgHead.DseReformInfo,
  MsgHead.DseCollectOpt,
  MsgHead.DseAllEquipmentInfo,
  MsgHead.DseUpdateEquipmentInfo,
  MsgHead.DseAllIncanterInfo,
  MsgHead.DseUpdateIncanterInfo,
] as const;
for (const message of NEWS) onMessage(message, changed);
