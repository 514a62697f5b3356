/*
 * Shows the chapters, spirits and pages of a book that the server keeps, and sends its requests to
 * lay pages and claim rewards. The panel holds the chapters worked out by the rules plus two
 * indexes, chapter and spirit, and draw fills the whole sheet from them. Taps either move the
 * indexes or send a request; they never change a page or reward themselves. Each successful answer
 * has the chapters worked out anew, and only the first one after opening also chooses where the
 * book opens. Until that one comes, the sheet takes no taps.
 */
import { ItemRenderer, type Node, registered } from "#engine";
import { skinned } from "#framework";
import { type DseMonsterManualOpt, MsgHead } from "#protocol";
import { MonsterManualOpt } from "#protocol/requests/demon-set";
import { DropType } from "#rules";
import {
  type DemonChapter,
  type DemonPage,
  type DemonSpirit,
  demonChapters,
  firstDemonChapter,
  firstDemonSpirit,
} from "#rules/demon-set";
import { floatError, openPanel, send, text } from "#runtime";
import {
  CommonTop,
  EffectPlayer,
  FullPanel,
  guideClosed,
  guideOpened,
  previewGift,
  sendGuided,
  showGained,
  TopCommonId,
} from "#uikit";

/** From one chapter's tab to the next. */
const TAB = 192;

/** In the first chapter a hand shows where rewards are. */
const BEGINNING = 1;

/** The part of the half-length picture that has room on the page. */
const PORTRAIT = { x: 58, y: 12, width: 224, height: 448 };

const GIFT_PICTURES = { closed: 1, ready: 2, taken: 3 };

/** The torn book of spirits: pages that were found on the road are laid into it one by one. */
@registered("game.ui.demonSet.DemonSetUI")
export class DemonSetUI extends skinned(FullPanel, "ui_all_demon_set") {
  private chapters: DemonChapter[] = [];
  private chapter = 0;
  private spirit = 0;
  /**
   * True from a request for the whole book until the next answer, so that a refusal can be told
   * apart from that of another request.
   */
  private isBookAsked = false;
  private giftGlow!: EffectPlayer;
  private rewardGlow!: EffectPlayer;
  private hand!: EffectPlayer;

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.DEMON_SET);
    this.role.clip = PORTRAIT;
    this.giftGlow = new EffectPlayer(this, this.giftGroup, "ui_zhujianmian_ty_glow");
    this.giftGlow.playLoop("normal");
    this.rewardGlow = new EffectPlayer(this, this.spiritGroup0, "ui_effect_book");
    this.rewardGlow.playLoop("get");
    this.hand = new EffectPlayer(this, this.spiritGroup, "ui_effect_moduleguide_point");
    this.hand.playLoop("normal");
    this.listRows(this.chapterGroup, ChapterRow, {}, (chapter) => {
      // Choosing a chapter jumps to its first spirit by the rules, which would take the player
      // away from the spirit being looked at. The indexOf finds the chapter because the tabs are
      // given the very objects of this array.
      if (chapter !== this.shownChapter) this.showChapter(this.chapters.indexOf(chapter));
    });
    // The order of a spirit counts from 1, the index from 0.
    this.listRows(this.spiritList, SpiritRow, {}, ({ row }) => this.showSpirit(row.order - 1));
    this.listRows(this.pageList, PageRow, {}, this.usePage);
    this.onTap(this.portrait, this.claimSpirit);
    this.onTap(this.gift, this.useGift);
    this.listen(MsgHead.DseMonsterManualOpt, this.answered);
    // Fills the sheet with what the rules know already, so that the page isn't blank while the
    // answer is on its way.
    this.openBook();
    // nothing can be done before it is known which pages are there
    this.sheet.touchChildren = false;
    this.askBook();
    guideOpened(this);
  }

  override OnRelease(): void {
    super.OnRelease();
    guideClosed(this);
  }

  /** The first pages, for the tutorial to point at. */
  get newPlayerGetChild1(): Node | undefined {
    return this.pageList.rows[0];
  }
  get newPlayerGetChild2(): Node | undefined {
    return this.pageList.rows[1];
  }
  get newPlayerGetChild3(): Node | undefined {
    return this.pageList.rows[2];
  }

  /** The next one that can be laid; the tutorial's word for "none" when there is none. */
  get nextPage(): Node | "stop" | undefined {
    // Undefined means that the book isn't known yet, which differs from "stop": known, and no page
    // to lay.
    if (!this.sheet.touchChildren) return undefined;
    return (this.pageList.rows as PageRow[]).find(({ data }) => data.state === "found") ?? "stop";
  }

  private get shownChapter(): DemonChapter {
    return this.chapters[this.chapter];
  }

  private get shownSpirit(): DemonSpirit {
    return this.shownChapter.spirits[this.spirit];
  }

  private openBook(): void {
    this.chapters = demonChapters();
    this.showChapter(firstDemonChapter(this.chapters));
    const { chapterScroller } = this;
    // The tabs have just been filled, and maxScrollH is right only once their layout has been
    // worked out.
    chapterScroller.validateNow();
    // The tab before the chosen one stays in view: index 3 scrolls to 192 * 2 = 384, indexes 0 and
    // 1 to 0. Near the end of the row maxScrollH is the limit.
    chapterScroller.scrollH = Math.min(chapterScroller.maxScrollH, TAB * Math.max(0, this.chapter - 1));
  }

  private showChapter(chapter: number): void {
    this.chapter = chapter;
    // The chapter must be set first, since shownChapter reads it.
    this.showSpirit(firstDemonSpirit(this.shownChapter));
  }

  private showSpirit(spirit: number): void {
    this.spirit = spirit;
    this.draw();
  }

  private draw(): void {
    const { row, spirits, percent, gift } = this.shownChapter;
    const { row: spirit, pages, reward } = this.shownSpirit;
    // The items are set anew before the index, as every answer brings fresh chapter objects.
    this.chapterGroup.items = this.chapters;
    this.chapterGroup.selectedIndex = this.chapter;
    this.spiritList.items = spirits;
    this.spiritList.selectedIndex = this.spirit;
    this.pageList.items = pages;
    this.chapterName.text = row.title_l;
    this.progress12.percentWidth = percent;
    this.progressText.text = `${percent}%`;
    this.gift.source = `assets/ui/all_demon_set/ui_all_demon_set_areaBoxBtn${GIFT_PICTURES[gift]}.png`;
    this.giftGlow.visible = gift === "ready";
    this.role.source = `assets/spirits/half/${spirit.image}.png`;
    this.role.grey = reward === "closed";
    this.claimBtn.visible = this.rewardGlow.visible = reward === "ready";
    // The hand needs both: a reward that is ready, and the chapter with id 1.
    this.hand.visible = reward === "ready" && row.id === BEGINNING;
    this.seal.source = `assets/ui/all_demon_set/${spirit.seal}.png`;
    this.seal.visible = reward === "taken";
  }

  private askBook(): void {
    this.isBookAsked = true;
    send(MsgHead.DceMonsterManualOpt, { type: MonsterManualOpt.State });
  }

  private ask(type: MonsterManualOpt, param: number): void {
    send(MsgHead.DceMonsterManualOpt, { type, param });
  }

  private usePage({ row, state }: DemonPage): void {
    // A page that is already laid matches neither case, so a tap on it does nothing.
    if (state === "missing") openPanel("game.ui.equip.GetResourceMain", { data: [DropType.DemonSetPiece, row.id] });
    else if (state === "found")
      sendGuided(this, MsgHead.DceMonsterManualOpt, { type: MonsterManualOpt.Light, param: row.id });
  }

  private claimSpirit(): void {
    const { row, reward } = this.shownSpirit;
    if (reward === "ready") this.ask(MonsterManualOpt.ClaimSpirit, row.id);
  }

  private useGift(): void {
    const { row, gift } = this.shownChapter;
    // A gift that was taken does nothing; a closed one shows what it will hold.
    if (gift === "ready") this.ask(MonsterManualOpt.ClaimChapter, row.id);
    else if (gift === "closed") previewGift(row.gift);
  }

  private answered({ res, type, reward }: DseMonsterManualOpt): void {
    // The mark is read and cleared before anything else, because askBook below sets it again.
    const { isBookAsked } = this;
    this.isBookAsked = false;
    if (res) {
      floatError(res);
      // a refusal may not say what it refuses; a book that isn't told isn't asked for without end
      if (!isBookAsked) this.askBook();
      return;
    }
    // The sheet's touch switch doubles as the sign that the book is known. It stays off after a
    // refusal, so the next success still counts as the first.
    const isFirst = !this.sheet.touchChildren;
    this.sheet.touchChildren = true;
    if (isFirst) this.openBook();
    else {
      // The indexes are kept, so the player stays at the same spirit after laying a page or
      // claiming a reward.
      this.chapters = demonChapters();
      this.draw();
    }
    // The plain state of the book brings no gain to show, even if its answer carries a reward.
    if (type !== MonsterManualOpt.State) showGained(reward);
  }
}

class ChapterRow extends skinned(ItemRenderer<DemonChapter>, "demon_chapter") {
  override dataChanged(): void {
    const { row, hasPages, hasNews, isDone } = this.data;
    // The parts inside take no touches, so a tap lands on the row as a whole.
    this.touchChildren = false;
    this.chapterTitle.text = row.title_l;
    this.redDot.visible = hasPages && hasNews;
    this.doneTag.visible = isDone;
  }
}

class SpiritRow extends skinned(ItemRenderer<DemonSpirit>, "demon_spirit") {
  override dataChanged(): void {
    const { row, pages, laid, hasNews } = this.data;
    this.touchChildren = false;
    this.spiritHead.source = `assets/spirits/circle/${row.head}.png`;
    // The head stays grey until the last page is laid: 3 of 4 is grey and reads "3/4", 4 of 4 has
    // its colours.
    this.spiritHead.grey = laid < pages.length;
    this.spiritPages.text = `${laid}/${pages.length}`;
    this.spiritDot.visible = hasNews;
  }
}

class PageRow extends skinned(ItemRenderer<DemonPage>, "demon_page") {
  override dataChanged(): void {
    const { row, state } = this.data;
    const tips = {
      missing: text("allDemonSet.touchTips"),
      found: text("allDemonSet.touchTips2"),
      laid: row.describe_l,
    };
    this.touchChildren = false;
    // four pages or six share the height
    this.percentHeight = 100;
    // The page's state is also the name of the row's skin state, so the two sets of names have to
    // agree.
    this.state = state;
    this.pageText.text = tips[state];
  }
}
