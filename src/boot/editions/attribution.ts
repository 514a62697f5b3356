import { registerClass } from "#engine";
import { ExternalInterface } from "#framework";
import { settings } from "../settings";

/** Steps of the tutorial, levels, and a purchase, as the publisher's attribution service names them. */
const EVENTS = {
  start_game: "01login",
  start_3: "02battle1",
  start_8: "03shop",
  start_15: "04summon",
  start_19: "05formation",
  start_22: "06card1",
  start_25: "07map1",
  start_29: "08battle2",
  start_37: "09card2",
  start_44: "10warehouse",
  start_46: "11map2",
  start_49: "12tutorial completion",
  levelup_8: "13level8",
  levelup_18: "14level18",
  pay: "15purchase",
};

/** Reports where players come from and how far. Nothing is sent by itself: `initEventKey`, then `eventTrack("start_game")`. */
function helper(name: string, nativeCall: string) {
  const dicList: Record<string, { name: string; token: string }> = {};
  const operations = {
    dicList,
    initEventKey(): void {
      for (const [key, name] of Object.entries(EVENTS))
        dicList[key] = { name, token: settings.attributionTokens[key] ?? "" };
    },
    eventTrack(key: string): void {
      if (!Object.hasOwn(dicList, key)) return;
      const event = JSON.stringify(dicList[key]);
      console.log(event);
      ExternalInterface.call(nativeCall, event);
    },
  };
  registerClass(name, Object.assign(class {}, operations));
  return operations;
}

export const AndroidAdjustHelper = helper("AndroidAdjustHelper", "callNativeAdjust");
export const IOSAdjustHelper = helper("IOSAdjustHelper", "callNativeSetAdjustEvent");
