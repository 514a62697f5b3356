/*
 * Holds a race by power, with gifts for reaching set amounts along the way. The gifts count by the
 * race's own value for the player, so both go by the same number. A claim goes to the gifts; other
 * requests just get the current lists.
 */
import { EventGroup, EventOpt } from "#protocol/requests/events";
import type { Feature } from "../../game/feature";
import { rows } from "../../game/tables";
import { answer } from "../../own/answers";
import { EventGifts } from "../../own/events";
import { powerOf } from "../../own/strength";
import { effort, Race } from "../../people/race";
import { strengthOf } from "../../people/resident";

const race = new Race({
  group: EventGroup.PowerRace,
  places: () => rows("fighting_power_rush_rank_award"),
  // The value never falls: with 900 reached before and a power of 850 now, it stays 900.
  value: (player, before) => Math.max(before, powerOf(player)),
  // Someone with a strength of 1000 counts as 1000 plus an effort worked out from 50.
  rival: (person, gone) => strengthOf(person) + effort(person, gone, strengthOf(person) / 20),
  // the last day belongs to the results
  still: 79_200,
});

const gifts = new EventGifts(EventGroup.PowerRace, "fighting_power_rush_award", {
  count: (player) => race.valueOf(player),
  goal: ({ power }) => power,
  gift: ({ gift }) => gift,
});

export default {
  pass: (player) => race.pass(player),
  fills: {
    DseFightCompetitionOpt: { growuplist: "always", ranklist: "always", droplist: [EventOpt.Claim] },
  },
  on: {
    DceFightCompetitionOpt(player, { type, param }) {
      const act = () => (type === EventOpt.Claim ? gifts.claim(player, param) : []);
      answer(player, "DseFightCompetitionOpt", { type, param }, act, (droplist) => ({
        ranklist: race.ranking(player),
        growuplist: gifts.tasks(player),
        droplist,
      }));
    },
  },
} satisfies Feature;
