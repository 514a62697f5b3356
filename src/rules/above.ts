import { classByName } from "#engine";
import type { BaseControl, Component } from "#framework";
import type { DseChatMsg } from "#protocol";
import type { DropDescriptor } from "./drop";
import type { CachedUser } from "./player/record";

/** Classes of the rooms above by their registered names, with what the rules ask of them. */
interface Above {
  "game.ui.alert.MessageUI": { Ins: PowerMessages };
  "game.ui.user.UserLevelup": { Ins: LevelupPanel };
  "game.ui.user.UserVIPLevelup": { Ins: LevelupPanel };
  "game.ui.bagSystem.BagManager": { OpenMultipleRewards(rewards: DropDescriptor[]): void };
  "game.ui.songGuo.SongGuoPanel": new () => BaseControl;
  "game.ui.study.StudyManager": { refreshStudyMain(): void };
  "game.scene.BattleScenes": Battle;
  "game.ui.battle.ResultsArena": { setRank(targetRank: number, myRank: number): void };
  "game.ui.challengeDemon.ChallengeDemonModel": {
    BossMaxHP: number;
    GetBossHPRatio(): number;
    CheckPhase(window: number): number;
  };
  "game.ui.alert.NoticeUI": { Ins: { addText(text: string): void } };
  "game.ui.summon.SummonModel": { Instance: { checkCollectInfos(spiritId: number): boolean } };
  "game.ui.chat.views.BroadcastView": new () => ChatView;
  "game.ui.chat.views.TalkSelfView": new () => ChatView;
  "game.ui.chat.views.TalkOtherView": new () => ChatView;
  "game.ui.chat.views.TimeView": new () => ChatView;
  /** The publisher's chat filter: whether it blocks the text. Without one everything may be said. */
  PlatformCommon: { chatMarluxCheck?(text: string, receiver: string, channel: number): Promise<boolean> };
  PlatformRuntimeSdkSupport: { levelUp(level: number): void };
}

interface Battle {
  isShowAutoBtnTip: number;
  setBattleBg(background: number, plate: number): void;
  goHome(): void;
  watchAgain(): void;
}

interface PowerMessages {
  addText(content: string, rises: boolean, change: number, old: number, now: number, icon: string): void;
}

/** A row of a chat panel. */
export type ChatView = Component & { SetData(message: DseChatMsg): void };

interface LevelupPanel {
  /** The player before the change. */
  cacheUser: CachedUser | undefined;
  isShow: boolean;
  show(): void;
}

/** Nothing while the room above isn't there. */
export function above<N extends keyof Above>(name: N): Above[N] | undefined {
  return classByName(name) as Above[N] | undefined;
}
