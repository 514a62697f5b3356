/*
 * Checks which steps planAction writes for a server action, and in what order. Each case goes
 * through plan, which sends the action through the message codec, calls planAction with a small
 * made-up view of the fight, and joins the steps into one line of short words. The tables cover
 * strikes, fury skills, effects, bad data and reserves; the later tests change single parts of the
 * view.
 */
import { expect, test } from "vitest";
import { type BattleAction, type MessageFields, messageType } from "#protocol";
import { type PlanView, planAction } from "./plan";
import type { Step } from "./steps";

/** Own fighters are a0 to a4, enemies b0 to b4; b9 never came to the fight. */
const slotOf = (id: string) => (/^[ab][0-4]$/.test(id) ? Number(id[1]) + (id[0] === "b" ? 5 : 0) : undefined);

/**
 * For the ids from 31 to 39 the second digit repeats the FurySkillType. 39 has a kind that the
 * planner doesn't handle, 7 has no skill type, and 404 is left out on purpose.
 */
const skills: Record<number, { SkillType: number; FurySkillType: number } | undefined> = {
  1: { SkillType: 1, FurySkillType: 0 },
  31: { SkillType: 3, FurySkillType: 1 },
  34: { SkillType: 3, FurySkillType: 4 },
  39: { SkillType: 3, FurySkillType: 9 },
  7: { SkillType: 0, FurySkillType: 0 },
};

/** Short words for steps: what is done, and the one thing that tells it from others of its kind. */
function brief(step: Step): string {
  // Fields that aren't printed, such as isBeside or the length of a talk, aren't checked by these
  // tests.
  switch (step.do) {
    case "pan":
      return `pan${step.place}`;
    case "zoom":
      return `zoom${step.scale}`;
    case "wait":
      return `wait${step.ms}`;
    case "talk":
      return `talk${step.slot}`;
    case "launch":
      return `launch>${step.at}`;
    case "cartoon":
      return `cartoon>${step.targets.map(({ id }) => id)}`;
    case "cartoonOn":
      // The question mark tells a cartoon that only shows from one that carries a target.
      return `cartoon>${step.at}${step.target ? "" : "?"} ${step.index}/${step.count}`;
    case "effect":
      return `effect${step.type}>${step.id}`;
    case "grade":
      return `grade${step.grade}`;
    case "reserve":
      return `${step.id}=>${step.fighter.id}`;
    case "problem":
      return "problem";
    default:
      return `${step.do}:${step.id}`;
  }
}

/**
 * Encoding and decoding fills in what a case leaves out, so absent lists arrive empty and
 * planAction can read their length. The given view parts override the defaults.
 */
function plan(action: MessageFields<BattleAction>, view: Partial<PlanView> = {}): string {
  const type = messageType("BattleAction");
  const steps = planAction(type.decode(type.encode(action).finish()), {
    isCalm: false,
    isUnattended: true,
    isDeciding: false,
    slotOf,
    skill: (id) => skills[id],
    isNamedEvent: (event) => event === 5,
    lines: [],
    // Reserve ids such as br0 are unknown to slotOf, yet effects on them are still planned.
    reserve: (slot, index) => ({ id: `${slot < 5 ? "a" : "b"}r${index}` }) as never,
    // With everybody alive, the last camera move after an enemy's reserve never comes up.
    wasAlive: () => true,
    ...view,
  });
  return steps.map(brief).join(", ");
}

const hit = (id: string) => ({ id, hit: true, damage: 9 });
const miss = (id: string) => ({ id, hit: false });
/**
 * Type 0 yields no effect step. Only the first event counts, and here just event 5 is announced.
 */
const effect = (id: string, type: number, ...buffeventlist: number[]) => ({ id, effectinfo: { type, buffeventlist } });

// An own strike pans to each further target, while an enemy's waits 100 ms between blows. Targets
// without a slot, such as b9, are dropped before planning. Start effects replace the whole strike,
// and a grade needs every target hit.
test.each<[string, MessageFields<BattleAction>, string]>([
  [
    "own strike on three",
    { attackid: "a1", skillid: 1, targetlist: [hit("b0"), miss("b3"), hit("b9")] },
    "pan0, swing:a1, fightEffect:a1, flash:a1, launch>b0, hit:b0, pan3, launch>b3, miss:b3",
  ],
  [
    "enemy strike on two, with an effect",
    {
      attackid: "b3",
      skillid: 1,
      targetlist: [hit("a0"), miss("a4")],
      effectlist: [effect("a0", 101)],
    },
    "pan3, swing:b3, fightEffect:b3, hit:a0, wait100, miss:a4, effect101>a0",
  ],
  [
    "own fury on each of two",
    { attackid: "a2", skillid: 34, skillparam: 5, targetlist: [hit("b1"), hit("b2")], effectlist: [effect("b1", 105)] },
    "windUp:a2, zoom0.5, cartoon>b1 1/2, cartoon>b2 2/2, effect105>b1, grade5, wait400, zoom1",
  ],
  [
    "own fury on all, one missed",
    { attackid: "a2", skillid: 31, skillparam: 5, targetlist: [hit("b1"), miss("b2")] },
    "windUp:a2, zoom0.5, cartoon>b1,b2, zoom1",
  ],
  [
    "enemy fury on us",
    { attackid: "b4", skillid: 31, skillparam: 1, targetlist: [hit("a2")] },
    "pan4, warn:b4, cartoon>a2, grade1",
  ],
  [
    "enemy fury for its friends",
    { attackid: "b4", skillid: 34, effectlist: [effect("b0", 2), effect("b1", 2, 5)] },
    "zoom0.7, warn:b4, cartoon>b0? 1/2, cartoon>b1? 2/2, effect2>b0, incanter:b1, effect2>b1, wait400, zoom1",
  ],
  [
    "start effects stand alone",
    { attackid: "x", skillid: 1, starteffectlist: [effect("a0", 4), effect("a1", 0)], targetlist: [hit("b1")] },
    "effect4>a0, wait400",
  ],
  [
    "a skill that no table knows",
    { attackid: "a0", skillid: 404, effectlist: [effect("a0", 2)] },
    "problem, effect2>a0",
  ],
  ["a skill without a type", { attackid: "a0", skillid: 7 }, "problem"],
  ["a fury skill of no known kind", { attackid: "a0", skillid: 39 }, "windUp:a0, zoom0.5, problem, zoom1"],
  ["an attacker who isn't there", { attackid: "x", skillid: 1, targetlist: [hit("b1")] }, "problem"],
  [
    "reserves of both sides, and what a death sets off",
    {
      attackid: "a0",
      skillid: 1,
      deadspiritslist: [
        { id: "b1", reserverpos: 0 },
        { id: "b2", reserverpos: -1 },
        { id: "a3", reserverpos: 1 },
      ],
      deadeffectlist: [effect("a0", 1), effect("br0", 4)],
    },
    "swing:a0, fightEffect:a0, pan1, b1=>br0, a3=>ar1, effect1>a0, effect4>br0",
  ],
])("%s", (_name, action, steps) => {
  expect(plan(action)).toBe(steps);
});

test("what depends on the fight", () => {
  const cast = { attackid: "a2", skillid: 31, targetlist: [miss("b1")] };
  // Played by hand, the cast has no wind-up of its own. The missed target keeps the grade out of
  // all three plans.
  expect(plan(cast, { isUnattended: false })).toBe("zoom0.5, cartoon>b1, zoom1");
  // A calm camera skips only the zoom to 0.5; the return to 1 is planned all the same.
  expect(plan(cast, { isCalm: true })).toBe("windUp:a2, cartoon>b1, zoom1");
  expect(plan(cast, { isDeciding: true })).toBe("windUp:a2, zoom0.5, cartoon>b1");
  const lines = [
    { Camp: 1, Position: 3, Txt_l: "灯！", Interval: 900 },
    { Camp: 0, Position: 2, Txt_l: "不给！", Interval: 900 },
  ];
  // Positions count from 1. Camp 1, position 3 is place 2, which gives pan2 and slot 2 + 5 = 7;
  // camp 0, position 2 is slot 1 and needs no pan.
  expect(plan(cast, { lines })).toMatch(/^pan2, talk7, talk1, windUp/);
});

// The numbers are the slots still alive: 5 and 6 are the left pair, 8 and 9 the right. The fallen
// b2 has slot 7, the middle, which must be empty too before the camera moves on.
test.each([
  ["the left pair is empty", [8, 9], ", pan3"],
  ["the right pair is empty", [5, 6], ", pan1"],
  ["somebody stands on both sides", [5, 9], ""],
])("after an enemy's reserve the camera looks for company: %s", (_name, alive, last) => {
  // Without targets the strike has no pan or launch, so the pans in the result come from the
  // reserve alone.
  const action = { attackid: "a0", skillid: 1, deadspiritslist: [{ id: "b2", reserverpos: 0 }] };
  const view = { wasAlive: (slot: number) => alive.includes(slot) };
  expect(plan(action, view)).toBe(`swing:a0, fightEffect:a0, pan2, b2=>br0${last}`);
});
