/*
 * Keeps a player's book of demon pages: lights single pages and gives a reward once all pages of a
 * spirit or chapter are lit. The reply reads the whole book after the action, whether it succeeded
 * or not.
 */
import type { DceMonsterManualOpt } from "#protocol";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { attempt, refuse } from "../../game/refusal";
import { row, rows } from "../../game/tables";
import { pagesOf } from "../../own/pages";
import { gain, gift, type Thing, thing } from "../../own/things";

const STATE = 1;
const LIGHT = 2;
/** 3 takes the reward of a spirit, 4 that of a chapter. */
const CHAPTER = 4;

const spiritReward = [thing(DropType.Cash, 0, 100)];

function act(player: Player, { type, param }: DceMonsterManualOpt): Thing[] {
  const set = pagesOf(player);
  if (type === STATE) return [];
  if (type === LIGHT) {
    // A page is false while it waits to be lit and true afterwards. A missing page is undefined,
    // so it is refused just like one already lit.
    if (set.pages[param] !== false) refuse(4);
    set.pages[param] = true;
    return [];
  }
  const isChapter = type === CHAPTER;
  // This is the list in the record itself, not a copy, so the push below is what prevents a second
  // reward.
  const taken = isChapter ? set.chapters : set.spirits;
  const pages = rows("all_demon_set_debris").filter((page) => (isChapter ? page.chapter : page.spirit) === param);
  if (taken.includes(param)) refuse(6);
  // The test for length is needed because every() holds for an empty list, and an unknown id would
  // earn a reward.
  if (pages.length === 0 || !pages.every(({ id }) => set.pages[id])) refuse(4);
  taken.push(param);
  return gain(player, isChapter ? gift(row("all_demon_set_chapter", param)?.gift) : spiritReward);
}

export default {
  on: {
    DceMonsterManualOpt(player, request) {
      const { type, param } = request;
      let drops: Thing[] = [];
      const res = attempt(() => {
        drops = act(player, request);
      });
      const { pages, spirits, chapters } = pagesOf(player);
      player.send("DseMonsterManualOpt", {
        res,
        type,
        param,
        reward: { drops },
        manuallist: Object.entries(pages).map(([id, award]) => ({ manualid: Number(id), award })),
        monsterlist: spirits,
        chapterlist: chapters,
      });
    },
  },
} satisfies Feature;
