/*
 * Builds the home screen and passes its life on to a list of entries, each of which looks after
 * one part of the street. The constructor collects them from registered classes and from the rows
 * of main_activity; Load, SetEnabled, a throttled frame update and Release then go to each in
 * turn. Entries with an icon put it into one of three menu columns, which are refreshed before the
 * entries at each update. Release keeps the list, so the same object can be loaded again.
 */
import { attempt, Clock, classByName, registered } from "#engine";
import { Component, Config, HTMLParser, ResizeAlign, ResizeManager, State, skinned } from "#framework";
import { CfgHead, type DseChatMsg, MsgHead } from "#protocol";
import { Gate } from "#protocol/requests/options";
import { StageFightRewardOpt } from "#protocol/requests/stages";
import { Chat, User } from "#rules";
import { Game, send } from "#runtime";
import { announceView, Button, CommonTop, levelGuide, TopCommonId, tutorial } from "#uikit";
import { GetEnterInfoByID } from "../feature-gate";
import { EntranceByLevel } from "./entries/entrance-by-level";
import { ModuleGuideStrip } from "./entries/module-guide-strip";
import { RushListActivityEntrance } from "./entries/rush-list-activity-entrance";
import type { Entry, MenuColumn } from "./entry";
import { MenuCtrl } from "./menu-ctrl";

/**
 * Who has a hand on the home screen, in the order in which they load, move and leave. Features register the classes;
 * the main face takes those that are there.
 */
const ENTRIES = [
  "game.ui.mainFace.OnlineGift",
  "game.ui.mainFace.FirstChong",
  "game.ui.mainFace.JinBiaoSaiRuKou",
  "game.ui.mainFace.platformActivity.CollectGiftIcon",
  "game.ui.mainFace.platformActivity.Share",
  "game.ui.mainFace.platformActivity.IdVerify",
  "game.ui.mainFace.platformActivity.Subscribe",
  "game.ui.mainFace.platformActivity.WdDownload",
  "game.ui.activity.TimeGiftIcon",
  "game.ui.activity.GratefulGiftIcon",
  "game.ui.mainFace.StreetLife",
  "game.ui.mainFace.DarkStreet",
  "game.ui.mainFace.CoverGirl",
  "game.ui.mainFace.StudyTips",
  "game.ui.mainFace.GuildTips",
  "game.ui.mainFace.ModuleGuideTips",
  "game.ui.mainFace.TroopRecommendIcon",
  "game.ui.mainFace.Advice",
  "game.ui.sevenDays.SevenDaysIcon",
  "game.ui.challengeDemon.ChallengeDemonIcon",
  "game.ui.spiritsSystem.SpiritTargetIcon",
  "game.ui.mainFace.NewplayerSevenDayIcon",
] as const;

/**
 * In milliseconds; the frame listener runs far more often.
 */
const UPDATE_INTERVAL = 1500;
/** For so long after a panel has closed. */
const HASTY = 400;

type EntryClass<E extends Entry = Entry> = new () => E;

/** The home screen. One object for the whole run; the main scene loads it, the panel layer puts it to rest. */
@registered("game.ui.mainFace.MainFace")
export class MainFace extends skinned(Component, "ui_main") {
  private static instance?: MainFace;

  /**
   * The names of the three columns are data: a row's menu, such as "Left1Menu", picks its column
   * by them. The second argument is how many icons fit below one another.
   */
  readonly RightMenu = new MenuCtrl(this.rightGroup, 5);
  readonly Left1Menu = new MenuCtrl(this.leftGroup, 10);
  readonly Left2Menu = new MenuCtrl(this.listGroup, 10);
  /**
   * Has to stand above moduleGuide: fields are initialised in the order written, and registFunc
   * already pushes into this list.
   */
  private readonly entries: Entry[] = [];
  /**
   * Registered before the constructor's loops, so the strip is the first to load, update and
   * leave.
   */
  private readonly moduleGuide = this.registFunc(ModuleGuideStrip);
  private isAwake = false;
  private lastUpdate = 0;

  static get Instance(): MainFace {
    // A face that no longer has a skinName counts as gone and is replaced by a new one.
    if (!MainFace.instance?.skinName) MainFace.instance = new MainFace();
    return MainFace.instance;
  }

  constructor() {
    super();
    for (const name of ENTRIES) {
      const type = classByName(name);
      // Names that no feature has registered are passed over, so the list may name more than the
      // game holds.
      if (type) this.registFunc<Entry>(type);
    }
    for (const { id, menu, activity, noAudit } of Game.ConfigData.getTableArray(CfgHead.main_activity)) {
      // Decided once, while the face is built: a later change of Config.IsAudit neither adds nor
      // removes icons.
      if (!menu || (noAudit && Config.IsAudit)) continue;
      this.add(new (activity ? RushListActivityEntrance : EntranceByLevel)(id, menu as MenuColumn));
    }
    const discount = classByName("game.ui.activity.RechargeDiscountIcon");
    if (discount) this.registFunc(discount);
  }

  /**
   * Only puts the entry on the list. One that is registered after Load gets its OnLoad at the next
   * Load, unless the caller sees to it.
   */
  registFunc<E extends Entry>(type: EntryClass<E>): E {
    return this.add(new type());
  }

  private add<E extends Entry>(entry: E): E {
    entry.mainFace = this;
    this.entries.push(entry);
    return entry;
  }

  /** An entry may leave for good, also while it loads. */
  unRegistFunc(entry: Entry): void {
    const place = this.entries.indexOf(entry);
    if (place < 0) return;
    // Taken off the list before OnRelease, so that an entry which signs off again from there finds
    // nothing left to do.
    this.entries.splice(place, 1);
    entry.OnRelease();
  }

  /** Some leave meanwhile. One that fails takes only its own part of the street with it. */
  private tellEntries(tell: (entry: Entry) => void): void {
    // Walks over a copy, since a splice in the list itself would make the loop skip the next
    // entry.
    for (const entry of [...this.entries]) attempt(() => tell(entry));
  }

  /**
   * Finds the first entry of the class or of one derived from it, and undefined once it has left.
   */
  getFunc<E extends Entry>(type: EntryClass<E>): E | undefined {
    return this.entries.find((entry) => entry instanceof type) as E | undefined;
  }

  get moduleGuideState(): number {
    return this.moduleGuide.state;
  }

  get isOpenModuleGuide(): boolean {
    return this.moduleGuide.isOpen;
  }

  get claimBtn() {
    return this.moduleGuide.buttonFor(true);
  }

  get wayOnBtn() {
    return this.moduleGuide.buttonFor(false);
  }

  /**
   * Entries load before the face fills in its own parts, and SetEnabled comes last, so that no
   * update reaches an entry that hasn't loaded.
   */
  Load(): void {
    ResizeManager.Add(this, ResizeAlign.FILL);
    CommonTop.AddTo(this, this, TopCommonId.MAIN_UI);
    this.tellEntries((entry) => entry.OnLoad());

    this.onTap(this.imageHead, () => Button.gotoPanel("game.ui.user.UserMain"));
    this.onTap(this.stageBtn, () => send(MsgHead.DceStageFightRewardOpt, { optype: StageFightRewardOpt.List }));
    this.listenTo(Chat.Instance, Chat.UPDATE_CHAT_MESSAGE, this.updateChatMessage);
    // What came before the face was listening is fetched by hand, here for the chat and below for
    // the player.
    this.updateChatMessage(Chat.Instance.LastChatTip);
    this.listen(MsgHead.DseUserInfo, this.refreshPlayerHead);
    this.refreshPlayerHead();
    this.monthcard.visible = this.labelVIP.visible = this.upfloor.visible = !Config.IsAudit;
    this.gmBtn.visible = Config.IsDebug;
    // there is one wolf at a time
    this.groupSpirits.visible = !State.Guide.IsNewPlayer2;
    // Comes after visibility has been set, because the guides point at the final layout.
    this.tellGuides();
    this.SetEnabled(true);
  }

  /** They point at controls, which have to stand in their places by then. */
  private tellGuides(): void {
    if (tutorial()) {
      this.validateNow();
      announceView(this);
    }
    const feature = levelGuide();
    if (feature && [3, 14].includes(feature.chapter)) {
      this.validateNow();
      feature.setCover(true);
      announceView(this);
    }
  }

  override Release(): void {
    // Stops the frame updates first, so each entry is put to sleep before it is released.
    this.SetEnabled(false);
    super.Release();
    this.tellEntries((entry) => entry.OnRelease());
    ResizeManager.Remove(this);
    this.removeFromParent();
  }

  GetEnabled(): boolean {
    return this.isAwake;
  }

  /**
   * The new state is stored before the entries are told, so one that asks GetEnabled gets the
   * right answer.
   */
  SetEnabled(enabled: boolean): void {
    this.isAwake = enabled;
    // Makes the very next frame due for an update, however recent the last one was.
    this.lastUpdate = Number.NEGATIVE_INFINITY;
    if (enabled) {
      Clock.onFrame(this.update, this);
      this.missHastyTap();
    } else Clock.offFrame(this.update, this);
    this.tellEntries((entry) => entry.SetEnabled(enabled));
  }

  /** The way back from a panel lies over this button: a second tap on it isn't meant for the home screen. */
  private missHastyTap(): void {
    this.spiritsBtn.touchEnabled = false;
    this.after(HASTY, () => {
      this.spiritsBtn.touchEnabled = true;
    });
  }

  private update(): void {
    const now = Clock.now();
    if (now - this.lastUpdate <= UPDATE_INTERVAL) return;
    this.lastUpdate = now;
    // Menus compare statuses before the entries run, so a status that an entry changes in its
    // OnUpdate is normally seen one round later.
    for (const menu of this.menus) menu.OnUpdate();
    this.tellEntries((entry) => entry.OnUpdate(now));
  }

  /**
   * A further column has to be listed here, or it is neither refreshed nor laid out after the
   * tutorial.
   */
  private get menus(): MenuCtrl[] {
    return [this.RightMenu, this.Left1Menu, this.Left2Menu];
  }

  /** Shows what kept still during the tutorial. */
  updateBones(): void {
    this.groupSpirits.visible = true;
    // OnUpdate wouldn't do: no status has changed, but the glow that layOut held back during the
    // tutorial is now allowed.
    for (const menu of this.menus) menu.layOut();
    for (const name of ["game.ui.mainFace.FirstChong", "game.ui.mainFace.ModuleGuideTips"] as const) {
      const type = classByName(name);
      // These entries may be loaded already, so their OnLoad has to bear a second call without a
      // Release in between.
      if (type) this.getFunc<Entry>(type)?.OnLoad();
    }
  }

  /**
   * Runs on each user message, because a new level may open the gates below as well as change the
   * head.
   */
  refreshPlayerHead(): void {
    const { head, headframe } = User.User().info;
    this.imageHead.SetHead(head);
    this.imageHead.SetHeadFrame(headframe);
    this.challenge.visible = GetEnterInfoByID(Gate.Challenges);
    this.friendsLock.visible = !GetEnterInfoByID(Gate.Friends);
  }

  updateChatMessage(message: DseChatMsg | undefined): void {
    const tip = message && Chat.Instance.GenerateChatTip(message);
    // Without a message or a tip the line shown last stays.
    if (!tip) return;
    this.chatType.runs = HTMLParser.parse(tip.title);
    this.chatcontent.runs = HTMLParser.parse(tip.content);
  }
}
