/*
 * Lists the marches heading for one beast, with guild, name and the seconds until they arrive. The
 * marches are picked once, on opening, and each row builds its own line of markup from its march.
 * A tap makes the map follow that march and closes this panel and the beast's own.
 */
import { ItemRenderer, registered } from "#engine";
import { Dates, HTMLParser, Strings, skinned } from "#framework";
import { type EarthBossData, MsgHead } from "#protocol";
import { WorldMap } from "#rules";
import { Game, text } from "#runtime";
import { Dialog } from "#uikit";

const { territory, worldView, MarchState } = WorldMap;
const FRIEND = "#00a2ff";
const RIVAL = "#ff4b71";

@registered("game.scene.world.WorldBossIntelligenceRender")
export class WorldBossIntelligenceRender extends skinned(
  ItemRenderer<WorldMap.March>,
  "ui_world_boss_intelligence_item",
) {
  override dataChanged(): void {
    const { name, home, arrival } = this.data;
    // The guild is found by the city the march came from. Without a hall there, the line starts
    // with the player's name.
    const guild = territory.halls.get(home)?.name;
    const isFriend = guild === Game.GameData.getValue(MsgHead.DseGuildData)?.name;
    // Names are escaped because the line is parsed as markup afterwards. A "<1>" in a name would
    // otherwise be read as a tag.
    const label = guild && text("world.bossReportGuildName", isFriend ? FRIEND : RIVAL, Strings.escapeText(guild));
    const seconds = Math.round(arrival - Dates.GetServerAccurateTime());
    const report = text("world.bossReportMessage", Strings.escapeText(name), seconds);
    this.labelText.runs = HTMLParser.parse(`${label ?? ""}${report}`);
  }
}

/** Who is on the way to a beast. A tap goes along with one of them. Its data is the beast. */
@registered("game.scene.world.WorldBossIntelligenceUI")
export class WorldBossIntelligenceUI extends skinned(Dialog, "ui_world_boss_intelligence") {
  declare data: EarthBossData;

  override OnLoad(): void {
    super.OnLoad();
    const { cityno } = this.data;
    const now = Dates.GetServerAccurateTime();
    // The state is worked out for the present moment, so marches that have already attacked drop
    // out although the territory still holds them.
    const marches = [...territory.marches.values()].filter(
      (march) => march.target === cityno && [MarchState.Waiting, MarchState.Marching].includes(march.at(now).state),
    );
    this.state = marches.length ? "some" : "none";
    this.listRows(this.list, WorldBossIntelligenceRender, {}, this.follow);
    this.list.items = marches;
  }

  private follow({ uid }: WorldMap.March): void {
    // Set before the panels close, and only the uid is kept, not the march.
    worldView.followed = uid;
    this.Release();
    Game.Module.GetModule("game.scene.world.WorldBossInfoUI").Release();
  }
}
