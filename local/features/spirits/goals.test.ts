/*
 * Plays one account against a real server: goal 1 is reached and can be claimed a single time,
 * goal 10 is not reached and gives nothing. The requests run in order, since the second claim is
 * refused only because of the first.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { DseSpiritTargetChallenge } from "#protocol";
import { SpiritTarget } from "#protocol/requests/spirits";
import { TestServers } from "../../testing/servers";

const servers = new TestServers();
beforeAll(() => servers.start());
afterAll(() => servers.stop());

test("a goal that the team has reached brings its reward once, and makes room for the next", async () => {
  const client = await servers.connect();
  await client.logIn("oldgoalkeeper");
  const ask = async (type: SpiritTarget, param: number) => {
    const answers = await client.ask("DceSpiritTargetChallenge", { type, param }, "DseSpiritTargetChallenge");
    // The request may bring several messages; the last one is the answer. A missing or zero res
    // counts as success.
    const [{ message }] = answers.slice(-1);
    const { res, state, droplist } = message as DseSpiritTargetChallenge;
    return { isTaken: !res, isReached: state === 1, things: droplist?.drops.length ?? 0 };
  };
  const { State, Claim } = SpiritTarget;
  expect(await ask(State, 1)).toMatchObject({ isReached: true });
  expect(await ask(Claim, 1)).toMatchObject({ isTaken: true, things: 2 });
  expect(await ask(Claim, 1)).toMatchObject({ isTaken: false, things: 0 });
  expect(await ask(State, 10)).toMatchObject({ isReached: false });
  expect(await ask(Claim, 10)).toMatchObject({ isTaken: false });
  client.close();
});
