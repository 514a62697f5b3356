/*
 * Opens the game's dialogs, tips and floating messages with made-up content, each from a function
 * that is looked up by name. The functions work through the game's shared instances and
 * configuration tables, so these have to be ready before one is called. Item dialogs draw on the
 * sample rewards and depend on their order.
 */
import { UIValueType } from "#framework";
import { CfgHead, MsgHead } from "#protocol";
import { Drop, DropType, Skill } from "#rules";
import { Game } from "#runtime";
import {
  BagManager,
  BuyAndUseUI,
  CommonPreviewUI,
  ConfirmUI,
  ConfirmUI1,
  DropItemTip,
  FloatUI,
  Loading,
  LoadingRes,
  LoadingScene,
  MessageUI,
  NoticeUI,
  SpiritSkillTip,
} from "#uikit";
import { rewards } from "./rewards";

/** What opens over a screen, by name. */
export const dialogs: Record<string, () => void> = {
  tips: showTips,
  // The first four rewards stand for a short list, the whole set for a long one.
  rewards: () => BagManager.OpenMultipleRewards(rewards().slice(0, 4)),
  manyRewards: () => BagManager.OpenMultipleRewards(rewards()),
  question: () =>
    ConfirmUI.Ins.addText(null, "要花费<font color=#cf4231>50灵玉</font>买一份热汤包，分给赶路的灵怪们吗？"),
  notice() {
    ConfirmUI.Ins.setButton("知道了", null, true);
    ConfirmUI.Ins.addText(null, "今晚的灯会已经散了，请明天再来。");
  },
  npcQuestion: () => ConfirmUI1.Ins.addText(null, "欢迎回来！要打开游戏音乐吗？"),
  purchase: offerPurchase,
  preview: () => preview(0),
  received: () => preview(1),
  // Shows one batch at once and another every four seconds for as long as the page is open, since
  // nothing clears the interval.
  messages() {
    showMessages();
    setInterval(showMessages, 4000);
  },
  busy: () => Loading.Ins.playLoading(0),
  curtain: () => LoadingScene.Ins.Load(),
  // The ready call is set before Load, so it is in place whenever loading ends; it then holds the
  // bar at 62 of 100.
  startUp() {
    LoadingRes.Ins.setContent(Game.Layer);
    LoadingRes.Ins.setReadyCall(() => LoadingRes.Ins.setProgress(62, 100));
    LoadingRes.Ins.Load();
  },
};

/**
 * Takes the first item whose shop entry is paid in Cash. An item without a shop entry doesn't
 * match, and if none matches the dialog gets id 0.
 */
function offerPurchase(): void {
  const isForCash = (shopId: number) => Game.ConfigData.getValue(CfgHead.shop_data, shopId)?.costType === DropType.Cash;
  const item = Game.ConfigData.getTableArray(CfgHead.item).find(({ shop_id }) => isForCash(shop_id));
  const dialog = Game.Module.Get(BuyAndUseUI);
  dialog.SetContent(null, item?.id ?? 0, MsgHead.DceSupplyData.id, Game.getNewMsg(MsgHead.DceSupplyData));
  dialog.Load();
}

/**
 * The flag goes to the dialog along with the drops: 0 previews the whole set, 1 shows three drops
 * as received.
 */
function preview(isGet: 0 | 1): void {
  const dialog = Game.Module.Get(CommonPreviewUI);
  dialog.SetValue(UIValueType.data, [isGet ? rewards().slice(2, 5) : rewards(), isGet]);
  dialog.Load();
}

function showMessages(): void {
  const float = FloatUI.Ins;
  float.addErrorText("体力不足");
  float.addText("获得<font color=#f0b84a>铜钱×2000</font>");
  float.addErrorText("这位灵怪正在外面探索，等它回来以后再安排新的事情吧");
  MessageUI.Ins.addText("", true, 1234, 23450, 24684, "assets/common/common_power_ts.png");
  // The messages come round every four seconds; a notice that is still playing is left to finish
  // instead of getting another behind it.
  if (!NoticeUI.Ins.isPlay) NoticeUI.Ins.addText("恭喜<font color=#f0b84a>【小夜灯】</font>招来了夜茶姬！");
}

/**
 * The tips are placed apart so that all can be seen at once: the two drops at 60, 240 and 220,
 * 580, the skill below them at 120, 940.
 */
function showTips(): void {
  [Drop.getDropItem(DropType.Item, 1003, 5), Drop.getDropItem(DropType.GuardianPiece, 10100, 5)].forEach(
    (drop, index) => {
      const tip = new DropItemTip();
      tip.SetData(drop);
      tip.init();
      tip.showTip({ x: 60 + index * 160, y: 240 + index * 340 });
    },
  );
  const tip = new SpiritSkillTip();
  tip.SetData(Skill.getSkillConfigData(301003));
  tip.init();
  tip.showTip({ x: 120, y: 940 });
}
