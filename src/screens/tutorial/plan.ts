import type { ClassMap } from "#engine";

export type View = keyof ClassMap;
export type GuideEvent = "opened" | "closed" | "acted" | "sent";

/** What a view tells, and which sub-step of the chapter that finishes. */
export type Hook = { [event in GuideEvent]?: View } & {
  step?: number;
  /** Only while the chapter is at this sub-step. */
  at?: number;
  /** Has the next control, if it isn't the view itself; after a view has closed, the home screen. */
  next?: View;
  /** The next sub-step is shown without waiting for the server. So it is after what opens. */
  goesOn?: boolean;
  /** The request goes before the report, and not together with it. */
  isApart?: boolean;
  /** The player has the screen for himself. */
  stepsAside?: boolean;
  /** Nothing can be touched until the answer. */
  holds?: boolean;
};

const home = "game.scene.MainScene";
const bag = "game.ui.bagSystem.BagMain";
const box = "game.ui.newPlayerGuide.NewPlayerWXShareUI";
const rewards = "game.ui.bagSystem.MultipleRewards";
const vip = "game.ui.user.UserVIPLevelup";
const level = "game.ui.user.UserLevelup";
const stroke = "game.ui.summon.SummonScrawl";
const newSpirit = "game.ui.summon.SummonSpiritGet";
const lineUp = "game.ui.spiritsSystem.SpiritsLineup";
const choice = "game.ui.spiritsSystem.spiritList.SpiritListPanel";
const spirits = "game.ui.spiritsSystem.SpiritsMain";
const clothes = "game.ui.spiritsSystem.SpiritsEquipPart";
const growth = "game.ui.spiritsSystem.spiritsDevelop.SpiritDevelopMain";
const reading = "game.ui.spiritsSystem.SpiritLevelupPart";
const pieces = "game.ui.equip.EquipPanelListUI";
const piece = "game.ui.equip.EquipPanelUI";
const map = "game.ui.missionStage.StoryStageChapter";
const stage = "game.ui.missionStage.StoryStageChooseFight";
const exploration = "game.ui.missionStage.StoryStageExplore";
const result = "game.ui.battle.Results";
const firstResult = "game.ui.battle.ResultsExercise";
const strip = "game.ui.mainFace.ModuleGuideStrip";
const book = "game.ui.demonSet.DemonSetUI";
const sevenDays = "game.ui.activity.NewplayerSevenDayUI";

/** The street says thanks: a claim on the home screen, and what it brings. */
const thanks: Hook[] = [
  { sent: strip, step: 1, next: home, holds: true },
  { opened: rewards },
  { closed: rewards, step: 2 },
];

/** The tutorial's chapters, by the panels through which they lead. The table `newplayer_guide` says what each sub-step shows. */
export const plan: Record<number, Hook[]> = {
  2: [{ opened: result }, { opened: firstResult, goesOn: true }, { closed: firstResult, step: 4, stepsAside: true }],
  3: [
    { opened: "game.ui.bagSystem.PropItemPart", step: 1 },
    { opened: box, step: 2 },
    { sent: box, step: 3, next: bag },
    { opened: rewards },
    { closed: rewards, next: bag },
    { opened: vip },
    { closed: vip, step: 4, next: rewards, goesOn: true },
    { closed: bag, step: 6 },
  ],
  4: [
    { opened: "game.ui.summon.SummonEntrance", step: 2 },
    { opened: stroke, step: 3 },
    { sent: stroke, step: 4 },
    { opened: newSpirit },
    { closed: newSpirit, step: 5 },
  ],
  5: [...thanks, { closed: choice, step: 4 }],
  6: [
    { opened: lineUp, step: 1 },
    { opened: choice, step: 2 },
    { sent: lineUp, step: 3 },
    { closed: lineUp, step: 4 },
  ],
  7: [
    ...thanks,
    { opened: pieces, step: 1 },
    { sent: pieces, step: 2, next: spirits },
    { closed: pieces, next: spirits },
  ],
  8: [
    { opened: map, step: 1 },
    { opened: stage, step: 2 },
    { acted: stage, step: 3, goesOn: true, stepsAside: true },
    { opened: level },
    { closed: level, step: 5, next: result },
    { opened: result },
    { closed: result, step: 6 },
    { opened: piece, at: 1, step: 1 },
    { opened: piece, at: 2, step: 2 },
    { sent: piece, step: 3 },
    { closed: piece, next: spirits },
  ],
  9: [...thanks, { opened: exploration, goesOn: true }, { sent: exploration, step: 2 }],
  10: [
    { opened: spirits, step: 1 },
    { opened: clothes, step: 2 },
    { sent: clothes, at: 3, step: 3, isApart: true, goesOn: true },
    { sent: clothes, at: 4, step: 4, next: spirits },
    { closed: spirits, step: 5 },
  ],
  11: thanks,
  12: [
    { opened: map },
    { opened: stage, step: 1 },
    { acted: stage, step: 2, goesOn: true, stepsAside: true },
    { opened: result },
    { closed: result, step: 4 },
  ],
  13: [...thanks, { opened: level }],
  14: [
    { opened: "game.ui.spiritsSystem.SpiritsInfoPart", step: 1 },
    { opened: reading, at: 2, step: 2 },
    { sent: reading, at: 3, step: 3, next: growth },
    { opened: reading, at: 4, step: 4 },
    { sent: reading, step: 5, next: growth, isApart: true, goesOn: true },
    { closed: growth, step: 6 },
  ],
  15: thanks,
  16: [
    { opened: map },
    { opened: stage, step: 1 },
    { acted: stage, step: 2, goesOn: true, stepsAside: true },
    { opened: level },
    { closed: level, step: 4, next: result },
    { opened: result },
    { closed: result, step: 5 },
  ],
  17: [
    { opened: "game.ui.mainFace.MainFaceMore", step: 3 },
    { opened: book, step: 5 },
    { sent: book, at: 7, step: 7 },
    { sent: book, at: 8, step: 8, isApart: true, goesOn: true },
    { sent: book, at: 10, step: 10, isApart: true, goesOn: true },
    { closed: book, step: 12 },
  ],
  18: [
    { opened: sevenDays, step: 1 },
    { sent: sevenDays, step: 2 },
    { opened: rewards },
    { closed: rewards, step: 3, next: sevenDays, goesOn: true },
    { closed: sevenDays, step: 4 },
  ],
  19: [{ acted: strip, step: 1, stepsAside: true }, { opened: rewards }, { closed: rewards }],
};
