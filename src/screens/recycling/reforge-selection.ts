/*
 * Shows a list of spirits or equipment and hands what was picked to a callback. A `Kind` carries
 * what differs between the two: words, row class, source list and key. `choose` puts the request
 * on the panel, `OnLoad` turns it into `Choice` objects, and the rows and `pick` share these, so a
 * tap changes the same object that its row draws. `finish` reads the result from them.
 */
import { ItemRenderer, registered } from "#engine";
import { skinned } from "#framework";
import { RESOLVE_LIMIT } from "#protocol/requests/recycling";
import { DropType, Equip, type EquipData, Prop, type SpiritData, Spirits } from "#rules";
import { floatError, openPanel, text } from "#runtime";
import { Dialog, EquipIcon, SpiritsUtils } from "#uikit";

interface Choice<T> {
  item: T;
  isMany: boolean;
  isChosen: boolean;
}

interface Kind<T> {
  title: string;
  count: string;
  /**
   * The notice shown when a tap would go over the limit.
   */
  tooMany: number;
  Row: new () => ItemRenderer<Choice<T>>;
  list(isMany: boolean): T[];
  /**
   * What tells two items apart. Earlier choices are found again by this key, so they needn't be
   * the same objects as in the new list.
   */
  keyOf(item: T): unknown;
}

interface Request<T> {
  kind: Kind<T>;
  /** Without them one is chosen, and a tap is enough. */
  chosen?: readonly T[];
  done(items: T[]): void;
}

/** The spirits or pieces that may go, to choose one or up to five. */
@registered("game.ui.reforge.ReforgeSelection")
export class ReforgeSelection extends skinned(Dialog, "ui_reforge_selection") {
  /**
   * Must be set before `OnLoad` runs, which reads it at once.
   */
  request!: Request<unknown>;
  private choices: Choice<unknown>[] = [];

  override OnLoad(): void {
    super.OnLoad();
    const { kind, chosen } = this.request;
    // An empty array still means many, since it is truthy; only a missing one means that a single
    // item is wanted.
    const isMany = !!chosen;
    const keys = new Set(chosen?.map(kind.keyOf));
    // An earlier choice that the list no longer holds drops out here without a word.
    this.choices = kind.list(isMany).map((item) => ({ item, isMany, isChosen: keys.has(kind.keyOf(item)) }));
    this.state = isMany ? "many" : "one";
    this.titleTxt.text = text(kind.title);
    this.noneGroup.visible = !this.choices.length;
    // the last ones may have been of the other kind
    this.list.items = null;
    this.listRows(this.list, kind.Row, {}, this.pick);
    this.list.items = this.choices;
    this.onTap(this.confirmBtn, this.finish);
    this.drawCount();
  }

  /**
   * In the order of the list, not in the order of the taps.
   */
  private get chosen(): Choice<unknown>[] {
    return this.choices.filter(({ isChosen }) => isChosen);
  }

  /**
   * The limit stops only a further choice; taking one back works even when the count is full. With
   * one to choose, the first tap marks the item and finishes.
   */
  private pick(choice: Choice<unknown>, row: ItemRenderer<Choice<unknown>>): void {
    if (choice.isMany && !choice.isChosen && this.chosen.length >= RESOLVE_LIMIT) {
      floatError(this.request.kind.tooMany);
      return;
    }
    choice.isChosen = !choice.isChosen;
    if (choice.isMany) {
      // The choice was changed in place, so the row has to be told to draw itself again.
      row.dataChanged();
      this.drawCount();
    } else this.finish();
  }

  private drawCount(): void {
    this.selectionTxt.text = `${text(this.request.kind.count)}${this.chosen.length}/${RESOLVE_LIMIT}`;
  }

  private finish(): void {
    const items = this.chosen.map(({ item }) => item);
    // The panel is released before the callback runs, so whatever `done` opens or draws doesn't
    // meet it.
    this.Release();
    this.request.done(items);
  }
}

/** The least grown come first where several may go. */
function spirits(isMany: boolean): SpiritData[] {
  const free = Spirits.getSortFreeSpiritArray();
  if (isMany) return free.reverse();
  // For a rebirth, spirits that have nothing to give back are left out: level 1 with the other
  // four values at zero is dropped, while level 1 with `upgraded` at 1 stays.
  return free.filter(
    ({ data: { level, reformed, breakthrough, upgraded, awakened } }) =>
      level !== 1 || reformed || breakthrough || upgraded || awakened,
  );
}

/**
 * Several pieces keep the order of the rules' list. For a single one the order is turned round,
 * and untouched pieces are left out: `enhanceLevel` 1 with `refineLevle` 0 goes, `enhanceLevel` 1
 * with `refineLevle` 2 stays.
 */
function equipment(isMany: boolean): EquipData[] {
  const free = Equip.getSortFreeEquipList();
  return isMany ? free : free.filter(({ data }) => data.enhanceLevel !== 1 || data.refineLevle !== 0).reverse();
}

@registered("game.ui.reforge.ReforgeSelecionSpiritItem")
export class ReforgeSelecionSpiritItem extends skinned(
  ItemRenderer<Choice<SpiritData>>,
  "ui_reforge_selecion_spirit_item",
) {
  override dataChanged(): void {
    const { item, isMany, isChosen } = this.data;
    const { data, config } = item;
    // The check box only shows the choice; the tap belongs to the row as a whole.
    this.touchChildren = false;
    this.state = isMany ? "many" : "one";
    this.checkBtn.selected = isChosen;
    SpiritsUtils.setSpiritsHeadItem(this.headComp, item);
    this.nameTxt.runs = Spirits.getSpiritCompoundName(config.data.Name_l, data.star, config.curQuality);
    this.levelTxt.text = SpiritsUtils.spiritLevelText(data.level, data.reformed);
    this.pieceCountTxt.text = text("reforge.pieces", String(Prop.getCacheItem(DropType.SpiritPiece, data.tid).count));
  }
}

@registered("game.ui.reforge.ReforgeSelectionEquipItem")
export class ReforgeSelectionEquipItem extends skinned(
  ItemRenderer<Choice<EquipData>>,
  "ui_reforge_selection_equip_item",
) {
  override dataChanged(): void {
    const { item, isMany, isChosen } = this.data;
    this.touchChildren = false;
    this.state = isMany ? "many" : "one";
    this.checkBtn.selected = isChosen;
    EquipIcon.refreshData(this.icon.thisComponent, item);
    this.nameTxt.runs = item.nameTextFlow;
    this.levelTxt.text = text("reforge.enhanced", String(item.data.enhanceLevel));
  }
}

const SPIRITS: Kind<SpiritData> = {
  ...{ title: "reforge.spirit", count: "reforge.spirit1", tooMany: 1000025 },
  Row: ReforgeSelecionSpiritItem,
  list: spirits,
  keyOf: ({ data }) => data.tid,
};

const EQUIPMENT: Kind<EquipData> = {
  ...{ title: "reforge.equip", count: "reforge.equip1", tooMany: 1000026 },
  Row: ReforgeSelectionEquipItem,
  list: equipment,
  // The `oid` names the single piece, and it is also what the requests send; `tid` serves to look
  // up its drop item.
  keyOf: ({ data }) => data.oid,
};

/**
 * The cast gives up the item type, which is sound because `list`, `Row` and `keyOf` come from the
 * same kind as `chosen` and `done`.
 */
function choose<T>(request: Request<T>): void {
  openPanel("game.ui.reforge.ReforgeSelection", {}, (panel) => {
    panel.request = request as Request<unknown>;
  });
}

export const chooseSpirits = (chosen: readonly SpiritData[] | undefined, done: (spirits: SpiritData[]) => void) =>
  choose({ kind: SPIRITS, chosen, done });

export const chooseEquipment = (chosen: readonly EquipData[] | undefined, done: (pieces: EquipData[]) => void) =>
  choose({ kind: EQUIPMENT, chosen, done });
