import { registered } from "#engine";
import { DragonBones } from "#framework";
import { MsgHead } from "#protocol";
import { Gate } from "#protocol/requests/options";
import { Guild } from "#rules";
import { Button } from "#uikit";
import { GetEnterDetailByID, GetEnterInfoByID } from "../../feature-gate";
import { Entry } from "../entry";

/** The way into the guild. It calls for attention while the player could join one. */
@registered("game.ui.mainFace.GuildTips")
export class GuildTips extends Entry {
  private call: DragonBones | null = null;

  OnLoad(): void {
    const { guildBtn, guildBtnLock } = this.mainFace;
    this.onTap(guildBtn, () => Button.gotoPanel(Guild.isGuild() ? "game.scene.World" : "game.ui.guild.GuildMain"));
    this.onTap(guildBtnLock, () => GetEnterDetailByID(Gate.Guild));
    this.listen(MsgHead.DseGuildData, this.update);
    this.listen(MsgHead.DseUserInfo, this.update);
    this.update();
  }

  private update(): void {
    const { floor, guildBtn, guildBtnLock } = this.mainFace;
    const isOpen = GetEnterInfoByID(Gate.Guild);
    guildBtnLock.visible = !isOpen;
    if (!isOpen || Guild.isGuild()) {
      this.dropCall();
    } else if (!this.call) {
      const call = new DragonBones();
      this.call = call;
      call.x = guildBtn.x + guildBtn.width / 2;
      call.y = guildBtn.y + guildBtn.height / 2;
      floor.addChild(call);
      call.Load("ui_guild_open", 1, () => this.SetEnabled(this.GetEnabled()));
    }
  }

  private dropCall(): void {
    this.call?.Release();
    this.call?.removeFromParent();
    this.call = null;
  }

  override SetEnabled(enabled: boolean): void {
    super.SetEnabled(enabled);
    if (enabled) this.call?.play("newAnimation", 0);
    else this.call?.stop();
  }

  override OnRelease(): void {
    super.OnRelease();
    this.dropCall();
  }
}
