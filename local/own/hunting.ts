/*
 * Keeps a short list of each player's latest hunt records, stamped with the world's clock as they
 * are added.
 */
import type { GuildBigEarthAttackRecord, MessageFields } from "#protocol";
import { kept, type Player } from "../game/player";

const MOST = 30;

type HuntRecord = MessageFields<GuildBigEarthAttackRecord>;

/** The player's last attacks on the guilds' land, the newest first. */
export const huntsOf = kept("hunts", () => ({ records: [] as HuntRecord[] }));

export function remember(player: Player, record: HuntRecord): void {
  const { bossid, tblid, cityno, battleid, recordtype, dmgrate } = record;
  const battletime = String(player.world.now());
  const hunts = huntsOf(player);
  // Copies only the named fields, so anything else in the given record isn't kept. Once 30 are
  // there, each new record pushes out the oldest.
  hunts.records = [{ bossid, tblid, cityno, battleid, recordtype, dmgrate, battletime }, ...hunts.records].slice(
    0,
    MOST,
  );
}
