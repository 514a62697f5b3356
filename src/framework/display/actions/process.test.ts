/*
 * Checks the order in which `Process` starts, ends and cancels its actions. Steps write their name
 * into a shared log when they start, and the name with a minus when they are cancelled; the queue
 * adds "end", so one string shows the whole run.
 */
import { expect, test, vi } from "vitest";
import { registerClass } from "#engine";
import { createTestStage } from "#engine/testing/index";
import { Action } from "./action";
import { Process } from "./process";

class Step extends Action {
  constructor(
    readonly name: string,
    waits: boolean,
    private readonly log: string[],
    private readonly isInstant = false,
  ) {
    super();
    this.WaitingToCompleted = waits;
  }

  override OnExecute(): void {
    this.log.push(this.name);
    // Finishes while `Execute` is still on the stack, which calls back into the running queue.
    if (this.isInstant) this.Finish();
  }

  override OnCancel(): void {
    this.log.push(`-${this.name}`);
  }
}

/** "a" waits, "A" doesn't; "!" after it ends inside its own start. */
function queue(actions: string) {
  const log: string[] = [];
  const steps = [...actions.matchAll(/(\w)(!?)/g)].map(
    ([, name, instant]) => new Step(name, name === name.toLowerCase(), log, instant === "!"),
  );
  const process = new Process();
  for (const step of steps) process.Add(step);
  process.AddProcessCompletedListener(() => log.push("end"));
  return { process, log, finish: (name: string) => steps.find((step) => step.name === name)?.Finish() };
}

// In "ABc" no two neighbours both wait, so all three start at once, and with A unfinished there is
// no end. In "abCd" finishing a starts b, C and d together, since C doesn't wait.
test.each([
  { actions: "", finish: "", order: "end" },
  { actions: "abc", finish: "abc", order: "a b c end" },
  { actions: "ABc", finish: "Bc", order: "A B c" },
  { actions: "ABc", finish: "cBA", order: "A B c end" },
  { actions: "aBc", finish: "", order: "a B c" },
  { actions: "abCd", finish: "ab", order: "a b C d" },
  { actions: "a!b!C!d!", finish: "", order: "a b C d end" },
  { actions: "a!bc!", finish: "b", order: "a b c end" },
])("queue '$actions', '$finish' finished: $order", ({ actions, finish, order }) => {
  const { process, log, finish: end } = queue(actions);
  process.Start();
  // A second start while actions run must not start or announce anything twice.
  if (finish) process.Start();
  for (const name of finish) end(name);
  expect(log.join(" ")).toBe(order);
});

// The nested `advance` returns at once and the outer loop starts the next action, so the stack
// stays flat; the log holds 2000 names and one end.
test("hundreds of instant actions end once and without recursion", () => {
  const { process, log } = queue("a!".repeat(2000));
  process.Start();
  expect(log).toHaveLength(2001);
  expect(log.at(-1)).toBe("end");
});

// When `act` is called, A and b run and c is still queued. `Clear` cancels c alone, so the two
// finishes below still bring the end; the other two detach from the running actions and stay
// silent.
test.each([
  { name: "Clear", act: (process: Process) => process.Clear(), order: "A b -c end" },
  { name: "Clear(true)", act: (process: Process) => process.Clear(true), order: "A b -c -A -b" },
  { name: "Stop", act: (process: Process) => process.Stop(), order: "A b -A -b" },
])("$name on a running queue", ({ act, order }) => {
  const { process, log, finish } = queue("Abc");
  process.Start();
  act(process);
  finish("A");
  finish("b");
  expect(log.join(" ")).toBe(order);
  expect(process.Count).toBe(0);
});

test("a queue that an action stops from its own start stays silent", () => {
  const { process, log } = queue("ab");
  const stopper = process.Peek() as Step;
  // Replaces the logging start, so "a" itself is missing from the log; b is dropped without being
  // started or cancelled.
  stopper.OnExecute = () => process.Stop();
  process.Start();
  expect(log).toEqual(["-a"]);
});

test("an action that fails, at its start or on its way, is cancelled and the queue goes on", () => {
  const complain = vi.spyOn(console, "error").mockReturnValue();
  const stage = createTestStage();
  const fail = () => {
    throw new Error("broken action");
  };
  class Walk extends Step {
    override OnUpdate = fail;
  }
  // Without this declared type `startUpdates` wouldn't subscribe the step, and its failing
  // `OnUpdate` wouldn't run.
  registerClass("test.Walk", Walk, "fw.core.IUpdates");
  const { process, log } = queue("ab!");
  const broken = process.Peek() as Step;
  broken.OnExecute = broken.OnCancel = fail;
  process.Add(new Walk("w", true, log));
  process.Start();
  expect(log).toEqual(["b", "w"]);
  stage.step(50);
  expect(log).toEqual(["b", "w", "-w", "end"]);
  // The start and the cancel of the first step and one tick of the last report an error each.
  expect(complain).toHaveBeenCalledTimes(3);
  complain.mockRestore();
});
