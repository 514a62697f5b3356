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
  "DseCollectOpt",
  "DseSuitList",
  "DseGuildData",
  "DseInstituteOpt",
  "DseStageInfo",
  "DseUseFreeTimes",
  "DseChatMsgAll",
  "DseUserSingleData",
  "DseFuncSwitch",
  "DseRedDotInfo",
  "DseTutorialOpt",
];
