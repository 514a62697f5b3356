/*
 * Pins down how the shared bus treats names, listeners that change during a dispatch, and one-shot
 * listeners. Each test uses event names of its own, because listeners may stay on the bus after
 * it.
 */
import { expect, test } from "vitest";
import { Controller } from "./controller";
import type { Notification } from "./notification";

test("a message id and its decimal text are one event", () => {
  const heard: unknown[] = [];
  const owner = {};
  const hear = (event: Notification) => heard.push(event.Body);
  Controller.Add("512", hear, owner);
  Controller.SendName(512, "by number");
  Controller.Remove(512, hear, owner);
  Controller.SendName("512", "too late");
  expect(heard).toEqual(["by number"]);
});

test("a dispatch reaches who listened when it began, in order, and nested sends finish first", () => {
  const calls: string[] = [];
  const late = () => calls.push("late");
  const last = () => calls.push("last");
  const first = (event: Notification) => {
    calls.push(`first ${event.Body}`);
    // Both changes count from the next send on: `last` still hears this one, `late` does not.
    Controller.Remove("order", last);
    Controller.Add("order", late);
    Controller.SendName("nested");
  };
  const nested = () => calls.push("nested");
  Controller.Add("nested", nested);
  Controller.Add("order", first);
  // Same name, callback and owner, so it is held once and "first 1" appears once.
  Controller.Add("order", first);
  Controller.Add("order", last);

  Controller.SendName("order", 1);
  expect(calls).toEqual(["first 1", "nested", "last"]);

  calls.length = 0;
  Controller.SendName("order", 2);
  expect(calls).toEqual(["first 2", "nested", "late"]);
});

test("a one-shot listener may wait for the next event from inside its own call", () => {
  const tokens: number[] = [];
  const listen = (event: Notification) => {
    tokens.push(event.Token);
    if (tokens.length < 2) Controller.once("again", listen);
  };
  Controller.once("again", listen);
  for (let i = 0; i < 3; i++) Controller.SendName("again");
  expect(tokens).toHaveLength(2);
  // Tokens rise by one per notification, so the listener heard two successive sends and not the
  // same one twice.
  expect(tokens[1]).toBe(tokens[0] + 1);
});
