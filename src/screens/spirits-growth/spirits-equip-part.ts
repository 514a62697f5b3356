/*
 * Shows the equipment of one line-up position and opens the panels and requests that change it.
 * setCurSpirits looks up the spirit, and refreshData draws it and hands each slot its piece; the
 * position comes from the spirit's pos, so a spirit has to be set first. Server messages lead to
 * redraw, which repeats the lookup, or just to showDots when only the user info changed. The data
 * source decides whether slots, dots and taps work on the player's own equipment or on that of
 * another player.
 */
import { type Component, registered } from "#engine";
import { skinned } from "#framework";
import { type DseOnekeyEquipmentOpt, EquipPos, MsgHead } from "#protocol";
import { BagRefusal } from "#protocol/requests/bag";
import { Notice } from "#protocol/requests/common";
import { EquipmentRefusal, OnekeyEquipmentOpt } from "#protocol/requests/equipment";
import { Equip, type SpiritData, Spirits } from "#rules";
import { floatError, floatText, Game, openPanel, text } from "#runtime";
import { guideOpened, SpiritsUtils, sendGuided, showLevelGuide } from "#uikit";
import { SpiritMainBasePart } from "../spirit-main-base-part";
import { SpiritsEquipItem } from "./spirits-equip-item";

/**
 * This order ties everything together: equipArray, the slot reasons and the ifchange flags of the
 * answer are all read by the same place. Reordering it would put pieces and dots on the wrong
 * tiles.
 */
const SLOTS = [EquipPos.WEAPON, EquipPos.HEAD, EquipPos.CHEST, EquipPos.BOOT];
const MAIN = "game.ui.spiritsSystem.SpiritsMain";

/** The second tab of the line-up: what the chosen position wears. Equipment belongs to the place, not to the spirit. */
@registered("game.ui.spiritsSystem.SpiritsEquipPart")
export class SpiritsEquipPart extends skinned(SpiritMainBasePart, "ui_spirits_equip") {
  curSpirit: SpiritData | null = null;
  /** By slot, in the order of `EquipPos`. */
  equipArray: SpiritsEquipItem[] = [];
  /** The kinds that are worn. */
  equippos: number[] = [];
  /** The slot that was tapped last. */
  curpos = 0;

  private get isOwn(): boolean {
    return this.dataSource === Spirits.SpiritSource.Own;
  }

  /** The position that is shown, 1 to 7. */
  get setIndexPosition(): number {
    return this.curSpirit?.pos ?? 0;
  }

  /** The first slot with something in it, for the guide. */
  get levelGuildGetChild(): Component | "stop" {
    // With nothing worn findIndex gives -1, the lookup gives undefined, and the guide gets "stop".
    const place = SLOTS.findIndex((slot) => this.equippos.includes(slot));
    return this.equipArray[place]?.thisComponent ?? "stop";
  }

  override OnLoad(): void {
    super.OnLoad();
    this.state = this.isOwn ? "own" : "other";
    // The tiles are already part of this skin; each item only draws into the one it is given.
    this.equipArray = [this.equip_0, this.equip_1, this.equip_2, this.equip_3].map(
      (part) => new SpiritsEquipItem(part),
    );
    for (const [place, { thisComponent }] of this.equipArray.entries()) {
      this.onTap(thisComponent, () => this.tapSlot(SLOTS[place]));
    }
    this.own(() => {
      // splice(0) empties the array and returns the items, so each is released once and later
      // loops find none.
      for (const item of this.equipArray.splice(0)) item.Release();
    });
    this.setCurSpirits(this.data);

    this.onTap(this.spiritImg, () => this.curSpirit && SpiritsUtils.playSpiritVoice(this.curSpirit));
    this.onTap(this.one_equip, () => this.askFor(OnekeyEquipmentOpt.Wear));
    this.onTap(this.one_strengthen, () => this.askFor(OnekeyEquipmentOpt.Strengthen));
    this.onTap(this.spiritLineupBtn, () => this.main.leaveFor("game.ui.spiritsSystem.SpiritsLineup"));
    this.onTap(this.developBtn, () => {
      const data = this.curSpirit?.data.tid;
      this.main.leaveFor("game.ui.spiritsSystem.spiritsDevelop.SpiritDevelopMain", { panelType: [1], data });
    });
    this.listen(MsgHead.DseOnekeyEquipmentOpt, this.answered);
    // what a dialog above brings
    this.listen(MsgHead.DseAllEquipmentInfo, this.redraw);
    this.listen(MsgHead.DseUpdateEquipmentInfo, this.redraw);
    this.listen(MsgHead.DseUserInfo, this.showDots);
    guideOpened(this);
    showLevelGuide(this);
  }

  private get main() {
    return Game.Module.GetModule(MAIN);
  }

  override setCurSpirits({ tid }: { tid: number }): void {
    this.curSpirit = Spirits.getSpiritDataBySource(tid, this.dataSource) ?? null;
    this.refreshData();
  }

  private redraw(): void {
    // The record is looked up again by tid instead of being redrawn from the old reference.
    if (this.curSpirit) this.setCurSpirits({ tid: this.curSpirit.data.tid });
    this.main.UpdateRedpoint();
  }

  private refreshData(): void {
    const spirit = this.curSpirit;
    if (!spirit) return;
    const { data, config, pos } = spirit;
    SpiritsUtils.refreshBreakthroughStar2(this, data.breakthrough, data.upgraded);
    this.nameTxt.runs = Spirits.getSpiritCompoundName(config.data.Name_l, data.star, config.curQuality, 25);
    this.spirits_evaluateImg.source = config.evaluateImg;
    this.charactersImg.source = config.jobCharactersImg;
    this.awakeIcon.visible = data.awakened > 0;
    this.spiritImg.source = config.spiritImg ?? null;

    // Found by position, so another spirit in the same place shows the same pieces.
    const worn = this.isOwn ? Equip.getEquipbypos(pos) : Equip.getOtherEquipbypos(pos);
    this.equippos = worn.map(({ equipPos }) => equipPos);
    for (const [place, item] of this.equipArray.entries()) {
      // An empty slot gets undefined, which makes the item show its add sign.
      item.refreshData(worn.find(({ equipPos }) => equipPos === SLOTS[place]));
    }
    this.showDots();
  }

  private showDots(): void {
    // For another player the list is empty, so no tile gets a dot and both buttons stay secondary.
    const reasons = this.isOwn ? Equip.getSlotReasons(this.setIndexPosition) : [];
    for (const [place, { thisComponent }] of this.equipArray.entries()) {
      const isDue = !!reasons[place] && (reasons[place].wear || reasons[place].strengthen);
      thisComponent.dotEquip.visible = isDue;
    }
    const canWear = reasons.some(({ wear }) => wear);
    const canStrengthen = reasons.some(({ strengthen }) => strengthen);
    this.ngbeiDot.visible = canWear;
    // At most one of the two buttons is primary. If something can be worn, that comes first, and
    // strengthening is stressed only when nothing is left to put on.
    this.one_equip.skinName = canWear ? "btn_primary" : "btn_secondary";
    this.one_strengthen.skinName = canStrengthen && !canWear ? "btn_primary" : "btn_secondary";
  }

  private tapSlot(slot: EquipPos): void {
    this.curpos = slot;
    const isWorn = this.equippos.includes(slot);
    const pos = this.setIndexPosition;
    // On the player's own side a filled slot opens the piece and an empty one the list to choose
    // from. On another player's side only a filled slot reacts, with tips.
    if (this.isOwn) {
      const panel = isWorn ? "game.ui.equip.EquipPanelUI" : "game.ui.equip.EquipPanelListUI";
      openPanel(panel, { panelType: [slot], data: pos });
    } else if (isWorn) {
      const piece = Equip.getOtherEquipbypos(pos).find(({ equipPos }) => equipPos === slot);
      openPanel("game.ui.equip.EquipTips", { data: [piece?.tid] }, (tips) => tips.SetEquipType(7));
    }
  }

  // ---- everything at one tap

  private askFor(type: OnekeyEquipmentOpt): void {
    sendGuided(this, MsgHead.DceOnekeyEquipmentOpt, { type, pos: this.setIndexPosition });
  }

  private answered({ res, type, pos, ifchange }: DseOnekeyEquipmentOpt): void {
    this.tell(res, type);
    this.redraw();
    // Bursts need a successful strengthening of the position still on display: if the player has
    // moved from position 2 to 3 before the answer comes, nothing plays. They start after redraw,
    // so they run over the updated pieces.
    if (res || type !== OnekeyEquipmentOpt.Strengthen || pos !== this.setIndexPosition) return;
    for (const [place, item] of this.equipArray.entries()) if (ifchange[place]) item.playOnekeyEffect();
  }

  /**
   * Result 0 is announced only for wearing; a strengthening shows its success through the bursts.
   * Two refusals have texts of their own, the level cap is turned into its notice, and the rest go
   * to floatError unchanged.
   */
  private tell(res: number, type: OnekeyEquipmentOpt): void {
    if (res === 0) {
      if (type === OnekeyEquipmentOpt.Wear) floatError(Notice.Dressed);
    } else if (res === BagRefusal.NotEnough) floatText(text("common.notEnoughGold"));
    else if (res === EquipmentRefusal.NothingToWear) floatText(text("equip.noEquip"));
    else floatError(res === EquipmentRefusal.LevelCap ? Notice.EnhancingCap : res);
  }

  override OnRelease(): void {
    // Read before curSpirit is cleared, since the picture's address is needed to remove it from
    // the loader.
    const picture = this.curSpirit?.config.spiritImg;
    if (picture) Game.Loader.remove(picture);
    this.curSpirit = null;
    super.OnRelease();
  }
}
