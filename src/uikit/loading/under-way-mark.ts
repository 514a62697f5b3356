import { Clock, Image, type Node, type TouchEvent, UIEvent } from "#engine";
import { Controller, type Notification } from "#framework";
import { ActEvent, Game } from "#runtime";

/** An answer that comes at once needs no sign. */
const GRACE = 500;
const TURN_MS = 1200;
const SIZE = 64;

/** What the player has touched last: some act before the finger is lifted. */
let tapped: Node = Game.Layer;
Game.Layer.capture(UIEvent.TouchBegin, ({ target }: TouchEvent) => {
  tapped = target;
});

/** By their requests: turns on what the player has tapped until there is something to see. */
const marks = new Map<string, Mark>();

class Mark extends Image {
  private readonly control = tapped;
  private readonly since = Clock.now();

  constructor(private readonly grace: number) {
    super("assets/ui/loading/ring.png");
    Object.assign(this, { pivotX: SIZE / 2, pivotY: SIZE / 2, touchEnabled: false, visible: false });
    Game.Layer.FullScreenEffectLayout.addChild(this);
    Clock.onFrame(this.follow, this);
  }

  private follow(): void {
    const { control } = this;
    const passed = Clock.now() - this.since;
    // a dialog that closed with the tap has no place for it any more
    const isThere = !!control.stage && control !== Game.Layer;
    const place = isThere ? control : Game.Layer;
    this.visible = passed >= this.grace;
    Object.assign(this, place.localToGlobal(place.width / 2, place.height / 2));
    this.angle = (passed / TURN_MS) * 360;
  }

  end(): void {
    Clock.offFrame(this.follow, this);
    this.destroy();
  }
}

function mark(key: string, grace: number): void {
  end(key);
  marks.set(key, new Mark(grace));
}

function end(key: string): void {
  marks.get(key)?.end();
  marks.delete(key);
}

Controller.Add(ActEvent.Left, ({ Body: key }: Notification<string>) => mark(key, GRACE));
Controller.Add(ActEvent.Held, ({ Body: key }: Notification<string>) => mark(key, 0));
Controller.Add(ActEvent.Played, ({ Body: key }: Notification<string>) => end(key));
Controller.Add(ActEvent.Ended, ({ Body: key }: Notification<string>) => end(key));
