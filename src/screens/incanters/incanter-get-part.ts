/*
 * Runs the page where incanters are drawn, with five storeys outside and a compass inside. On load
 * the effects are built first, then the listener is set and the Show request asks for the player's
 * storey. A draw goes to the server, and its answer sets the storey, plays the opening, spreads a
 * light coloured by the best quality and, after a short delay, opens the rewards. When the opening
 * has ended, drawLayer brings the storeys and the compass back to rest.
 */
import { type Group, Image, type Node, registered } from "#engine";
import { Color, Maths, skinned } from "#framework";
import { CfgHead, type DseIncanterDraw, MsgHead } from "#protocol";
import { IncanterDraw } from "#protocol/requests/incanters";
import { Option } from "#protocol/requests/options";
import { Drop, type DropDescriptor, option, Prop, User } from "#rules";
import { Game, GlobalSystem, openPanel, Purse, refused, send, text, untilShown } from "#runtime";
import { EffectPlayer, levelGuide, type MultipleRewards, showLevelGuide, TabPage, toggle } from "#uikit";

const OUTSIDE = "ui_effect_explore_incanter_outside";
const INSIDE = "ui_effect_explore_incanter_inside";
/** So long the light of a draw is seen before the rewards cover it. */
const REVEAL_MS = 500;
/**
 * Opacity of the light in the storeys where the player isn't.
 */
const DARK = 0.3;
/** How much light a quality brings; from `SPLENDID` on there are sparks, and the best one blinds for a moment. */
const LIGHT = [0.3, 0.3, 0.3, 0.5, 0.9, 1.4, 1.4];
/**
 * Both are qualities that also index LIGHT: 4 reaches 0.9, 5 reaches 1.4.
 */
const [SPLENDID, BLINDING] = [4, 5];
const TITLE_SIZE = 60;

/** Draws incanters: storey by storey for gold, or for cash at the great compass. */
@registered("game.ui.incanter.IncanterGetPart")
export class IncanterGetPart extends skinned(TabPage, "ui_incanter_town_get") {
  /**
   * Counted from 0 and replaced by each accepted answer. Texts and the storey table count from 1,
   * hence the + 1 where they are read.
   */
  private layer = 0;
  private storeys: EffectPlayer[] = [];
  private compass!: EffectPlayer;
  private sparkle!: EffectPlayer;

  override OnLoad(): void {
    super.OnLoad();
    // The position in this array is the storey's number; drawn and drawLayer rely on that.
    this.storeys = [0, 1, 2, 3, 4].map((layer) => this.addStorey(layer));
    this.compass = new EffectPlayer(this, this.insideItemGroup, INSIDE);
    this.compass.playLoop("close");
    this.sparkle = new EffectPlayer(this, this.sparks, "ui_effect_spirit_star");
    this.sparkle.scaleX = this.sparkle.scaleY = 2.4;
    this.showFace(this.outside);
    // Needs the storeys and the compass built above. Storey 0 is shown until the Show answer tells
    // the real one.
    this.drawLayer();

    this.onTap(this.outsideBtn, () => this.showFace(this.outside));
    this.onTap(this.insideBtn, () => this.showFace(this.inside));
    this.onTap(this.confirmBtn, () => {
      this.draw(IncanterDraw.Layer, 0);
      levelGuide()?.setCover(false);
    });
    this.onTap(this.btn1, () => this.draw(IncanterDraw.Layer, 1));
    this.onTap(this.btnFast, () => openPanel("game.ui.incanter.IncanterFast"));
    this.onTap(this.findOutBtn, () => this.drawForCash(1));
    this.onTap(this.findOutBtn10, () => this.drawForCash(10));
    this.onTap(this.outBtn, () => {
      const layers = Game.ConfigData.getTableArray(CfgHead.incanter_get_data);
      this.showPool(layers.map(({ dropId }) => dropId));
    });
    this.onTap(this.inBtn, () => this.showPool(this.base?.dropId ?? []));
    this.listen(MsgHead.DseIncanterDraw, this.drawn);
    send(MsgHead.DceIncanterDraw, { action: IncanterDraw.Show });
    showLevelGuide(this);
  }

  private get base() {
    return Game.ConfigData.getValue(CfgHead.incanter_base, 1);
  }

  private addStorey(layer: number): EffectPlayer {
    // The callback puts the storey's own picture into the effect's title slot. The pictures are
    // numbered from 1, so layer 0 takes ui_incanter_littlebg1.
    const storey = new EffectPlayer(this, this.getPart(`itemGroup_${layer}`) as Group, OUTSIDE, (effect) => {
      const title = new Image(`assets/ui/incanter/ui_incanter_littlebg${layer + 1}.png`);
      // Half of 60 is 30, which centres the picture on the slot.
      title.pivotX = title.pivotY = TITLE_SIZE / 2;
      effect.replaceSlotDisplay("title", title);
    });
    storey.tint = this.lightOf(layer).tint;
    storey.playOnce("close");
    return storey;
  }

  private lightOf(layer: number): Image {
    return this.getPart(`storeyLight_${layer}`) as Image;
  }

  private showFace(face: Group): void {
    this.outside.visible = face === this.outside;
    this.inside.visible = face === this.inside;
    // Ends the light of an earlier draw, which would otherwise go on over the other face.
    this.shine.stop();
    this.reveal.alpha = 0;
    const needed = option(Option.FastExplorationLevel);
    toggle(this.btnFast, User.User().info.level >= needed);
  }

  /** The light burns in the storey that the player has come to. */
  private drawLayer(): void {
    this.lightStorey();
    for (const [layer, storey] of this.storeys.entries()) {
      if (layer === this.layer) storey.playLoop("end");
      else storey.playOnce("close");
    }
    this.compass.playLoop("close");
    const cost = this.base?.costMoney ?? 0;
    this.layerTxt.text = text("incanter.layer", this.layer + 1);
    this.costNumber.text = Maths.short(Game.ConfigData.getValue(CfgHead.incanter_get_data, this.layer + 1)?.cost ?? 0);
    this.costNumberIn.text = String(cost);
    // Ten draws cost ten times one, with no discount, just as drawForCash computes it.
    this.costNumberIn10.text = String(10 * cost);
  }

  private lightStorey(): void {
    for (const layer of this.storeys.keys()) this.lightOf(layer).alpha = layer === this.layer ? 1 : DARK;
  }

  private draw(action: IncanterDraw, param: number): void {
    send(MsgHead.DceIncanterDraw, { action, param });
  }

  private async drawForCash(times: number): Promise<void> {
    const price = times * (this.base?.costMoney ?? 0);
    // Nothing is sent unless the cost check passes. The server is told 1 for ten draws and 0 for a
    // single one, not the number itself.
    if (await GlobalSystem.CostCheck(Purse.Cash, price)) this.draw(IncanterDraw.Inner, times === 10 ? 1 : 0);
  }

  private showPool(dropIds: readonly number[]): void {
    openPanel("game.ui.incanter.IncanterPreview", { data: dropIds.flatMap(Drop.getDropDataByDropId) });
  }

  private drawn({ res, action, layer, awardlist, cost }: DseIncanterDraw): void {
    if (refused(res, MsgHead.DseIncanterDraw, action)) return;
    // Set before the branches, since both lightStorey and drawLayer read it.
    this.layer = layer;
    if (action === IncanterDraw.Show) {
      this.drawLayer();
      return;
    }
    const isLayer = action === IncanterDraw.Layer;
    const rewards = Drop.getDropDataList(awardlist);
    if (isLayer) {
      this.lightStorey();
      // Closes the storeys first, so that the one opened next is the only one open.
      for (const storey of this.storeys) storey.playOnce("close");
    }
    const opening = isLayer ? this.storeys[layer] : this.compass;
    opening.playOnce("open", () => this.drawLayer());
    // The leading 1 covers an empty list, for which Math.max would give -Infinity. Qualities 2,
    // none and 5 give 5.
    const quality = Math.max(1, ...rewards.map((drop) => drop.quality ?? 1));
    this.shineFrom(opening, quality);
    // whoever leaves the town at once still sees what was won
    const shown = untilShown();
    // Only storey draws pass their cost on; for the compass it is 0, which hides the cost in the
    // rewards panel.
    setTimeout(() => shown(() => showRewards(rewards, quality, isLayer ? cost : 0)), REVEAL_MS);
  }

  /** The rarer the best thing that came, the further its light reaches. */
  private shineFrom(place: EffectPlayer, quality: number): void {
    // Taking the page's global origin from the effect's gives a position within the page: 340, 500
    // with the page at 40, 100 becomes 300, 400.
    const { x, y } = place.localToGlobal(0, 0);
    const { x: left, y: top } = this.localToGlobal(0, 0);
    Object.assign(this.burst, { x: x - left, y: y - top });
    // The quality must be an index of LIGHT, 0 to 6.
    this.shineImg.scaleX = this.shineImg.scaleY = LIGHT[quality];
    this.shineImg.tint = this.sparkle.tint = this.rarityTxt.color = colorOf(quality);
    // The text grows with the light: 0.3 gives 56 + 14.4 = 70.4, and 1.4 gives 123.2.
    this.rarityTxt.size = 56 + 48 * LIGHT[quality];
    this.rarityTxt.text = text(`incanter.l${quality}`);
    this.sparkle.visible = quality >= SPLENDID;
    if (quality >= SPLENDID) this.sparkle.playOnce("normal");
    if (quality >= BLINDING) this.flash.play();
    this.shine.play();
  }
}

/**
 * Qualities without a colour of their own fall back to white.
 */
const colorOf = (quality: number) => Prop.getPropNameColor(quality) ?? Color.ColorKeywords.q_white;

function showRewards(data: DropDescriptor[], quality: number, cost: number): void {
  openPanel("game.ui.bagSystem.MultipleRewards", { data }, (panel) =>
    panel.setCall(() => {
      // Both groups appear only when there is a cost to show.
      panel.downGroup.visible = panel.incanterGroup.visible = cost > 0;
      panel.moneyNum.text = String(cost);
      shineBehind(panel, quality);
    }),
  );
}

/** The light stays behind the rewards until they are taken. */
function shineBehind(panel: MultipleRewards, quality: number): void {
  const light = new Image("assets/ui/incanters/shine.png");
  // A light of 0.3 is 240 wide, one of 1.4 is 1120.
  const size = 800 * LIGHT[quality];
  const { y, children } = panel.itemGroup;
  // The light is centred on the first child: a group at y 200 with a child 100 high gives 250.
  const middle = y + (children[0] as Node).height / 2;
  Object.assign(light, {
    width: size,
    height: size,
    pivotX: size / 2,
    pivotY: size / 2,
    x: panel.width / 2,
    y: middle,
    tint: colorOf(quality),
    blendMode: "add",
    touchEnabled: false,
  });
  // Index 0 puts the light beneath the panel's other children.
  panel.addChildAt(light, 0);
  panel.own(() => light.destroy());
  // The pivot in the middle makes the endless turn a spin in place.
  panel.tween<Image>(light, { loop: true }).to({ angle: 360 }, 20_000);
}
