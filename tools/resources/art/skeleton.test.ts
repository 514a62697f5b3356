/*
 * Checks the skeleton export from two sides. A tiny rig with one clip pins down exact timings and
 * offsets, then the rigs of the cast's spirits and guardians are exported and read back through
 * the engine's own reader, without packing a texture.
 */
import { describe, expect, test } from "vitest";
import { readSkeleton } from "../../../src/engine/skeleton/armature-data";
import { cast } from "./cast";
import { fighterClips } from "./figure/clips";
import { figureRig } from "./figure/rig";
import { type Clip, type Rig, skeletonJson } from "./skeleton";

function rig(clip: Clip): Rig {
  return {
    name: "test",
    scale: 1,
    bones: [
      { name: "root", parent: null, x: 10, y: 0 },
      { name: "arm", parent: "root", x: 14, y: -30 },
    ],
    slots: [{ name: "hand", bone: "arm" }],
    pieces: {},
    clips: { wave: clip },
  };
}

describe("skeletonJson", () => {
  test("fills every track up to the clip's end and cuts what goes beyond", () => {
    // The turn has no key at 0 and runs past 20, so both ends must be made up: 60 + (100 - 60) *
    // 10 / 20 = 80.
    const tracks = { arm: { turn: { 4: 0, 10: 60, 30: 100 } }, root: { alpha: { 0: 50 } } };
    const [armature] = skeletonJson(rig({ length: 20, tracks, events: [[6, "now"]] }), []).armature;
    const [{ bone, slot, frame }] = armature.animation ?? [];

    // The root has only alpha, which makes no bone timeline, so the arm comes first.
    const turns = bone?.[0].rotateFrame ?? [];
    expect(turns.map(({ duration, rotate }) => [duration, rotate])).toEqual([
      [4, 0],
      [6, 0],
      [10, 60],
      [0, 80],
    ]);
    // Alpha set on the root reaches the slot through its child bone.
    expect(slot).toEqual([{ name: "hand", colorFrame: [{ duration: 20, value: { aM: 50 } }] }]);
    expect(frame).toEqual([{ duration: 6 }, { duration: 14, events: [{ name: "now" }] }]);
    expect(armature.bone?.[1].transform).toEqual({ x: 4, y: -30 });
  });

  test.each([...cast.spirits, ...cast.guardians])(
    "$name can be read by the player, with every place that takes a touch",
    ({ model, look }) => {
      const made = figureRig(model, look, fighterClips, { scale: 1 });
      // Each slot's piece is looked up here by name, so none may be missing.
      const pieces = Object.keys(made.pieces).map((name) => ({
        name,
        left: 0,
        top: 0,
        width: 1,
        height: 1,
        x: 0,
        y: 0,
      }));
      const data = readSkeleton(skeletonJson(made, pieces)).get(model);
      expect(data?.slots.map(({ name }) => name)).toEqual(
        expect.arrayContaining(["lian", "shenti", "dabiyou", "dabizuo", "xiaobiyou", "xiaobizuo"]),
      );
      // Order counts here, unlike for the slots above.
      expect([...(data?.animations.keys() ?? [])]).toEqual(Object.keys(fighterClips));
    },
  );
});
