/*
 * Lists the player's recorded boss attacks with date, boss, damage share and map position. On load
 * the dialog binds the row controls, empties the list, subscribes to the reply and only then sends
 * the request, so an answer can't slip past. The reply is sorted and handed to the list, and a row
 * fills itself from its record. From a row the player can replay the fight, jump to the city
 * through the callback that the dialog was given as data, or go on to the mail.
 */
import { ItemRenderer, registered } from "#engine";
import { HTMLParser, skinned } from "#framework";
import { CfgHead, type DseGuildBigEarthAttackRecord, type GuildBigEarthAttackRecord, MsgHead } from "#protocol";
import { HuntRecord } from "#protocol/requests/world-map";
import { WorldMap } from "#rules";
import { floatError, Game, openPanel, send, text } from "#runtime";
import { Dialog } from "#uikit";

const LINES: Record<number, string> = { [HuntRecord.Struck]: "desc_8", [HuntRecord.Gone]: "desc_9" };

/** "2027年1月5日9时30分" */
function dateText(seconds: string): string {
  if (!seconds) return "";
  const date = new Date(Number(seconds) * 1000);
  const parts = [date.getFullYear(), date.getMonth() + 1, date.getDate(), date.getHours(), date.getMinutes()];
  // The units are the texts desc_2 to desc_6, matched by index: the year at 0 takes desc_2, the
  // minutes at 4 take desc_6.
  return parts.map((part, i) => `${part}${text(`world.desc_${i + 2}`)}`).join("");
}

class RecordRow extends skinned(ItemRenderer<GuildBigEarthAttackRecord>, "ui_guild_world_boss_record_item") {
  override dataChanged(): void {
    const { battletime, battleid, tblid, cityno, recordtype, dmgrate } = this.data;
    const boss = Game.ConfigData.getValue(CfgHead.guild_world_boss, tblid);
    const name = boss ? `${boss.level}${text("world.desc_7")}${boss.Name_l}` : "";
    // The rate counts hundredths of a percent and is cut, not rounded: 1234 gives 12%, 99 gives
    // 0%. A missing or zero rate is shown as 100%.
    const share = `${dmgrate ? Math.trunc(dmgrate / 100) : 100}%`;
    const line = text(`world.${LINES[recordtype] ?? "desc_1"}`, dateText(battletime), name, share);
    this.labelTitle1.runs = HTMLParser.parse(line);
    const { grid } = WorldMap.territory;
    const place = grid.placeOfCity(cityno);
    // A city number of 0 or less, or a place outside the grid, is shown as 0, 0.
    const { x, y } = cityno > 0 && grid.has(place) ? place : { x: 0, y: 0 };
    this.labelPosX0.text = String(x);
    this.labelPosY0.text = String(y);
    this.useBtn.visible = !!battleid;
  }
}

/** The player's last attacks, each to be watched again. Its data shows a city of the map. */
@registered("game.ui.worldActivities.WorldBossRecordMain")
export class WorldBossRecordMain extends skinned(Dialog, "ui_guild_world_boss_record_main") {
  declare data: ((city: number) => void) | null;

  override OnLoad(): void {
    super.OnLoad();
    this.state = "some";
    this.listRows(this.itemGroup, RecordRow, {
      useBtn: this.watch,
      skip: ({ cityno }) => {
        this.data?.(cityno);
        this.Release();
      },
      labelTitle1: this.openLetters,
    });
    this.itemGroup.items = [];
    this.listen(MsgHead.DseGuildBigEarthAttackRecord, this.draw);
    send(MsgHead.DceGuildBigEarthAttackRecord);
  }

  /** The newest first. */
  private draw({ attackrecords }: DseGuildBigEarthAttackRecord): void {
    // A positive result moves b forward, so the larger time comes first. A pair in which either
    // time is missing counts as equal.
    const age = (a: GuildBigEarthAttackRecord, b: GuildBigEarthAttackRecord) =>
      a.battletime && b.battletime ? Number(b.battletime) - Number(a.battletime) : 0;
    this.state = attackrecords.length ? "some" : "none";
    // toSorted returns a new array, so the list of the message keeps its order.
    this.itemGroup.items = attackrecords.toSorted(age);
  }

  private watch({ battleid }: GuildBigEarthAttackRecord): void {
    this.Release();
    // the fight opens by itself; a refusal is told to whoever is still on the map
    const stop = Game.Module.GetModule("game.scene.world.WorldMainUI").listen(MsgHead.DseBattleReview, ({ res }) => {
      stop();
      if (res) floatError(res, MsgHead.DseBattleReview);
    });
    send(MsgHead.DceBattleReview, { battleid });
  }

  /** What the hunt brought came with the post. */
  private openLetters({ recordtype }: GuildBigEarthAttackRecord): void {
    if (recordtype === HuntRecord.Gone) return;
    openPanel("game.ui.mail.MailPanel");
    this.Release();
  }
}
