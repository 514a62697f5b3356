import { Dates } from "#framework";
import { CfgHead, type DseSummonInterface, MsgHead, type SummonPool, type TableRow } from "#protocol";
import { Option } from "#protocol/requests/options";
import { Pool } from "#protocol/requests/summon";
import { option } from "#rules";
import { Game, onMessage, send } from "#runtime";

/** A pool as the server and the tables describe it. */
export interface SummonPoolRecord {
  msg: SummonPool;
  cfg: TableRow<"summon_expend_data">;
  /** The wish meter, in the pool that has one. */
  progress: number | null;
  totalProgress: number | null;
  /** The spirit that the limited pool is about. */
  limitSpirits: number | null;
}

/** In the order in which they hang. */
export const poolsOf = ({ pools, progress, limitspirit }: DseSummonInterface): SummonPoolRecord[] =>
  pools
    .flatMap((msg): SummonPoolRecord[] => {
      const cfg = Game.ConfigData.getValue(CfgHead.summon_expend_data, msg.id);
      if (!cfg) return [];
      const meter = msg.id === Pool.Wish && { progress, totalProgress: option(Option.FullMeter) };
      const limitSpirits = msg.id === Pool.Limited ? limitspirit : null;
      return [{ msg, cfg, limitSpirits, ...(meter || { progress: null, totalProgress: null }) }];
    })
    .sort((a, b) => a.cfg.summonSort - b.cfg.summonSort);

export const isMeterFull = ({ progress, totalProgress }: SummonPoolRecord): boolean =>
  progress !== null && totalProgress !== null && progress >= totalProgress;

/** A draw has changed the pools, and the server hasn't told how. */
let isOutdated = false;

onMessage(MsgHead.DseSummon, (_id, { code }) => {
  if (code) return;
  isOutdated = true;
  send(MsgHead.DceSummonInterface);
});
onMessage(MsgHead.DseSummonInterface, () => {
  isOutdated = false;
});

/** Seconds until the next free draw. */
export const waitFor = ({ msg }: SummonPoolRecord): number =>
  Number.parseInt(msg.next_free, 10) - Dates.GetServerTime();

export const isFree = (pool: SummonPoolRecord): boolean =>
  !isOutdated && pool.cfg.freeSummon === 1 && waitFor(pool) < 0 && pool.msg.free_used < pool.cfg.freeSummonNumebei;
