import { classByName, Ease } from "#engine";
import { SpriteShow } from "#framework";
import { type BattleSpirits, type DseBattleShare, MsgHead, type TacticInfo } from "#protocol";
import { BattleOpt } from "#protocol/requests/battle";
import { Drop, type DropDescriptor, type FightOutcome, Sprite } from "#rules";
import { floatText, openPanel, refused, send, text } from "#runtime";
import { toggle } from "#uikit";
import { ResultsBase } from "../results-base";

const CARD = 336;
const CARD_WITHOUT_DROPS = 164;

/** The result of a fight that was just shown: its best fighter, its statistics, and to see or fight it once more. */
export abstract class FightResults extends ResultsBase {
  declare data: [FightOutcome] | null;
  protected outcome!: FightOutcome;

  override OnLoad(): void {
    if (this.data) [this.outcome] = this.data;
    super.OnLoad();
    if (!this.data) return;
    for (const button of [this.countBtn, this.repeatBtn]) toggle(button, true);
    this.onTap(this.repeatBtn, this.onRepeat);
    this.onTap(this.countBtn, () => openPanel("game.ui.battle.ResultsCount", { data: [this.outcome.info] }));
    this.onTap(this.shareBtn, this.onShare);
  }

  protected abstract override draw(outcome: FightOutcome): void;

  protected override celebrate(score: number, stars?: number): void {
    super.celebrate(score, stars);
    this.showBest(score > 0);
  }

  /** The player's side, and the other one. */
  protected get sides(): (TacticInfo | null)[] {
    const { attackTac, defendTac } = this.outcome.info;
    return [attackTac, defendTac];
  }

  /** Whoever did most for the player's side stands over the title, or sways there. */
  private showBest(isWon: boolean): void {
    const [mine] = this.sides;
    const fighters = [...(mine?.spiritslist ?? []), ...(mine?.reserverspiritslist ?? [])];
    const [best] = fighters.toSorted((a, b) => meritOf(b) - meritOf(a));
    const look = best && Sprite.getSpriteCfg(best.spiritsid, best.upgrade, best.skin);
    this.best.visible = isWon && !!look?.mode;
    if (!look?.mode) return;
    this.bestName.text = look.data?.Name_l ?? "";
    const figure = this.addFigure(look.mode.SpiritsModel);
    this.hero.addChild(figure);
    figure.play(isWon ? SpriteShow.standby : SpriteShow.dizzy, 0);
    figure.scaleX = figure.scaleY = 0;
    this.tween(figure).wait(250).to({ scaleX: 1.25, scaleY: 1.25 }, 400, Ease.backOut);
  }

  protected get drops(): DropDescriptor[] {
    const { drops = [] } = this.outcome.settle?.droplist ?? {};
    return drops.map(({ type, index, amount }) => Drop.getDropItem(type, index, amount));
  }

  /** Without rewards the card ends below the numbers. */
  protected fitCard(): void {
    this.middle.height = this.drops.length ? CARD : CARD_WITHOUT_DROPS;
  }

  protected override playByHand(): void {
    const { isAuto } = this.outcome;
    if (isAuto) send(MsgHead.DceBattleOpt, { opt_type: BattleOpt.Auto });
    this.outcome.isAuto = false;
    floatText(text(isAuto ? "battle.resultsSetAutoTip2" : "battle.resultsSetAutoTip1"));
  }

  // ---- the ways on

  /** This panel stays until the next fight begins: whoever is refused still finds the way home. */
  protected async goOn(enter: () => boolean | Promise<boolean>): Promise<void> {
    this.nextBtn.enabled = false;
    if (!(await enter())) this.onBtnCity();
  }

  onRepeat(): void {
    this.Release();
    classByName("game.scene.BattleScenes")?.watchAgain();
  }

  onShare(): void {
    const giveBack = () => {
      this.shareBtn.enabled = true;
    };
    this.shareBtn.enabled = false;
    const told = ({ res }: DseBattleShare) => {
      giveBack();
      if (!refused(res)) floatText(text("battle.share1"));
    };
    if (!send(MsgHead.DceBattleShare, {}, told, giveBack)) giveBack();
  }
}

/** Damage and cures together. */
const meritOf = ({ statproperty }: BattleSpirits) => Number(statproperty[0] ?? 0) + Number(statproperty[2] ?? 0);
