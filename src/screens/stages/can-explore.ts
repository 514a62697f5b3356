import { StoryStage } from "#rules";
import { GetEnterInfoByID } from "../feature-gate";

const EXPLORATION = 61;
/** Exploration begins after this stage. */
const FIRST_STAGES = 10103;

export const canExplore = () => (StoryStage.Instance.NextStage ?? 0) > FIRST_STAGES && GetEnterInfoByID(EXPLORATION);
