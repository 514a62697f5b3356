import type { DailyActivityData, MessageFields } from "#protocol";
import type { DailyActivityOpt } from "#protocol/requests/welfare";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import type { Thing } from "../things";

/** One page of the welfare centre: they share their messages. */
export interface WelfarePage {
  state(player: Player): MessageFields<DailyActivityData>;
  /** What may be asked for, and what it brings. */
  on: { [Operation in DailyActivityOpt]?: (player: Player, param: number) => Thing[] };
  dots: Feature["dots"];
}
