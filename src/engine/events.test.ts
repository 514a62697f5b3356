/*
 * Checks how events reach listeners: which registrations count as the same, what a change during a
 * dispatch affects, and that a failure stays with the listener that threw.
 */
import { expect, test, vi } from "vitest";
import { Group } from "./display/group";
import { Emitter } from "./events";

test.each([
  ["an emitter", () => new Emitter()],
  ["a display object", () => new Group()],
])("%s holds a listener once per type, function and owner, and dispatches on a snapshot", (_, create) => {
  const source: Emitter | Group = create();
  const heard: string[] = [];
  const [a, b] = [{ name: "a" }, { name: "b" }];
  function listener(this: { name: string }, text: string) {
    heard.push(this.name + text);
    // Both calls run in the middle of a dispatch. The first `emit` still reaches `b`, and `late`
    // is heard only in the second.
    source.on("go", late);
    source.off("go", listener, b);
  }
  const late = () => heard.push("late");
  source.on("go", listener, a).on("go", listener, b).on("go", listener, a);
  source.emit("go", 1);
  expect(heard).toEqual(["a1", "b1"]);
  source.emit("go", 2);
  expect(heard).toEqual(["a1", "b1", "a2", "late"]);
});

test("a one-shot listener may register itself again from inside its call", () => {
  const source = new Emitter();
  let calls = 0;
  const listener = () => {
    // Works because the entry is removed before the call; otherwise this would count as a
    // duplicate and be dropped.
    if (++calls < 3) source.once("go", listener);
  };
  source.once("go", listener);
  for (let i = 0; i < 5; i++) source.emit("go");
  expect(calls).toBe(3);
});

test("a listener that fails keeps no other from hearing, now or next time", () => {
  const complain = vi.spyOn(console, "error").mockReturnValue();
  const source = new Emitter();
  const heard = vi.fn();
  source.on("go", () => {
    throw new Error("broken listener");
  });
  source.on("go", heard);
  source.emit("go");
  source.emit("go");
  // "go" is no pulse, so the broken listener stays registered and fails twice.
  expect([heard.mock.calls.length, complain.mock.calls.length]).toEqual([2, 2]);
  complain.mockRestore();
});
