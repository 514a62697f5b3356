/*
 * Shows the spirit entries sixteen to a page under six tabs, along with the summed bonuses of the
 * active ones. Opening sorts the config table into one list per tab, makes the cards that all
 * pages share, and asks the server for the state. Tabs and arrows change the tab and page numbers,
 * then redraw from the state that Collect holds. An answer from the server leads to the same
 * redraw, so the page and its figures come from one place.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { CfgHead, type DseCollectOpt, MsgHead } from "#protocol";
import { CollectOpt } from "#protocol/requests/codex";
import { Buff, Collect, Spirits } from "#rules";
import { percentText } from "#rules/buff-value";
import { floatText, Game, refused, send } from "#runtime";
import { type CodexEntry, CommonSpiritsCard, EffectPlayer, FullPanel } from "#uikit";

/**
 * Also the number of cards that are made: page 2 starts at entry 32 and fills the same cards as
 * page 0.
 */
const PAGE = 16;
const CARD_SCALE = 0.7;
/** Kinds of bonus that the summary adds up, and those of them that are whole numbers. */
const BONUSES = [1, 2, 3, 4, 5, 6, 8, 9, 10, 11] as const;
const WHOLE: readonly number[] = [1, 3, 5];

/** The book of all spirits that the player has met. An activated entry makes everybody a little stronger. */
@registered("game.ui.illustrate.IllustratePanel")
export class IllustratePanel extends skinned(FullPanel, "ui_illustrated_spirit") {
  /** What each tab shows, from "all" over N to UR. */
  private lists: CodexEntry[][] = [];
  private cards: CommonSpiritsCard[] = [];
  private tab = 0;
  private page = 0;
  private leaf!: EffectPlayer;

  override OnLoad(): void {
    super.OnLoad();
    this.lists = entriesByTab();
    this.cards = Array.from({ length: PAGE }, () => this.addCard());
    this.tab = this.page = 0;
    this.leaf = new EffectPlayer(this, this.effectGroup, "ui_effect_illustrated");
    this.leaf.visible = false;
    this.buffGroup.visible = false;
    this.onTap(this.allBuffBtn, () => {
      this.buffGroup.visible = true;
    });
    this.onTap(this.buffGroup, () => {
      this.buffGroup.visible = false;
    });
    this.onTap(this.leftBtn, () => this.turn(-1));
    this.onTap(this.rightBtn, () => this.turn(1));
    this.tabButtons([this.btnAll, this.btnN, this.btnR, this.btnSr, this.btnSsr, this.btnUr], this.showTab);
    this.listen(MsgHead.DseCollectOpt, this.answered);
    send(MsgHead.DceCollectOpt, { type: CollectOpt.State });
  }

  private addCard(): CommonSpiritsCard {
    const card = new CommonSpiritsCard();
    card.scaleX = card.scaleY = CARD_SCALE;
    this.spiritsList.addChild(card);
    // The card is created here and not by the skin, so its release is handed to the panel together
    // with it.
    this.own(() => {
      card.OnRelease();
      card.removeFromParent();
    }, card);
    return card;
  }

  private showTab(tab: number): void {
    // The tab that is already shown plays no leaf, but it still goes back to its first page.
    if (tab !== this.tab) this.playLeaf(tab > this.tab ? "04" : "03");
    this.tab = tab;
    this.page = 0;
    this.draw();
  }

  private turn(step: number): void {
    this.page += step;
    this.playLeaf(step < 0 ? "01" : "02");
    this.draw();
  }

  private playLeaf(clip: string): void {
    this.leaf.visible = true;
    this.leaf.playOnce(clip);
  }

  private answered({ res, type, active_id }: DseCollectOpt): void {
    if (refused(res)) return;
    if (type !== CollectOpt.State && type !== CollectOpt.Activate) return;
    // The redraw reads Collect and not this message, which serves to tell that something changed
    // and which entry to name in the floating text.
    this.draw();
    if (type === CollectOpt.Activate) floatText(Buff.collectBuffText(active_id));
  }

  private draw(): void {
    // Until the state has come there is nothing to compare the entries with, and the page stays as
    // it is.
    const state = Collect.collectMsgData();
    if (!state) return;
    // The two lists answer different questions: the active ones decide grey cards, the count and
    // the bonuses, the found ones the mark on a card and the dots at the arrows.
    const found = new Set(state.collect_id_list);
    const active = new Set(state.active_id_list);
    const entries = this.lists[this.tab];
    const first = this.page * PAGE;
    for (const [place, card] of this.cards.entries()) {
      const entry = entries[first + place];
      // With 40 entries, page 2 fills cards 0 to 7 with entries 32 to 39 and hides the other
      // eight.
      card.visible = !!entry;
      if (!entry) continue;
      // The card gets the whole list of the tab and a position in it, the same pair that the
      // detail panel takes as its data.
      card.illustrateData(entries, first + place);
      card.changeGrey(!active.has(entry.id));
      card.setJihuoVis(found.has(entry.id));
    }
    this.getNumber.text = `${entries.filter(({ id }) => active.has(id)).length}/${entries.length}`;
    this.drawPages(Math.ceil(entries.length / PAGE));
    const isFound = ({ id }: CodexEntry) => found.has(id);
    // The dots tell of found entries on other pages. On page 1 the left one looks at entries 0 to
    // 15 and the right one from 32 on.
    this.dotLeft.visible = entries.slice(0, first).some(isFound);
    this.dotRight.visible = entries.slice(first + PAGE).some(isFound);
    this.drawBonuses(active);
  }

  private drawPages(pages: number): void {
    this.leftBtn.visible = this.page > 0;
    // For an empty list there are no pages: 0 > 0 and 0 < -1 are both false, so neither arrow
    // shows.
    this.rightBtn.visible = this.page < pages - 1;
    this.pageBg.items = Array.from({ length: pages }, (_, page) => page);
    this.pageBg.selectedIndex = this.page;
  }

  private drawBonuses(active: Set<number>): void {
    for (const kind of BONUSES) {
      // The sum runs over the list of all entries, so it stays the same whichever tab is open. A
      // kind without active entries adds up to 0.
      const total = this.lists[0]
        .filter(({ id, collectbuff }) => collectbuff === kind && active.has(id))
        .reduce((sum, { collectbuffvalue }) => sum + collectbuffvalue, 0);
      this[`buffType${kind}`].text = `+${WHOLE.includes(kind) ? total : percentText(total)}`;
    }
  }
}

function entriesByTab(): CodexEntry[][] {
  // The table is copied first because sort works in place and would reorder the array that
  // ConfigData hands out. The filters below keep this descending order.
  const entries = [...Game.ConfigData.getTableArray(CfgHead.spirit_collect_data)].sort((a, b) => b.order - a.order);
  // The last digit of an entry's id is cut off to get the spirit's id: entries 70 and 71 both ask
  // for spirit 7.
  const isLimited = ({ id }: CodexEntry) => Spirits.getSpiritConfigData(Math.floor(id / 10)).data?.IsLimited === 1;
  const [n, r, sr, ssr, ur] = [1, 2, 3, 4, 5].map((grade) => entries.filter((entry) => entry.grade === grade));
  const limitedFirst = [...ssr.filter(isLimited), ...ssr.filter((entry) => !isLimited(entry))];
  // The places in this array are the tab numbers, so they must match the order of the buttons
  // given to tabButtons. The first list runs from the highest grade down, the tabs after it from
  // the lowest up.
  return [[...ur, ...limitedFirst, ...sr, ...r, ...n], n, r, sr, limitedFirst, ur];
}
