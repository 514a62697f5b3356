/*
 * Tests the arena against a real `World` whose saves lie in a temporary folder: the mail for
 * nights away, the change of places, the first opponents and the tickets. All tests share this
 * world, so each takes accounts of its own to stay clear of the others. Where days have to pass,
 * the test moves a fake clock and calls the arena again.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, afterEach, beforeAll, expect, test, vi } from "vitest";
import type { DseArenaOpt } from "#protocol";
import { ItemId } from "#protocol/requests/bag";
import { FightType } from "#protocol/requests/battle";
import { MailBox } from "#protocol/requests/mail";
import { DropType } from "#rules/drop-type";
import { fightOut } from "../fight/duels";
import { recordsOf } from "../fight/records";
import { arena as arenaFight } from "../fight/ventures";
import type { Player } from "../game/player";
import { attempt } from "../game/refusal";
import { Saves } from "../game/saves";
import { refreshTables } from "../game/tables";
import { World } from "../game/world";
import { arenaOf } from "../own/arena";
import { bagOf } from "../own/bag";
import { equipmentOf, outfit } from "../own/equipment";
import { recordOf } from "../own/record";
import { FROM_THE_FRONT, lineUpOf, newSpirit, spiritsOf } from "../own/spirits";
import { pay, thing } from "../own/things";
import { ladder, overtake, rankOf } from "../people/ladder";
import { mailboxOf } from "../people/mailbox";
import { personByUid } from "../people/people";
import arena from "./arena";

const folder = mkdtempSync(join(tmpdir(), "arena-"));
let world: World;
beforeAll(() => {
  // The tables are loaded before the world is made and any player is asked for.
  refreshTables();
  world = new World([], new Saves(folder));
});
// Gives the real clock back even after a failed test, so that the next one doesn't start in 2030.
afterEach(() => void vi.useRealTimers());
afterAll(() => rmSync(folder, { recursive: true }));

/** What a player finds in a box of the mail after some days. */
function lettersAfter(account: string, days: number, box: MailBox) {
  // Only Date is faked; timers go on as usual. Month 2 is March, and noon keeps well away from
  // midnight.
  vi.useFakeTimers({ toFake: ["Date"], now: new Date(2030, 2, 1, 12) });
  const player = world.byAccount(account);
  // The first pass sets the starting point. Letters that it brings are cut off below by `before`.
  arena.pass(player);
  const before = mailboxOf(player).mails.length;
  // Days beyond the month roll over: 40 days later is March 41, which is April 10.
  vi.setSystemTime(new Date(2030, 2, 1 + days, 12));
  // Three passes at the same moment: a night that has been paid must not be paid again.
  for (let second = 0; second < 3; second++) arena.pass(player);
  return mailboxOf(player)
    .mails.slice(before)
    .filter((mail) => mail.box === box);
}

// 0 days checks that nothing comes before a night has passed, and 40 days that the letters stop at
// 7. The last account is away for three nights like "oldaway", but gets nothing.
test.each([
  { account: "oldhere", days: 0, letters: 0 },
  { account: "olddaily", days: 1, letters: 1 },
  { account: "oldaway", days: 3, letters: 3 },
  { account: "old-long-away", days: 40, letters: 7 },
  { account: "new-too-young", days: 3, letters: 0 },
])("$account gets $letters letters for the rank of each night", ({ account, days, letters }) => {
  const mails = lettersAfter(account, days, MailBox.Rewards);
  expect(mails).toHaveLength(letters);
  for (const { reward } of mails) expect(reward).not.toEqual([]);
});

test("who was away finds reports, and each can be seen as it went", () => {
  const reports = lettersAfter("oldhost", 1, MailBox.Battles);
  expect(reports).toHaveLength(4);
  // A second world on the same folder looks the fights up, so they have to be found without the
  // memory of the first one.
  const later = new World([], new Saves(folder));
  for (const { content, paramlist } of reports) {
    // The last parameter of the letter is the key of the recorded fight.
    const fight = recordsOf(later).get(paramlist.at(-1)?.param ?? "");
    // The letter speaks of a win ("赢了") just when the recorded score is above 0.
    expect(content.includes("赢了")).toBe((fight?.score ?? NaN) > 0);
  }
});

test("the winner takes the better place, and the one who held it stands behind", () => {
  const [one, other] = [world.byAccount("oldone"), world.byAccount("oldother")];
  // A smaller rank is better, so `one` at 150 starts behind `other` at 90.
  Object.assign(arenaOf(one), { rank: 150 });
  Object.assign(arenaOf(other), { rank: 90 });
  // Taken before the change, as the test expects these same two values back the other way round.
  const [mine, theirs] = [rankOf(one), rankOf(other)];
  overtake(one, other);
  expect([rankOf(one), rankOf(other)]).toEqual([theirs, mine]);
  // who stands higher already stays there
  overtake(one, other);
  // The second call has the better one overtake the worse one, which must change nothing.
  expect(rankOf(one)).toBe(theirs);
});

test("a newcomer beats whoever stands first in the list", () => {
  const player = world.byAccount("new-fighter");
  recordOf(player).level = 12;
  const team = [31500, 33500, 32800, 32300];
  spiritsOf(player).list = team.map((tid) => ({ ...newSpirit(tid), level: 6 }));
  // Gives the four spirits the first four places of FROM_THE_FRONT, the same ones that get
  // equipment in the next line.
  lineUpOf(player).places = Object.fromEntries(team.map((tid, i) => [FROM_THE_FRONT[i], tid]));
  Object.assign(equipmentOf(player), outfit(FROM_THE_FRONT.slice(0, 4), 1, 0.3));
  const answers: object[] = [];
  // No client is connected, so `send` is replaced to keep the fields of each answer for the test.
  player.send = (_, fields = {}) => void answers.push(fields);
  arena.on.DceArenaOpt(player, { type: 1 });
  const [{ uid, rank }] = (answers.at(-1) as DseArenaOpt).targetlist?.ranklist ?? [];
  // The first in the list has to stand more than 10 places higher: a player at 500 would need a
  // rival below 490.
  expect(rank).toBeLessThan(rankOf(player) - 10);
  const rival = personByUid(world, uid) as Player;
  // The seed settles how a fight goes, so 20 of them are tried. Those with a score of 0 are
  // collected, and a failure then names the seeds that lost.
  const lost = Array.from({ length: 20 }, (_, seed) => seed).filter(
    (seed) => !fightOut(player, rival, seed, "", FightType.Arena).score,
  );
  expect(lost).toEqual([]);
});

test("a newcomer finds tickets on the first visit, and more on the next day", () => {
  vi.useFakeTimers({ toFake: ["Date"], now: new Date(2030, 2, 1, 12) });
  const player = world.byAccount("new-visitor");
  const visit = () => {
    arena.on.DceArenaOpt(player, { type: 1 });
    return bagOf(player).stacks[DropType.Item][ItemId.ArenaTicket];
  };
  // The second visit on the same day adds nothing. The next day brings 5 more on top of the unused
  // ones, which makes 10.
  expect([visit(), visit()]).toEqual([5, 5]);
  vi.setSystemTime(new Date(2030, 2, 2, 12));
  expect(visit()).toBe(10);
});

test("without a ticket nobody fights", () => {
  const player = world.byAccount("oldpoor");
  const [rival] = ladder(world);
  // The same fight is tried before and after the payment. As it goes through here with 0, the 501
  // below can't come from the rival or the line-up.
  expect(attempt(() => void arenaFight(player, rival.uid))).toBe(0);
  pay(player, [thing(1, 1035, 10)]);
  expect(attempt(() => void arenaFight(player, rival.uid))).toBe(501);
});
