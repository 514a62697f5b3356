/*
 * Shows a spirit that has just taken a step: its figure, its gains before and after, and any
 * bonus, over an effect with an opening clip and a lasting one. OnLoad keeps the spirit in
 * `curSpirit` and fills the panel through refreshData, which also notes in `isNewSkin` whether a
 * new look came with the step. OnRelease reads both to decide whether another panel follows.
 * Subclasses supply the names of the two clips.
 */
import { type Image, type Label, withPieces } from "#engine";
import { DragonBones } from "#framework";
import { CfgHead, type TableRow } from "#protocol";
import { type SpiritData, Spirits } from "#rules";
import { Game, openPanel } from "#runtime";
import { countUp, Dialog } from "#uikit";
import { cheer, placeFigure } from "./figure";

const CELEBRATION = "ui_effect_spirits_starsuccess";

/** Celebrates a breakthrough or an advance. A tap leads on, to the new look if there is one. */
export abstract class StepSuccess extends withPieces(
  Dialog,
  "growth_success",
  "growth_success_gains",
  "growth_success_bonus",
) {
  declare data: SpiritData;
  curSpirit: SpiritData | null = null;
  /** The step has brought the awakened look. */
  isNewSkin = false;
  /** Clips of the celebration: how it comes, and how it stays. */
  protected abstract readonly clips: [start: string, loop: string];

  constructor() {
    super();
    this.SetValues({ closeType: null });
    this.resGroupArr = ["ui_spirits", ...DragonBones.getLoadResGroup(CELEBRATION)];
  }

  override OnLoad(): void {
    super.OnLoad();
    this.leaveOnTap(this, this.Release);
    const spirit = this.data;
    this.curSpirit = spirit;
    this.isNewSkin = false;
    placeFigure(this, this.spiritsGroup, spirit);
    this.refreshData(spirit);
    this.celebrate();
    cheer(this, spirit);
  }

  private celebrate(): void {
    const [start, loop] = this.clips;
    const db = this.carttonGroup.addChild(new DragonBones());
    this.own(() => db.destroy());
    // Attached before loading, so the end of the first clip can't be missed. The handler stays on
    // during the second clip, and the name check keeps it from starting that clip anew.
    db.addLoopCompleteEvent(() => {
      if (db.animationName === start) db.play(loop, 0);
    });
    db.Load(CELEBRATION, 1, () => db.play(start, 1));
  }

  /** What a level brought before the step, and what it brings now. */
  protected refreshData(spirit: SpiritData): void {
    const { config } = spirit;
    // The spirit already stands after its step, so -1 is the rate it had and 0 the one it has now.
    // If either is missing, the gain rows are left as they are.
    const [before, now] = [-1, 0].map((step) => Spirits.getRateNext(spirit, step));
    const gained = Game.ConfigData.getValue(CfgHead.talent, config.talentDescArray[spirit.data.upgraded]);
    if (before && now) {
      const old = gainsAt(spirit, before, config.talent);
      // A step may change the talent as well as the rate, so the new values use the talent found
      // for `upgraded`, or the current one if there is none.
      const values = gainsAt(spirit, now, gained ?? config.talent);
      const rows: [Label, Image, Label][] = [
        [this.spirits_property_affTxt, this.atkarrow, this.addAffTxt],
        [this.spirits_property_defTxt, this.defarrow, this.addDefTxt],
        [this.spirits_property_hpTxt, this.hparrow, this.addHpTxt],
        [this.spirits_property_spdTxt, this.spdarrow, this.addSpdTxt],
      ];
      for (const [place, [oldTxt, arrow, newTxt]] of rows.entries()) {
        // Places 0 to 2 are attack, defence and health and get a plus; place 3 is speed and stays
        // bare.
        const sign = place < 3 ? "+" : "";
        oldTxt.text = sign + old[place];
        arrow.visible = newTxt.visible = values[place] !== old[place];
        countUp(this, newTxt, old[place], values[place], { sign, wait: 400 });
      }
    }
    const { data } = spirit;
    const { buffData, skinData } = Spirits.getBuffDepictArray(data.tid, data.breakthrough, data.upgraded);
    this.isNewSkin = !!skinData;
    this.buffGroup.visible = !!buffData;
    this.buffTypeImg.source = buffData?.pic ?? null;
    this.buffTypeTxt.text = buffData?.depict_l ?? "";
    this.buffTypeValueTxt.text = buffData?.valueStr ?? "";
    this.allImg.visible = !!buffData?.isAll;
  }

  override OnRelease(): void {
    // Both are read before they are cleared, or the panel for the new look would not open. It
    // opens after this one has been released.
    const { curSpirit, isNewSkin } = this;
    this.curSpirit = null;
    this.isNewSkin = false;
    super.OnRelease();
    if (isNewSkin) openPanel("game.ui.spiritsSystem.SpiritsSkingetMain", { data: curSpirit });
  }
}

/**
 * The order of the result must match the rows in refreshData. The first three values are rounded
 * down, 12.7 to 12, while speed is passed on as it comes; a spirit without a reform row uses a
 * power of 1.
 */
function gainsAt({ data, config }: SpiritData, rates: TableRow<"break_rate">, talent: TableRow<"talent">): number[] {
  const perLevel = (rate: number, plus: number) =>
    Math.floor(
      Spirits.getAddRateSpiritProperty(data.reformed, data.level, rate, 0, 0, plus, config.reform?.Power ?? 1),
    );
  return [
    perLevel(rates.ATKRate, talent.AttackPlus),
    perLevel(rates.DEFRate, talent.DefensePlus),
    perLevel(rates.HPRate, talent.BloodPlus),
    Spirits.getSpiritSpeed(config.data.Speed, rates.SpeedRate, config.data.SpeedCoe),
  ];
}
