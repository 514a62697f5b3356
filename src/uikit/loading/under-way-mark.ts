import { Clock, Image, type Node, type TouchEvent, UIEvent } from "#engine";
import { type BaseControl, Controller, type Notification } from "#framework";
import { ActEvent, floatText, Game, text } from "#runtime";
import { Button } from "../button";

/** An answer that comes at once needs no sign, and one that hasn't come by then won't. */
const GRACE = 500;
const LONGEST = 30_000;
const AT_ONCE = 1000;
const TURN_MS = 1200;
const SIZE = 64;

interface Place {
  node: Node;
  panel: Node;
  x: number;
  y: number;
}

const placeIn = (node: Node, { x, y } = { x: node.width / 2, y: node.height / 2 }): Place => ({
  node,
  panel: panelOf(node),
  x,
  y,
});

/** What lies on one of the layers, and holds this. */
function panelOf(node: Node): Node {
  const above = node.parent as Node | null;
  return !above || above.parent === Game.Layer ? node : panelOf(above);
}

/** Where the player has touched, the latest first: some act before the finger is lifted. */
let touched: readonly Place[] = [];
let touchedAt = 0;
/** Further back than from a question over its dialog to the way in. */
const KEPT = 6;
Game.Layer.capture(UIEvent.TouchBegin, ({ target, stageX, stageY }: TouchEvent) => {
  // in a wide row the finger tells better than the middle what was meant
  const place = placeIn(target, target instanceof Button ? undefined : target.globalToLocal(stageX, stageY));
  touched = [place, ...touched.slice(0, KEPT - 1)];
  touchedAt = Clock.now();
});

/** By their requests: turns there until there is something to see. */
const marks = new Map<string, Mark>();
/** Questions among them. */
const asked: string[] = [];

class Mark extends Image {
  private readonly since = Clock.now();

  /** A panel that closes leaves the sign to what had opened it. */
  constructor(
    private readonly grace: number,
    private readonly places = touched,
  ) {
    super("assets/ui/loading/ring.png");
    Object.assign(this, { pivotX: SIZE / 2, pivotY: SIZE / 2, touchEnabled: false, visible: false });
    Game.Layer.FullScreenEffectLayout.addChild(this);
    Clock.onFrame(this.follow, this);
  }

  private follow(): void {
    const passed = Clock.now() - this.since;
    const place = this.places.find(({ panel }) => panel.stage);
    // the spinner and the curtain say it, too
    const isTold = Game.Layer.LoadIconLayout.children.length > 0;
    this.visible = !!place && !isTold && this.isLate && passed < LONGEST && this.moveTo(place);
    this.angle = (passed / TURN_MS) * 360;
  }

  /** Whether the player sees that place: no other panel that has opened since is to be read there. */
  private moveTo({ node, x, y }: Place): boolean {
    // what has made room for something else says enough
    if (!node.stage) return false;
    const point = node.localToGlobal(x, y);
    Object.assign(this, point);
    const [top] = node.stage.touches.under(point.x, point.y);
    const panel = top && panelOf(top);
    return !!panel && (top.contains(node) || panel === panelOf(node) || panel.parent === Game.Layer.NewPlayerLayout);
  }

  get isLate(): boolean {
    return Clock.now() - this.since >= this.grace;
  }

  end(): void {
    Clock.offFrame(this.follow, this);
    this.destroy();
  }
}

function mark(key: string, grace: number, places?: readonly Place[]): void {
  end(key);
  marks.set(key, new Mark(grace, places));
}

function end(key: string): void {
  marks.get(key)?.end();
  marks.delete(key);
}

Controller.Add(ActEvent.Left, ({ Body: key }: Notification<string>) => mark(key, GRACE));
Controller.Add(ActEvent.Held, ({ Body: key }: Notification<string>) => mark(key, 0));
// the sign stays with what does happen
Controller.Add(ActEvent.Refused, ({ Body: key }: Notification<string>) => {
  if (marks.get(key)?.isLate) floatText(text("common.underWay"));
});
Controller.Add(ActEvent.Played, ({ Body: key }: Notification<string>) => end(key));
Controller.Add(ActEvent.Ended, ({ Body: key }: Notification<string>) => {
  end(key);
  // with the first answer there is something to read
  if (asked.includes(key)) for (const one of asked.splice(0)) end(one);
});
// whoever opens a panel or a tab of it may find it empty until then; what asks by itself disturbs nobody
Controller.Add(ActEvent.Asked, ({ Body: key }: Notification<string>) => {
  const panel = Game.Layer.Uilayout.children.at(-1) as BaseControl | undefined;
  // what is asked when an act has been answered follows from it
  const isWanted = marks.size > asked.length || Clock.now() - Math.max(touchedAt, panel?.openedAt ?? 0) < AT_ONCE;
  if (!panel || !isWanted) return;
  asked.push(key);
  mark(key, GRACE, [placeIn(panel)]);
});
