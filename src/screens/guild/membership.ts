import type { Group } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import type { BaseControl } from "#framework";
import { Dates } from "#framework";
import { CfgHead, type GuildMemberData, MsgHead } from "#protocol";
import { GuildRefusal, type GuildRight, type GuildWay } from "#protocol/requests/guild";
import { Guild } from "#rules";
import { floatError, Game, send, text } from "#runtime";
import { EffectPlayer } from "#uikit";

/** What a panel of the guild is worth ends with the membership: the player left, was sent away, or the guild is gone. */
export function closeWithGuild(panel: Pick<BaseControl, "listen" | "Release">): void {
  panel.listen(MsgHead.DseGuildData, () => {
    if (!Guild.isGuild()) panel.Release();
  });
}

/** For `send`: the panel shows nothing without this answer, so it closes when that is refused. */
export const orLeave =
  (panel: Pick<BaseControl, "Release">) =>
  ({ res }: { res: number }): void => {
    if (res) panel.Release();
  };

/** Does it if the player's rank allows it now, and says so if not. */
export function ifAllowed(right: GuildRight, act: () => void): void {
  if (Guild.isUserPermissions(right)) act();
  else floatError(GuildRefusal.NotAllowed);
}

export const askForGuild = (way: GuildWay) => send(MsgHead.DceGuildData, { way });

type Flag = SkinParts["guild_flag"];

export function showFlag({ bgImg, iconImg }: Flag, ground: number, emblem: number): void {
  bgImg.source = Guild.getFlagPartData(ground).imgUrl;
  iconImg.source = Guild.getFlagPartData(emblem).imgUrl;
}

/** Somebody from head to foot: "standby", "run" or "wave". */
export const visitor = (panel: Pick<BaseControl, "own">, place: Group, { head }: GuildMemberData) =>
  new EffectPlayer(panel, place, `who_${head || 101}`);

export const rankOf = (grade: number) => Game.ConfigData.getValue(CfgHead.guild_permissions, grade);

/** When a member was last here. */
export function seenText({ lasttime }: GuildMemberData): string {
  if (lasttime === "0") return text("guild.onLine");
  const seconds = Dates.GetServerTime() - Number.parseInt(lasttime, 10);
  return Dates.Format2(seconds) + text("guild.before");
}
