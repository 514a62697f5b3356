import { byId, type Row, type Tables } from "./sheet";

/**
 * The stats that bonuses name, by number: the codex sums them up under these numbers.
 * Odd ones up to 7 are plain values, all others hundredths of a percent.
 */
const STATS: [name: string, picture: string][] = [
  ["攻击", "buff_attack"],
  ["攻击", "buff_attack"],
  ["防御", "buff_defence"],
  ["防御", "buff_defence"],
  ["生命", "buff_health"],
  ["生命", "buff_health"],
  ["速度", "buff_speed"],
  ["命中", "buff_hit"],
  ["闪避", "buff_dodge"],
  ["暴击", "buff_crit"],
  ["抗暴", "buff_anticrit"],
];

const isPlain = (stat: number) => stat <= 7 && stat % 2 === 1;

export function statTables(): Tables {
  const depict = STATS.map(([name, Pic], i): Row => {
    const id = i + 1;
    return {
      id,
      Type: isPlain(id) ? 0 : 1,
      depict_l: name,
      depictAll_l: `全体${name}`,
      rise_l: `${name}提升`,
      descend_l: `${name}下降`,
      Pic,
    };
  });
  return {
    buff_depict: byId(depict),
    fighting_buff_name: byId(STATS.map(([name], i) => ({ id: i + 1, name_0_l: name, name_1_l: `全体${name}` }))),
  };
}
