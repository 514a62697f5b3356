import { Dates } from "#framework";
import { CfgHead, type DseLimitSpiritFall, MsgHead } from "#protocol";
import { EventGroup } from "#protocol/requests/events";
import { SpiritFall } from "#protocol/requests/games";
import { ActivityRegistry } from "#rules";
import { Game, keepWhen, keepWhenRefused } from "#runtime";

keepWhenRefused(MsgHead.DseLimitSpiritFall, "freetimes", "score", "reward", "lastreward", "luckstarttime");
// each answer lists what it is about
keepWhen(MsgHead.DseLimitSpiritFall, ({ type }) => type === SpiritFall.Claim, "freetimes", "luckstarttime");
keepWhen(MsgHead.DseLimitSpiritFall, ({ type }) => type === SpiritFall.Draw, "score", "reward", "lastreward");
keepWhen(MsgHead.DseLimitSpiritFall, ({ type }) => type !== SpiritFall.Draw, "param", "droplist");

/** What the event gives its panels to read. */
export function fallSettings() {
  const { param = [], start, end } = ActivityRegistry.getActivityData(1, EventGroup.SpiritFall);
  const [spirit = 0, pool = 0, , oneCost = 0, tenCost = 0, , , , , luckSeconds = 0] = param.map(Number);
  return { spirit, pool, oneCost, tenCost, luckSeconds, start, end };
}

export const lastFall = (): Partial<DseLimitSpiritFall> => Game.GameData.getValue(MsgHead.DseLimitSpiritFall) ?? {};

/** The next gift for points, or the last one when all are taken. */
export const nextTier = ({ reward = 0, lastreward = 0 }: Partial<DseLimitSpiritFall>) =>
  Math.min(reward + 1, lastreward);

export function canClaim(fall: Partial<DseLimitSpiritFall>): boolean {
  const { score = 0, reward = 0, lastreward = 0 } = fall;
  const tier = Game.ConfigData.getValue(CfgHead.spirits_falls, nextTier(fall));
  return reward < lastreward && score >= (tier?.Score ?? Infinity);
}

/** When the luck that is on ends; 0 without luck. */
export function luckEnd({ luckstarttime = "0" }: Partial<DseLimitSpiritFall>): number {
  const end = Number(luckstarttime) && Number(luckstarttime) + fallSettings().luckSeconds;
  return end > Dates.GetServerTime() ? end : 0;
}
