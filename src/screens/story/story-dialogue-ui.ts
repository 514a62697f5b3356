/*
 * Plays a talk from the story table on a layer above the screens, typing each line and switching
 * portraits, background and voice. The caller stores a group with setContent and then calls Load,
 * which takes it up. From there control passes from the opening animation to typing, and then by
 * taps to the next line, to the group of an answer, or to the end. The position in the group and
 * the running typing timer are the state that most steps share. Every new group starts from a full
 * reset, and releasing the panel also gives up the files it used.
 */
import { classByName, registered, UIEvent } from "#engine";
import { audio, BaseControl, Console, ResizeAlign, reportException, skinned } from "#framework";
import { CfgHead, type TableRow } from "#protocol";
import { Game } from "#runtime";
import { playSound, tutorial } from "#uikit";

type Group = number | string;

/**
 * Matches Role_pos in the table. Another value, such as 0, shows no portrait.
 */
enum Side {
  Left = 1,
  Right = 2,
}

interface Conversation {
  group: Group;
  ended(): void;
}

const TYPING_TIME = 50;
/** The kind of mark that the login web server keeps apart for stories. */
const STORY_MARK = 1;
/** Who taps through a talk doesn't tap past a question that has just come. */
const QUESTION_TIME = 1000;

/**
 * The same path is used to show a portrait and to remove its file later, so both have to be built
 * here.
 */
const portraitOf = ({ Role_res }: TableRow<"story_data">) => `assets/spirits/story_hd/${Role_res}.png`;

/** Plays a conversation of `story_data`, line by line. One that is asked for meanwhile follows at its end. */
@registered("game.ui.storyDialogue.StoryDialogueUI")
export class StoryDialogueUI extends skinned(BaseControl, "ui_story") {
  /**
   * Waits here until OnLoad makes it current, so a talk asked for during another doesn't replace
   * the running one's callback.
   */
  private next: Conversation | null = null;
  private current: Conversation | null = null;
  private storyArrGroup: TableRow<"story_data">[] = [];
  /**
   * Position in storyArrGroup; `line` reads from it, so it has to move before a line is shown.
   */
  private index = 0;
  /** Characters of the line that are shown. */
  private countTime = 0;
  /**
   * Set only while a line is being typed. goOn uses it to tell whether a tap completes the line or
   * leaves it.
   */
  private stopTyping: (() => void) | null = null;
  /** Files to give up again. */
  private readonly portraits = new Set<string>();
  /**
   * Voices are kept until the panel is released, while portraits are given up at each new group.
   */
  private readonly voices = new Set<string>();

  constructor() {
    super();
    this.resGroupArr = ["ui_story"];
    this.isShowLoading = false;
    this.SetValues({ alignType: ResizeAlign.FILL });
  }

  /** What the next `Load` plays; `closeFunc` is called at its end. */
  setContent(group: Group, thisObj?: unknown, closeFunc?: (() => void) | null, panelName = ""): void {
    // Only reported, not refused: the empty group is still stored, and playing it ends at once, so
    // the caller's callback runs.
    if (!group) reportException(`storyID is null -> ${group}; panelName -> ${panelName}`);
    this.next = { group, ended: () => closeFunc?.call(thisObj) };
  }

  override OnLoad(): void {
    super.OnLoad();
    Game.Layer.TipLayout.addChild(this);
    this.own(() => this.clear());
    // A Load without new content plays the last conversation again.
    this.current = this.next ?? this.current;
    this.next = null;
    this.onTap(this.continue, this.goOn);
    this.onTap(this.skipBtn, this.skip);
    // The target is read at the tap, because finishLine writes it anew for each line.
    for (const answer of [this.option1Btn, this.option2Btn]) this.onTap(answer, () => this.play(answer.data));
    this.listenTo(this.storybg, UIEvent.Loaded, this.showBackground);
    this.listenTo(this.enter, UIEvent.Complete, this.entered);
    this.listenTo(this.enterLeft, UIEvent.Complete, this.showLook);
    this.listenTo(this.enterRight, UIEvent.Complete, this.showLook);
    this.holdTutorial(true);
    this.play(this.current?.group ?? 0);
  }

  private get line(): TableRow<"story_data"> {
    return this.storyArrGroup[this.index];
  }

  /** Starts with a group: the first one, or the one that an answer leads to. */
  private play(group: Group): void {
    // Has to come before the new lines are taken: it stops the old typing and sets the index back
    // to 0.
    this.reset();
    this.storyArrGroup = group ? Game.ConfigData.getValueByKeys(CfgHead.story_data, "DialogueGroup", group) : [];
    // A group without lines still goes through the end, so a caller waiting for the callback isn't
    // left hanging.
    if (!this.storyArrGroup.length) {
      reportException(`no story has the group ${group}`);
      this.end();
      return;
    }
    // The first line's name and portrait are set at once, but typing waits until this animation is
    // complete.
    this.enter.play();
    this.showLine();
  }

  /**
   * Until now both buttons were hidden by reset, so no tap could reach a line before its typing
   * had begun.
   */
  private entered(): void {
    this.continue.visible = this.skipBtn.visible = true;
    this.bobHint.play();
    this.type();
  }

  private showBackground(): void {
    this.storybg.alpha = 0;
    this.tween(this.storybg, { override: true }).to({ alpha: 1 }, 300);
  }

  private showLine(): void {
    const { line } = this;
    this.storyCharName.text = line.Role_name_l;
    // Setting the same picture again is avoided, so the background doesn't fade in anew with each
    // line.
    if (line.Bg_pic !== this.storybg.source) this.storybg.source = line.Bg_pic;
    if (line.dubbing) {
      this.voices.add(line.dubbing);
      playSound(line.dubbing);
    }
    this.count("Con");
    // At index 0 this is undefined, so the first speaker always makes an entrance.
    this.showSpeaker(this.storyArrGroup[this.index - 1]);
  }

  private showSpeaker(before: TableRow<"story_data"> | undefined): void {
    const { line } = this;
    // The same speaker on the same side stays without an entrance. No animation will complete
    // then, so the look is shown directly.
    if (before && before.Role_pos === line.Role_pos && before.Role_res === line.Role_res) {
      this.showLook();
      return;
    }
    // The old look goes at once; the new one follows when the entrance is complete.
    this.story_look.visible = false;
    for (const [side, portrait, enter] of [
      [Side.Left, this.model_left, this.enterLeft],
      [Side.Right, this.model_right, this.enterRight],
    ] as const) {
      // Stops both sides, including an entrance still under way from the line before.
      enter.stop();
      portrait.visible = line.Role_pos === side;
      portrait.source = portrait.visible ? portraitOf(line) : null;
      if (!portrait.visible) continue;
      this.portraits.add(portraitOf(line));
      enter.play();
    }
  }

  private showLook(): void {
    const { look, look_locate } = this.line;
    // A look needs both its number and its place; with one of them missing it stays hidden.
    this.story_look.visible = !!look && !!look_locate;
    if (!look || !look_locate) return;
    [this.story_look.x, this.story_look.y] = look_locate;
    this.lookImg.source = `assets/ui/story/story_look_${look}.png`;
    this.bobLook.play();
  }

  private type(): void {
    this.countTime = 0;
    // the line before stays until the first character
    if (this.line.Context_l) this.stopTyping = this.every(TYPING_TIME, this.typeCharacter);
  }

  private typeCharacter(): void {
    const { Context_l } = this.line;
    this.countTime++;
    // The tutorial is let go at the second character. A line of one character does it through
    // finishLine.
    if (this.countTime === 2) this.holdTutorial(false);
    this.storyContent.text = Context_l.slice(0, this.countTime);
    if (this.countTime >= Context_l.length) this.finishLine();
  }

  /**
   * Reached from the last character or from a tap that hurries the line. The timer stops first, so
   * it can't cut the full text back.
   */
  private finishLine(): void {
    this.endTyping();
    const { Context_l, If_choose, option1_l = "", option1next, option2_l = "", option2next } = this.line;
    this.storyContent.text = Context_l;
    this.holdTutorial(false);
    this.click.visible = If_choose !== 1;
    this.optionGroup.visible = If_choose === 1;
    if (If_choose === 1) {
      this.ask.play();
      // Taps meant to hurry the line would otherwise run past the question, so going on is blocked
      // for a second.
      this.continue.touchEnabled = false;
      this.after(QUESTION_TIME, () => (this.continue.touchEnabled = true));
    }
    Object.assign(this.option1Btn, { label: option1_l, data: option1next });
    // Fills the buttons for every line, so a target from an earlier question isn't kept.
    Object.assign(this.option2Btn, { label: option2_l, data: option2next });
  }

  private endTyping(): void {
    this.stopTyping?.();
    this.stopTyping = null;
  }

  private goOn(): void {
    // A tap does one of three things: complete the line, end the talk after the last line, or go
    // on to the next.
    if (this.stopTyping) this.finishLine();
    else if (this.index >= this.storyArrGroup.length - 1) this.end();
    else {
      this.index++;
      this.optionGroup.visible = false;
      this.showLine();
      this.type();
    }
  }

  private skip(): void {
    // Counted before the end, because releasing resets the index and the mark would name the wrong
    // line.
    this.count("Skip");
    this.end();
  }

  private end(): void {
    // The callback comes first, as it may ask for another talk. That one is kept in `next`,
    // survives the release and is loaded afterwards.
    this.current?.ended();
    this.Release();
    if (this.next) this.Load();
  }

  /** Tells the login web server how far players read, on lines that ask for it. */
  private count(what: "Con" | "Skip"): void {
    const { If_point, DialogueGroup, id } = this.line;
    if (If_point !== 1) return;
    const mark = `storyDialogue${what}_${DialogueGroup}_${id}`;
    Console.log(mark);
    // Looked up by name and allowed to be absent; then the mark is only logged.
    const web = classByName("PlatformCommon");
    web?.loss_before_guide(mark, STORY_MARK);
  }

  private holdTutorial(isHeld: boolean): void {
    // The meaning is turned round: holding passes false. Without a tutorial nothing happens.
    tutorial()?.setBattle(!isHeld);
  }

  /**
   * Shared by each new group and by the release. Typing stops first, or the timer could write into
   * the emptied text.
   */
  private reset(): void {
    this.endTyping();
    for (const animation of Object.values(this.animations)) animation.stop();
    for (const part of [this.continue, this.skipBtn, this.optionGroup, this.story_look]) part.visible = false;
    this.continue.touchEnabled = true;
    this.storyContent.text = "";
    // The images let go of their pictures before the files are removed below.
    this.model_left.source = this.model_right.source = null;
    this.index = 0;
    audio.stop(audio.AudioEnum.effect);
    for (const portrait of this.portraits) Game.Loader.remove(portrait);
    this.portraits.clear();
  }

  private clear(): void {
    // The reset stops the sounds that are playing before their files are removed.
    this.reset();
    this.storybg.source = null;
    for (const voice of this.voices) audio.removeSound(voice);
    this.voices.clear();
  }
}
