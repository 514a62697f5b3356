import { MD5, PlatformType } from "#framework";
import { MsgHead } from "#protocol";
import { Game } from "#runtime";
import { type Edition, edition } from "../editions/edition";
import { settings } from "../settings";
import { query, send } from "./reply";
import { shared } from "./shared";

const PATIENCE = 3000;

/** The customer service's page, which is told who asks; empty where there is none. */
export function openService({ channel, region }: Edition): string {
  if (!settings.customerService) return "";
  const info = Game.GameData.getValue(MsgHead.DseUserInfo)?.info;
  const player = info
    ? {
        playerId: info.uid,
        channel,
        playerName: info.name,
        serverName: region,
        playerLevel: info.level,
        camp: Game.GameData.getValue(MsgHead.DseGuildData)?.name || "1",
        vipLevel: info.vipLevel,
      }
    : { playerId: 0, channel, playerName: 0, serverName: 0, playerLevel: 0, camp: 0, vipLevel: 0 };
  return `${settings.customerService}?${query({ gameId: settings.customerServiceGame, ...player })}`;
}

/** Whether the publisher's filter blocks a chat text. No answer in time lets it pass. The messaging app has its own. */
export async function chatMarluxCheck(content: string, to_username: string, channel: number): Promise<boolean> {
  const info = Game.GameData.getValue(MsgHead.DseUserInfo)?.info;
  const { platformType, region: sid } = edition();
  const isFiltered = settings.chatFilter && platformType !== PlatformType.MiniGame;
  const data = isFiltered ? await edition().getPlatformData?.() : null;
  if (!data || !info) return false;
  const { uid: username, name: actor } = info;
  const time = Math.floor(Date.now() / 1000);
  const { chatFilterGame: game_key } = settings;
  const signed = [game_key, sid, username, to_username, channel, shared.pIp, time, settings.chatFilterKey];
  const fields = {
    game_key,
    sid,
    username,
    actor,
    to_username,
    to_actor: "",
    content,
    channel,
    ip: shared.pIp,
    time,
    sign: MD5.hex_md5(signed.join("")),
    op: data.pId,
  };
  const answer = send(`${settings.chatFilter}checkChatV2.php?${query(fields)}`, null, "get", false);
  const silence = new Promise<null>((resolve) => setTimeout(resolve, PATIENCE, null));
  const body: unknown = await Promise.race([answer, silence]);
  // the filter answers with a bare number in place of an envelope
  return body !== null && typeof body !== "object" && Number(body) === 0;
}
