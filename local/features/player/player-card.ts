/*
 * Answers a query for a player's card, found by uid and gathered from the person's record,
 * line-up, guild and gear. An unknown uid is answered with a refusal code and the uid alone.
 */
import { Refusal } from "#protocol/requests/common";
import type { Feature } from "../../game/feature";
import { equipmentOf, pieceInfo } from "../../own/equipment";
import { guardiansOf } from "../../own/guardians";
import { incantersOf } from "../../own/incanters";
import { recordOf } from "../../own/record";
import { lineUpOf, spiritsOf } from "../../own/spirits";
import { spiritInfo } from "../../own/strength";
import { guildOf, NO_GUILD } from "../../people/guilds";
import { card, personByUid } from "../../people/people";

export default {
  on: {
    DceQueryUserInfo(player, { uid }) {
      const person = personByUid(player.world, uid);
      if (!person) {
        player.send("DseQueryUserInfo", { res: Refusal.UnknownPlayer, uid });
        return;
      }
      // Taken out of the card because the answer spells this field vipLevel. The rest is spread
      // into it unchanged.
      const { viplevel, ...who } = card(person);
      const { places } = lineUpOf(person);
      // All seven places are sent in order, an empty one with a spirit of tid 0. Equipment and
      // incanters are matched by place and not by spirit, so they show up even where no spirit
      // stands.
      const spiritlist = [1, 2, 3, 4, 5, 6, 7].map((place) => {
        const spirit = spiritsOf(person).list.find(({ tid }) => tid === places[place]);
        return {
          spiritinfo: spirit ? spiritInfo(person, spirit) : { tid: 0 },
          equipmentlist: equipmentOf(person)
            .pieces.filter(({ pos }) => pos === place)
            .map(pieceInfo),
          incanterlist: incantersOf(person).list.filter(({ pos }) => pos === place),
        };
      });
      player.send("DseQueryUserInfo", {
        ...who,
        res: 0,
        vipLevel: viplevel,
        guildname: guildOf(person)?.name,
        guildid: guildOf(person)?.id ?? NO_GUILD,
        usedsuitid: recordOf(person).suit,
        spiritlist,
        soldierguardianid: guardiansOf(person).fighting,
        issameserver: true,
      });
    },
  },
} satisfies Feature;
