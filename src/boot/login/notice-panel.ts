/*
 * Pages through a list of notices handed in by setNoticeData. The list has to be there before the
 * panel loads, because OnLoad draws the first page from it. Both arrows go through turnTo, which
 * refuses pages that don't exist, and updateUI then redraws everything from the list and curIdx.
 */
import { registered } from "#engine";
import { HTMLParser, skinned, UiTools } from "#framework";
import { Dialog } from "#uikit";
import type { Notice } from "../web-api/replies";

/** Behind notices that bring no picture of their own. */
const BACKGROUND = "assets/ui/login/notice.png";

/** The notices of the day, one page each. */
@registered("game.ui.NoticePanelUI")
export class NoticePanelUI extends skinned(Dialog, "ui_login_notice") {
  private noticeListData: readonly Notice[] = [];
  private curIdx = 0;

  constructor() {
    super();
    this.resGroupArr = ["ui_login_notice"];
    // the whole game is on its way meanwhile, and the spinner would stay until it is there
    this.isShowLoading = false;
    this.SetValues({ closeType: null });
  }

  setNoticeData(list: readonly Notice[]): void {
    this.noticeListData = list;
  }

  override OnLoad(): void {
    super.OnLoad();
    this.onTap(this.btnOK, this.onClose);
    this.onTap(this.leftBtn, this.onLeft);
    this.onTap(this.rightBtn, this.onRight);
    this.curIdx = 0;
    this.updateUI();
  }

  onClose(): void {
    this.Release();
  }

  onLeft(): void {
    this.turnTo(this.curIdx - 1);
  }

  onRight(): void {
    this.turnTo(this.curIdx + 1);
  }

  private turnTo(page: number): void {
    // Going left from page 0 asks for -1 and going right from the last page asks for the list's
    // length; both find no notice, so the page stays.
    if (!this.noticeListData[page]) return;
    this.curIdx = page;
    this.updateUI();
  }

  private updateUI(): void {
    const { noticeListData: notices, curIdx } = this;
    this.leftBtn.visible = curIdx > 0;
    this.rightBtn.visible = curIdx < notices.length - 1;
    // The skin sets the number of dots: the loop stops at the first missing part. With 3 notices
    // on page 1, point1_en is lit, point0_dis to point2_dis show, and any further ones give up
    // their place.
    for (let page = 0; this.getPart(`point${page}_en`); page++) {
      const dot = this.getPart(`point${page}_en`);
      const empty = this.getPart(`point${page}_dis`);
      if (dot) dot.visible = page === curIdx;
      if (empty) empty.visible = empty.includeInLayout = page < notices.length;
    }
    const notice = notices[curIdx];
    // With an empty list both arrows are hidden by now, and the texts stay untouched.
    if (!notice) return;
    UiTools.setscrollerVer(this.scroller);
    this.title.runs = HTMLParser.parse(notice.title);
    this.content.runs = HTMLParser.parse(notice.content);
    this.bgImage.source = notice.imageurl ? `https://${notice.imageurl}` : BACKGROUND;
  }
}
