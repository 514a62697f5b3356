/*
 * Joins a guardian's config row with the player's record of it and words its bonuses. The views
 * are built anew at each call from the last DseAllGuardianInfo, so one that is held on to doesn't
 * follow later messages in its flags. The texts for stars and halo take the stat's name from
 * `buff_depict` and leave the number to buffValueText.
 */
import { CfgHead, type DseSingleGuardianInfo, MsgHead, messageType, type TableRow } from "#protocol";
import { Game, text } from "#runtime";
import { type BagEntry, getCacheItem } from "./bag";
import { buffValueText } from "./buff-value";
import { DropType } from "./drop-type";

/** The highest star. */
export const GUARDIAN_UP_START_MAX = 10;

export interface GuardianData {
  id: number;
  config: TableRow<"guardian_data">;
  /** Attack, defence and hit points that it gives, by star. */
  growth_1: number[];
  growth_2: number[];
  growth_3: number[];
  headUrl: string;
  modelUrl: string;
  smallUrl: string;
  bgUrl: string;
  /** The player has it; it's the one in use. */
  isActive: boolean;
  isUse: boolean;
  data: DseSingleGuardianInfo;
}

const guardianRows = () => Game.ConfigData.getTableArray(CfgHead.guardian_data);

export function getGuardianDataArray(): GuardianData[] {
  return guardianRows().map(createGuardianData);
}

/**
 * Undefined means that the config has no such guardian; one that the player merely lacks still
 * gives a view, with star 0.
 */
export function getGuardianData(id: number): GuardianData | undefined {
  const config = Game.ConfigData.getValue(CfgHead.guardian_data, id);
  return config && createGuardianData(config);
}

/**
 * The basic value goes in front of the growth values, so that the star is the index: 5 with growth
 * [6, 7] gives 7 at star 2. `isUse` asks for ownership too, because `soldierid` can name a
 * guardian that the list lacks.
 */
function createGuardianData(config: TableRow<"guardian_data">): GuardianData {
  const { id } = config;
  const all = Game.GameData.getValue(MsgHead.DseAllGuardianInfo);
  const owned = all?.guardianlist.find(({ tid }) => tid === id);
  const modelUrl = `assets/icon/guardian/${config.guardianModelId}.png`;
  return {
    id,
    config,
    growth_1: [config.BasicValue_1, ...config.Attribute_Growth_1],
    growth_2: [config.BasicValue_2, ...config.Attribute_Growth_2],
    growth_3: [config.BasicValue_3, ...config.Attribute_Growth_3],
    headUrl: `assets/icon/guardian/${config.guardianHeadId}.jpg`,
    modelUrl,
    smallUrl: modelUrl,
    bgUrl: `assets/icon/guardian/${config.guardianBg}.jpg`,
    isActive: !!owned,
    isUse: !!owned && all?.soldierid === id,
    data: owned ?? messageType("DseSingleGuardianInfo").create({ tid: id, star: 0 }),
  };
}

/** What it gives at 5 stars; no type of spirit means all. */
export function getStar5({ config }: GuardianData): string {
  return bonusText(config.targetType, !!config.targetType, config.BuffType_1, config.BuffValue_1);
}

/** What it gives at 10 stars; here 0 is a type and -1 means all. */
export function getStar10({ config }: GuardianData): string {
  return bonusText(config.targetTenType, config.targetTenType > -1, config.BuffType_2, config.BuffValue_2);
}

/**
 * The caller decides what counts as one type, since 0 and -1 mean different things in the two
 * columns. A type of -1 keeps its own text key, `l-1`; only a missing type falls back to `l0`.
 */
function bonusText(spiritType: number, isOneType: boolean, buffId: number, value: number): string {
  const target = text(`spiritType.l${spiritType || 0}`);
  const buff = Game.ConfigData.getValue(CfgHead.buff_depict, buffId);
  const sentence = text(isOneType ? "guardian.spiritTypeStr" : "guardian.spiritTypeStr1", target);
  return `${sentence}+${buffValueText(buff, value)}${buff?.depict_l ?? ""}`;
}

/**
 * Takes a view or a bare row and tells them apart by the `config` key, so the table must not get a
 * column of that name. Types and values pair up by index: [1, 2] with [200, 1500] could read
 * "攻击+200,暴击+15%".
 */
export function getHalo(guardian: GuardianData | TableRow<"guardian_data">): string {
  const { HaloType, HaloValue } = "config" in guardian ? guardian.config : guardian;
  return HaloType.map((buffId, index) => {
    const buff = Game.ConfigData.getValue(CfgHead.buff_depict, buffId);
    return `${buff?.depict_l ?? ""}+${buffValueText(buff, HaloValue[index])}`;
  }).join(",");
}

/** The pieces of every guardian, also of those without any. */
export function getUserOwnGuardianDebrisArray(): BagEntry[] {
  return guardianRows().map(({ id }) => getCacheItem(DropType.GuardianPiece, id));
}
