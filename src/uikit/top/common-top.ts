/*
 * Keeps the top bars of panels filled: a player's name and level or a title picture, and beside
 * them currency amounts. `Add` registers a bar in a map keyed by its component and fills it at
 * once; messages about the user, items or storage then refill every registered bar that isn't
 * held. Each fill reads the configuration row again, and the row's title type decides which parts
 * are written or hidden. A bar stays in the map until `Remove`, which `AddTo` hands to the panel
 * as something it owns.
 */
import { type Component, type Group, type Image, type Label, type Node, UIEvent } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import { type BaseControl, Config, Console, Maths } from "#framework";
import { CfgHead, MsgHead, type TableRow } from "#protocol";
import * as Drop from "#rules/drop";
import * as User from "#rules/player/index";
import { Game, onMessage, openPanel } from "#runtime";
import { toggle } from "../pieces";
import { TopCommonId } from "./top-common-id";

export { TopCommonId } from "./top-common-id";

/** What a bar shows beside its currencies. */
enum TitleType {
  MAIN_UI = 1,
  PLAYER_INFO = 2,
  PANEL_NAME = 3,
  /**
   * Gets its title picture like `PANEL_NAME`, but `fillSlots` hides all three currency slots
   * whatever the row lists.
   */
  PANEL_NAME_ONLY = 4,
  /** The skin's own title. */
  PANEL_WELFARE = 5,
}

/** Panels wear `common_top`, the home screen `common_top_main`, or skins with some of their parts. */
type BarParts = Partial<SkinParts["common_top"] & SkinParts["common_top_main"]>;

interface Bar {
  component: Component & BarParts;
  topCommonId: TopCommonId;
  /**
   * The listener now on `explain`, kept because only the same function can be taken off again;
   * null while the row names no topic.
   */
  explainFunc: (() => void) | null;
  isHeld?: boolean;
}

const bars = new Map<Component, Bar>();

/** Fills a panel's top bar and keeps it up to date until `Remove`. */
export function Add(component: Component, topCommonId = TopCommonId.DEFAULT): void {
  // A second `Add` would otherwise replace the entry and lose the old `explainFunc`, leaving a tap
  // listener that can't be removed any more.
  Remove(component);
  const bar: Bar = { component, topCommonId, explainFunc: null };
  bars.set(component, bar);
  fill(bar);
}

/** The same until the panel closes. */
export function AddTo(panel: Pick<BaseControl, "own">, component: Component, topCommonId = TopCommonId.DEFAULT): void {
  Add(component, topCommonId);
  panel.own(() => Remove(component));
}

export function Remove(component: Component): void {
  const bar = bars.get(component);
  if (!bar) return;
  const { explain, titleName } = bar.component;
  if (bar.explainFunc) explain?.off(UIEvent.Tap, bar.explainFunc);
  titleName?.off(UIEvent.Loaded, centreTitle);
  if (titleName) titleName.source = null;
  bars.delete(component);
}

export function RefreshAll(): void {
  for (const bar of bars.values()) if (!bar.isHeld) fill(bar);
}

/** While a game runs, its bar keeps the old numbers: the server has paid out long before the player may know it. */
export function hold(component: Component, isHeld: boolean): void {
  const bar = bars.get(component);
  if (!bar) return;
  bar.isHeld = isHeld;
  // Refreshes that came during the hold were skipped, not queued, so one fill catches up with all
  // of them.
  if (!isHeld) fill(bar);
}

// after a drop the bag is told anew, perhaps when the player has been told already
for (const message of [MsgHead.DseUserInfo, MsgHead.DseItemChange, MsgHead.DseStorageList])
  onMessage(message, RefreshAll);

function fill(bar: Bar): void {
  const { component, topCommonId } = bar;
  const row = Game.ConfigData.getValue(CfgHead.top_common_data, topCommonId);
  // Without a row the bar stays registered with its parts untouched, and each later refresh logs
  // this again.
  if (!row) {
    Console.log(`Cannot find top_common configuration!!! (id = ${topCommonId} )`);
    return;
  }
  if (Config.IsAudit) for (const part of [component.labelVip, component.vipIcon]) toggle(part, false);
  const { titleType } = row;
  // `PANEL_WELFARE` matches none of the three branches, so the title parts stay as the skin has
  // them.
  if (titleType === TitleType.MAIN_UI) showPlayer(component);
  else if (titleType === TitleType.PLAYER_INFO) showName(component);
  else if (titleType !== TitleType.PANEL_WELFARE) showTitle(component, row.titleImage ?? "");
  fillSlots(component, row);
  fillExplain(bar, row.explainBtn);
}

function showPlayer(bar: BarParts): void {
  const { name, level, vipLevel, power } = User.User().info;
  setText(bar.playername, name);
  setText(bar.level, level);
  setText(bar.labelVip, vipLevel);
  setText(bar.power, power);
  // The bar is 22 wide when empty and 230 when full: with 150 of 200 experience the share is 0.75
  // and the width 22 + 156 = 178.
  if (bar.expjindu) bar.expjindu.width = 22 + 208 * levelShare();
}

function showName(bar: BarParts): void {
  const { name, level } = User.User().info;
  toggle(bar.title_depot, false);
  toggle(bar.title_stage, true);
  setText(bar.playerNameTxt, name);
  setText(bar.playerLevelTxt, level);
  if (bar.experienceImg_2) bar.experienceImg_2.width = 28 + 140 * levelShare();
}

/** How much of the level is done, from 0 to 1; 1 at the highest. */
function levelShare(): number {
  const { info, levelData } = User.User();
  // A missing maximum becomes -1, which the next line treats like zero: the level counts as done,
  // and nothing is divided by it.
  const needed = levelData.expMax ?? -1;
  return needed > 0 ? Math.min(1, info.exp / needed) : 1;
}

function showTitle({ title_depot, title_stage, titleName }: BarParts, picture: string): void {
  toggle(title_depot, true);
  toggle(title_stage, false);
  if (!titleName) return;
  // The picture's size is known only once it has loaded, so centring waits for the event;
  // listening starts before the source is set.
  titleName.on(UIEvent.Loaded, centreTitle);
  titleName.source = `assets/icon/top_title/${picture}.png`;
}

function centreTitle(title: Image): void {
  // Keeps the picture's middle at (92, 31) whatever its size: one of 120 by 40 is placed at (32,
  // 11).
  title.x = 92 - title.width / 2;
  title.y = 31 - title.height / 2;
}

function fillSlots(bar: BarParts, row: TableRow<"top_common_data">): void {
  const isMain = row.titleType === TitleType.MAIN_UI;
  for (let slot = 1; slot <= (isMain ? 4 : 3); slot++) {
    // A column the row lacks reads as type 0, which counts as an empty slot.
    const [type = 0, id = 0] = [row[`dropType${slot}`], row[`itemId${slot}`]];
    const isShown = !!type && row.titleType !== TitleType.PANEL_NAME_ONLY;
    if (!isMain) toggle(partOf<Group>(bar, `number${slot}`), isShown);
    // Slots of the home screen are neither hidden nor skipped, so they are filled even for type 0.
    if (!isMain && !isShown) continue;
    const icon = partOf<Image>(bar, `tokenImg_${slot}`);
    if (icon) icon.source = Drop.getDropIcon(type, id, 2);
    const { curr, max } = User.getValueByDropType(type, id, true);
    // An amount with a ceiling is written out, such as 35/120; one without goes through
    // `Maths.short`.
    setText(partOf<Label>(bar, `tokenNember_${slot}`), max === undefined ? Maths.short(curr) : `${curr}/${max}`);
  }
}

/**
 * Gives undefined for a part the skin lacks. The type is the caller's word and isn't checked, so
 * it has to fit the name.
 */
const partOf = <T extends Node>(bar: BarParts, name: string) => (bar as Record<string, unknown>)[name] as T | undefined;

function fillExplain(bar: Bar, topic: number | undefined): void {
  const { explain } = bar.component;
  if (!explain) return;
  // Every refresh comes through here, so the old listener goes first; otherwise listeners would
  // pile up with each message.
  if (bar.explainFunc) explain.off(UIEvent.Tap, bar.explainFunc);
  bar.explainFunc = null;
  toggle(explain, !!topic);
  if (!topic) return;
  bar.explainFunc = () => openPanel("game.ui.user.CommonExplainPanel", { panelType: [topic] });
  explain.on(UIEvent.Tap, bar.explainFunc);
}

function setText(label: Label | undefined, text: string | number): void {
  if (label) label.text = String(text);
}
