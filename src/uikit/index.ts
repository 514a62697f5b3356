export { BuyAndUseUI } from "./alert/buy-and-use-ui";
export { CommonPreviewUI, type PreviewData } from "./alert/common-preview-ui";
export { ConfirmUI, ConfirmUI1 } from "./alert/confirm-ui";
export { FloatUI, FloatUIInfo, FloatUIItem } from "./alert/float-ui";
export { type MessageData, MessageUI, MessageUIItem } from "./alert/message-ui";
export { NoticeUI } from "./alert/notice-ui";
export { priceOfUse, useOrBuy } from "./alert/use-or-buy";
export { type AmountStepper, amountStepper } from "./amount-stepper";
export { Button } from "./button";
export { type CodexEntry, CommonSpiritsCard, type SpiritCardData } from "./card/common-spirits-card";
export { CONGRATULATIONS, congratulate } from "./congratulate";
export { countDown } from "./count-down";
export { Dot, DotKind, type DotStateEntry } from "./dot";
export { EffectPlayer } from "./effect-player";
export { type Area, areaOf, surround } from "./guide/spotlight";
export {
  announceView,
  guideActed,
  guideClosed,
  guideFailed,
  guideOpened,
  isGuided,
  levelGuide,
  sendGuided,
  showLevelGuide,
  tutorial,
} from "./guide/tutorial";
export { showHuntBadge } from "./head/hunt-badge";
export { openCard } from "./head/open-card";
export { PlayerHead, type PlayerHeadData } from "./head/player-head";
export { BagManager, showGained } from "./item/bag-manager";
export { setGlow } from "./item/cell-effects";
export { clearCommonItem } from "./item/clear-common-item";
export { DropItemIcon } from "./item/drop-item-icon";
export { DropItemList, DropLayout } from "./item/drop-item-list";
export { EquipIcon } from "./item/equip-icon";
export { showEquip } from "./item/equip-row";
export { FloatAward, FloatAwardItem } from "./item/float-award";
export { drawTrack, giftTrack, previewGift } from "./item/gift-track";
export { fillCells, ItemGrid } from "./item/item-grid";
export { registerItemTip } from "./item/item-tip";
export { MultipleRewards } from "./item/multiple-rewards";
export { Page } from "./item/page";
export { Particle } from "./item/particle";
export { revealSpirits } from "./item/reveal-spirits";
export { Loading } from "./loading/loading";

import "./loading/under-way-mark";

export { afterFight } from "./item/unseen-rewards";
export { LoadingRes } from "./loading/loading-res";
export { LoadingScene } from "./loading/loading-scene";
export { getInitRes, getRandomTip, tips } from "./loading/tips";
export { Dialog, FullPanel, Panel, TabPage, TopDialog } from "./panels";
export { countUp, layWay, showFirst, toggle } from "./pieces";
export { bracketDrops, bracketOf, medalOf, showPlace, showPrizes } from "./rank-place";
export { ActionArmature } from "./rich/action-armature";
export { GRichLabel } from "./rich/g-rich-label";
export { ExtraScroller } from "./scroll/extra-scroller";
export { GCircleList } from "./scroll/g-circle-list";
export { GScroller } from "./scroll/g-scroller";
export { stayAtEnd } from "./scroll/stay-at-end";
export { ShopManager } from "./shop-manager";
export { playMusic, playSound } from "./sounds";
export { Spin } from "./spin";
export { SpiritsCardItem } from "./spirits/spirits-card-item";
export { SpiritsLineupBuffMain } from "./spirits/spirits-lineup-buff-main";
export { SpiritsManager } from "./spirits/spirits-manager";
export { SpiritsMC } from "./spirits/spirits-mc";
export * as SpiritsUtils from "./spirits/utils";
export { StudyManager } from "./study-manager";
export { BaseTip } from "./tips/base-tip";
export { DropItemTip } from "./tips/drop-item-tip";
export { SpiritSkillTip } from "./tips/spirit-skill-tip";
export * as TipController from "./tips/tip-controller";
export * as TipManager from "./tips/tip-manager";
export * as CommonTop from "./top/common-top";
export { TopCommonId } from "./top/top-common-id";
export { goToStage, showStageWay } from "./ways/stage-way";
export { ALL_EQUIPMENT, type Wanted, wayRow, waysTo } from "./ways/ways-to";
