import { State } from "#framework";
import { CfgHead, MsgHead } from "#protocol";
import { NewDugeonOpt } from "#protocol/requests/challenges";
import { Refusal } from "#protocol/requests/common";
import { confirm, floatError, Game, GlobalSystem, onMessage, send, text } from "#runtime";
import { above } from "./above";
import { StoryStage } from "./stages/story-stage";

// The awaken challenge. Its state is `State.ChallengeAwaken`.

const ATTEMPTS_PRICE = 20;
const BATTLE_TYPE = 10;

/** Offers more attempts for the day. */
export function BuyTimes(): void {
  const buy = () => {
    send(MsgHead.DceNewDugeonOpt, { type: NewDugeonOpt.BuyTries });
  };
  const question = text("exerciseAwaken.buyMoreTimes", ATTEMPTS_PRICE);
  confirm({ text: question, yes: () => GlobalSystem.CostCheck(1, ATTEMPTS_PRICE, "", null, null, buy) });
}

export function EnterBattle(stageId: number): boolean {
  if (State.ChallengeAwaken.remainingTimes <= 0) {
    floatError(Refusal.NoFightsLeft);
    return false;
  }
  const skip = StoryStage.Instance.GetBattleSkipInfo();
  Game.Scene().setBattleSkip(skip.time, skip.text);
  above("game.scene.BattleScenes")?.setBattleBg(3, 3);
  Game.Scene().openBattle(BATTLE_TYPE, String(stageId));
  State.ChallengeAwaken.inAwakenBattle = true;
  return true;
}

onMessage(MsgHead.DseNewDugeonOpt, (_id, { res, process, times, buytimes }) => {
  if (res !== 0) return;
  const daily = Game.ConfigData.getValue(CfgHead.global_options, 42)?.Num ?? 0;
  State.ChallengeAwaken.remainingTimes = daily + buytimes - times;
  State.ChallengeAwaken.totalProcess = process.reduce((sum, stages) => sum + stages, 0);
});
