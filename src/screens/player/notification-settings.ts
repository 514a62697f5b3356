import { type Label, registered, type Toggle, UIEvent } from "#engine";
import { LocalStorage, skinned } from "#framework";
import { CfgHead } from "#protocol";
import { Game } from "#runtime";
import { Dialog } from "#uikit";

const StorageKey = "LocalNotification";
const On = 1;
const Off = -1;
const kinds = [1, 2, 3, 4, 5, 6, 7] as const;

/** The player's wishes: each kind of notification, and the quiet hours. */
const defaults = { 1: On, 2: On, 3: On, 4: On, 5: On, 6: On, 7: On, selected: Off, start: 22, end: 8 };

function stored(): typeof defaults {
  try {
    return { ...defaults, ...JSON.parse(LocalStorage.getItem(StorageKey) ?? "{}") };
  } catch {
    return { ...defaults };
  }
}

/** Which notifications the player wants while the game is closed. They are kept when the panel closes. */
@registered("game.ui.user.NotificationSettings")
export class NotificationSettings extends skinned(Dialog, "ui_push") {
  private settings = stored();

  constructor() {
    super();
    this.isDestroyedOnRelease = true;
  }

  override OnLoad(): void {
    super.OnLoad();
    this.settings = stored();
    for (const { id, title } of Game.ConfigData.getTableArray(CfgHead.push_message_data)) {
      const label = this.getPart<Label>(`content${id}`);
      if (label) label.text = title;
    }
    for (const kind of kinds) this.onSwitch(this.check(kind), [kind]);
    this.onSwitch(this.checkAll, [...kinds]);
    this.onSwitch(this.switch, ["selected"]);
    this.onTap(this.btnStartMinus, () => this.move("start", -1));
    this.onTap(this.btnStartPlus, () => this.move("start", 1));
    this.onTap(this.btnEndMinus, () => this.move("end", -1));
    this.onTap(this.btnEndPlus, () => this.move("end", 1));
    this.update();
  }

  private check(kind: number): Toggle {
    return this.getPart<Toggle>(`check${kind}`) as Toggle;
  }

  private onSwitch(toggle: Toggle, keys: (keyof typeof defaults)[]): void {
    this.listenTo(toggle, UIEvent.Change, () => {
      for (const key of keys) this.settings[key] = toggle.selected ? On : Off;
      this.update();
    });
  }

  private move(hour: "start" | "end", step: number): void {
    this.settings[hour] = Math.min(23, Math.max(0, this.settings[hour] + step));
    this.update();
  }

  private update(): void {
    const { settings } = this;
    for (const kind of kinds) this.check(kind).selected = settings[kind] !== Off;
    this.checkAll.selected = kinds.every((kind) => settings[kind] !== Off);
    this.switch.selected = settings.selected !== Off;
    this.groupEnabled.visible = this.switch.selected;
    this.groupDisabled.visible = !this.switch.selected;
    this.labelStartTime.text = String(settings.start);
    this.labelEndTime.text = String(settings.end);
  }

  override OnRelease(): void {
    LocalStorage.setItem(StorageKey, JSON.stringify(this.settings));
    super.OnRelease();
  }
}
