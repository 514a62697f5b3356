import { ItemRenderer, type Label, registered, skinned } from "#engine";
import { Config, DAY, Dates, DragonBones, PlatformType, platform } from "#framework";
import { MsgHead, type PushTblData, type TableRow } from "#protocol";
import { Activity, ActivityRegistry } from "#rules";
import { floatText, Game, openPanel, text } from "#runtime";
import { Dot, DotKind, TabPage } from "#uikit";

interface HubEvent {
  row: TableRow<"funcswitch_client">;
  /** Seconds left. */
  left: number;
  isReady: boolean;
  isNew: boolean;
}

const MINUTE = 60;
const STORY_REWARD = 401001;
const SEVEN_DAY_GOALS = 22001;
const WIDE = "_wide";
const BIG = 1;
const HURRY = 0xcf4231;
const DIM = 0x8a7a6a;
const HURRY_LIGHT = 0xffb59a;
const LIGHT = 0xf3ecff;

/** The events of one kind: what runs, what is ready, what ends today. */
@registered("game.ui.activity.ActivityJiHe")
export class ActivityJiHe extends skinned(TabPage, "ui_activity_entrance_limit") {
  /** What it lists: 1 the first tab, 2 the fourth. */
  static activityTypeIs = 1;
  /** Something belongs on the fourth tab. */
  static btnvisible = false;
  /** Where somebody tells what matters most. */
  summary: Label | undefined;

  override OnLoad(): void {
    super.OnLoad();
    this.scrollList.scrollV = 0;
    this.listRows(this.wideGroup, WideEntry, {}, this.openEvent);
    this.listRows(this.itemGroup, Entry, {}, this.openEvent);
    this.drawOn(this.refreshData, MsgHead.DseRedDotInfo, MsgHead.DseFuncSwitch, MsgHead.DsePushTblOpt);
    this.every(MINUTE * 1000, this.refreshData);
  }

  private refreshData(): void {
    const all = listed();
    ActivityJiHe.btnvisible = all.some(({ row }) => row.actType === 2);
    const events = all.filter(({ row }) => (row.actType ?? 1) === ActivityJiHe.activityTypeIs);
    this.wideGroup.items = events.filter(isWide);
    this.itemGroup.items = events.filter((event) => !isWide(event));
    if (this.summary) this.summary.text = newsOf(events);
  }

  private openEvent({ row }: HubEvent): void {
    const [name, tab] = row.PanelID;
    if (!name) floatText(text("task.nojump"));
    else openPanel(name, { panelType: tab === undefined ? [] : [Number(tab)] });
  }
}

const isWide = ({ row }: HubEvent) => row.Entrance[1] === WIDE;
const endsToday = ({ left }: HubEvent) => left <= DAY;

function newsOf(events: HubEvent[]): string {
  const ready = events.find(({ isReady }) => isReady);
  if (ready) return text("activity.hubSayReady", ready.row.title_l);
  const ending = events.find(endsToday);
  return ending ? text("activity.hubSayEnding", ending.row.title_l) : text("activity.hubSay");
}

/** The registry comes first, then what the server pushed; both in the order of `Rank`. */
function listed(): HubEvent[] {
  const pushed = Game.GameData.getValue(MsgHead.DsePushTblOpt)?.datalist ?? [];
  const records = [
    ...Object.values(ActivityRegistry.actOpenList).map(({ id }) => Activity.getActivity<PushTblData>(id)),
    ...pushed.map((window) => Activity.getActivity(window.id, window)),
  ];
  const isHidden = (id: number) =>
    id === SEVEN_DAY_GOALS && Config.IsAudit && platform.platformType === PlatformType.OtherMiniGame;
  return records
    .flatMap(({ id, data, config_client: row }) => {
      if (!row || isHidden(id)) return [];
      const group = ActivityRegistry.getGroupId(id);
      const { dot, news } = Dot.GetDotState(DotKind.Activity, group * 10_000);
      const end = row.actType && data ? Number(data.endTime) : ActivityRegistry.getActivityData(1, group).end;
      return [{ row, left: end - Dates.GetServerTime(), isReady: dot, isNew: news }];
    })
    .sort((a, b) => a.row.Rank - b.row.Rank);
}

function timeOf({ row, left }: HubEvent): string {
  if (left <= MINUTE) return text("activity.goTheEnd");
  if (row.id === STORY_REWARD) return text("activity.everydayGiftTime", Dates.Format6(left));
  return text("activity.leftTime", Dates.Format2(left, 1));
}

class Entry extends skinned(ItemRenderer<HubEvent>, "ui_activity_entrance_item") {
  override dataChanged(): void {
    drawEntry(this, this.data);
    this.remaintime.color = endsToday(this.data) ? HURRY : DIM;
  }
}

class WideEntry extends skinned(ItemRenderer<HubEvent>, "ui_activity_entrance_item_wide") {
  override dataChanged(): void {
    const { ground, host } = this.data.row;
    drawEntry(this, this.data);
    this.ground.source = `assets/stage/${ground}.jpg`;
    this.host.source = `assets/spirits/half/half_${host}.png`;
    this.remaintime.color = endsToday(this.data) ? HURRY_LIGHT : LIGHT;
    this.window.clip = { x: 0, y: 0, width: this.window.width, height: this.window.height };
  }
}

function drawEntry(entry: Entry | WideEntry, event: HubEvent): void {
  const { row, isReady, isNew } = event;
  entry.state = isReady ? "ready" : "plain";
  entry.activity_entranceImg.source = `assets/icon/activity_entrance/${row.Entrance[0]}.png`;
  entry.entryName.text = row.title_l;
  entry.remaintime.text = timeOf(event);
  entry.dotActivity.visible = isReady;
  entry.newImg.visible = isNew;
  for (const light of entry.glow.removeChildren()) light.destroy();
  if (!row.special_effects) return;
  const light = entry.glow.addChild(new DragonBones());
  light.Load("ui_activity_entry", 1, () => light.play(row.special_effects === BIG ? "big" : "small", 0));
}
