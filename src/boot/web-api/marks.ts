import { Storage } from "#engine";
import { Console, Maths, type Platform } from "#framework";
import { edition } from "../editions/edition";
import { getLocalOpenId } from "../login/login-common";
import { getPlatformData } from "./package-data";
import { query, send, type WebReply } from "./reply";

const STORY_MARK = 1;

/** Names this device, not the player. */
function deviceId(): string {
  const key = "generateUUID";
  const id = Storage.get(key) ?? Maths.generateUUID();
  Storage.set(key, id);
  return id;
}

/** Counts how far players come: through the start-up, or with kind 1 through a story. */
export async function loss_before_guide(value: string, kind = -1): Promise<WebReply | null> {
  const data = await getPlatformData();
  if (!data) return null;
  const { activeUrl, openid, uid, channel, osType: os } = edition();
  const { package_channel } = data;
  const device = value === "UUID2OPENID" ? `${deviceId()}_${getLocalOpenId()}` : deviceId();
  const address =
    kind === STORY_MARK
      ? `/log/storyDialogue?${query({ openid, value, uid, channel, packagename: package_channel })}`
      : `/log/ADlaunch?${query({ openid: device, value, os, channel, package_channel })}`;
  const reply = await send(activeUrl + address, null, "get", false);
  if (reply.code === 0) return reply;
  Console.log("loss_before_guide error => ", value);
  return null;
}

/** The engine's own trouble with a lost graphics context. */
const noise = ["globalTransformMatrix", "verticesData.data", "glContext", "Index or size", "negative"];

/** Reports a fault or a hole in the tables. */
export function log(sender: Platform | null, value: string): Promise<void> {
  Console.log("report", value);
  return report(sender, value);
}

/** The same for what the console has heard already, or must not hear. */
export async function report(sender: Platform | null, value: string): Promise<void> {
  if (noise.some((word) => value.includes(word))) return;
  const { activeUrl = "", deviceModel = "" } = sender ?? edition();
  const userAgent = (globalThis.navigator?.userAgent ?? "") + deviceModel;
  await send(
    `${activeUrl}/log/game_exception?${query({ openid: edition().openid ?? "", value, userAgent })}`,
    null,
    "get",
    false,
  );
}
