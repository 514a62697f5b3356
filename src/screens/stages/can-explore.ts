/*
 * Decides whether exploration is open, from story progress and the feature gate.
 */
import { Gate } from "#protocol/requests/options";
import { StoryStage } from "#rules";
import { GetEnterInfoByID } from "../feature-gate";

/** Exploration begins after this stage. */
const FIRST_STAGES = 10103;

/**
 * 10103 itself is still too early; an unknown next stage counts as 0.
 */
export const canExplore = () =>
  (StoryStage.Instance.NextStage ?? 0) > FIRST_STAGES && GetEnterInfoByID(Gate.Exploration);
