/*
 * Compares a guardian's values now with those of the next star, lists what that star costs and
 * lights it once the server agrees. A tap on the button fixes the star to reach and sends the
 * request; the answer leads to the words of a refusal or to light, which shows the star and leaves
 * the rest to draw when the effect ends. The visibility of the effect serves as a lock: while it
 * shows, draw and rise return at once.
 */
import { Ease, ItemRenderer, registered } from "#engine";
import { Maths, skinned } from "#framework";
import { CfgHead, type DseGuardianDevelop, MsgHead } from "#protocol";
import { GuardianDevelop } from "#protocol/requests/guardians";
import { Gate } from "#protocol/requests/options";
import { Guardian } from "#rules";
import { floatText, Game, openPanel, refused, send, text } from "#runtime";
import { Dialog, DropItemIcon, EffectPlayer } from "#uikit";
import { GetEnterDetailByID } from "../feature-gate";
import { isCovered, type Material, missingFor, starCost } from "./star-cost";
import { drawStars, starOf } from "./stars";

const ENOUGH = 0x00ff4c;
const TOO_FEW = 0xff0000;

class MaterialItem extends skinned(ItemRenderer<Material>, "ui_guardian_upstar_item2") {
  private readonly icon = new DropItemIcon(this.itemIcon);

  override dataChanged(): void {
    const { drop, owned, needed } = this.data;
    this.icon.data = drop;
    this.countTxt.text = `${Maths.short(owned)}/${Maths.short(needed)}`;
    this.countTxt.color = owned >= needed ? ENOUGH : TOO_FEW;
  }
}

/** Lights the next star of a guardian. */
@registered("game.ui.guardian.GuardianUpstarMain")
export class GuardianUpstarMain extends skinned(Dialog, "ui_guardian_upstar_main") {
  declare data: [guardian: number];
  private id = 0;
  private effect!: EffectPlayer;
  /** How many stars shine once the next one is lit: the guardian's news may come after the answer. */
  private wanted = 0;

  override Load(): void {
    if (GetEnterDetailByID(Gate.GuardianStars)) super.Load();
  }

  override OnLoad(): void {
    super.OnLoad();
    this.id = guardianOf(this.data);
    this.effect = new EffectPlayer(this, this.special, "ui_effect_guardian_addstar");
    // Has to come before the first draw, which does nothing while the effect is visible.
    this.effect.visible = false;
    this.listRows(this.itemGroup, MaterialItem, {
      addBtn: ({ drop }) => openPanel("game.ui.equip.GetResourceMain", { data: [drop.type, drop.id] }),
    });
    this.onTap(this.confirmBtn, this.rise);
    this.listen(MsgHead.DseGuardianDevelop, this.answered);
    this.drawOn(this.draw, MsgHead.DseAllGuardianInfo, MsgHead.DseItemChange, MsgHead.DseUserInfo);
  }

  private draw(): void {
    // the new star waits for its light
    if (this.effect.visible) return;
    const guardian = Guardian.getGuardianData(this.id);
    if (!guardian) return;
    const { star } = guardian.data;
    const isHighest = star >= Guardian.GUARDIAN_UP_START_MAX;
    const cost = starCost(guardian);
    drawStars(this, star);
    this.headItem.headImg.source = guardian.headUrl;
    // The head has the marks of the row's heads, which have no meaning here; its red point is set
    // further down.
    for (const mark of ["maskImg", "pieceImg", "cangetImg", "waitgetImg", "chooseImg"] as const) {
      this.headItem[mark].visible = false;
    }
    this.upstarGroup.visible = !isHighest;
    this.overGroup.visible = isHighest;
    this.redpoint.visible = this.headItem.redpoint.visible = !isHighest && isCovered(cost);
    // What follows reads the values at star + 1 and the next cost, which the highest star doesn't
    // need.
    if (isHighest) return;
    const rows = [
      [guardian.growth_3, this.hpTxt, this.hpNextTxt],
      [guardian.growth_1, this.attTxt, this.attNextTxt],
      [guardian.growth_2, this.defTxt, this.defNextTxt],
    ] as const;
    for (const [growth, now, next] of rows) {
      now.text = `+${growth[star]}`;
      next.text = `+${growth[star + 1]}`;
    }
    // A bonus is announced one star ahead: at 4 for the fifth, at 9 for the tenth. At other stars
    // the label is hidden.
    const bonus = star === 4 ? Guardian.getStar5(guardian) : star === 9 ? Guardian.getStar10(guardian) : "";
    this.buffTxt.visible = !!bonus;
    this.buffTxt.text = bonus ? text("guardian.nextBonus", bonus) : "";
    this.itemGroup.items = cost;
  }

  private rise(): void {
    if (this.effect.visible) return;
    // Worked out when asking: from 4 stars it is 5, even if the guardian's data already says 5
    // when the answer comes. A guardian without data counts as having 0.
    this.wanted = (Guardian.getGuardianData(this.id)?.data.star ?? 0) + 1;
    send(MsgHead.DceGuardianDevelop, { action: GuardianDevelop.Star, guardianid: this.id });
  }

  private answered({ res, action }: DseGuardianDevelop): void {
    if (refused(res, MsgHead.DseGuardianDevelop, action, missingFor(this.id))) return;
    if (action === GuardianDevelop.Star) {
      this.light();
      floatText(text("guardian.upstarSuc"));
    } else this.draw();
  }

  /** The new star falls into its place and flashes up. */
  private light(): void {
    // Places count from 0, so with wanted at 5 the star that falls is star_4.
    const star = starOf(this, this.wanted - 1);
    if (star) {
      const [x, y] = [star.x + star.width / 2, star.y + star.height / 2];
      this.effect.position.set(x, y);
      // Drawn from wanted, because the guardian's data may still hold the old number.
      drawStars(this, this.wanted);
      // Read before the tween moves the star. These values end its fall, and the function given to
      // own restores them too.
      const rest = { scaleX: 1, scaleY: 1, x: star.x, y: star.y, alpha: 1 };
      this.own(() => Object.assign(star, rest), "star");
      // Three times as large, the star must begin 1.5 widths left of its centre to shrink around
      // it: 20 wide at x 100, its centre is 110 and it starts at 80, reaching to 140.
      this.tween(star, { override: true })
        .set({ scaleX: 3, scaleY: 3, x: x - 1.5 * star.width, y: y - 1.5 * star.height, alpha: 0 })
        .to(rest, 260, Ease.cubicIn);
    }
    this.effect.visible = true;
    this.effect.playOnce("strat", () => {
      // Hidden first, or draw would return at once and the old values would stay.
      this.effect.visible = false;
      this.draw();
    });
  }
}

/** The one that the opener names, or the first of all. */
export function guardianOf(data: unknown): number {
  // No data, an empty list and an id of 0 all end at the first row of the table, and at 0 if the
  // table is empty.
  const id = Number((data as number[] | null)?.[0]);
  return id || (Game.ConfigData.getTableArray(CfgHead.guardian_data)[0]?.id ?? 0);
}
