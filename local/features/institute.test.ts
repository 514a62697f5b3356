/*
 * Checks the research tables directly and then plays research through a server. The table tests
 * climb each tree by its own rules and match the bonuses with their uses. The last test shares one
 * client and goes through start, card and finished state before it looks for the daily mail.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { HOUR } from "#framework/time/seconds";
import { InstituteOpt } from "#protocol/requests/institute";
import { MailBox, MailOpt } from "#protocol/requests/mail";
import { refreshTables, rows } from "../game/tables";
import { researchFor } from "../own/research";
import { last, type TestClient } from "../testing/client";
import { TestServers } from "../testing/servers";

const servers = new TestServers();
let client: TestClient;
// The first two tests read the tables in this process, so these are loaded here besides starting
// the servers.
beforeAll(async () => {
  refreshTables();
  await servers.start();
  client = await servers.connect();
});
afterAll(() => {
  client.close();
  return servers.stop();
});

/** Everything that the next level of a research asks for is there. */
const isOpen = (study: ReturnType<typeof rows<"study_data">>[number], levels: Map<number, number>) => {
  // The level already reached serves as index, as in begin: at level 0, entry 0 holds what level 1
  // asks for. A negative id stands for no prerequisite.
  const level = levels.get(study.id) ?? 0;
  const needed = [study.PreStudyLevel1, study.PreStudyLevel2, study.PreStudyLevel3];
  return level < study.Level && study.PreStudy.every((id, i) => id < 0 || (levels.get(id) ?? 0) >= needed[i][level]);
};

test.each([1, 2, 3])("tree %i can be researched to its last node", (type) => {
  const studies = rows("study_data").filter((study) => study.Type === type);
  // Without this, an empty selection would pass, as the loop would find nothing to check.
  expect(studies.length).toBeGreaterThan(5);
  const levels = new Map<number, number>();
  // Researches whatever is open until nothing is. It must come to an end, as each round raises a
  // level and a node at its full Level is no longer open.
  for (let next = studies.find((one) => isOpen(one, levels)); next; next = studies.find((one) => isOpen(one, levels))) {
    const level = levels.get(next.id) ?? 0;
    const values = next.Type === 1 ? next.DevelopBuffValue : next.AdditionNumber;
    expect(next.CostTime[level], next.Name_l).toBeGreaterThan(0);
    expect(next.CostTime[level], next.Name_l).toBeLessThanOrEqual(48 * HOUR);
    // The values have an entry for level 0 too, so each level has to be better than the one
    // before.
    expect(values[level + 1], next.Name_l).toBeGreaterThan(values[level]);
    levels.set(next.id, level + 1);
  }
  // Nodes that never opened are listed by name, so a failure shows where the tree is stuck.
  expect(studies.filter(({ id, Level }) => levels.get(id) !== Level).map(({ Name_l }) => Name_l)).toEqual([]);
});

test("each bonus has its purpose", () => {
  const bonuses = rows("study_data").filter(({ Type }) => Type !== 1);
  // Both sides are sorted lists, so a bonus that is missing fails as well as one that is used
  // twice.
  expect(Object.values(researchFor).flat().sort()).toEqual(bonuses.map(({ id }) => id).sort());
});

test("research takes its time, cards shorten it, and a basket stands at the door", async () => {
  const news = await client.logIn("oldscholar");
  client.line(`gm,adddrop,u${last(news, "DseUserInfo").info?.uid},1,1153,9`);
  const research = async (id: number) => {
    const { institute } = last(
      await client.ask("DceInstituteOpt", { type: InstituteOpt.InstituteOptUpgrade, instituteid: id }),
      "DseInstituteOpt",
    );
    expect(institute?.instituteid).toBe(id);
    await client.ask("DceUseItem", { tid: 1153, amount: 1, msgType: 1 });
    // An id of 0 means that nothing is running. The next research depends on it, since begin
    // refuses while another one runs.
    const state = await client.ask("DceInstituteOpt", { type: InstituteOpt.InstituteOptData });
    expect(last(state, "DseInstituteOpt").institute?.instituteid).toBe(0);
  };
  for (const id of [2001, 2001, 2001, 2003]) await research(id);
  const mails = await client.ask("DceMailOpt", { type: MailOpt.List, mailtype: MailBox.Rewards });
  // The basket is posted only when a daily bonus is above zero, so its title among the reward
  // mails shows that one is in effect.
  expect(JSON.stringify(mails)).toContain("门口的篮子");
});
