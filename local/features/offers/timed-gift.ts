/*
 * Brings one pack at a time, on sale for two hours. The pass decides when an offer appears and
 * clears one whose time is up, and a purchase clears it too. An id of 0 stands for no offer, both
 * in the stored state and in what the client is told.
 */
import { HOUR } from "#framework/time/seconds";
import { Refusal } from "#protocol/requests/common";
import { TimedGift } from "#protocol/requests/events";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import { kept, keptToday, type Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { showWhole } from "../../game/show";
import { row, rows } from "../../game/tables";
import { answer } from "../../own/answers";
import { mayUse } from "../../own/record";
import { doneToday } from "../../own/tally";
import { gift, pay, type Thing, thing } from "../../own/things";

const LASTS = 2 * HOUR;
/** It comes with this victory of a day: whoever has just lost has other plans. */
const VICTORY = 3;

/** Its icon on the home screen, with which it comes. */
const ICON = 2;

const offerOf = kept("timed-gift", () => ({ id: 0, end: 0 }));
const todayOf = keptToday("timed-gift-today", () => ({ wasThere: false }));

function offer(player: Player, id: number): void {
  Object.assign(offerOf(player), { id, end: player.world.now() + LASTS });
}

function buy(player: Player): Thing[] {
  const { id } = offerOf(player);
  // With no offer the id is 0, so this refusal rests on the table having no row 0.
  const pack = row("timed_gift", id) ?? refuse(Refusal.ActivityOver);
  // Payment comes before the offer is cleared, so an offer that could not be paid for still
  // stands.
  pay(player, [thing(DropType.Cash, 0, pack.Price)]);
  offerOf(player).id = 0;
  return gift(pack.GiftID);
}

const news = (player: Player) => ({ timegiftid: offerOf(player).id, endtime: String(offerOf(player).end) });

export default {
  commands: { setoffer: offer },
  shows: [showWhole("DseTimeLimitGiftData", news)],
  pass(player) {
    if (!mayUse(player, row("main_activity", ICON)?.levelId ?? 0)) return;
    const now = player.world.now();
    const running = offerOf(player);
    const today = todayOf(player);
    // An offer that has run out must be cleared first, or the next line would take it for a
    // running one and no new offer could ever follow.
    if (running.id && now >= running.end) running.id = 0;
    if (running.id || today.wasThere || doneToday(player, "wins") < VICTORY) return;
    // Noted as soon as the offer comes, so buying it or letting it run out does not bring a second
    // one the same day.
    today.wasThere = true;
    const all = rows("timed_gift");
    // The day picks the row, the same for all players of a world: with 4 rows, day 10 gives index
    // 2.
    offer(player, all[player.world.day() % all.length].id);
  },
  fills: {
    DseTimeLimitGiftData: { timegiftid: "always", endtime: "always", droplist: [2] },
  },
  on: {
    DceTimeLimitGiftData(player, { type }) {
      const act = () => (type === TimedGift.Buy ? buy(player) : []);
      answer(player, "DseTimeLimitGiftData", { type }, act, (droplist) => ({ ...news(player), droplist }));
    },
  },
} satisfies Feature;
