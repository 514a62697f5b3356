import { registered, UIEvent } from "#engine";
import { Strings, skinned } from "#framework";
import { FOUNDING_PRICE, GuildRefusal, LONGEST_GUILD_NAME } from "#protocol/requests/guild";
import { PlayerRefusal } from "#protocol/requests/player";
import { Guild } from "#rules";
import { GlobalSystem, refused, text } from "#runtime";
import { TabPage } from "#uikit";
import { paysIn } from "../../questions";
import { type BadgePicker, badgePicker } from "../badge-picker";
import { GuildManager } from "../guild-manager";

const AUTOMATIC = "1";

/** Founds a guild. */
@registered("game.ui.guild.outside.GuildCreatePart")
export class GuildCreatePart extends skinned(TabPage, "ui_guild_create_part") {
  private badge!: BadgePicker;
  private joinType = AUTOMATIC;

  override OnLoad(): void {
    super.OnLoad();
    this.cashNumTxt.text = String(FOUNDING_PRICE);
    this.nameTxt.maxChars = LONGEST_GUILD_NAME;
    this.nameTxt.text = this.declarationTxt.text = "";
    this.joinType = AUTOMATIC;
    this.autoRadio.selected = true;
    this.badge = badgePicker(this, ...Guild.getRandomFlagData());
    this.listenTo(this.autoRadio.group, UIEvent.Change, () => {
      this.joinType = this.autoRadio.group.selectedValue ?? AUTOMATIC;
    });
    this.onTap(this.createBtn, this.create);
  }

  private async create(): Promise<void> {
    const name = this.nameTxt.text;
    const refusal = refusalOf(name);
    if (refused(refusal)) return;
    if (!(await paysIn(this, FOUNDING_PRICE, text("guild.createGuildTip", FOUNDING_PRICE)))) return;
    const { ground, emblem } = this.badge;
    GuildManager.DceGuildCreateSend(name, this.declarationTxt.text, this.joinType === AUTOMATIC, ground, emblem);
  }
}

function refusalOf(name: string): number | undefined {
  if (Strings.isTrims(name)) return PlayerRefusal.NoSpaces;
  if (!name) return GuildRefusal.NameMissing;
  return GlobalSystem.check(name) ? undefined : PlayerRefusal.UnfitWords;
}
