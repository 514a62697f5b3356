import { Dates } from "#framework";
import { MsgHead } from "#protocol";
import { Guild, User } from "#rules";
import { Game } from "#runtime";

const myGuild = () => (Guild.isGuild() ? Game.GameData.getValue(MsgHead.DseGuildData) : undefined);

/** The name that the player has in the guild's list. */
export const nameInGuild = () => (myGuild() && Guild.getMyUserGuildInfo()?.name) ?? "";

/** How a role stands, in the words of the publisher's page SDK. */
export function roleRecord(roleid: string): object {
  const { info, currency } = Game.GameData.getValue(MsgHead.DseUserInfo) ?? {};
  return {
    serverid: User.ServerID,
    servername: User.ServerName,
    rolename: info?.name ?? "",
    roleid,
    rolelevel: info?.level ?? 0,
    viplevel: info?.vipLevel ?? 0,
    fightvalue: info?.power ?? 0,
    balance: currency?.cash ?? 0,
    country: nameInGuild(),
    countryid: Number.parseInt(myGuild()?.id ?? "0", 10),
    countryrolename: "",
    timestamp: Date.now(),
    rolecreatetime: Dates.GetServerTime() * 1000,
    roles: [],
  };
}
