/*
 * Lists the chances of one pool, found in the config by the number in the panel's data. Grades
 * come from the highest down with the pieces last, and without a config entry the dialog stays
 * unfilled.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { CfgHead } from "#protocol";
import { Game, text } from "#runtime";
import { Dialog } from "#uikit";

interface Rate {
  picture: string;
  name: string;
  /** In hundredths of a percent. */
  share: number;
}

class RateRow extends skinned(ItemRenderer<Rate>, "summon_rate_row") {
  override dataChanged(): void {
    const { picture, name, share } = this.data;
    this.gradeImg.source = picture;
    this.gradeName.text = name;
    // A share of 150 reads "1.5%".
    this.gradeRate.text = `${share / 100}%`;
  }
}

/** How often a pool brings whom: the numbers that the server draws by. */
@registered("game.ui.summon.SummonRates")
export class SummonRates extends skinned(Dialog, "summon_rates") {
  declare data: number | undefined;
  override OnLoad(): void {
    super.OnLoad();
    const rates = Game.ConfigData.getValue(CfgHead.summon_rate, Number(this.data));
    if (!rates) return;
    const { grade1, grade2, grade3, grade4, grade5, pieces, sureGrade, sureAfter } = rates;
    // Pictures count from 1, so grade1 at i = 0 gets picture 1.
    const spirits = [grade1, grade2, grade3, grade4, grade5].map((share, i) => ({
      picture: `assets/icon/spirit/summon_evaluate_${i + 1}.png`,
      name: text("summon.rate_spirit"),
      share,
    }));
    const rest = { picture: "assets/common/iconPiece.png", name: text("summon.rate_pieces"), share: pieces };
    this.listRows(this.list, RateRow);
    // What can't be drawn, with a share of 0, gets no row.
    this.list.items = [...spirits.reverse(), rest].filter(({ share }) => share > 0);
    // A sureAfter of 9 is told as 10; without a sureGrade another text stands here.
    this.promise.text = sureGrade ? text("summon.rate_promise", sureAfter + 1) : text("summon.rate_twice");
  }
}
