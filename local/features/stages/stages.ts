/*
 * Answers requests about story stages: it sends chapter data, opens star boxes and sells resets of
 * the daily fight count. Stars and opened boxes live in stagesOf, today's fights and resets in
 * todayOf, which sweeping reads as well. A box that can be opened has state 0 and an opened one
 * state 1; other states are refused as not yet earned. Both the dots and the opening go by these
 * states, and a show tells the client when they or the scenes change.
 */
import { Refusal } from "#protocol/requests/common";
import { Privilege } from "#protocol/requests/options";
import { StageLine, StageRefusal } from "#protocol/requests/stages";
import { DropType } from "#rules/drop-type";
import { isElite } from "#rules/stages/stage-id";
import { ACTIVE_TIP_TYPE } from "#runtime/system/game-dot";
import { strategiesFor } from "../../fight/strategies";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { attempt, refuse } from "../../game/refusal";
import { show } from "../../game/show";
import { privilege, row, rows } from "../../game/tables";
import { answer } from "../../own/answers";
import { recordOf, vipLevel } from "../../own/record";
import { allChapters, CHAPTERS, chapterInfo, stageInfo, stageRow, stagesOf, todayOf } from "../../own/stages";
import { gift, pay, type Thing, thing } from "../../own/things";

const ALL = -1;

function openBox(player: Player, line: number, chapter: number, scene: number): Thing[] {
  const info = chapterInfo(player, line, chapter);
  const isChapterBox = line === StageLine.Elite;
  // On the elite line the whole chapter has one box; otherwise a scene has its own, with scenes
  // counted from 1. A scene outside the list gives undefined here and ends in the second refusal,
  // before the list is read again below.
  const state = isChapterBox ? info.awardstate : info.scenelist[scene - 1]?.awardstate;
  if (state === 1) refuse(Refusal.AlreadyTaken);
  if (state !== 0) refuse(Refusal.ConditionMissing);
  const stages = (isChapterBox ? info.scenelist : [info.scenelist[scene - 1]]).flatMap(({ stagelist }) => stagelist);
  // The reward id stands on one of the stages that the box covers, so the first one above zero is
  // taken: 0, 0, 12 gives 12.
  const reward =
    stages.map(({ stageid }) => stageRow(stageid).starReward).find((id) => id > 0) ?? refuse(Refusal.Invalid);
  // Scene 2 of chapter 3 is kept as 302, the box of elite chapter 3 as plain 3, so both kinds fit
  // in one list.
  stagesOf(player).boxes.push(isChapterBox ? chapter : 100 * chapter + scene);
  return gift(reward);
}

function reset(player: Player, id: number): void {
  const today = todayOf(player);
  const { resetCost } = stageRow(id);
  const bought = today.resets[id] ?? 0;
  const allowed = isElite(id)
    ? privilege(Privilege.EliteResets, vipLevel(recordOf(player)))
    : (row("stage_data", id)?.resetCount ?? 0);
  if (bought >= allowed) refuse(StageRefusal.NoResetsLeft);
  // Further resets on the same day move along the price list, and its last price then holds: with
  // three prices, the fifth reset (bought is 4) reads index 2. Payment comes before the writes
  // below, so a refusal thrown in it leaves them undone.
  pay(player, [thing(DropType.Cash, 0, resetCost[Math.min(bought, resetCost.length - 1)])]);
  today.resets[id] = bought + 1;
  // Sweeping adds to this count and compares it with the daily limit, so zero frees the full
  // number of fights again.
  today.times[id] = 0;
}

function boxWaits(player: Player, line: number): boolean {
  const chapters = allChapters(player, line);
  return chapters.some(({ awardstate, scenelist }) =>
    [awardstate, ...scenelist.map((scene) => scene.awardstate)].includes(0),
  );
}

/** Other people's fights come with each stage. */
function withStrategies(player: Player, chapters: ReturnType<typeof allChapters>) {
  // Asked for once and then used for all stages. The spreads below build new objects, so the
  // chapters passed in keep their shape.
  const strategies = strategiesFor(player);
  return chapters.map((chapter) => ({
    ...chapter,
    scenelist: chapter.scenelist.map((scene) => ({
      ...scene,
      stagelist: scene.stagelist.map((stage) => ({ ...stage, strategylist: strategies(stage.stageid) })),
    })),
  }));
}

/** Once a client is there, it hears of each chapter in which something has changed. */
const chapterChanges = (type: number) =>
  show<string[]>((player, known) => {
    const chapters = allChapters(player, type);
    // The texts are made before strategies are added, so a change in strategies alone sends
    // nothing.
    const now = chapters.map(({ awardstate, scenelist }) => JSON.stringify([awardstate, scenelist]));
    // A chapter with no earlier text is not sent: at the first look nothing is known, and a newly
    // added one is compared from the next look on.
    const changed = chapters.filter((_, i) => known?.[i] && known[i] !== now[i]);
    for (const chapterinfo of changed.length ? withStrategies(player, changed) : [])
      player.send("DseStageInfo", { type, chapterinfo });
    return now;
  });

export default {
  dots: {
    [ACTIVE_TIP_TYPE.ACTIVE_TIP_STAGESTAR_AWARD]: (player) => boxWaits(player, StageLine.Normal),
    [ACTIVE_TIP_TYPE.ACTIVE_TIP_ELISTAGESTAR_AWARD]: (player) => boxWaits(player, StageLine.Elite),
  },
  shows: [StageLine.Normal, StageLine.Elite].map(chapterChanges),
  commands: {
    /** Passes all stages of a line up to one. */
    setstage(player, last) {
      const { stars } = stagesOf(player);
      // Comes before the loop, so an id that stageRow refuses stops the command while the stars
      // are still untouched.
      stageRow(last);
      for (const { id } of isElite(last) ? rows("stage_special_data") : rows("stage_data")) {
        // Stars already won stay, so a 2 is not raised to 3. Later stages of the same line lose
        // theirs, and the other line is not touched.
        if (id <= last) stars[id] ??= 3;
        else delete stars[id];
      }
    },
  },
  fills: {
    DseStageAward: { drops: "always" },
  },
  on: {
    DceStageInfo(player, { type, chapterid }) {
      const line = type === StageLine.Elite ? StageLine.Elite : StageLine.Normal;
      const chapters = allChapters(player, line);
      if (chapterid === ALL) player.send("DseStageInfo", { type: line, allchapter: withStrategies(player, chapters) });
      else {
        // A number outside 1 to CHAPTERS falls back to the last chapter of the list: 0 becomes 4
        // when there are four.
        const chapter = chapterid > 0 && chapterid <= CHAPTERS ? chapterid : chapters.length;
        const [chapterinfo] = withStrategies(player, [chapterInfo(player, line, chapter)]);
        player.send("DseStageInfo", { type: line, chapterinfo });
      }
    },
    DceStageList: (player, { type, stagelist }) =>
      player.send("DseStageList", { type, stageinfo: stagelist.map((id) => stageInfo(player, id)) }),
    DceStageAward(player, { type, chapterid, sceneid }) {
      const act = () => openBox(player, type, chapterid, sceneid);
      answer(player, "DseStageAward", { type, chapterid, sceneid }, act, (drops) => ({ drops }));
    },
    DceStageReset: (player, { stageid }) =>
      player.send("DseStageReset", { res: attempt(() => reset(player, stageid)) }),
  },
} satisfies Feature;
