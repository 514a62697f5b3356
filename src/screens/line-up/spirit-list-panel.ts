/*
 * Lists the team and then the free spirits, and hands the chosen one to a callback. Whoever opens
 * the panel gives the slot and the callback through setCall first; OnLoad builds the rows for that
 * slot, and choose reports the spirit and closes the panel. It sends nothing itself.
 */
import { type Button, registered } from "#engine";
import { ModalType, skinned } from "#framework";
import { type SpiritData, Spirits } from "#rules";
import { openPanel } from "#runtime";
import {
  CommonTop,
  FullPanel,
  guideClosed,
  guideOpened,
  levelGuide,
  SpiritsUtils,
  showLevelGuide,
  TopCommonId,
} from "#uikit";
import { SpiritListItem } from "./spirit-list-item";

type Chosen = (slot: number, spirit: SpiritData) => void;

/** Lets the player choose one of all spirits, for a place that whoever opens it names. */
@registered("game.ui.spiritsSystem.spiritList.SpiritListPanel")
export class SpiritListPanel extends skinned(FullPanel, "ui_spirits_choose") {
  private slot = 0;
  private chosen: Chosen | null = null;

  constructor() {
    super();
    this.isDestroyedOnRelease = true;
    this.SetValues({ modalType: ModalType.Block });
  }

  /** Before it opens: the slot, 0 to 6, and who hears of the choice. */
  setCall(slot: number, callback: Chosen, owner?: unknown): void {
    // OnLoad reads the slot once, for the title and for isThere, so a later call would change
    // neither.
    this.slot = slot;
    this.chosen = callback.bind(owner);
  }

  /** What the guides point at. */
  get newPlayerGetChild(): Button | null {
    return this.rows[1]?.lineup ?? null;
  }

  get levelGuildGetChild(): Button | null {
    // The first row whose spirit has no pos: with two spirits in the team that is the third row.
    // Null when everybody is lined up.
    return this.rows.find(({ data }) => !data.pos)?.lineup ?? null;
  }

  private get rows(): SpiritListItem[] {
    return this.list.rows as SpiritListItem[];
  }

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.SPIRIT_LIST);
    this.placeTxt.text = SpiritsUtils.getPositionStr(this.slot) ?? "";
    this.listRows(this.list, SpiritListItem, {
      compareBtn: ({ data }) => openPanel("game.ui.spiritsSystem.SpiritCompareMain", { data: [data.tid] }),
      infoBtn: ({ data }) =>
        openPanel("game.ui.spiritsSystem.spiritsInfomation.SpiritsInformation", {
          data: [data.tid, Spirits.SpiritSource.Own],
        }),
      lineup: this.choose,
    });
    // Only the free spirits are sorted, so the team keeps its own order and stays on top.
    const spirits = [...Spirits.getTeamSpiritArray(), ...Spirits.getFreeSpiritArray().sort(Spirits.compareTo1)];
    // Slots count from 0 and pos from 1: slot 2 matches pos 3. A free spirit's 0 can't match, as
    // the smallest sum is 1.
    this.list.items = spirits.map((spirit) => ({ ...spirit, isThere: spirit.pos === this.slot + 1 }));
    // True for an empty list too, since every holds when there is nothing to check.
    this.nobodyElse.visible = spirits.every(({ pos }) => pos);
    guideOpened(this);
    showLevelGuide(this);
  }

  private choose(spirit: SpiritData): void {
    levelGuide()?.setCover(false);
    const { chosen, slot } = this;
    chosen?.(slot, spirit);
    this.Release();
  }

  override OnRelease(): void {
    // Lets go of the callback, and with it of the owner that is bound to it.
    this.chosen = null;
    super.OnRelease();
    guideClosed(this);
  }
}
