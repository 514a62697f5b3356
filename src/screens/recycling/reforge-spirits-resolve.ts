/*
 * Lets several spirits go in one request. `Slots` holds them and calls `preview` after each
 * change, which asks the server for the returns; `answered` stores and shows them. Confirming
 * passes through up to two questions, in `ask` and `askForPrecious`, before `resolve` sends the
 * request. Its answer starts the ritual, which empties the slots and so asks for a new preview.
 */
import { registered } from "#engine";
import { HTMLParser, skinned } from "#framework";
import { type DseReforgeSpirit, MsgHead } from "#protocol";
import { Notice } from "#protocol/requests/common";
import { RESOLVE_LIMIT, ReforgeSpirit } from "#protocol/requests/recycling";
import { Drop, type DropDescriptor, type SpiritData, Spirits, StoryStage } from "#rules";
import { confirm, floatError, send, text } from "#runtime";
import { DropLayout, levelGuide, SpiritsUtils, showLevelGuide, TabPage } from "#uikit";
import { chooseSpirits } from "./reforge-selection";
import { askFarewell, prepareRitual } from "./ritual";
import { Slots } from "./slots";

/**
 * The lowest `curQuality` that needs a farewell: 4 is asked about, 3 is not.
 */
const PRECIOUS = 4;

/** Up to five spirits say goodbye and leave contracts and materials. */
@registered("game.ui.reforge.ReforgeSpiritsResolve")
export class ReforgeSpiritsResolve extends skinned(TabPage, "ui_reforge_spirits_resolve") {
  private slots!: Slots<SpiritData, this["card_0"]>;
  /**
   * Comes from the last preview answer, so the farewell can only name gains that have already
   * arrived.
   */
  private returns: DropDescriptor[] = [];
  private celebrate!: ReturnType<typeof prepareRitual>;

  override OnLoad(): void {
    super.OnLoad();
    this.explain.runs = HTMLParser.parse(text("reforge_spirits.explain"));
    this.celebrate = prepareRitual(this, () => this.slots.fill([]));
    this.listen(MsgHead.DseReforgeSpirit, this.answered);
    this.slots = new Slots(this, [this.card_0, this.card_1, this.card_2, this.card_3, this.card_4], {
      draw: (slot, spirit) => {
        slot.card.visible = !!spirit;
        if (spirit) SpiritsUtils.setSpiritsCardItem(slot.card, spirit);
      },
      choose: () => chooseSpirits(this.slots.filled, (spirits) => this.slots.fill(spirits)),
      changed: () => this.preview(),
    });
    this.onTap(this.autoPlusBtn, this.fillUp);
    this.onTap(this.confirmBtn, this.ask);
    this.slots.fill([]);
    showLevelGuide(this);
  }

  /**
   * Gaps between the slots are left out, so three spirits in five slots give three ids.
   */
  private get ids(): number[] {
    return this.slots.filled.map(({ data }) => data.tid);
  }

  private preview(): void {
    // "asked" lasts until the preview is answered. `answered` relies on it to recognise a reply
    // that has no action.
    this.state = this.ids.length ? "asked" : "empty";
    send(MsgHead.DceReforgeSpirit, { action: ReforgeSpirit.ResolvePreview, tid: this.ids });
  }

  /**
   * Replaces what lay in the slots with the last ones of the sorted list. With nobody free the
   * level guide is released, as its next step would need a filled slot.
   */
  private fillUp(): void {
    const free = Spirits.getSortFreeSpiritArray().reverse();
    if (free.length) {
      this.slots.fill(free.slice(0, RESOLVE_LIMIT));
      showLevelGuide(this);
    } else {
      floatError(Notice.NoSpiritFree);
      levelGuide()?.Release();
    }
  }

  private ask(): void {
    levelGuide()?.setCover(false);
    // One spirit out exploring is enough for this question, and it comes first. A spirit that is
    // away and has `curQuality` 5 leads to both questions, one after the other.
    const isAway = this.ids.some((tid) => StoryStage.Instance.InsideExplore(tid));
    if (isAway) confirm({ text: text("spirit.reforgetSpiritInsideExplore"), yes: () => this.askForPrecious() });
    else this.askForPrecious();
  }

  private askForPrecious(): void {
    const precious = this.slots.filled.filter(({ config }) => config.curQuality >= PRECIOUS);
    if (!precious.length) this.resolve();
    else {
      const names = precious.map(({ config }) => config.data.Name_l);
      askFarewell(names, this.returns, () => this.resolve());
    }
  }

  /**
   * The ids are read from the slots when the request goes out, after the questions have been
   * answered.
   */
  private resolve(): void {
    send(MsgHead.DceReforgeSpirit, { action: ReforgeSpirit.Resolve, tid: this.ids });
  }

  private answered({ action, code, list }: DseReforgeSpirit): void {
    // a refusal may not say what it refuses
    const isPreview = action === ReforgeSpirit.ResolvePreview || (!action && this.state !== "filled");
    // A refused preview shows no message and goes on to the next branch, which still moves the
    // state on from "asked". A code without an action counts as a refused farewell only when the
    // state is "filled".
    if (code && !isPreview) floatError(code, MsgHead.DseReforgeSpirit, action);
    else if (isPreview) {
      // Follows the slots as they are now, so a late answer can't mark an emptied page as filled.
      this.state = this.ids.length ? "filled" : "empty";
      this.returns = Drop.getDropDataList(list);
      this.dropItemList.refreshData(this.returns, DropLayout.FixedRow);
    } else if (action !== ReforgeSpirit.RebirthPreview) {
      // maybe the answer to the other tab, which the player has left meanwhile
      this.celebrate(list);
    }
  }
}
