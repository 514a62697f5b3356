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

/** Whether the tabs that lead there are open to the player. */
function isReachable(dot: GameDot.enumClient): boolean {
  const tabs = [CfgHead.spirits_info_type, CfgHead.spirit_type].flatMap((table) =>
    Game.ConfigData.getTableArray(table),
  );
  return tabs
    .filter(({ redId = "" }) => String(redId).split("_").includes(String(dot)))
    .every(({ levelId }) => GetEnterDetailByID(levelId, false));
}

export const needsCare = (spirit: SpiritData) => CONDITIONS.some(([dot, isDue]) => isDue(spirit) && isReachable(dot));

interface Speaker {
  spirit: () => SpiritData | null | undefined;
  refreshed: (() => void) | undefined;
}

/** Who has a screen open, the latest last. */
const speakers: Speaker[] = [];

/**
 * While the panel is open the dots speak of this spirit.
 * @param refreshed draws the panel's own dots: those of other spirits
 */
export function dotsSpeakOf(panel: BaseControl, spirit: Speaker["spirit"], refreshed?: () => void): void {
  const speaker = { spirit, refreshed };
  speakers.push(speaker);
  panel.own(() => {
    speakers.splice(speakers.indexOf(speaker), 1);
    refreshDots();
  });
  refreshDots();
}

export function refreshDots(): void {
  // as it is now: the panel may draw it later
  const spirit = Spirits.getSpiritDataByTid(speakers.at(-1)?.spirit()?.data.tid ?? 0);
  const spirits = spirit ? [spirit] : Spirits.getTeamSpiritArray();
  for (const [dot, isDue] of CONDITIONS) {
    Dot.SetDotState(DotKind.Function, dot, spirits.some(isDue) && isReachable(dot));
  }
  for (const { refreshed } of speakers) refreshed?.();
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
