/*
 * Joins rows of the config tables with what the server has told, to give heads, head frames and
 * lead roles ready to show. Heads come from the tables alone, so a head counts as active when its
 * row names a picture. For frames and roles the server's lists decide, and one that the player
 * lacks is still returned, but inactive. Nothing is kept here: each call reads the current data
 * again.
 */
import { CfgHead, MsgHead, type MTimeItem, type SuitData, type TableRow } from "#protocol";
import { Game } from "#runtime";
import { User } from "./record";

export interface HeadData {
  id: number;
  config?: TableRow<"user_head_data">;
  isActive?: boolean;
  headUrl?: string;
}

export interface HeadFrameData {
  id: number;
  config: TableRow<"picture_frame">;
  headUrl: string;
  isActive: boolean;
  /** The frame as the player has it. */
  data?: MTimeItem;
}

/** A lead role. */
export interface RoleData {
  id: number;
  config?: TableRow<"lead_person_data">;
  halfLengthPhoto?: string;
}

export interface OwnRoleData extends RoleData {
  /** The roles beside it, in a ring. */
  next: number;
  last: number;
  active: boolean;
  data?: SuitData;
}

const roles = [1, 2, 3];
const heads = Array.from({ length: 12 }, (_, index) => 101 + index);

export function getUserHeadData(id: number): HeadData {
  const config = Game.ConfigData.getValue(CfgHead.user_head_data, id);
  if (!config) return { id };
  // An empty `headSculp` still gives a record with its config, but an inactive one.
  const { headSculp } = config;
  return { id, config, isActive: !!headSculp, headUrl: `assets/icon/head_face/${headSculp}.png` };
}

export function getUserHeadArray(): HeadData[] {
  return heads.map(getUserHeadData);
}

export function getMyHeadData(): HeadData {
  // A head of 0 means that none is chosen, and falls back to 101.
  return getUserHeadData(User().info.head || heads[0]);
}

export function getHeadFrameUrl(id: number): string {
  return frameUrl(Game.ConfigData.getValue(CfgHead.picture_frame, id));
}

const frameUrl = (frame: TableRow<"picture_frame"> | undefined) => `assets/frames/${frame?.resources}.png`;

export function getUserFrameArray(): HeadFrameData[] {
  const owned = new Map<number, MTimeItem>();
  for (const frame of Game.GameData.getValue(MsgHead.DseHeadFrameList)?.headframelist ?? []) {
    // A `tid` of 0 stands for frame 1, just as `User()` reads a `headframe` of 0. Without this the
    // entry would match no row.
    frame.tid ||= 1;
    owned.set(frame.tid, frame);
  }
  return Game.ConfigData.getTableArray(CfgHead.picture_frame).map((config) => {
    const data = owned.get(config.id);
    return { id: config.id, config, headUrl: frameUrl(config), isActive: !!data, data };
  });
}

export function getRoleDataConfig(id: number): RoleData {
  const config = Game.ConfigData.getValue(CfgHead.lead_person_data, id);
  return { id, config, halfLengthPhoto: config && `assets/icon/suit_half/${config.HalfLengthPhoto}.png` };
}

export function getAllRoleArray(): OwnRoleData[] {
  const owned = Game.GameData.getValue(MsgHead.DseSuitList)?.suitlist;
  return roles.map((id) => {
    const data = owned?.find(({ suidid }) => suidid === id);
    // The ring wraps at both ends: role 3 has 3 % 3 + 1 = 1 as next, and role 1 has 2 % 3 + 1 = 3
    // as last.
    return { ...getRoleDataConfig(id), next: (id % 3) + 1, last: ((id + 1) % 3) + 1, active: !!data, data };
  });
}

export function getRoleDataById(id: number): OwnRoleData | null {
  return getAllRoleArray().find((role) => role.id === id) ?? null;
}
