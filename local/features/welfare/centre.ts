/*
 * Joins the separate pages of the welfare centre into one feature. Their states are merged into
 * one message, their red dots into one table and their operations into one lookup by type. A
 * request runs its operation through tryToGain and gets a single answer with the result code. The
 * purchase of the fund comes in apart from the requests, through sells.
 */
import { Refusal } from "#protocol/requests/common";
import { Offer } from "#protocol/requests/recharge";
import { DailyActivityOpt } from "#protocol/requests/welfare";
import type { Feature } from "../../game/feature";
import { refuse } from "../../game/refusal";
import { showWhole } from "../../game/show";
import { tryToGain } from "../../own/answers";
import { fundsOf } from "../../own/welfare/bought";
import { dailyRecharge } from "../../own/welfare/daily-recharge";
import { fund } from "../../own/welfare/fund";
import { investment } from "../../own/welfare/investment";
import { levelGifts } from "../../own/welfare/level-gifts";
import { meals } from "../../own/welfare/meals";
import type { WelfarePage } from "../../own/welfare/page";
import { signIn } from "../../own/welfare/sign-in";

const pages = [meals, signIn, levelGifts, dailyRecharge, investment, fund];
/**
 * Where two entries share a key the later one wins, so each operation belongs on one page only;
 * the merged states and dots follow the same rule.
 */
const on: WelfarePage["on"] = {
  [DailyActivityOpt.State]: () => [],
  [DailyActivityOpt.LookAtFund]: () => [],
  ...Object.assign({}, ...pages.map((page) => page.on)),
};

export default {
  shows: [
    showWhole("DseDailyActivityData", (player) => ({
      dailyactivitydata: Object.assign({}, ...pages.map((page) => page.state(player))),
    })),
  ],
  dots: Object.assign({}, ...pages.map(({ dots }) => dots)),
  sells(player, { id }) {
    if (id !== Offer.Fund) return [];
    // The flag goes up before the client is told, so whatever it asks next already finds the fund
    // bought.
    fundsOf(player).hasFund = true;
    player.send("DseDailyActivityOpt", { res: 0, type: DailyActivityOpt.FundBought });
    return [];
  },
  fills: {
    DseDailyActivityOpt: { droplist: [DailyActivityOpt.ClaimRecharge, DailyActivityOpt.ClaimFund] },
  },
  on: {
    DceDailyActivityOpt(player, { type, param }) {
      const act = on[type as DailyActivityOpt];
      // An unknown type is refused inside the callback, so it takes the same way into res as a
      // refusal by a page.
      const { res, gained } = tryToGain(player, () => (act ? act(player, param) : refuse(Refusal.Invalid)));
      // Other operations answer with a null droplist, even when something was gained.
      const isTold = type === DailyActivityOpt.ClaimRecharge || type === DailyActivityOpt.ClaimFund;
      player.send("DseDailyActivityOpt", { res, type, param, droplist: isTold ? gained : null });
    },
  },
} satisfies Feature;
