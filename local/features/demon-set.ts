/*
 * Lets players light the pages they have, and claim a reward once for each chapter and each spirit
 * whose pages are all lit. act checks the request, changes the record of pagesOf and returns the
 * reward; the handler then builds an answer with the full state.
 */
import type { DceMonsterManualOpt } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { MonsterManualOpt } from "#protocol/requests/demon-set";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../game/feature";
import type { Player } from "../game/player";
import { refuse } from "../game/refusal";
import { row, rows } from "../game/tables";
import { answer } from "../own/answers";
import { pagesOf } from "../own/pages";
import { gift, type Thing, thing } from "../own/things";

const spiritReward = [thing(DropType.Cash, 0, 100)];

function act(player: Player, { type, param }: DceMonsterManualOpt): Thing[] {
  const set = pagesOf(player);
  if (type === MonsterManualOpt.State) return [];
  if (type === MonsterManualOpt.Light) {
    // A page is missing, false while it can be lit, or true once it is. Comparing with false
    // refuses both a missing page and one that is lit already.
    if (set.pages[param] !== false) refuse(Refusal.ConditionMissing);
    set.pages[param] = true;
    return [];
  }
  // The two claims share the steps below. They differ in the column that groups the pages, in the
  // list of what was taken and in the reward.
  const isChapter = type === MonsterManualOpt.ClaimChapter;
  const taken = isChapter ? set.chapters : set.spirits;
  const pages = rows("all_demon_set_debris").filter((page) => (isChapter ? page.chapter : page.spirit) === param);
  if (taken.includes(param)) refuse(Refusal.AlreadyTaken);
  // every is true for an empty list, so the length has to be checked too, or a param without pages
  // would be paid. With three of four pages lit the claim is refused.
  if (pages.length === 0 || !pages.every(({ id }) => set.pages[id])) refuse(Refusal.ConditionMissing);
  taken.push(param);
  return isChapter ? gift(row("all_demon_set_chapter", param)?.gift) : spiritReward;
}

export default {
  fills: {
    DseMonsterManualOpt: {
      manuallist: "always",
      monsterlist: "always",
      chapterlist: "always",
      reward: [MonsterManualOpt.Light, MonsterManualOpt.ClaimSpirit, MonsterManualOpt.ClaimChapter],
    },
  },
  on: {
    DceMonsterManualOpt(player, request) {
      // These are taken before act runs, so act has to change them in place. If it put a new list
      // into the record, the answer would show the old one.
      const { pages, spirits, chapters } = pagesOf(player);
      answer(
        player,
        "DseMonsterManualOpt",
        request,
        () => act(player, request),
        (reward) => ({
          reward,
          manuallist: Object.entries(pages).map(([id, award]) => ({ manualid: Number(id), award })),
          monsterlist: spirits,
          chapterlist: chapters,
        }),
      );
    },
  },
} satisfies Feature;
