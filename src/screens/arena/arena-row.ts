import { type Image, ItemRenderer } from "#engine";
import { skinned } from "#framework";
import { CfgHead, type RankPlayer } from "#protocol";
import { isRobot, Spirits, User } from "#rules";
import { Game } from "#runtime";

export interface Opponent extends RankPlayer {
  isOwn: boolean;
}

/** Of the whole half-length picture, as large as the skin shows it: with the face, which is low in somebody without a neck. */
const FACE = { x: 0, y: 40, width: 257, height: 160 };

function showFace(image: Image, model: number): void {
  image.source = Spirits.getSpiritHalfLengthPhotoImgUrl(model) ?? null;
  image.clip = FACE;
  image.scaleX = -1;
}

/** Someone of the ladder, with the best of the line-up. */
export class ArenaRow extends skinned(ItemRenderer<Opponent>, "ui_arena_player") {
  override dataChanged(): void {
    const { uid, name, level, head, headframe, rank, param, bestskin, isOwn } = this.data;
    const look = (isRobot(uid) && robotLook(uid)) || playerLook(this.data);
    showFace(this.spirit1, look.model);
    if (isOwn) showFace(this.spirit2, bestskin);
    this.limit.visible = look.isLimited;
    this.imgEvaluate.source = look.grade ? `assets/icon/spirit/summon_evaluate_${look.grade}.png` : null;
    this.level.text = `Lv.${look.level}`;
    this.userhead.SetHeadData(head, level, headframe);
    this.playerName.text = name;
    this.rank.text = String(rank);
    this.power.text = String(param);
    this.me.visible = isOwn;
    this.others.visible = !isOwn;
    this.state = isOwn ? "own" : "normal";
    // gold for those who can be beaten
    this.fight.skinName = param <= User.User().info.power ? "btn_small" : "btn_small_secondary";
  }
}

/** Computer opponents are drawn from the tables, which know most of them. */
export function robotLook(uid: string) {
  const stage = Game.ConfigData.getValue(CfgHead.arena_stage_data, Number(uid) % 10000);
  const npc = stage && Game.ConfigData.getValue(CfgHead.npc_data, stage.showNpc);
  return npc && { model: npc.ShikiModelId, grade: npc.Grade, level: stage.level, isLimited: false };
}

function playerLook({ bestskin, level }: RankPlayer) {
  const model = Game.ConfigData.getValue(CfgHead.spirits_model, bestskin);
  const spirit = model && Game.ConfigData.getValue(CfgHead.spirits_data, model.SpiritsID);
  return { model: bestskin, grade: spirit?.Grade, level, isLimited: spirit?.IsLimited === 1 };
}
