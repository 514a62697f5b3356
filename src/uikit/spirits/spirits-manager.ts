import { registered } from "#engine";
import { MsgHead } from "#protocol";
import { send } from "#runtime";

const BY_ID = 2;

/** What the spirit screens ask of the server. The answers are heard by whoever asks. Slots count from 0. */
@registered("game.ui.spiritsSystem.SpiritsManager")
// biome-ignore lint/complexity/noStaticOnlyClass: others find it by its registered name
export class SpiritsManager {
  static SendDceSpiritDevelop(id: number, action: number): boolean {
    return send(MsgHead.DceSpiritDevelop, { id, action });
  }

  /** Puts a spirit on a slot. With a target it moves there from `slot`. */
  static SendMsgSpirits(slot: number, tid: number, target?: number): void {
    send(MsgHead.DceSwitchFormation, SpiritsManager.moveOf(slot, tid, target));
  }

  static moveOf(slot: number, tid: number, target?: number) {
    const move = { pos1: slot + 1, tid };
    return target === undefined ? move : { ...move, pos2: target + 1 };
  }

  static DceChangeSpiritSkinSend(tid: number, skin_id: number): void {
    send(MsgHead.DceChangeSpiritSkin, { tid, skin_id });
  }

  static DceStageListSend(stagelist: number[]): void {
    send(MsgHead.DceStageList, { type: BY_ID, stagelist });
  }
}
