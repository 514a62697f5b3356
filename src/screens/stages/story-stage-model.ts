import { Component, registered, UIEvent } from "#engine";
import { MsgHead } from "#protocol";
import { StageLine } from "#protocol/requests/stages";
import { type ChapterRecord, StoryStage, StoryStageSpecial } from "#rules";
import { onMessage, send } from "#runtime";

/** What the campaign shows, or returns to. */
export enum View {
  Newest = 0,
  Map = 1,
  Scene = 2,
  /** A scene that another screen has led to: the way back leaves the campaign. */
  Visit = 3,
}

export const campaignOf = (isSpecial: boolean) => (isSpecial ? StoryStageSpecial.Instance : StoryStage.Instance);

/** The stage cards' places on their curve; the chosen one takes the middle. */
const PLACES = 11;

/**
 * Where the player is in the campaign. It outlives the panel, so that a fight ends where it began; other screens write
 * it before they open the campaign at a stage.
 */
@registered("game.ui.missionStage.StoryStageModel")
export class StoryStageModel {
  static readonly Instance = new StoryStageModel();

  CurrViewStatus: View = View.Newest;
  /** 0 is the newest. */
  CurrChapterId = 0;
  /** Its key: chapter * 100 + scene. */
  CurrSceneId = 0;
  CurrStageId = -1;
  CurrIsSpecial = false;

  /** Asks for the chapter that is awaited; nothing once it is there. */
  private question?: () => void;
  private places: { x: number; y: number }[] | undefined;

  /**
   * Calls back with a chapter, which the server is asked for when it isn't known; with nothing when there is none. Only
   * the last one is awaited.
   */
  EnterChapter(chapterId: number, isSpecial: boolean, callback: (chapter: ChapterRecord | null) => void): void {
    const campaign = campaignOf(isSpecial);
    const ask = () =>
      StoryStage.RequestUserData(() => {
        if (campaign.GetChapterInfo(chapterId)) enter();
        else {
          campaign.once(UIEvent.Change, enter);
          send(MsgHead.DceStageInfo, { chapterid: chapterId, type: isSpecial ? StageLine.Elite : StageLine.Normal });
        }
      });
    const enter = () => {
      if (this.question !== ask) return;
      this.question = undefined;
      callback(campaign.GetChapterInfo(chapterId));
    };
    this.question = ask;
    ask();
  }

  get isAsking(): boolean {
    return this.question !== undefined;
  }

  /** The answer was lost with the connection. */
  askAgain(): void {
    this.question?.();
  }

  forgetQuestion(): void {
    this.question = undefined;
  }

  GetFightItemsPositions(): readonly { x: number; y: number }[] {
    if (!this.places) {
      const template = new Component();
      template.skinName = "ui_story_stage_choose_template";
      this.places = Array.from({ length: PLACES }, (_, i) => {
        const { x, y } = template.getPart(`infor${i + 1}`) ?? { x: 0, y: 0 };
        return { x, y };
      });
    }
    return this.places;
  }
}

onMessage(MsgHead.DseMainScreenReady, () => StoryStageModel.Instance.askAgain());
