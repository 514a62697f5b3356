/*
 * Answers a level-up guide report by echoing its chapter and step.
 */
import type { Feature } from "../../game/feature";

export default {
  on: { DceLevelupGuide: (player, { chapter, step }) => player.send("DseLevelupGuide", { res: 0, chapter, step }) },
} satisfies Feature;
