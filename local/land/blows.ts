import { FightType } from "#protocol/requests/battle";
import { MailBox } from "#protocol/requests/mail";
import { HuntRecord } from "#protocol/requests/world-map";
import { Fight } from "../fight/fight";
import { leaderOf, recordOfFight } from "../fight/record";
import { keepRecord } from "../fight/records";
import { opponents, teamOf } from "../fight/teams";
import type { Player } from "../game/player";
import { attempt } from "../game/refusal";
import { row } from "../game/tables";
import { masterBonus } from "../own/hunt-master";
import { remember } from "../own/hunting";
import { raised } from "../own/research";
import { feedSpirit } from "../own/spirit-growth";
import { lineUpOf, spiritsOf } from "../own/spirits";
import { did } from "../own/tally";
import { gift, merged, type Thing, times } from "../own/things";
import { post } from "../people/mailbox";
import { personByUid } from "../people/people";
import { fell } from "./beasts";
import type { Beast, Land, March } from "./land";

const ALL = 10_000;
/** For each spirit, from an attack on a beast of the first level. */
const EXPERIENCE = 300;
/** Nobody holds out for longer. */
const LIMITS = { rounds: 4, isWonByLasting: true };
/** Its fighter stands in the middle. */
const fighterOf = (type: number) => [0, 0, 300_000 + type, 0, 0];

/** A march has arrived, and its team fights as often as was agreed. */
export function strike(land: Land, march: March): void {
  march.isattack = true;
  const { uid, targetcity: attackcity } = march;
  const hunter = personByUid(land.world, uid);
  const beast = land.beasts.get(attackcity);
  if (!hunter || !beast) {
    land.tell("DseGuildBigEarthPlayerAttack", { uid, attackcity, dmgrate: -1 });
    if (hunter) remember(hunter, { ...land.gone.get(attackcity), cityno: attackcity, recordtype: HuntRecord.Gone });
    return;
  }
  const before = Number(beast.nowhp);
  let blows = 0;
  while (blows < march.times && Number(beast.nowhp) > 0) {
    blow(hunter, beast);
    blows++;
  }
  const dmgrate = share(before - Number(beast.nowhp), beast);
  did(hunter, "hunted", blows);
  did(hunter, "hurt", dmgrate);
  const { struck } = row("guild_world_boss_refresh", beast.tblid) ?? {};
  learn(hunter, beast, blows);
  reward(hunter, "这趟的收获", `从${nameOf(beast)}身上掉下来的，马背上刚好放得下。`, times(gift(struck), blows));
  land.tell("DseGuildBigEarthPlayerAttack", { uid, attackcity, dmgrate });
  if (Number(beast.nowhp) > 0) land.tell("DseGuildBigEarthUpdateBoss", { updateboss: beast });
  else shareOut(land, beast);
}

/** Every spirit of the team grows on the way; those that have risen are told of. */
function learn(hunter: Player, { tblid }: Beast, blows: number): void {
  const exp = EXPERIENCE * blows * (row("guild_world_boss", tblid)?.level ?? 1);
  const leveluplist = Object.values(lineUpOf(hunter).places).flatMap((spiritsid) => {
    const spirit = spiritsOf(hunter).list.find(({ tid }) => tid === spiritsid);
    if (!spirit) return [];
    const oldlevel = spirit.level;
    // some are as high as they can be
    attempt(() => feedSpirit(hunter, spiritsid, exp, () => {}));
    return spirit.level > oldlevel ? [{ spiritsid, oldlevel, newlevel: spirit.level }] : [];
  });
  if (leveluplist.length) hunter.send("DseSpiritsLevelUp", { leveluplist });
}

const share = (damage: number, { maxhp }: Beast) => Math.max(1, Math.round((ALL * damage) / Number(maxhp)));

/** One fight; it can be seen again. Each earlier one against the same beast makes the next more effective. */
function blow(hunter: Player, beast: Beast): void {
  const { type = 0, damage: bonus = 0 } = row("guild_world_boss", beast.tblid) ?? {};
  const { strength = 1 } = row("guild_world_boss_refresh", beast.tblid) ?? {};
  const seed = Math.floor(Math.random() * 2 ** 32);
  const team = opponents({ npcList: fighterOf(type), npcLevel: strength, npcRate: ALL });
  const fight = new Fight(teamOf(hunter), team, seed, LIMITS);
  fight.finish();
  const known = beast.attackrecords.find(({ uid }) => uid === hunter.uid);
  const damage =
    raised(hunter, fight.damage, "beasts") * masterBonus(hunter) * (1 + (bonus * (known?.attacknum ?? 0)) / ALL);
  const before = Number(beast.nowhp);
  const left = Math.max(0, Math.round(before - damage));
  beast.nowhp = String(left);
  if (known) known.attacknum++;
  else beast.attackrecords.push({ uid: hunter.uid, attacknum: 1 });
  // nobody watches what neighbours do
  if (!hunter.world.known.includes(hunter)) return;
  const battleid = `hunt_${hunter.uid}_${seed}`;
  const leader = { uid: beast.bossid, name: nameOf(beast), level: strength };
  keepRecord(
    hunter.world,
    recordOfFight(fight, leaderOf(hunter), leader, { battleid, battletype: FightType.GuildMap }),
  );
  const recordtype = left > 0 ? HuntRecord.Struck : HuntRecord.Felled;
  remember(hunter, { ...beast, battleid, recordtype, dmgrate: share(before - left, beast) });
}

function nameOf({ tblid }: Beast): string {
  const { level, Name_l } = row("guild_world_boss", tblid) ?? {};
  return `${level}级${Name_l}`;
}

/** What a beast leaves belongs to all who have fought it; from the first one of a day there is twice as much. */
function shareOut(land: Land, beast: Beast): void {
  const things = times(gift(row("guild_world_boss_refresh", beast.tblid)?.felled), beast.firstkillreward ? 2 : 1);
  for (const { uid } of beast.attackrecords) {
    const hunter = personByUid(land.world, uid);
    if (!hunter) continue;
    did(hunter, "felled");
    reward(hunter, "大家伙被赶跑了", `${nameOf(beast)}跑得太急，东西掉了一路。出过力的，人人有份。`, things);
  }
  fell(land, beast);
}

function reward(hunter: Player, title: string, content: string, things: Thing[]): void {
  if (hunter.world.known.includes(hunter))
    post(hunter, { box: MailBox.Rewards, title, content, reward: merged(things) });
}
