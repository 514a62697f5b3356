/*
 * Lets the player switch sound, reach account and help functions of the platform, and read the own
 * number. OnLoad fills the controls from stored settings and wires each to its action. Repeated
 * taps on the number's label open a notice with the page's configuration.
 */
import { registered, UIEvent } from "#engine";
import { audio, Config, callShell, platform, skinned } from "#framework";
import { User } from "#rules";
import { confirm } from "#runtime";
import { Dialog, toggle } from "#uikit";

const { music, effect } = audio.AudioEnum;
const TAPS_TO_DIAGNOSE = 10;

/** The settings. Gift codes and notifications are ways on of the skin. */
@registered("game.ui.user.UserSetup")
export class UserSetup extends skinned(Dialog, "ui_user_setup") {
  /**
   * Taps on labelUid since the panel was loaded or the notice last shown; there is no time limit
   * between them.
   */
  private secretCount = 0;

  override OnLoad(): void {
    super.OnLoad();
    this.secretCount = 0;
    this.qqTxt.text = platform.qqInfo ?? "";
    // Under audit these parts are toggled off together.
    for (const part of [this.changeReward, this.push, this.qqTxt]) toggle(part, !Config.IsAudit);
    this.changeUserBtn.visible = Config.PlatformCfg.isChangeAccountSwitch;
    this.music1.selected = audio.getIsPlay(music);
    this.music2.selected = audio.getIsPlay(effect);
    this.showUid();

    // the number can be marked and copied, but not changed
    for (const event of [UIEvent.Change, UIEvent.FocusOut]) this.listenTo(this.editTxt, event, this.showUid);
    // The handler reads selected when the tap is handled, so the stored setting is what the button
    // shows by then.
    this.onTap(this.music1, () => audio.setStorage(music, this.music1.selected));
    this.onTap(this.music2, () => audio.setStorage(effect, this.music2.selected));
    // A platform without such a function leaves the optional call without effect.
    this.onTap(this.changeUserBtn, () => platform.setLogOut?.());
    this.onTap(this.lookNotice, () => platform.notice?.());
    this.onTap(this.contactService, () => platform.openHelp?.());
    this.onTap(this.labelUid, this.countSecretTap);
  }

  private showUid(): void {
    // Writing the number again undoes whatever was typed, on each change and when the field loses
    // focus.
    this.editTxt.text = User.User().info.uid;
  }

  private countSecretTap(): void {
    // The ninth tap makes 9, which is under 10, and returns; the tenth goes on and starts the
    // count anew, so the next notice takes ten more.
    if (++this.secretCount < TAPS_TO_DIAGNOSE) return;
    this.secretCount = 0;
    callShell(() => {}, null, "Tarvel", "enabledWebDebug", []);
    confirm({ text: pageConfiguration().join("\n"), isNotice: true });
  }
}

/** What the page was served with, but for the resource key. */
function pageConfiguration(): string[] {
  // Without this parameter the channel and host lines are left out, and the notice starts with the
  // values below.
  const server = Config.GetQueryString("gameWebServer") as { channel: string; host: string } | undefined;
  const lines = server ? [`channel = ${server.channel}`, `host = ${server.host}`] : [];
  for (const name of ["gameClientHost", "gameResource", "gameVersion"]) {
    const value = Config.GetQueryString(name);
    if (value) lines.push(`${name} = ${value}`);
  }
  return lines;
}
