import { registered, type TouchEvent, Tween, UIEvent } from "#engine";
import { Component } from "#framework";
import { User } from "#rules";
import { UserRoleItem } from "./user-role-item";

/** Where the cards stand; the outer ones are beyond the screen. */
const posArray = [-249, 1, 257, 510, 761];
const MIDDLE = 2;
const MOVE_TIME = 200;
const SWIPE_LENGTH = 70;

/**
 * The suits in a ring: one in the middle with its neighbours, or that one alone. Emits `UIEvent.Change` when another
 * one has come to the middle.
 */
@registered("game.ui.user.SuitCarousel")
export class SuitCarousel extends Component {
  /** By their places, from left to right. */
  private cards: UserRoleItem[] = [];
  private suitId = 0;
  private isSpread = false;
  private touchPoint = 0;

  constructor() {
    super();
    this.on(UIEvent.TouchBegin, this.touched, this);
    for (const end of [UIEvent.TouchEnd, UIEvent.ReleaseOutside]) this.on(end, this.swiped, this);
  }

  /** The one in the middle. */
  get suit(): User.OwnRoleData | null {
    return User.getRoleDataById(this.suitId);
  }

  show(suitId: number, isSpread: boolean): void {
    this.suitId = suitId;
    this.isSpread = isSpread;
    if (!this.cards.length) {
      this.cards = posArray.map((x) => this.addChild(Object.assign(new UserRoleItem(), { x })));
    }
    this.draw();
  }

  /** -1 brings the next suit to the middle, 1 the one before. */
  shift(step: -1 | 1): void {
    const { suit, cards } = this;
    if (!suit || cards.some((card) => Tween.isMoving(card))) return;
    this.suitId = step < 0 ? suit.next : suit.last;
    // who leaves on one side comes back on the other
    if (step < 0) cards.push(...cards.splice(0, 1));
    else cards.unshift(...cards.splice(-1));
    const returning = step < 0 ? cards.length - 1 : 0;
    cards[returning].x = posArray[returning];
    this.draw();
    this.tween(cards[MIDDLE])
      .wait(MOVE_TIME)
      .call(() => this.emit(UIEvent.Change, this));
  }

  private draw(): void {
    const roles = User.getAllRoleArray();
    const middle = roles.findIndex(({ id }) => id === this.suitId);
    if (middle < 0) return;
    this.addChild(this.cards[MIDDLE]);
    this.cards.forEach((card, place) => {
      card.show(roles[(middle + place - MIDDLE + roles.length) % roles.length], place === MIDDLE);
      const isAside = !this.isSpread && place !== MIDDLE;
      const x = isAside ? posArray[place < MIDDLE ? 0 : posArray.length - 1] : posArray[place];
      const scale = this.isSpread ? 1.2 : 1.5;
      this.tween(card, { override: true }).to({ x }, MOVE_TIME);
      this.tween(card.roleGroup, { override: true }).to({ scaleX: scale, scaleY: scale }, MOVE_TIME);
    });
  }

  private touched({ stageX }: TouchEvent): void {
    this.touchPoint = stageX;
  }

  private swiped({ stageX }: TouchEvent): void {
    const distance = this.touchPoint - stageX;
    if (this.isSpread && Math.abs(distance) > SWIPE_LENGTH) this.shift(distance > 0 ? -1 : 1);
  }

  override Release(): void {
    super.Release();
    for (const card of this.cards) {
      card.Release();
      card.destroy();
    }
    this.cards = [];
  }
}
