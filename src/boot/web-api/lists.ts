import { Console, ModuleManager } from "#framework";
import { ConfirmUI } from "#uikit";
import type { Edition } from "../editions/edition";
import { getPlatformData } from "./package-data";
import type { Notice, RoleEntry, ServerList } from "./replies";
import { query, send, type WebReply } from "./reply";
import { initVersion } from "./version";

async function ask<T>(edition: Edition, path: string, account: { openid?: string } = {}): Promise<WebReply<T> | null> {
  const data = await getPlatformData();
  if (!data) return null;
  // without the version reply nobody knows where to ask
  if (!edition.url) await initVersion(edition);
  const values = { ...account, channel: edition.channel, packagename: data.packagename };
  const reply = await send<T>(edition.url && `${edition.url}${path}?${query(values)}`);
  if (reply.code === 0) return reply;
  Console.log(`${path} error => `, reply.msg);
  return null;
}

/** The game servers, fresh at each call. */
export async function regionList(edition: Edition): Promise<WebReply<ServerList> | null> {
  const reply = await ask<ServerList>(edition, "/common/region/list", { openid: edition.openid });
  if (reply) edition.cacheData.regionList = reply;
  return reply;
}

/** The account's roles on all servers, asked for once. */
export async function rolelist(edition: Edition): Promise<WebReply<RoleEntry[]> | null> {
  edition.cacheData.rolelist ??=
    (await ask<RoleEntry[]>(edition, "/common/rolelist", { openid: edition.openid })) ?? undefined;
  return edition.cacheData.rolelist ?? null;
}

/** Shows the notices of the day. */
export async function notice(edition: Edition): Promise<WebReply<Notice[]> | null> {
  const reply = await ask<Notice[]>(edition, "/common/notice");
  if (!reply) return null;
  // a server may send nothing at all for an empty list
  if (reply.content?.length) {
    const panel = ModuleManager.Ins.GetModule("game.ui.NoticePanelUI");
    panel.setNoticeData(reply.content);
    panel.Load();
  } else ConfirmUI.Ins.addText(null, "公告暂未开放");
  return reply;
}
