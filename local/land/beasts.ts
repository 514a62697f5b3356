import { rows } from "../game/tables";
import type { Land, March } from "./land";

const BEASTS = 26;
const HP = 10_000;
const DAY = 24 * 3600;

export function enterBeasts(land: Land): void {
  const kinds = rows("guild_world_boss");
  for (let i = 0; i < BEASTS; i++) {
    const cityno = land.room(1, 5 + i);
    land.beasts.set(cityno, {
      bossid: String(1000 + i),
      tblid: kinds[i % kinds.length].id,
      cityno,
      expiretime: String(land.world.midnight() + DAY),
      maxhp: String(HP),
      nowhp: String(HP),
      attackrecords: [],
      firstkillreward: true,
    });
  }
}

/** A march has arrived. */
export function strike(land: Land, march: March): void {
  march.isattack = true;
  const beast = land.beasts.get(march.targetcity);
  const dmgrate = beast ? 600 + Math.floor(Math.random() * 1500) : 0;
  land.tell("DseGuildBigEarthPlayerAttack", { uid: march.uid, attackcity: march.targetcity, dmgrate });
  if (!beast) return;
  const left = Math.max(0, Number(beast.nowhp) - dmgrate);
  beast.nowhp = String(left);
  if (left > 0) {
    land.tell("DseGuildBigEarthUpdateBoss", { updateboss: beast });
    return;
  }
  land.beasts.delete(beast.cityno);
  land.tell("DseGuildBigEarthDelBuilding", { type: 2, cityno: beast.cityno, bossdead: true });
}
