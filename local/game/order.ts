import type { ServerMessage } from "./frames";

/** The order of the messages after a login; those of other features follow. */
export const startOrder: ServerMessage[] = [
  "DseExamineState",
  "DseUserInfo",
  "DseStorageList",
  "DseAllSpiritInfo",
  "DseFormationInfo",
  "DseAllEquipmentInfo",
  "DseAllIncanterInfo",
  "DseAllGuardianInfo",
  "DseGuildData",
  "DseUseFreeTimes",
  "DseChatMsgAll",
  "DseUserSingleData",
  "DseFuncSwitch",
  "DseRedDotInfo",
  "DseTutorialOpt",
];

/** State that clients read when the answer arrives. All other state may come before the answer or after it. */
export const alwaysFirst: ServerMessage[] = [
  "DseAllSpiritInfo",
  "DseUpdateSpiritInfo",
  "DseFormationInfo",
  "DseAllGuardianInfo",
];
