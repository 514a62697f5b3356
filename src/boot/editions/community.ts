import { settings } from "../settings";

/** Leads to the players' community group, where there is one. */
export const communityLine = () => settings.communityGroup && `玩家交流QQ群：${settings.communityGroup}`;
