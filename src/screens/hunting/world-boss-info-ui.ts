/*
 * Shows a beast with its rewards and the player's earlier attacks, and starts whatever can be done
 * about it. OnLoad looks up the beast and its config row once, draws the fixed parts, and hands
 * both on to the button handlers. A tick every 200 ms renews what changes meanwhile: the remaining
 * time, the power and the buttons that depend on it. Attacks pass the checks for a name and for
 * power, then afterWarning, before a message is sent.
 */
import { registered } from "#engine";
import { Controller, Dates, skinned } from "#framework";
import { CfgHead, type EarthBossData, MsgHead, type TableRow } from "#protocol";
import { SingleValue } from "#protocol/requests/player";
import { EarthOpt } from "#protocol/requests/world-map";
import { Drop, PowerBuy, User, WorldMap } from "#rules";
import { confirm, Game, openPanel, send, text } from "#runtime";
import { Dialog, DropLayout, toggle } from "#uikit";
import { attackCost } from "./attack-cost";

const { territory, worldView } = WorldMap;
/** Whoever sets out so many seconds before it may come too late. */
const SHORTLY = 300;
/** The map has moved there by then (ms). */
const ON_THE_WAY = 500;
const INK = 0x5b3b40;
const TOO_MUCH = 0xeb3535;

/** One beast of the guild map, and the ways to fight it. Its data is the beast's city. */
@registered("game.scene.world.WorldBossInfoUI")
export class WorldBossInfoUI extends skinned(Dialog, "ui_world_boss_info") {
  declare data: number;

  private get boss(): EarthBossData | undefined {
    return territory.bosses.get(this.data);
  }

  override OnLoad(): void {
    super.OnLoad();
    const { boss } = this;
    const row = boss && Game.ConfigData.getValue(CfgHead.guild_world_boss, boss.tblid);
    // The beast may be gone by now, or have no config row. The panel then closes before any button
    // gets a handler.
    if (!boss || !row) {
      this.Release();
      return;
    }
    worldView.closePopUp();
    this.draw(boss, row);
    this.offer(row);
    // Worked out once on opening and shared by the tick and the attack, so the price shown is the
    // one checked.
    const cost = attackCost(row);
    const tick = () => this.tick(boss, cost);
    // The first call fills the labels at once instead of 200 ms later.
    tick();
    this.every(200, tick);
    this.onTap(this.btnKill, () => this.attack(boss, cost));
    this.onTap(this.btnKillMore, () => {
      if (User.hasName(this)) afterWarning(() => openPanel("game.scene.world.WorldBossHuntingTimesUI", { data: boss }));
    });
    this.onTap(this.btnAction, () => openPanel("game.ui.powerBuy.LinePowerBuyUi"));
    this.onTap(this.btnIntelligence, () => openPanel("game.scene.world.WorldBossIntelligenceUI", { data: boss }));
    this.onTap(this.btnShare, () => this.share(boss));
    this.onTap(this.help, () => openPanel("game.ui.user.CommonExplainPanel", { panelType: [9] }));
    this.onTap(this.challenge, () => this.findNext(row.type));
  }

  private draw({ nowhp, maxhp, attackrecords, firstkillreward }: EarthBossData, row: TableRow<"guild_world_boss">) {
    // 80 of 100 gives 0.8. When both are 0 the division gives NaN, which becomes 0 here.
    const share = Number(nowhp) / Number(maxhp) || 0;
    const { x, y } = territory.grid.placeOfCity(this.data);
    this.picture.source = `assets/ui/world_boss/${row.boss_static}.png`;
    this.labelName.text = row.Name_l;
    this.labelLevel.text = `Lv.${row.level}`;
    this.progressHP.percentWidth = 100 * share;
    this.labelHp.text = `${Math.floor(100 * share)}%`;
    this.labelPos.text = `X:${x} Y:${y}`;
    this.labelArrivelTime.text = Dates.FormatTime(1000 * territory.travelTime(this.data));
    // Counted in hundredths of a percent: 250 reads as +2.5%. With 0 the label stays empty.
    const faster = Game.GameData.getValue(MsgHead.DseGuildBigEarthData)?.mydata?.speeddeper ?? 0;
    this.labelTimeBuff.text = faster ? `+${faster / 100}%` : "";
    this.first.visible = firstkillreward;
    // Empty types are skipped inside flatMap and not filtered out before, so that i still points
    // at the item that belongs to the type.
    const previews = row.PreviewType.flatMap((type, i) => (type ? Drop.getDropItem(type, row.PreviewItem[i]) : []));
    this.rewards.refreshData(previews, DropLayout.StillRow);
    const earlier = attackrecords.find(({ uid }) => uid === User.User().info.uid)?.attacknum ?? 0;
    this.labelKillCount.text = String(earlier);
    // With a damage of 500, three earlier attacks give 500 * 3 / 100, so 15%.
    this.labelKillBuffPercent.text = `${Math.floor((row.damage * earlier) / 100)}%`;
  }

  /** What the player can do about it. */
  private offer({ type, level }: TableRow<"guild_world_boss">): void {
    // Exactly one of the three groups shows: study if the guild can't beat this level, otherwise
    // the march that is out, otherwise the attack buttons.
    const isBeatable = territory.canBeat(type, level);
    const isOnTheWay = territory.own?.target === this.data;
    toggle(this.groupStudy, !isBeatable);
    toggle(this.labelHunting, isBeatable && isOnTheWay);
    toggle(this.groupKill, isBeatable && !isOnTheWay);
  }

  private tick({ expiretime }: EarthBossData, cost: number): void {
    const power = User.User().currency.action_power;
    // Several attacks start at two. At a cost of 10, 20 power shows that button, and 19 shows the
    // ones for more power in its place.
    const isEnoughForTwo = power >= 2 * cost;
    this.labelBuffRemaining.text = Dates.FormatTime(1000 * (Number(expiretime) - Dates.GetServerAccurateTime()));
    this.labelRecoverTime.text = Dates.Format1(PowerBuy.getLinePowerTime());
    this.labelConsume.text = String(cost);
    this.labelConsume.color = power >= cost ? INK : TOO_MUCH;
    toggle(this.btnKillMore, isEnoughForTwo);
    for (const part of [this.btnAction, this.restore]) toggle(part, !isEnoughForTwo);
  }

  private attack({ cityno, bossid }: EarthBossData, cost: number): void {
    // In the lesson nothing goes to the server. The event tells that the tap was made.
    if (territory.isLesson) {
      Controller.SendName("WorldGuildOnKillEvent", this);
      worldView.closePopUp();
      this.Release();
      return;
    }
    // The name is checked first, so a player who lacks both it and the power is led to one panel
    // and not to two.
    if (!User.hasName(this) || !PowerBuy.checkLinePower(cost)) return;
    afterWarning(() => {
      send(MsgHead.DceGuildBigEarthOpt, { type: EarthOpt.Attack, param: cityno, strparam: bossid, times: 1 });
      // Within the callback, so the panel stays open when the player declines the warning.
      this.Release();
    });
  }

  private share({ bossid }: EarthBossData): void {
    const yes = () => send(MsgHead.DceGuildBigEarthOpt, { type: EarthOpt.ShareBoss, strparam: bossid });
    confirm({ text: text("world.shareTips"), yes });
  }

  private findNext(type: number): void {
    // Found before Release, while the panel's own city is still at hand.
    const next = territory.nearest(this.data, type);
    this.Release();
    if (!next) return;
    worldView.lookAtCity(next);
    // not when the player has left the map meanwhile
    Game.Module.GetModule("game.scene.world.WorldMainUI").after(ON_THE_WAY, () => {
      // The beast may have gone during the wait, so it is looked up again.
      if (territory.bosses.has(next)) openPanel("game.scene.world.WorldBossInfoUI", { data: next });
    });
  }
}

/** Just before the map changes, the player is asked. */
function afterWarning(go: () => void): void {
  // A time of 0 or -1 gives a negative rest and a value that is no number gives NaN. Both fail the
  // comparison below, so the action runs unasked.
  const left = Number(User.getUserSingleData(SingleValue.NextMapChange)) - Dates.GetServerAccurateTime();
  if (left > 0 && left <= SHORTLY) confirm({ text: text("missionStage.desc_4"), yes: go });
  else go();
}
