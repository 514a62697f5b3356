/*
 * Runs the event's main screen, where a draw is played as falling lights. A tap leads to draw,
 * which checks the event and the price and starts the request through falling; the answer reaches
 * bring, whose light ends in arrive, and that opens the result panel and asks for the points.
 * While falling is on, refresh leaves the labels alone, so that nothing gives the result away. The
 * handler given to the result panel leads back into draw, which closes the circle.
 */
import { Clock, Ease, Image, registered, skinned } from "#engine";
import { Dates } from "#framework";
import { CfgHead, type DseLimitSpiritFall, MsgHead } from "#protocol";
import { EventGroup } from "#protocol/requests/events";
import { FallDraw, SpiritFall } from "#protocol/requests/games";
import { Activity, Drop, DropType, Prop, User } from "#rules";
import { floatError, Game, GlobalSystem, openPanel, Purse, send, text } from "#runtime";
import { countDown, EffectPlayer, FullPanel, playSound } from "#uikit";
import { closedWithEvent, endWithEvent } from "../end-with-event";
import { Suspense } from "../suspense";
import { showPrices } from "./draw-buttons";
import { canClaim, fallSettings, lastFall, luckEnd } from "./event";

/** The lights fall for so long at least; a tap ends it sooner. */
const [FALL_MS, LEAST_MS] = [1300, 500];
/**
 * Milliseconds between two lights. Over 1300 ms that makes about 11 lights for one draw and 28 for
 * ten, besides the four that start at once.
 */
const GAP_MS = { [FallDraw.One]: 110, [FallDraw.Ten]: 45 };
const WATER = 880;
/** How high the spirit stands, and how far it rises to the lights. */
const [GROUND, AIR] = [350, 368];
/** The last light has the colour of the best that it brings, and is the larger for it. */
const GLOWS = [0xffe6b0, 0xffe6b0, 0x9af0a8, 0x8ac4ff, 0xcf9aff, 0xffab45, 0xff6a50];

/** Lamps on a lake, and a spirit that comes to their light. */
@registered("game.ui.activity.ShiShenJiangLinUI")
export class ShiShenJiangLinUI extends skinned(FullPanel, "ui_spirits_fall") {
  /**
   * Its isOn also serves as the screen's lock: refresh returns early while it is set, and a draw
   * that begin turns down starts no lights.
   */
  private readonly falling = new Suspense(this, MsgHead.DceLimitSpiritFall, {
    land: (answer) => this.bring(answer),
    rest: () => this.rest(),
    gained: ({ droplist }) => droplist,
  });
  /**
   * Stops the timer that drops lights; undefined while none is running.
   */
  private endFall: (() => void) | undefined;
  private began = 0;
  private boxLight: EffectPlayer | undefined;

  override OnLoad(): void {
    super.OnLoad();
    // Before the first draw there is no timer to stop, so this only sets the resting pose and
    // fills in the labels.
    this.rest();
    this.shine.play();
    this.onTap(this.summon1, () => this.draw(FallDraw.One));
    this.onTap(this.summon10, () => this.draw(FallDraw.Ten));
    this.onTap(this.introduceBtn, () =>
      openPanel("game.ui.activity.ShiShenJiangLinYuLan", { data: fallSettings().pool }),
    );
    this.onTap(this.pointsGroup, () => openPanel("game.ui.activity.ShiShenJiangLinScore"));
    this.onTap(this.spirits_model, () =>
      openPanel("game.ui.spiritsSystem.spiritsInfomation.SpiritsInformation", {
        panelType: [0],
        data: [fallSettings().spirit, 0],
      }),
    );
    // Lights still in flight have not reached the destroy at the end of their tween, so closing
    // must destroy them here. boxLight is forgotten because glowWhen takes its presence to mean
    // that the glow is already playing.
    this.own(() => {
      for (const light of [...this.sky.removeChildren(), ...this.front.removeChildren()]) light.destroy();
      this.boxLight = undefined;
    });
    // Taps in the first 500 ms are ignored, so a double tap on a draw button does not cut the fall
    // short.
    this.onTap(this.cover, () => Clock.now() - this.began > LEAST_MS && this.falling.ready());
    this.listen(MsgHead.DseLimitSpiritFall, this.answered);
    this.drawOn(this.refresh, MsgHead.DseLimitSpiritFall, MsgHead.DseUserInfo, MsgHead.DseItemChange);
    endWithEvent(this, EventGroup.SpiritFall, () => this.falling.isOn);
    // Both buttons wait for an answer without an error code; answered turns them on.
    this.summon1.enabled = this.summon10.enabled = false;
    this.ask();
  }

  private ask(): void {
    send(MsgHead.DceLimitSpiritFall, { type: SpiritFall.State });
  }

  /** The lights begin to fall with the tap; the answer decides what comes with them. */
  private async draw(param: FallDraw): Promise<boolean> {
    // The result is false only when the cost check fails, and the caller in arrive then asks for
    // the state again. A closed event or a draw already under way gives true.
    if (closedWithEvent(this, EventGroup.SpiritFall)) return true;
    const { oneCost, tenCost } = fallSettings();
    // Free draws count for single draws only: ten at once cost tenCost even when freetimes is
    // above 0.
    const isFree = param === FallDraw.One && (lastFall().freetimes ?? 0) > 0;
    const price = param === FallDraw.One ? oneCost : tenCost;
    if (!isFree && !(await GlobalSystem.CostCheck(Purse.Cash, price))) return false;
    // The cost check may have taken a while, so begin decides after it whether this draw may
    // start; everything that shows comes later.
    if (!this.falling.begin({ type: SpiritFall.Draw, param }, FALL_MS)) return true;
    this.cover.visible = true;
    playSound("arrival_rise.mp3");
    this.began = Clock.now();
    for (let i = 0; i < 4; i++) this.drop();
    this.endFall = this.every(GAP_MS[param], this.drop);
    this.tween(this.light, { override: true })
      .to({ scaleX: 2, scaleY: 2 }, 140, Ease.quadOut)
      .to({ scaleX: 2.5, scaleY: 2.5 }, FALL_MS, Ease.sineInOut);
    this.tween(this.spirits_model, { override: true }).to({ bottom: AIR }, 260, Ease.backOut);
    return true;
  }

  /** One light comes down and goes out on the water. */
  private drop(): void {
    const light = new Image("assets/ui/summon/glow.png");
    const x = 60 + Math.random() * 600;
    const size = 0.35 + Math.random() * 0.4;
    Object.assign(light, { blendMode: "add", tint: 0xffd98a, pivotX: 128, pivotY: 128, x: x + 90, y: 60 });
    // The light starts as a narrow streak and ends as a flat ring: a size of 0.5 gives 0.25 by 0.8
    // at first and 1.5 by 0.35 on the water.
    Object.assign(light, { scaleX: size * 0.5, scaleY: size * 1.6, angle: 8, alpha: 0 });
    this.sky.addChild(light);
    this.tween(light)
      .to({ alpha: 1, x: x + 70, y: 200 }, 140, Ease.quadIn)
      .to({ x, y: WATER + Math.random() * 60 }, 460, Ease.quadIn)
      .to({ scaleX: size * 3, scaleY: size * 0.7, alpha: 0 }, 420, Ease.quadOut)
      .call(() => light.destroy());
  }

  private rest(): void {
    this.endFall?.();
    this.endFall = undefined;
    this.cover.visible = false;
    this.tween(this.light, { override: true }).to({ scaleX: 1.6, scaleY: 1.6 }, 500, Ease.quadOut);
    this.tween(this.spirits_model, { override: true }).to({ bottom: GROUND }, 400, Ease.sineInOut);
    // Messages that came during the fall left the labels as they were; this call brings them up to
    // date once falling is off.
    this.refresh();
  }

  /** One more light, and it is the one that counts. */
  private bring({ droplist }: DseLimitSpiritFall): void {
    // The 1 in front keeps an empty droplist from giving -Infinity, and a drop without quality
    // counts as 1.
    const best = Math.max(1, ...Drop.getDropDataList(droplist).map(({ quality = 1 }) => quality));
    // Better drops make a larger and slower light: quality 5 gives a size of 1.5 and a fall of 500
    // ms, quality 1 gives 0.7 and 340 ms.
    const size = 0.5 + best * 0.2;
    const light = new Image("assets/ui/summon/glow.png");
    Object.assign(light, { blendMode: "add", tint: GLOWS[best] ?? GLOWS[0], pivotX: 128, pivotY: 128, x: 360, y: 90 });
    Object.assign(light, { scaleX: size * 0.6, scaleY: size * 1.5 });
    this.front.addChild(light);
    playSound("town_begin.mp3");
    this.tween(light)
      .to({ y: WATER - 60 }, 300 + best * 40, Ease.quadIn)
      .call(() => playSound("town_treasure.mp3"))
      .to({ scaleX: size * 5, scaleY: size * 4 }, 200, Ease.quadOut)
      .call(() => this.arrive())
      .to({ alpha: 0 }, 300)
      .call(() => light.destroy());
  }

  private arrive(): void {
    const again = async (param: FallDraw) => {
      // This runs from the result panel, after that one has released itself.
      if (!(await this.draw(param))) this.ask();
    };
    this.falling.end(() => openPanel("game.ui.activity.ShiShenJiangLinChouJiang", { data: again }));
    // the answer to a draw doesn't tell the points
    this.ask();
  }

  private answered({ res }: DseLimitSpiritFall): void {
    // An error leaves the buttons as they are, so a refused first request keeps them off.
    if (res) floatError(res);
    else this.summon1.enabled = this.summon10.enabled = true;
  }

  private refresh(): void {
    // the number of pieces would tell what is falling
    if (this.falling.isOn) return;
    const fall = lastFall();
    const { spirit, start, end } = fallSettings();
    const name = Game.ConfigData.getValue(CfgHead.spirits_data, spirit)?.Name_l ?? "";
    this.gogokCount.text = String(User.User().currency.cash);
    this.lastdays.text = Activity.getActivityTimeStr(start, end);
    this.titleImg.source = `assets/ui/spirits_fall/spirits_fall_title_${spirit}.png`;
    this.spirits_model.source = `assets/spirits/spirits_falls/spirits_falls_${spirit}.png`;
    this.remarks.text = text("activity.shishenzhaohuanDce", name);
    this.ownpieces.text = String(Prop.getCacheItem(DropType.SpiritPiece, spirit).count);
    this.spirits_pieces.SetData(Drop.getDropItem(DropType.SpiritPiece, spirit));
    this.points.text = String(fall.score ?? 0);
    showPrices(this);
    // When the countdown ends it calls refresh again; luckEnd then gives 0 and the luck is hidden.
    const luck = luckEnd(fall);
    this.luck.visible = luck > 0;
    if (luck)
      countDown(
        this.uplastTime,
        luck,
        () => this.refresh(),
        (left) => text("activity.luckLeft", Dates.Format2(left)),
      );
    this.glowWhen(canClaim(fall));
  }

  private glowWhen(isDue: boolean): void {
    this.pointsRewardBtn.visible = !isDue;
    // Every refresh comes through here, so an unchanged state must return early, or each message
    // would start another effect.
    if (isDue === !!this.boxLight) return;
    if (!isDue) this.boxLight?.Release();
    this.boxLight = isDue ? new EffectPlayer(this, this.glow, "ui_effect_spiritsfall_box") : undefined;
    this.boxLight?.playLoop("normal");
  }
}
