/*
 * Shows one boss of the map with its health, rewards and the player's damage bonus, and sends the
 * attack on it. Opening looks up the boss by the city in `data` and then its table row by `tblid`,
 * and the panel closes itself when either is missing. Apart from the countdown, everything is
 * filled in once and stays as it was at opening.
 */
import { registered } from "#engine";
import { Dates, skinned } from "#framework";
import { CfgHead, MsgHead } from "#protocol";
import { EarthOpt } from "#protocol/requests/world-map";
import { Drop, PowerBuy, User, WorldMap } from "#rules";
import { Game, send } from "#runtime";
import { Dialog, toggle } from "#uikit";

const { territory } = WorldMap;

/** One boss of the guild map, and the way to fight it. Its data is the boss's city. */
@registered("game.scene.world.WorldBossInfoUI")
export class WorldBossInfoUI extends skinned(Dialog, "ui_world_boss_info") {
  declare data: number;
  override OnLoad(): void {
    super.OnLoad();
    const city = this.data;
    const boss = territory.bosses.get(city);
    const row = boss && Game.ConfigData.getValue(CfgHead.guild_world_boss, boss.tblid);
    if (!boss || !row) {
      this.Release();
      return;
    }
    const { x, y } = territory.grid.placeOfCity(city);
    // `|| 0` turns the NaN of 0 / 0 into an empty bar. With nowhp 250 and maxhp 1000 the share is
    // 0.25, shown as 25%.
    const share = Number(boss.nowhp) / Number(boss.maxhp) || 0;
    this.picture.source = `assets/ui/world_boss/${row.boss_static}.png`;
    this.labelName.text = row.Name_l;
    this.labelLevel.text = `Lv.${row.level}`;
    this.bar.percentWidth = 100 * share;
    this.barText.text = `${Math.floor(100 * share)}%`;
    this.labelPos.text = `X:${x} Y:${y}`;
    this.labelArrivelTime.text = `行军 ${Dates.FormatTime(1000 * territory.travelTime(city))}`;
    const previews = row.PreviewType.map((type, i) => Drop.getDropItem(type, row.PreviewItem[i]));
    this.rewards.refreshData(previews, 2);
    const { uid } = User.User().info;
    const count = boss.attackrecords.find((record) => record.uid === uid)?.attacknum ?? 0;
    // `damage` counts in hundredths of a percent for each attack: 500 after 3 attacks gives 1500 /
    // 100, so +15%.
    this.labelKillCount.text = `已打过${count}次，伤害+${Math.floor((row.damage * count) / 100)}%`;
    const cost = row.power;
    this.btnKill.label = `出征 ${cost}`;
    const isBeatable = territory.canBeat(row.type, row.level);
    const isOnTheWay = territory.marches.get(uid)?.target === city;
    // Exactly one of the three parts shows. Being too weak comes first, even when the own march
    // already heads here.
    toggle(this.groupStudy, !isBeatable);
    toggle(this.labelHunting, isBeatable && isOnTheWay);
    toggle(this.groupKill, isBeatable && !isOnTheWay);
    const tick = () => {
      this.labelBuffRemaining.text = `还剩 ${Dates.FormatTime(1000 * (Number(boss.expiretime) - Dates.GetServerTime()))}`;
    };
    // Fills the label at once, as the timer would leave it unset for the first half second.
    tick();
    this.every(500, tick);
    this.onTap(this.btnKill, () => {
      // When this check fails nothing is sent and the panel stays open.
      if (!PowerBuy.checkLinePower(cost)) return;
      this.requestOnce(MsgHead.DseGuildBigEarthOpt, () =>
        send(MsgHead.DceGuildBigEarthOpt, { type: EarthOpt.Attack, param: city, strparam: boss.bossid, times: 1 }),
      );
      this.Release();
    });
  }
}
