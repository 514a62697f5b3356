/*
 * Turns the text of the conversations into table rows, one for each spoken line. It reads the text
 * once and carries group, backdrop and left-hand speaker from a heading down to the lines below
 * it, so the order of lines matters. Pictures come from the cast, and an unknown speaker throws.
 */
import { cast, upsetForms } from "./cast";
import type { Row } from "./sheet";

const MOODS = "喜怒哀惊疑汗困爱";
const PLAYER = "守灯人";
const faces = new Map([
  [PLAYER, "story_player"],
  ...cast.spirits.map(({ id, name }) => [name, `story_${id}`] as const),
]);
const upsetFaces = new Map(upsetForms.map(({ id, name }) => [name, `story_${id}_upset`]));

/** Where a mood's picture stands beside the speaker on the left and on the right. */
const BESIDE = [
  [430, 520],
  [570, 520],
];

/** Reads conversations written as "name(mood)：words"; resource/tables/stories.txt tells the form. */
export function parseStories(text: string): Row[] {
  const rows: Row[] = [];
  let group: number | undefined;
  let backdrop = "";
  let left: string | undefined;
  for (const line of text.split("\n")) {
    const heading = /^= (\d+) (\d+)$/.exec(line);
    if (heading) {
      group = Number(heading[1]);
      backdrop = `assets/battle_bg/battle_background${heading[2]}.jpg`;
      left = undefined;
    } else if (group && line.startsWith("? ")) {
      // A choice belongs to the line spoken just before it, so its columns are merged into the
      // last row.
      Object.assign(rows[rows.length - 1], choice(line.slice(2)));
    } else if (group && line) {
      const spoken = /^([^：(]+)(?:\((.)\))?：(.+)$/.exec(line);
      if (!spoken) throw new Error(`stories.txt: nobody says "${line}"`);
      const [, name, mood, words] = spoken;
      const face = faces.get(name);
      if (!face) throw new Error(`stories.txt: who is ${name}?`);
      // Whoever speaks first under a heading stands on the left, everyone else on the right.
      left ??= name;
      const side = name === left ? 0 : 1;
      const isUpset = mood === "哀" || mood === "惊";
      // Looks count from 1: 喜 gives 1, 哀 gives 3. Without a mood, or with one outside the list, it
      // is 0 and the row gets no look columns.
      const look = mood ? MOODS.indexOf(mood) + 1 : 0;
      rows.push({
        id: rows.length + 1,
        DialogueGroup: group,
        Role_name_l: name === PLAYER ? `${name}（我）` : name,
        Role_pos: side + 1,
        Role_res: (isUpset && upsetFaces.get(name)) || face,
        Bg_pic: backdrop,
        ...(look ? { look, look_locate: BESIDE[side] } : {}),
        Context_l: words,
      });
    }
  }
  return rows;
}

function choice(text: string): Row {
  const [first, second] = text.split("|").map((answer) => answer.split("->").map((part) => part.trim()));
  return {
    If_choose: 1,
    option1_l: first[0],
    option1next: Number(first[1]),
    option2_l: second[0],
    option2next: Number(second[1]),
  };
}
