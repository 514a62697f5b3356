import type { Group } from "#engine";
import { Component, Config, skinned } from "#framework";
import type { GuildMemberData } from "#protocol";
import { User } from "#rules";
import type { EffectPlayer } from "#uikit";
import { visitor } from "../membership";

/** Where members stand around the lamp, which hides nobody. The last place is the player's own. */
const PLACES = [
  [25, 16],
  [545, 16],
  [140, 105],
  [430, 105],
  [35, 205],
  [535, 205],
  [286, 256],
];
const OWN_PLACE = PLACES.length - 1;
/** On shorter screens whoever stands in the first two places would hide the signs of the houses. */
const TALL = 1400;
const MIDDLE = 285;
/** Beyond the edges of the screen. */
const [LEFT, RIGHT] = [-170, 740];
const MS_PER_PIXEL = 3.2;
const LINE_MS = 5000;
const LONGEST_LINE = 11;

const isOwn = ({ uid }: GuildMemberData) => uid === User.User().info.uid;

/** A member at the lamp, who says what is said in the guild's chat. */
class Guest extends skinned(Component, "guild_guest") {
  private readonly player: EffectPlayer;

  constructor(
    public member: GuildMemberData,
    readonly place: number,
  ) {
    super();
    [this.x, this.y] = PLACES[place];
    // a tap counts on the body alone: right above it hang the signs of the houses
    this.touchEnabled = false;
    this.guestName.text = member.name;
    // what somebody at the side says stays on the screen
    this.speech.centerX = 70 * Math.sign(MIDDLE - this.x);
    this.player = visitor(this, this.figure, member);
    // nobody breathes in step
    this.player.timeScale(0.85 + 0.05 * place);
    this.rest();
  }

  private rest(): void {
    // they look at the light
    this.body.scaleX = this.x > MIDDLE ? -1 : 1;
    this.player.playLoop("standby");
  }

  private get door(): number {
    return this.x > MIDDLE ? RIGHT : LEFT;
  }

  private walk(from: number, to: number, arrived: () => void): void {
    this.x = from;
    this.body.scaleX = Math.sign(to - from);
    this.player.playLoop("run");
    this.tween<Guest>(this)
      .to({ x: to }, MS_PER_PIXEL * Math.abs(to - from))
      .call(arrived);
  }

  arrive(): void {
    this.walk(this.door, this.x, () => this.rest());
  }

  leave(): void {
    this.touchChildren = false;
    this.walk(this.x, this.door, () => this.destroy());
  }

  say(line: string): void {
    this.bubbleText.text = line.length > LONGEST_LINE ? `${line.slice(0, LONGEST_LINE)}…` : line;
    this.bubble.visible = true;
    this.player.playOnce("wave", () => this.rest());
    this.after(LINE_MS, () => {
      this.bubble.visible = false;
    });
  }
}

/** Whoever is here stands around the lamp. Others come and go. */
export class LampCircle {
  private guests: Guest[] = [];

  constructor(
    private readonly ground: Group,
    private readonly meet: (member: GuildMemberData) => void,
  ) {}

  gather(members: GuildMemberData[]): void {
    const here = members.filter((member) => member.lasttime === "0" || isOwn(member));
    const isFirst = !this.guests.length;
    for (const guest of this.guests) {
      const now = here.find(({ uid, head }) => uid === guest.member.uid && head === guest.member.head);
      if (now) guest.member = now;
      else guest.leave();
    }
    this.guests = this.guests.filter(({ member }) => here.includes(member));
    for (const member of here) {
      if (this.guests.some((guest) => guest.member === member)) continue;
      const first = Config.GameHeight < TALL ? 2 : 0;
      const isFree = (_: unknown, place: number) =>
        place >= first && !this.guests.some((guest) => guest.place === place);
      const place = isOwn(member) ? OWN_PLACE : PLACES.slice(0, OWN_PLACE).findIndex(isFree);
      if (place < 0) continue;
      const guest = new Guest(member, place);
      guest.onTap(guest.reach, () => this.meet(guest.member));
      this.guests.push(guest);
      if (!isFirst) guest.arrive();
    }
    // those at the front hide those at the back
    this.ground.addChild(...this.guests.sort((a, b) => a.y - b.y));
  }

  hear(uid: string, line: string): void {
    this.guests.find(({ member }) => member.uid === uid)?.say(line);
  }

  clear(): void {
    for (const guest of [...this.ground.children] as Guest[]) guest.destroy();
    this.guests = [];
  }
}
