/*
 * Lists the running events of one kind as lines of one wide or up to two small entries, and opens
 * the panel of the one that is tapped. A refresh rebuilds everything: `listed` joins registry,
 * pushed data and dots into sorted events, the page filters them by kind, `inLines` pairs them,
 * and `Line` draws them. The page shares two static fields with the hub: `activityTypeIs` has to
 * be set before a refresh, and `btnvisible` is current only after one.
 */
import { type Component, ItemRenderer, type Label, registered, skinned } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import { Config, DAY, Dates, DragonBones, PlatformType, platform } from "#framework";
import { MsgHead, type PushTblData, type TableRow } from "#protocol";
import { Activity, ActivityRegistry } from "#rules";
import { floatText, Game, openPanel, type PanelName, text } from "#runtime";
import { Dot, DotKind, TabPage, toggle } from "#uikit";

interface HubEvent {
  row: TableRow<"funcswitch_client">;
  /** Seconds left. */
  left: number;
  isReady: boolean;
  isNew: boolean;
}

/**
 * In seconds, as are `left` and `DAY`.
 */
const MINUTE = 60;
const STORY_REWARD = 401001;
const SEVEN_DAY_GOALS = 22001;
const WIDE = "_wide";
const BIG = 1;
const HURRY = 0xcf4231;
const DIM = 0x8a7a6a;
/**
 * The same pair of colours, urgent and ordinary, for the wide entries.
 */
const HURRY_LIGHT = 0xffb59a;
const LIGHT = 0xf3ecff;

/** The events of one kind: what runs, what is ready, what ends today. */
@registered("game.ui.activity.ActivityJiHe")
export class ActivityJiHe extends skinned(TabPage, "ui_activity_entrance_limit") {
  /** What it lists: 1 灯市, 2 酬宾. */
  static activityTypeIs = 1;
  /** There is something for 酬宾. */
  static btnvisible = false;
  /** Where somebody tells what matters most. */
  summary: Label | undefined;

  override OnLoad(): void {
    super.OnLoad();
    this.scrollList.scrollV = 0;
    const openFirst = ([event]: HubEvent[]) => this.openEvent(event);
    const openSecond = ([, event]: HubEvent[]) => this.openEvent(event);
    // A line holds an array of events, so the part that was tapped decides which element is
    // opened.
    this.listRows(this.itemGroup, Line, { wide: openFirst, first: openFirst, second: openSecond });
    this.drawOn(this.refreshData, MsgHead.DseRedDotInfo, MsgHead.DseFuncSwitch, MsgHead.DsePushTblOpt);
    // No message comes just because time passes; without this timer the remaining times would
    // stand still between pushes.
    this.every(MINUTE * 1000, this.refreshData);
  }

  private refreshData(): void {
    const all = listed();
    // Taken from all events before the filter, so the tab for kind 2 can show up while kind 1 is
    // listed.
    ActivityJiHe.btnvisible = all.some(({ row }) => row.actType === 2);
    const events = all.filter((event) => kindOf(event) === ActivityJiHe.activityTypeIs);
    this.itemGroup.items = inLines(events);
    if (this.summary) this.summary.text = newsOf(events);
  }

  private openEvent({ row }: HubEvent): void {
    // The tab is optional. It is compared with `undefined` below because 0 is a tab that must be
    // passed on.
    const [name, tab] = row.PanelID;
    if (!name) floatText(text("task.nojump"));
    // no event is a scene
    else openPanel(name as PanelName, { panelType: tab === undefined ? [] : [Number(tab)] });
  }
}

const kindOf = ({ row }: HubEvent) => row.actType ?? 1;

/** A gift waits behind an event of this kind. */
export const isReady = (kind: number) => listed().some((event) => event.isReady && kindOf(event) === kind);

const isWide = ({ row }: HubEvent) => row.Entrance[1] === WIDE;

/** A wide entry has a line for itself; two small ones share one when nothing stands between them. */
function inLines(events: HubEvent[]): HubEvent[][] {
  const lines: HubEvent[][] = [];
  for (const event of events) {
    const line = lines.at(-1);
    // Looking at the last line alone keeps the order: three small events in a row give a pair and
    // a single, and a small one never moves up past a wide one.
    if (line?.length === 1 && !isWide(line[0]) && !isWide(event)) line.push(event);
    else lines.push([event]);
  }
  return lines;
}

/**
 * Within the next 24 hours, not until midnight; exactly one day left still counts.
 */
const endsToday = ({ left }: HubEvent) => left <= DAY;

function newsOf(events: HubEvent[]): string {
  // A waiting gift outranks an ending event. The events come sorted, so the one with the lowest
  // `Rank` is named.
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
  // `flatMap` drops events without a table row and hidden ones, and gives a new array, so sorting
  // it leaves the sources alone. The sort is stable: equal ranks keep the order of `records`.
  return records
    .flatMap(({ id, data, config_client: row }) => {
      if (!row || isHidden(id)) return [];
      const group = ActivityRegistry.getGroupId(id);
      // The dot's index is built from the group: 330001 is in group 33 and has its dot at 330000.
      const { dot, news } = Dot.GetDotState(DotKind.Activity, group * 10_000);
      // An event with an `actType` and data of its own ends when that data says; the others take
      // the end the registry has for their group.
      const end = row.actType && data ? Number(data.endTime) : ActivityRegistry.getActivityData(1, group).end;
      return [{ row, left: end - Dates.GetServerTime(), isReady: dot, isNew: news }];
    })
    .sort((a, b) => a.row.Rank - b.row.Rank);
}

function timeOf({ row, left }: HubEvent): string {
  // Tested first, so the last minute and anything already past read as ended, whatever the event.
  if (left <= MINUTE) return text("activity.goTheEnd");
  if (row.id === STORY_REWARD) return text("activity.everydayGiftTime", Dates.Format6(left));
  return text("activity.leftTime", Dates.Format2(left, 1));
}

type Entry = Component & SkinParts["ui_activity_entrance_item"];
type WideEntry = Component & SkinParts["ui_activity_entrance_item_wide"];

class Line extends skinned(ItemRenderer<HubEvent[]>, "ui_activity_entrance_line") {
  override dataChanged(): void {
    const [first, second] = this.data;
    // Every part is switched both ways, because the same line may be given other events later.
    const isForOne = isWide(first);
    toggle(this.wide, isForOne);
    toggle(this.first, !isForOne);
    toggle(this.second, !!second);
    if (isForOne) drawWide(this.wide, first);
    else drawSmall(this.first, first);
    if (second) drawSmall(this.second, second);
  }
}

function drawSmall(entry: Entry, event: HubEvent): void {
  drawEntry(entry, event);
  entry.remaintime.color = endsToday(event) ? HURRY : DIM;
}

function drawWide(entry: WideEntry, event: HubEvent): void {
  const { ground, host, about_l } = event.row;
  drawEntry(entry, event);
  entry.about.text = about_l ?? "";
  entry.ground.source = `assets/stage/${ground}.jpg`;
  entry.host.source = `assets/spirits/half/half_${host}.png`;
  entry.remaintime.color = endsToday(event) ? HURRY_LIGHT : LIGHT;
  entry.window.clip = { x: 0, y: 0, width: entry.window.width, height: entry.window.height };
}

function drawEntry(entry: Entry | WideEntry, event: HubEvent): void {
  const { row, isReady, isNew } = event;
  entry.state = isReady ? "ready" : "plain";
  entry.activity_entranceImg.source = `assets/icon/activity_entrance/${row.Entrance[0]}.png`;
  entry.entryName.text = row.title_l;
  entry.remaintime.text = timeOf(event);
  entry.dotActivity.visible = isReady;
  entry.newImg.visible = isNew;
  // `removeChildren` only detaches. Each refresh draws the entry anew, so the old animation has to
  // be destroyed here, also when the event now shown has none.
  for (const light of entry.glow.removeChildren()) light.destroy();
  if (!row.special_effects) return;
  const light = entry.glow.addChild(new DragonBones());
  // Playing waits for the callback, since the animation can't start before its files are loaded.
  light.Load("ui_activity_entry", 1, () => light.play(row.special_effects === BIG ? "big" : "small", 0));
}
