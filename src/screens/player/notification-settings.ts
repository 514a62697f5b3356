/*
 * Edits one settings object in memory and stores it when the panel is released. Each control
 * writes into that object and then calls update, which redraws all of them from it, so the toggles
 * that depend on each other stay in step. The hours are whole numbers from 0 to 23.
 */
import { type Label, registered, type Toggle, UIEvent } from "#engine";
import { skinned } from "#framework";
import { CfgHead } from "#protocol";
import { Game, LocalNotification, type ReminderWishes } from "#runtime";
import { Dialog } from "#uikit";

const ON = 1;
/**
 * Tests compare with OFF, so a value other than -1 shows as on.
 */
const OFF = -1;
const kinds = [1, 2, 3, 4, 5, 6, 7] as const;

/** Which notifications the player wants while the game is closed. They are kept when the panel closes. */
@registered("game.ui.user.NotificationSettings")
export class NotificationSettings extends skinned(Dialog, "ui_push") {
  private settings = LocalNotification.Instance.getPushInfo();

  constructor() {
    super();
    this.isDestroyedOnRelease = true;
  }

  override OnLoad(): void {
    super.OnLoad();
    // Read again on load, so that the panel starts from what is stored now and not from what was
    // stored at construction.
    this.settings = LocalNotification.Instance.getPushInfo();
    for (const { id, title } of Game.ConfigData.getTableArray(CfgHead.push_message_data)) {
      // A config row without a matching label in the skin is passed over.
      const label = this.getPart<Label>(`content${id}`);
      if (label) label.text = title;
    }
    for (const kind of kinds) this.onSwitch(this.check(kind), [kind]);
    // The toggle for all writes the same value to the seven kinds; it has no key of its own.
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

  private onSwitch(toggle: Toggle, keys: (keyof ReminderWishes)[]): void {
    this.listenTo(toggle, UIEvent.Change, () => {
      for (const key of keys) this.settings[key] = toggle.selected ? ON : OFF;
      this.update();
    });
  }

  private move(hour: "start" | "end", step: number): void {
    // Stops at the ends and does not wrap: 23 + 1 stays 23 and 0 - 1 stays 0. Start may lie after
    // end, as in 22 to 8.
    this.settings[hour] = Math.min(23, Math.max(0, this.settings[hour] + step));
    this.update();
  }

  private update(): void {
    const { settings } = this;
    for (const kind of kinds) this.check(kind).selected = settings[kind] !== OFF;
    // Derived on each update, so switching off a single kind also clears this toggle.
    this.checkAll.selected = kinds.every((kind) => settings[kind] !== OFF);
    this.switch.selected = settings.selected !== OFF;
    this.groupEnabled.visible = this.switch.selected;
    this.groupDisabled.visible = !this.switch.selected;
    this.labelStartTime.text = String(settings.start);
    this.labelEndTime.text = String(settings.end);
  }

  override OnRelease(): void {
    // The one place where changes are stored; until then they exist just in this object.
    LocalNotification.Instance.keepPushInfo(this.settings);
    super.OnRelease();
  }
}
