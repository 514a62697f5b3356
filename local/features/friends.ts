/*
 * Handles every operation on a player's friends: applying, answering, parting, searching, and
 * giving and taking daily presents. act changes the circle of friends and today's presents, and
 * lists then reads them again, so the reply shows the state after the change. A refusal inside act
 * is caught by attempt and answered with its code alone. The presents still open also light a dot,
 * as do waiting applications.
 */
import { HOUR } from "#framework/time/seconds";
import type { DceFriendOpt, DseFriendOpt, FriendData, MessageFields } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { FriendOpt, FriendRefusal, GIFTS_A_DAY } from "#protocol/requests/friends";
import { Gate } from "#protocol/requests/options";
import { Currency, DropType } from "#rules/drop-type";
import { ACTIVE_TIP_TYPE } from "#runtime/system/game-dot";
import type { Feature } from "../game/feature";
import { keptToday, type Player } from "../game/player";
import { attempt, refuse } from "../game/refusal";
import { mayUse } from "../own/record";
import { did } from "../own/tally";
import { gain, thing } from "../own/things";
import { befriend, friendsOf } from "../people/friends";
import { guildName } from "../people/guilds";
import { neighboursOf } from "../people/neighbours";
import { card, everybody, personByUid } from "../people/people";

const POINTS = 10;
const THINKING_TIME = 3000;

/**
 * Both lists hold uids of friends: those the player has given to today, and those whose present
 * was taken.
 */
const giftsToday = keptToday("friendship", () => ({ given: [] as string[], taken: [] as string[] }));

function records(player: Player, uids: string[]): Partial<FriendData>[] {
  const { world } = player;
  // A uid that belongs to nobody gives no record, so the result can be shorter than the list asked
  // for.
  return uids.flatMap((uid) => {
    const person = personByUid(world, uid);
    if (!person) return [];
    // Neighbours count as present without a session. All others are told as last seen one hour
    // ago, however long it has been.
    const isHere = person.session || neighboursOf(world).has(uid);
    const lasttime = isHere ? "0" : String(world.now() - HOUR);
    return [
      {
        ...card(person),
        lasttime,
        guildname: guildName(person),
        issend: giftsToday(player).given.includes(uid),
      },
    ];
  });
}

/** Neighbours think about it for a moment, then agree; other players find the application in their list. */
function apply(player: Player, uid: string): void {
  const { world } = player;
  const person = personByUid(world, uid) ?? refuse(Refusal.UnknownPlayer);
  // Nobody can apply to themselves or to someone who is already a friend.
  if (person === player || friendsOf(player).friends.includes(uid)) refuse(Refusal.Invalid);
  const { applicants } = friendsOf(person);
  // Applying again leaves the single entry in place.
  if (!applicants.includes(player.uid)) applicants.push(player.uid);
  // The application was written into the other person's record, not the caller's, so for real
  // players that record has to be kept here.
  if (neighboursOf(world).has(uid)) world.after(THINKING_TIME, () => befriend(player, person));
  else world.keep(person);
}

function takeGifts(player: Player, uids: string[]): void {
  const { taken } = giftsToday(player);
  for (const uid of uids) {
    // The limit is tested before each present, not for the list as a whole. With 21 uids and a
    // limit of 20, twenty are noted and paid before the refusal comes. An empty list passes
    // without one.
    if (taken.length >= GIFTS_A_DAY) refuse(FriendRefusal.GiftsTaken);
    // Noting the uid in taken is what stops a second payment, also when a list names the same
    // friend twice.
    if (taken.includes(uid) || !friendsOf(player).friends.includes(uid)) refuse(Refusal.Invalid);
    taken.push(uid);
    gain(player, [thing(DropType.Currency, Currency.Friendship, POINTS)]);
  }
}

function act(player: Player, { type, uid, isPass, isAll }: DceFriendOpt): void {
  const circle = friendsOf(player);
  if (type === FriendOpt.Apply) apply(player, uid);
  else if (type === FriendOpt.Answer) {
    // The application goes away whether it is accepted or declined.
    circle.applicants = circle.applicants.filter((other) => other !== uid);
    if (isPass) befriend(player, personByUid(player.world, uid) ?? refuse(Refusal.UnknownPlayer));
  } else if (type === FriendOpt.Give) {
    const { given } = giftsToday(player);
    // Friends already given to today are left out, so giving to all after giving to 2 of 5 counts
    // 3 presents.
    const thanked = (isAll ? circle.friends : [uid]).filter((friend) => !given.includes(friend));
    given.push(...thanked);
    did(player, "gifts", thanked.length);
  } else if (type === FriendOpt.Take) takeGifts(player, [uid]);
  else if (type === FriendOpt.TakeAll) takeGifts(player, gifts(player));
  else if (type === FriendOpt.Part) circle.friends = circle.friends.filter((friend) => friend !== uid);
}

/** Every friend sends points once a day. */
function gifts(player: Player): string[] {
  // No record of the friend's own giving is consulted: whoever is a friend and not yet in taken
  // has a present waiting.
  const { taken } = giftsToday(player);
  return friendsOf(player).friends.filter((uid) => !taken.includes(uid));
}

/** Each answer fills the list of its own operation. */
function lists(player: Player, type: number, typed: string): MessageFields<DseFriendOpt> {
  const { friends, applicants } = friendsOf(player);
  // The list is built on demand, since just two of the operations need to go through everybody.
  const strangers = () => everybody(player.world).filter((one) => one !== player && !friends.includes(one.uid));
  const offered = (people: readonly Player[]) => ({
    friend_list: records(
      player,
      people.map(({ uid }) => uid),
    ),
  });
  if (type === FriendOpt.List || type === FriendOpt.Give) return { friend_list: records(player, friends) };
  if (type === FriendOpt.Recommend) {
    // An application in either direction takes a person out of the proposals.
    const isAsked = (one: Player) => applicants.includes(one.uid) || friendsOf(one).applicants.includes(player.uid);
    return offered(
      strangers()
        .filter((one) => !isAsked(one))
        .slice(0, 6),
    );
  }
  // For a search, the request's uid field carries the typed text, matched against any part of the
  // name.
  if (type === FriendOpt.Search) return offered(strangers().filter((one) => card(one).name.includes(typed)));
  if (type === FriendOpt.Answer || type === FriendOpt.Applications)
    return { request_list: records(player, applicants) };
  // Operations without a list of their own, such as applying or parting, are answered with the
  // type alone.
  if (![FriendOpt.Gifts, FriendOpt.Take, FriendOpt.TakeAll].includes(type)) return {};
  const point_list = records(player, gifts(player)).map((giver) => ({ ...giver, pointid: giver.uid }));
  return { point_list, point_get: giftsToday(player).taken.length };
}

export default {
  dots: {
    [ACTIVE_TIP_TYPE.ACTIVE_TIP_FRIEND_REQ]: (player) =>
      mayUse(player, Gate.Friends) && friendsOf(player).applicants.length > 0,
    [ACTIVE_TIP_TYPE.ACTIVE_TIP_FRIEND_POINT]: (player) => mayUse(player, Gate.Friends) && gifts(player).length > 0,
  },
  fills: {
    DseFriendOpt: {
      friend_list: [1, 2, 3, 5, 9],
      request_list: [4, 10],
      point_list: [6, 7, 11],
      point_get: [6, 7, 11],
      isPass: [4],
    },
  },
  on: {
    DceFriendOpt(player, request) {
      const { type, uid, isPass } = request;
      // act has to finish before lists is called, or the reply would show the circle as it was
      // before.
      const res = attempt(() => act(player, request));
      if (res) player.send("DseFriendOpt", { res, type });
      else if (type === FriendOpt.Answer) player.send("DseFriendOpt", { ...lists(player, type, uid), type, isPass });
      else player.send("DseFriendOpt", { ...lists(player, type, uid), type });
    },
  },
} satisfies Feature;
