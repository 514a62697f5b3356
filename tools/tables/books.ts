/*
 * Builds the research table and the two tables of the torn book from the sheets "study" and
 * "demon_pages". Both are taken as material, so the raw sheets do not become tables themselves.
 * Rows of a study hold lists with the level as index, while a page of the book is split into one
 * spirit row and several piece rows that point back to it.
 */
import { tidy } from "./formulas";
import { byId, type Row, type Tables } from "./sheet";
import { range, type Source, words } from "./source";

/** Research of level L costs what stands at L - 1, like the levels it asks for. */
function studies({ material }: Source): Row[] {
  return material("study").map((row): Row => {
    const levels = Number(row.levels);
    const steps = range(0, levels);
    // Level 0 gives nothing: with first 10 and step 5 the list runs 0, 10, 15, 20.
    const values = steps.map((level) => (level ? Number(row.first) + (level - 1) * Number(row.step) : 0));
    const needs = words(row.needs).map((need) => need.split(":").map(Number));
    // A need is written "5:3", study 5 at level 3. Slots without a need get -1 here and zeros in
    // the levels asked.
    const slots = range(0, 2).map((i) => needs[i]?.[0] ?? -1);
    // The level asked for rises by one every second level: from 3 it goes 3, 3, 4, 4, 5.
    const asked = range(0, 2).map((i) => [
      `PreStudyLevel${i + 1}`,
      steps.map((level) => (needs[i] ? needs[i][1] + Math.floor(level / 2) : 0)),
    ]);
    // Time grows by 1.3 a level and is then rounded: 10 minutes give 600, 780 and 1000 seconds.
    const common: Row = {
      id: row.id,
      Name_l: row.name,
      Info_l: row.text,
      Icon: row.icon,
      Type: row.type,
      Level: levels,
      CostTime: range(0, levels - 1).map((level) => tidy(Number(row.minutes) * 60 * 1.3 ** level)),
      PreStudy: slots,
      ...Object.fromEntries(asked),
      ReqLevel: row.reqLevel,
      CostItemID: 0,
      CostItemCount: steps.map(() => 0),
    };
    // The stat goes into either the Develop or the Bonus columns; the other pair stays 0 and
    // empty.
    const stat = row.type === 1;
    return {
      ...common,
      DevelopBuffType: stat ? row.stat : 0,
      DevelopBuffValue: stat ? values : [],
      BonusType: stat ? 0 : row.stat,
      AdditionNumber: stat ? [] : values,
      AdditionItem: steps.map(() => 1),
      AdditionType: steps.map(() => 1201),
      Remarks_l: row.remark ?? "",
    };
  });
}

/** The torn book: its pages by spirit, and the pieces they are made of. */
export function demonSet({ material }: Source) {
  const spirits: Row[] = [];
  const pieces: Row[] = [];
  for (const { spirit, chapter, name, pieces: text } of material("demon_pages")) {
    const texts = String(text).split(" / ");
    // Ids follow the order of the sheet, so a row put in the middle renumbers all after it.
    const id = spirits.length + 1;
    const order = spirits.filter((other) => other.chapter === chapter).length + 1;
    const looks = { image: `half_${spirit}`, head: `circle_${spirit}`, seal: "seal_done" };
    spirits.push({ id, chapter, order, number_pieces: texts.length, ...looks });
    // The numerals in the name reach to six, which bounds the pieces of a page.
    texts.forEach((describe_l, part) => {
      pieces.push({
        id: pieces.length + 1,
        chapter,
        spirit: id,
        parts: part + 1,
        name_l: `残页·${name}${"一二三四五六"[part]}`,
        quality: 4,
        resources: "icon_ink",
        describe_l,
        introduce_l: "从《百灵册》上撕下来的一页，边上有爪印。",
      });
    });
  }
  return { all_demon_set_spirit: byId(spirits), all_demon_set_debris: byId(pieces) };
}

export function bookTables(source: Source): Tables {
  return { study_data: byId(studies(source)), ...demonSet(source) };
}
