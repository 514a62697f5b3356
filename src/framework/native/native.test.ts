/*
 * Runs the native bridge and the folder query against shells made of plain functions, so that what
 * goes out and what comes back can be checked without a device.
 */
import { expect, test, vi } from "vitest";
import { getAvailableFileSystems } from "./extended";
import { ExternalInterface, NativeDelegator } from "./native-delegator";
import { setShell } from "./shell";

test("native calls go to the shell, replies to the handler that they name", () => {
  vi.spyOn(console, "log").mockReturnValue();
  const calls: unknown[] = [];
  let reply: (text: string) => void = () => {};
  setShell((success, _failure, service, action, args) => {
    calls.push([service, action, ...args]);
    reply = success;
  });
  NativeDelegator.Execute();
  const [first, second] = [vi.fn(), vi.fn()];
  ExternalInterface.addCallback("dse_pay", first);
  ExternalInterface.addCallback("dse_pay", second);
  ExternalInterface.call("pay", "{}");
  // Only the first text reaches the handler: it is cut at its first colon, which leaves a:b. The
  // second has no colon, and nobody listens for other.
  for (const text of ["dse_pay:a:b", "dse_pay", "other:c"]) reply(text);
  ExternalInterface.addCallback("dse_pay");
  reply("dse_pay:late");
  expect(calls).toEqual([["Tarvel", "pay", "{}"]]);
  expect(first).not.toHaveBeenCalled();
  expect(second.mock.calls).toEqual([["a:b"]]);
});

test("asks for the app's folders once", () => {
  const asked = vi.fn((success: (value: unknown) => void) => success({ bundle: "file:///app/" }));
  setShell(asked);
  const bundles: string[] = [];
  getAvailableFileSystems(({ bundle }) => bundles.push(bundle));
  // Answered from the module's kept folders, which last for the rest of the run.
  getAvailableFileSystems(({ bundle }) => bundles.push(bundle));
  expect(bundles).toEqual(["file:///app/", "file:///app/"]);
  expect(asked).toHaveBeenCalledTimes(1);
});
