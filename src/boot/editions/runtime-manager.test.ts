/*
 * Checks how the native shell's answers lead to an edition, and how replies of native code find
 * their callers. The shell is a function that answers questions about the app from a table;
 * `chooseEdition` gets it and the tests look at the edition, the alert and the calls that follow.
 */
import { expect, test, vi } from "vitest";
import { registerClass } from "#engine";
import { Config, NativeDelegator, setShell } from "#framework";
import { DEV } from "#runtime";
import { settings } from "../settings";
import { chooseEdition } from "./choose";
import "./platform-android-fenwy-re-view";
import { PlatformRuntimeManager } from "./runtime-manager";

/**
 * An empty class under the registered name that the package table gives, so the constructor alone
 * shows which edition was chosen.
 */
class Android {}
registerClass("PlatformAndroidMarlux", Android);

/** A native shell that knows these answers. */
function shellOf(answers: Record<string, string>) {
  // An action without an answer stays open for good, so the table needs name, package and version:
  // `construct` waits for each in turn.
  return vi.fn((answer: (value: string) => void, _failure, service: string, action: string, _args) => {
    if (service === "AppVersion" && answers[action]) answer(answers[action]);
  });
}

test.each([
  ["com.kestavon.games.tamsk.androidmarlux.p63", Android, undefined],
  ["com.example.other", undefined, "error,平台配置错误，缺少:com.example.other"],
])("the app's package chooses the edition: %s", async (getPackageName, edition, complaint) => {
  vi.spyOn(console, "log").mockReturnValue();
  const alert = vi.fn();
  vi.stubGlobal("alert", alert);
  const shell = shellOf({ getAppName: "灵灯夜话", getPackageName, getVersionNumber: "3.12.1" });
  expect((await chooseEdition(shell))?.constructor).toBe(edition);
  // Undefined when the alert was never called, as for a known package.
  expect(alert.mock.lastCall?.[0]).toBe(complaint);
  // "3.12.1" is cut at its first dot. The version is asked before the edition is looked up, so it
  // is known in both rows.
  expect(PlatformRuntimeManager.getVersion()).toBe("3");
});

test("the review edition logs in directly, on its own server", async () => {
  vi.spyOn(console, "log").mockReturnValue();
  const getPackageName = "com.kestavon.games.tamsk.fenwyreview";
  const edition = await chooseEdition(shellOf({ getAppName: "灵灯夜话", getPackageName, getVersionNumber: "1.0" }));
  settings.reviewServer = "review.example";
  await edition?.initUserInfo("");
  const logIn = vi.spyOn(DEV, "c2Server").mockReturnValue();
  expect(await edition?.verify("reader")).toBe(null);
  expect(Config.IsLocatLogin).toBe(true);
  expect(logIn).toHaveBeenCalledWith("reader", "review.example", "2443", "1", true);
});

test("deployments choose the code of direct logins", async () => {
  // The imports above have already loaded the settings; without this they would come from the
  // cache and miss the stubbed code.
  vi.resetModules();
  vi.stubGlobal("gameSettings", { directLogin: { code: "7" } });
  const { directLogin } = await import("../settings").then(() => import("#runtime"));
  expect(directLogin).toEqual({ accountPrefix: "web_86_1_", code: "7" });
});

test("native calls that are open side by side get their own answers", async () => {
  vi.spyOn(console, "log").mockReturnValue();
  const replies: ((reply: string) => void)[] = [];
  setShell((answer) => replies.push(answer));
  NativeDelegator.Execute();
  const calls = [3, 4].map((slot) => PlatformRuntimeManager.callNative("photo", slot, true));
  // The answers come in reverse order, and the slot in the name sorts them. Only the first colon
  // ends the name, so "second:one" arrives whole.
  replies[0]("dse_photo_4:second:one");
  replies[1]("dse_photo_3:first");
  expect(await Promise.all(calls)).toEqual(["first", "second:one"]);
  // Each callback removes itself once answered.
  expect(NativeDelegator.callbackList.size).toBe(0);
});
