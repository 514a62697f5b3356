import type { ChamptionShipsPlayer } from "#protocol";
import { Championship } from "#rules";
import type { PlayerHead } from "#uikit";

const FIRST_FACE = 101;

/** A member of the group, as head and frame: nobody tells the level. Computer opponents have theirs in the tables. */
export function showMember(face: PlayerHead, { uid, head, headframe }: ChamptionShipsPlayer): void {
  const npc = Championship.npcOf(uid);
  face.SetHeadData(head, 0, headframe);
  if (!npc) return;
  face.userhead.source = `assets/icon/head_face/${npc.head}.png`;
  face.userheadFrame.source = `assets/frames/${npc.frame}.png`;
}

/** The number of the face, which the moving figures share. */
export const faceOf = ({ uid, head }: ChamptionShipsPlayer): number =>
  Number(Championship.npcOf(uid)?.head.replace("head_face_", "") ?? head) || FIRST_FACE;
