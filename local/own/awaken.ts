import { Refusal } from "#protocol/requests/common";
import { Option } from "#protocol/requests/options";
import { kept, keptToday, type Player } from "../game/player";
import { refuse } from "../game/refusal";
import { option, row, rows } from "../game/tables";

/** Of a player who is well on the way. */
const STARS = { 1001: 3, 1002: 3, 1003: 2, 1004: 3, 1005: 2, 2001: 3, 2002: 3, 2003: 1, 3001: 2, 3002: 2, 4001: 3 };

/** The awaken challenge: stars by stage, and the rewards taken and bought for stars. */
export const awakenOf = kept("awaken", ({ isBeginner }) => ({
  stars: (isBeginner ? {} : STARS) as Record<number, number>,
  taken: [] as number[],
  bought: [] as number[],
}));
export const awakenToday = keptToday("awaken-today", () => ({ tries: 0, bought: 0, isRewarded: false }));

export const awakenLines = [1, 2, 3, 4];
const stagesOfLine = (line: number) => rows("awaken_new_data").filter(({ type }) => type === line);

/** The stages of a line that are passed: always the first ones. */
export const passedInLine = (player: Player, line: number) =>
  stagesOfLine(line).filter(({ id }) => id in awakenOf(player).stars);

/** A stage that the player may try. */
export function openStage(player: Player, id: number) {
  const stage = row("awaken_new_data", id) ?? refuse(Refusal.Invalid);
  const today = awakenToday(player);
  if (stage.levelNum > passedInLine(player, stage.type).length + 1) refuse(Refusal.StageLocked);
  if (today.tries >= option(Option.AwakenTries) + today.bought) refuse(Refusal.NoFightsLeft);
  return stage;
}
