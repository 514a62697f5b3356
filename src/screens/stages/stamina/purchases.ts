import { PowerBuy, User } from "#rules";

/** The next VIP level that allows more purchases of vitality a day, and how many more. */
export function nextVip(): { level: number; more: number } | undefined {
  const { buyMaxNum, vip_privilege } = PowerBuy.getGlobalInfo();
  const level = (vip_privilege?.number ?? []).findIndex(
    (number, level) => level > User.User().info.vipLevel && number > buyMaxNum,
  );
  return level < 0 ? undefined : { level, more: (vip_privilege?.number[level] ?? 0) - buyMaxNum };
}
