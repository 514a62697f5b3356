/*
 * Lets StrokePanel serve single and tenfold draws: the Mode value decides both the idle clip and
 * the mode that is sent. strokeAgain leads from a result back to the same panel.
 */
import { registered, skinned } from "#engine";
import { type BaseControl, valueKey } from "#framework";
import { MsgHead } from "#protocol";
import { Summon } from "#protocol/requests/summon";
import { Game } from "#runtime";
import { guideOpened, sendGuided } from "#uikit";
import type { SummonPoolRecord } from "./pools";
import { StrokePanel } from "./stroke-panel";

/** The stroke for one spirit or for ten. */
@registered("game.ui.summon.SummonScrawl")
export class SummonScrawl extends skinned(StrokePanel, "ui_summon_scrawl") {
  static readonly Mode = valueKey<Summon>(21);

  private get mode(): Summon {
    // Without a value the stroke counts as a single draw.
    return this.GetValue(SummonScrawl.Mode) ?? Summon.One;
  }

  protected override get idleClip(): string {
    return this.mode === Summon.Ten ? "ten_01" : "one_01";
  }

  override Initialize(): void {
    super.Initialize();
    guideOpened(this);
  }

  protected send({ msg: { id } }: SummonPoolRecord): void {
    sendGuided(this, MsgHead.DceSummon, { id, mode: this.mode });
  }
}

/** From a result back to the board, for the next stroke. */
export function strokeAgain(result: BaseControl, mode: Summon): void {
  result.Release();
  const board = Game.Module.Get(SummonScrawl);
  // Set before the board starts, since its idle clip depends on it. A board still on stage is only
  // initialized again.
  board.SetValue(SummonScrawl.Mode, mode);
  if (board.onStage) board.Initialize();
  else board.Load();
}
