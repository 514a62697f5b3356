/*
 * Drives an emitter by hand through a test stage: it is started before it has a stage, a texture
 * or a configuration, pauses while off the stage, and completes twice, once by running dry and
 * once by vanishing.
 */
import { expect, test } from "vitest";
import { UIEvent } from "../events";
import { emptyTexture } from "../resources/picture";
import { createTestStage } from "../testing";
import { GravityParticles } from "./gravity-particles";

/**
 * 20 particles over 0.5 s make 40 a second; the keys left out keep their defaults, such as size 16
 * and angle 0.
 */
const plist = `<?xml version="1.0"?><plist version="1.0"><dict>
  <key>maxParticles</key><integer>20</integer>
  <key>particleLifespan</key><real>0.5</real>
  <key>speed</key><real>100</real>
  <key>gravityy</key><real>200</real>
  <key>textureFileName</key><string>petal.png</string>
  <key>blendFuncDestination</key><integer>1</integer>
</dict></plist>`;

test("a start is kept until the files are there, and ends with the last particle", () => {
  const stage = createTestStage();
  const petals = new GravityParticles();
  let ends = 0;
  petals.on(UIEvent.Complete, () => ends++);
  petals.start(300);
  stage.addChild(petals);
  stage.step(100);
  expect(petals.particleCount).toBe(0);

  petals.setup(emptyTexture(16, 16), plist);
  expect(petals.blendMode).toBe("add");
  stage.step(200);
  expect(petals.particleCount).toBeGreaterThan(5);
  // thrown to the right, drawn down
  const { tx, ty } = petals.children[0].localTransform;
  expect(tx).toBeGreaterThan(5);
  expect(ty).toBeGreaterThan(-8);

  petals.removeFromParent();
  stage.step(1000);
  expect(ends).toBe(0);
  stage.addChild(petals);
  // About 100 of the 300 ms of emitting are left, and the last particle lives 500 ms more, so 700
  // suffice.
  stage.step(700);
  expect([petals.particleCount, ends]).toEqual([0, 1]);

  petals.start();
  stage.step(5000);
  expect(petals.particleCount).toBeGreaterThan(10);
  expect(petals.children.length).toBeLessThanOrEqual(20);
  petals.stop(true);
  stage.step(50);
  expect(ends).toBe(2);
});
