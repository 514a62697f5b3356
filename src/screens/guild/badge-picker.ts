/*
 * Fills two scrolling strips, one of emblems and one of grounds, and keeps the pair of ids picked
 * from them. A tap changes the shared `badge` object, then `show` marks the choice in both strips
 * and redraws the flag. A random roll takes the same path but also scrolls the strips to the new
 * pieces.
 */
import type { Group, Node, Scroller } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import { Component, skinned } from "#framework";
import { Guild } from "#rules";
import type { GuildFlagPart } from "#rules/guild";
import { showFlag } from "./membership";

const STEP = 158;
const GAP = 30;
const EMBLEM = 1;

class Choice extends skinned(Component, "ui_guild_flag_item") {
  constructor(
    readonly part: GuildFlagPart,
    readonly index: number,
  ) {
    super();
    this.touchChildren = false;
    this.iconImg.source = part.imgUrl;
  }
}

type Panel = Pick<Component, "own" | "onTap"> & SkinParts["guild_badge_picker"];

/**
 * The ids change in place with every tap and roll, so read them at the moment they are needed.
 */
export interface BadgePicker {
  ground: number;
  emblem: number;
  roll(): void;
}

/** Two strips to make a badge from, with the piece `guild_badge_picker` in the panel's skin. */
export function badgePicker(panel: Panel, ground: number, emblem: number): BadgePicker {
  const strip = (scroller: Scroller, group: Group, parts: GuildFlagPart[], left: Node, right: Node) => {
    const scroll = (to: number, ms: number) => scroller.scrollTo(to, 0, ms);
    // the arrows tell that there is more
    scroller.horizontalBar.visible = false;
    const choices = parts.map((part, i) => group.addChild(new Choice(part, i)));
    panel.own(() => group.removeChildren(), group);
    for (const choice of choices) panel.onTap(choice, () => choose(choice.part));
    // Near the start the way is shorter and so is the time: from 200 it goes to 42 in 200 ms, from
    // 100 to 0 in 100 ms.
    panel.onTap(left, () => {
      const to = scroller.scrollH - STEP;
      scroll(Math.max(0, to), to > 0 ? 200 : 100);
    });
    panel.onTap(right, () => {
      const [to, end] = [scroller.scrollH + STEP, scroller.maxScrollH];
      scroll(Math.min(to, end), to < end ? 200 : 100);
    });
    return (id: number, isMoving: boolean) => {
      for (const { part, chooseBg } of choices) chooseBg.visible = part.id === id;
      const chosen = choices.find(({ part }) => part.id === id);
      // With a choice 100 wide, index 3 lies at (100 + 30) * 3 = 390, or at the end of the strip
      // if that comes sooner.
      if (isMoving && chosen) scroll(Math.min((chosen.width + GAP) * chosen.index, scroller.maxScrollH), 200);
    };
  };
  const { flagIconScrooler, flagIconGroup, flagBgScrooler, flagBgGroup } = panel;
  const [icons, grounds] = [Guild.getFlagIconArray(), Guild.getFlagBgArray()];
  const markIcon = strip(flagIconScrooler, flagIconGroup, icons, panel.iconLeftBtn, panel.iconRightBtn);
  const markGround = strip(flagBgScrooler, flagBgGroup, grounds, panel.bgLeftBtn, panel.bgRightBtn);
  const badge = { ground, emblem, roll };
  const show = (isMoving: boolean) => {
    markIcon(badge.emblem, isMoving);
    markGround(badge.ground, isMoving);
    showFlag(panel.flagComp, badge.ground, badge.emblem);
  };
  const choose = ({ id, config }: GuildFlagPart) => {
    // A part without config counts as a ground too.
    badge[config?.type === EMBLEM ? "emblem" : "ground"] = id;
    show(false);
  };
  function roll(): void {
    [badge.ground, badge.emblem] = Guild.getRandomFlagData();
    show(true);
  }
  panel.onTap(panel.randomBtn, roll);
  show(true);
  return badge;
}
