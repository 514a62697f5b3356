import { EventOpt } from "#protocol/requests/events";
import type { Feature } from "../../game/feature";
import { EventGifts, tryToGain } from "../../own/events";
import { powerOf } from "../../own/spirits";
import { card, everybody } from "../../people/people";

const POWER_RACE = 25;

const gifts = new EventGifts(POWER_RACE, "fighting_power_rush_award", {
  count: (player) => powerOf(player),
  goal: ({ power }) => power,
  gift: ({ gift }) => gift,
});

export default {
  on: {
    DceFightCompetitionOpt(player, { type, param }) {
      const { res, drops } = tryToGain(player, () => (type === EventOpt.Claim ? gifts.claim(player, param) : []));
      const ranklist = everybody(player.world)
        .map((person) => ({ ...card(person), param: powerOf(person) }))
        .sort((a, b) => b.param - a.param)
        .map((person, place) => ({ ...person, rank: place + 1 }));
      const selfrank = ranklist.find(({ uid }) => uid === player.uid)?.rank ?? 0;
      const droplist = drops.length ? { drops } : undefined;
      const growuplist = gifts.tasks(player);
      player.send("DseFightCompetitionOpt", {
        res,
        type,
        param,
        growuplist,
        droplist,
        ranklist: { ranklist, selfrank },
      });
    },
  },
} satisfies Feature;
