/*
 * Calls the mail handler directly on a lone player, without a server. The three requests run in
 * order on one mailbox, and after each the counts in the answer must agree with the red dot.
 */
import { beforeAll, expect, test, vi } from "vitest";
import type { DceMailOpt, DseMailOpt } from "#protocol";
import { MailBox, MailOpt } from "#protocol/requests/mail";
import { ACTIVE_TIP_TYPE } from "#runtime/system/game-dot";
import { refreshTables } from "../game/tables";
import { mailboxOf } from "../people/mailbox";
import { lonePlayer } from "../testing/player";
import mail from "./mail";

beforeAll(refreshTables);

test("a gift letter calls until its gift is taken, every other one until it is read", () => {
  const player = lonePlayer("newreader");
  // The stub keeps answers from being sent and records them; the second argument is the message.
  const send = vi.spyOn(player, "send").mockReturnValue();
  const calls = (request: Partial<DceMailOpt>) => {
    mail.on.DceMailOpt(player, request as DceMailOpt);
    const answer = send.mock.lastCall?.[1] as DseMailOpt | undefined;
    return [answer?.newcounts, mail.dots[ACTIVE_TIP_TYPE.ACTIVE_TIP_MAIL](player)];
  };
  const [gift] = mailboxOf(player).mails;
  expect(calls({ type: MailOpt.Read, mailtype: MailBox.Notices })).toEqual([[1, 0, 0, 0], true]);
  // The gift is read now, but still counts because it hasn't been taken.
  expect(calls({ type: MailOpt.Read, mailtype: MailBox.Rewards })).toEqual([[1, 0, 0, 0], true]);
  expect(calls({ type: MailOpt.Claim, id: gift.id })).toEqual([[0, 0, 0, 0], false]);
});
