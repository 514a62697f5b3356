/*
 * Runs the field with its seven places and the row of guardians. During a drag slotUnder finds the
 * place below the finger and aimAt lights it; at the end dropped moves the spirit, opens the
 * chooser or does neither. Moves and choices both end in sendSwitch, which only asks the server:
 * the field changes when refreshData draws the stored team again. Slots count from 0 throughout,
 * while a spirit's pos counts from 1.
 */
import { type Node, registered } from "#engine";
import { Dragged, ModalType, skinned } from "#framework";
import { type DseGuardianDevelop, type DseSwitchFormation, MsgHead } from "#protocol";
import { Notice } from "#protocol/requests/common";
import { GuardianDevelop } from "#protocol/requests/guardians";
import { Guardian, type SpiritData, Spirits, User } from "#rules";
import { floatError, floatText, openPanel, refused, send, text } from "#runtime";
import {
  CommonTop,
  FullPanel,
  guideClosed,
  guideOpened,
  Loading,
  playSound,
  SpiritsManager,
  SpiritsUtils,
  sendGuided,
  showLevelGuide,
  TopCommonId,
} from "#uikit";
import { GuardianCell } from "./guardian-cell";
import { LineupSlot } from "./lineup-slot";

type Call = (() => void) | null;

const SLOTS = [0, 1, 2, 3, 4, 5, 6];
/**
 * Slots 0 to 4 are the field itself, 5 and 6 the reserve.
 */
const FIRST_RESERVE = 5;
/** A finger that moves less to the side has tapped. */
const DRAG_FROM = 10;

/** The field: the team's figures stand in their places and change them when they are dragged. */
@registered("game.ui.spiritsSystem.SpiritsLineup")
export class SpiritsLineup extends skinned(FullPanel, "ui_spirits_lineup") {
  private slots: LineupSlot[] = [];
  /** Where each slot lies on the screen, during a drag. */
  private places: SpiritsUtils.HitItem[] = [];
  private target: LineupSlot | null = null;
  /**
   * The guardian that is looked at, which needn't be the one in use; the buttons for lining up and
   * for getting one send this id.
   */
  private guardianId = 0;
  private onOpened: Call = null;
  private onReleased: Call = null;

  constructor() {
    super();
    this.isDestroyedOnRelease = true;
    this.SetValues({ modalType: ModalType.Block });
  }

  /** Runs once, when the panel has opened. */
  setOpenCall(callback: () => void, owner?: unknown): void {
    this.onOpened = callback.bind(owner);
  }

  /** Runs once, when it has closed. */
  setReleaseCall(callback: () => void, owner?: unknown): void {
    this.onReleased = callback.bind(owner);
  }

  /** The tutorial points at the first place that is free. */
  get newPlayerGetChild(): Node | undefined {
    // Undefined when each open place is taken, and before OnLoad has made the slots.
    const locks = Spirits.getTeamLockArray(User.User().info.level);
    return this.slots.find(({ slot, spirit }) => locks[slot].isActive && !spirit)?.view.addGroup;
  }

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.LINEUP);
    // The slots have to exist before anything is drawn, and the guides come last, because
    // newPlayerGetChild searches these slots for a free one.
    this.slots = SLOTS.map((slot) => new LineupSlot(this[`position${slot}` as "position0"], slot));
    for (const slot of this.slots) this.listenToSlot(slot);
    // The player's level opens places and the power is shown here, so news about the player
    // concerns the whole field.
    this.drawOn(this.refreshData, MsgHead.DseUserInfo);
    this.listen(MsgHead.DseSwitchFormation, this.switched);

    this.listRows(this.guardians, GuardianCell, {}, ({ id }) => this.showGuardian(id));
    this.refreshGuardian();
    this.listen(MsgHead.DseGuardianDevelop, this.guardianChanged);
    this.onTap(this.guardianlineup, () =>
      send(MsgHead.DceGuardianDevelop, { guardianid: this.guardianId, action: GuardianDevelop.Fight }),
    );
    this.onTap(this.unget, () => openPanel("game.ui.guardian.GetGuardianDebrisMain", { data: [this.guardianId] }));
    this.onTap(this.helpBtn, () => openPanel("game.ui.spiritsSystem.SpiritsLineupBuffMain"));
    this.onTap(this.spiritBtn, this.Release);

    guideOpened(this);
    showLevelGuide(this);
    this.callOnce("onOpened");
  }

  private callOnce(which: "onOpened" | "onReleased"): void {
    const call = this[which];
    // Emptied before the call, so that a callback which sets a new one doesn't lose it, and one
    // that leads back here doesn't run twice.
    this[which] = null;
    call?.();
  }

  private listenToSlot(slot: LineupSlot): void {
    const { headGroup, addGroup } = slot.view;
    this.onTap(addGroup, () => this.choose(slot));
    // The figure has no tap handler of its own: a tap arrives as a drag that hardly moved, and
    // dropped makes a choice of it.
    Dragged.addDragged(
      slot.slot,
      headGroup,
      headGroup,
      this,
      (drag) => this.dropped(slot, drag),
      (drag) => this.aimAt(this.slotUnder(drag, slot)),
    );
    // Holds the slot itself and doesn't go through this.slots, which OnRelease empties.
    this.own(() => {
      Dragged.removeDragged(headGroup);
      slot.release();
    }, slot);
  }

  private refreshData(): void {
    const locks = Spirits.getTeamLockArray(User.User().info.level);
    const team = Spirits.getTeamSpiritArray();
    // Slot 2 takes the spirit with pos 3. A slot without a match gets undefined and shows as free
    // or locked.
    for (const slot of this.slots) {
      slot.show(
        locks[slot.slot],
        team.find(({ pos }) => pos === slot.slot + 1),
      );
    }
    this.Power.text = String(User.User().info.power);
  }

  // ---- dragging

  private slotUnder({ touch }: Dragged.DraggedObject, dragged: LineupSlot): LineupSlot | null {
    // Measured at the first question of a drag and kept until dropped clears it, so that not every
    // move of the finger measures seven views again.
    if (!this.places.length) this.places = SpiritsUtils.getHitItemList(this.slots.map(({ view }) => view));
    // The figure's own place doesn't count, so letting go there gives null and a spirit is never
    // moved onto itself.
    const others = this.places.filter(({ target }) => target !== dragged.view);
    const hit = touch && SpiritsUtils.hitTestItem({ x: touch.stageX, y: touch.stageY }, others);
    return this.slots.find(({ view }) => view === hit?.target) ?? null;
  }

  private aimAt(target: LineupSlot | null): void {
    // The finger reports many moves over one place; only a change of the target touches the
    // lights.
    if (target === this.target) return;
    this.target?.light(false);
    target?.light(true);
    this.target = target;
  }

  private dropped(slot: LineupSlot, drag: Dragged.DraggedObject): void {
    const { endX, parent, parentX } = drag;
    // Without an end position there is no target and the way is 0, so the gesture counts as a tap.
    const target = endX === null ? null : this.slotUnder(drag, slot);
    // parentX is measured inside the parent, so it is turned into a stage position before it is
    // compared with endX.
    const way = endX === null ? 0 : Math.abs(endX - parent.localToGlobal(parentX).x);
    this.aimAt(null);
    this.places = [];
    // The figure goes home whatever follows. If the move is allowed, the server's answer draws the
    // new team.
    drag.rest();
    if (target) this.move(slot, target);
    else if (way < DRAG_FROM) this.choose(slot);
  }

  private move(from: LineupSlot, to: LineupSlot): void {
    const { isActive, num } = Spirits.getTeamLockArray(User.User().info.level)[to.slot];
    // From slot 2 to an empty slot 5 would leave a gap, from 2 to a taken 6 is an exchange, and
    // from 6 to 5 stays within the reserve.
    const leavesGap = to.slot >= FIRST_RESERVE && from.slot < FIRST_RESERVE && !to.spirit;
    // The lock is asked before the gap, so a closed place names its level: for a slot that opens
    // at 30, num is 30.
    if (!isActive) floatError(Notice.SlotOpensAtLevel, undefined, undefined, num);
    else if (leavesGap) floatError(Notice.NobodyToReplace, undefined, undefined, num);
    else if (from.spirit) this.sendSwitch(from.slot, from.spirit, to.slot);
  }

  /**
   * Serves free and taken places alike. The chooser needs its slot and callback before it loads,
   * which is why setCall runs in openPanel's callback.
   */
  private choose({ slot }: LineupSlot): void {
    openPanel("game.ui.spiritsSystem.spiritList.SpiritListPanel", {}, (panel) =>
      panel.setCall(slot, (place: number, spirit: SpiritData) => this.sendSwitch(place, spirit)),
    );
  }

  /**
   * target is given for a drag alone: slot 2 to slot 0 sends pos1 3 and pos2 1, while a choice for
   * slot 2 sends pos1 3 and the tid. The loading cover stays until switched or OnRelease takes it
   * away.
   */
  private sendSwitch(slot: number, { data }: SpiritData, target?: number): void {
    Loading.Ins.playLoading();
    sendGuided(this, MsgHead.DceSwitchFormation, SpiritsManager.moveOf(slot, data.tid, target));
  }

  private switched({ code }: DseSwitchFormation): void {
    // Comes before the code is looked at, since a refusal must free the screen as well. The field
    // then stays as it was.
    Loading.Ins.stopLoading();
    if (refused(code)) return;
    playSound("spirit_position.mp3");
    this.refreshData();
  }

  // ---- guardians

  private refreshGuardian(): void {
    const guardians = Guardian.getGuardianDataArray();
    this.guardians.items = guardians;
    // The guardian that is looked at survives a refresh. At first guardianId is 0 and matches
    // none, so the one in use is taken, then the first; an empty list gives undefined, which
    // showGuardian ignores.
    const shown = guardians.find(({ id }) => id === this.guardianId) ?? guardians.find(({ isUse }) => isUse);
    this.showGuardian((shown ?? guardians[0])?.id);
  }

  private showGuardian(id: number | undefined): void {
    const guardian = id && Guardian.getGuardianData(id);
    // An id that is missing, 0 or unknown leaves the guardian shown before, and guardianId with
    // it.
    if (!guardian) return;
    this.guardianId = id;
    this.guardians.selectedIndex = Guardian.getGuardianDataArray().findIndex((one) => one.id === id);
    this.guardianImg.source = `assets/icon/battle_guardian/battle_guardian_${id}.png`;
    this.guardianname.text = guardian.config.Name_l;
    this.guardianbuff.text = text("guardian.circleBuffTxt") + Guardian.getHalo(guardian);
    SpiritsUtils.refreshBreakthroughStar1(this.guardianstars, guardian.data.star);
    // Exactly one of these three shows: in use, active but not in use, or not active yet.
    this.linedup.visible = guardian.isActive && guardian.isUse;
    this.guardianlineup.visible = guardian.isActive && !guardian.isUse;
    this.unget.visible = !guardian.isActive;
  }

  private guardianChanged({ res, action, guardianid }: DseGuardianDevelop): void {
    if (res || action !== GuardianDevelop.Fight) floatError(res, MsgHead.DseGuardianDevelop, action);
    else floatText(text("guardian.fightAdd", Guardian.getGuardianData(guardianid)?.config.Name_l));
    // Runs after an error too, so that the buttons match the stored state again.
    this.refreshGuardian();
    this.refreshData();
  }

  override OnRelease(): void {
    // The loading cover is shared and would outlast the panel if it closed before a switch was
    // answered.
    Loading.Ins.stopLoading();
    this.slots = [];
    this.target = null;
    super.OnRelease();
    guideClosed(this);
  }

  override Release(): void {
    super.Release();
    // Comes after the closing, so that a callback which opens this panel again isn't undone by it.
    this.callOnce("onReleased");
  }
}
