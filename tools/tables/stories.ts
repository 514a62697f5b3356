import { cast } from "./cast";
import type { Row } from "./sheet";

const MOODS = "喜怒哀惊疑汗困爱";
const faces = new Map(cast.spirits.map(({ id, name }) => [name, `story_${id}`]));

const PLAYER = "守灯人";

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
      Object.assign(rows[rows.length - 1], choice(line.slice(2)));
    } else if (group && line) {
      const spoken = /^([^：(]+)(?:\((.)\))?：(.+)$/.exec(line);
      if (!spoken) throw new Error(`stories.txt: nobody says "${line}"`);
      const [, name, mood, words] = spoken;
      const face = faces.get(name);
      if (!face && name !== PLAYER) throw new Error(`stories.txt: who is ${name}?`);
      if (face) left ??= name;
      const side = name === left ? 0 : 1;
      const look = mood ? MOODS.indexOf(mood) + 1 : 0;
      rows.push({
        id: rows.length + 1,
        DialogueGroup: group,
        Role_name_l: name === PLAYER ? `${name}（我）` : name,
        Role_pos: face ? side + 1 : 0,
        ...(face ? { Role_res: face } : {}),
        Bg_pic: backdrop,
        ...(look ? { look, look_locate: BESIDE[side] } : {}),
        Context_l: words,
      });
    }
  }
  for (const [place, row] of rows.entries()) if (!row.Role_res) Object.assign(row, listenerOf(rows, place));
  return rows;
}

/** Nobody sees the player: whoever is spoken to stands there. */
function listenerOf(rows: Row[], place: number): Row | undefined {
  const { DialogueGroup } = rows[place];
  const others = [rows[place - 1], ...rows.slice(place + 1)];
  const listener = others.find((row) => row?.DialogueGroup === DialogueGroup && row.Role_res);
  return listener && { Role_pos: listener.Role_pos, Role_res: listener.Role_res };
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
