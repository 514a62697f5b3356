import { afterAll, beforeAll, describe, expect, test, vi } from "vitest";
import { classByName } from "#engine";
import { UIValueType } from "#framework";
import { Game } from "#runtime";
import { FullPanel } from "#uikit";
import { type Control, foundTown, leaveTown, panelsByFeature, textsOf, Visit } from "../testing/played-town";

// Whoever taps something that spends, starts or claims gets it once, and reads in the end what the server has written
// down: when the answer takes its time and he goes on tapping, and when it is lost with the connection.

/** How many controls of a panel are tried, how far from where it opens, and how many that are alike. */
const TAPS = 120;
const DEEP = 6;
const ALIKE = 4;
const REST = 700;
const LEADS_NOWHERE =
  /[bB]tnClose|btnBack|closeBtn|[cC]ancel|Scroller\.|explain|DropItem|btnKnow|nlarge|SpiritsInformation|[cC]ompare|spiritImg|MC$|[iI]temIcon|rewardItem|check(Right|Left)|chooseBtn|ChooseMain|SuitReview|DebrisWayItem/;
/** Nothing more can be done to what is gone. */
const TAKES_AWAY = /downBtn|xxBtn/;

const TIME = /\d+(天|时|分|:\d\d)[\d时分:]*/g;
/** A blow that flies by. */
const BLOW = /^-\d+$/;
/** After a lost answer the player stays with the suits, the game of the hamsters is over, and another pool is looked at. */
const ENDS_OTHERWISE = /UserMain|TownHamsterUI|SummonEntrance/;
/** They still show what was won last, as far as they have heard. */
const LEFT_OUT = /LuckyDoubleUI|IncanterTownMain/;

type Line = "good" | "slow" | "lost";
type Texts = string[] | "closed";

/** What came of the last tap on a way. */
interface Outcome {
  way: string;
  acts: string[];
  /** What can't be done once more. */
  held: string[];
  /** What the panel says now, what it says to whoever goes that way once more, and at its next opening. */
  now: Texts;
  again: Texts;
  anew: Texts;
}

/** Controls that act, wherever one finds them. */
const acting = new Set<string>();
const reached = new Set<string>();

/** Panels that are opened with another tab, too, or only with one: it stands behind the name. */
const WITH_TAB = [
  "game.ui.fuLiCenter.FuLiCenterPanel 8",
  "game.ui.activity.GouYuHuiKuiPanel 1",
  "game.ui.activity.SprintRankingMain 1",
  "game.ui.activity.suitReward.SuitReward 481001",
];

const panelOf = (name: string) => Game.Module.GetModule(name.split(" ")[0] as "game.ui.bagSystem.BagMain");
const keyOf = ({ name, words }: Control) => `${name} ${words}`;
/** Full panels are looked through for themselves, but for those that show what their openers say. */
const hasTurn = (name: string) =>
  classByName(name)?.prototype instanceof FullPanel && !/OtherPlayerUI|SpiritListPanel/.test(name);
/** The same buttons do something else with another tab. */
const placeOf = (control: Control, panel: string) => (panel.includes(" ") ? panel : control.panel);
/** The same question is asked about many things. */
const isQuestion = ({ name }: Control) => name.includes("ConfirmUI");
/** What is confirmed then is another matter. */
const isChoice = ({ name }: Control) => /Selection .*Item|checkBox|SummonEntrance.btn(Up|Down)/.test(name);
const isConfirmed = ({ name }: Control) => /btnUpstar|btnSummon|(Selection|Reborn)\.confirmBtn/.test(name);
const takesAway = (way: readonly Control[]) => TAKES_AWAY.test(way[way.length - 1].name);
/** As tabs may be. */
const isPicture = ({ words }: Control) => /^\d$/.test(words);

/** Controls with the same key do the same. */
function keyAfter(way: readonly Control[], control: Control): string {
  if (isQuestion(control)) return [...way, control].map(keyOf).join();
  const choice = way.findIndex(isChoice);
  if (isConfirmed(control)) return [...way.slice(choice).slice(0, choice < 0 ? 0 : 1), control].map(keyOf).join();
  if (!isChoice(control)) return keyOf(control);
  // one is as good as another
  const asked = way.at(choice < 0 ? -1 : choice - 1);
  return `${asked && keyOf(asked)} ${control.name}`;
}

function says(name: string): Texts {
  const panel = panelOf(name);
  if (!panel.onStage) return "closed";
  return textsOf(panel).flatMap((one) => (BLOW.test(one) ? [] : one.replace(TIME, "…")));
}

async function open(visit: Visit, name: string): Promise<void> {
  visit.closeAll();
  const opened = panelOf(name);
  const tab = Number(name.split(" ")[1]);
  if (tab) opened.SetValue(UIValueType.panelType, [tab]);
  opened.Load();
  await visit.pass(2 * REST);
}

/** What isn't there is left out: a tab may be open from the last time. Whether the end was reached. */
async function walk(visit: Visit, way: readonly Control[]): Promise<boolean> {
  let isThere = false;
  for (const control of way) {
    const there = visit.controls().filter((one) => keyOf(one) === keyOf(control));
    const next = there.find(({ x, y }) => x === control.x && y === control.y) ?? there[0];
    isThere = !!next;
    if (!next) continue;
    visit.tap(next);
    await visit.pass(REST);
  }
  return isThere;
}

/** Taps each control once, wherever it leads to, and tells the ways to those that act. */
async function explore(panel: string): Promise<Control[][]> {
  const visit = new Visit(false);
  await visit.logIn();
  visit.begin();
  const deeds: Control[][] = [];
  const ways = new Map<string, Control[]>();
  const alike = new Map<string, number>();
  const missed = new Set<string>();
  /** The way that has been gone, if the panel is open. */
  let here: Control[] | undefined;
  let hasActed = false;
  for (let count = 0; count < TAPS; count++) {
    if (!here) {
      await open(visit, panel);
      here = [];
    }
    const known = ways.size;
    for (const control of visit.controls()) {
      const key = keyAfter(here, control);
      if (ways.has(key) || here.length === DEEP || LEADS_NOWHERE.test(control.name)) continue;
      if (
        acting.has(placeOf(control, panel) + key) ||
        (control.panel !== panel.split(" ")[0] && hasTurn(control.panel))
      )
        continue;
      const number = (alike.get(control.name) ?? 0) + 1;
      alike.set(control.name, number);
      const isOther = [isQuestion, isPicture, isChoice, isConfirmed].some((is) => is(control));
      ways.set(key, number <= ALIKE || isOther ? [...here, control] : []);
    }
    const isNear = (way: Control[]) => way.length - 1 === here?.length && here.every((one, i) => way[i] === one);
    const untried = [...ways].filter(([, way]) => way.length);
    untried.sort(([, a], [, b]) => Number(takesAway(a)) - Number(takesAway(b)));
    const near = untried.filter(([, one]) => isNear(one));
    // what the last act has brought may be gone soon
    const brought = hasActed ? [...ways].slice(known).findLast(([, one]) => one.length) : undefined;
    const [key, way] = brought ?? near[0] ?? untried[0] ?? [];
    if (!key || !way) break;
    ways.set(key, []);
    if (!isNear(way)) {
      await open(visit, panel);
      await walk(visit, way.slice(0, -1));
    }
    visit.acts.length = 0;
    const isThere = await walk(visit, way.slice(-1));
    // what something else has hidden meanwhile may come back
    if (!isThere && !missed.has(key)) {
      missed.add(key);
      ways.delete(key);
      ways.set(key, way);
    }
    hasActed = visit.acts.length > 0;
    if (hasActed) {
      deeds.push(way);
      acting.add(placeOf(way[way.length - 1], panel) + key);
    }
    here = hasActed || !panelOf(panel).onStage ? undefined : way;
  }
  visit.closeAll();
  visit.end();
  return deeds;
}

async function play(panel: string, ways: readonly Control[][], line: Line): Promise<Outcome[]> {
  const visit = new Visit(false);
  await visit.logIn();
  const outcomes: Outcome[] = [];
  for (const way of ways) {
    const approach = way.slice(0, -1);
    const last = way.slice(-1);
    visit.begin();
    await open(visit, panel);
    await walk(visit, approach);
    visit.acts.length = 0;
    visit.isHeld = line !== "good";
    await walk(visit, last);
    if (line === "slow" && visit.acts.length) {
      await visit.pass(4000);
      await walk(visit, last);
      await open(visit, panel);
      await walk(visit, way);
    }
    visit.isHeld = false;
    if (line === "lost" && visit.acts.length) await visit.drop();
    await visit.pass(5000);
    const acts = [...visit.acts];
    for (const act of acts) reached.add(act);
    const held = acts.filter((act) => Game.SocketC.underWay.holds(act));
    visit.begin();
    await visit.pass(1100);
    const now = says(panel);
    visit.begin();
    await open(visit, panel);
    const anew = says(panel);
    await walk(visit, approach);
    outcomes.push({ way: way.map(keyOf).join(" > "), acts, held, now, again: says(panel), anew });
  }
  visit.closeAll();
  visit.end();
  return outcomes;
}

const panels = () => [...panelsByFeature().flatMap(([, names]) => names), ...WITH_TAB];

/** All panels whose names are meant, each for itself. `least` is how many different acts they lead to. */
export function playOnBadLines(isMeant: (name: string) => boolean, least: number): void {
  vi.setConfig({ testTimeout: 900_000 });
  beforeAll(foundTown);
  afterAll(leaveTown);

  describe("on a bad line nothing happens twice, and the panel says what is true:", () => {
    test.each(panels().filter((name) => isMeant(name) && !LEFT_OUT.test(name)))("%s", async (panel) => {
      const ways = await explore(panel);
      if (!ways.length) return;
      const good = await play(panel, ways, "good");
      const bad = { slow: await play(panel, ways, "slow"), lost: await play(panel, ways, "lost") };
      for (const [line, outcomes] of Object.entries(bad))
        for (const [i, { way, acts, held, now, again, anew }] of outcomes.entries()) {
          expect({ line, way, acts, held, anew }).toEqual({
            line,
            way,
            acts: good[i].acts,
            held: [],
            anew: good[i].anew,
          });
          // as on a good line, or as to somebody who comes anew
          if (![again, anew].some((one) => String(one) === String(now)) && !ENDS_OTHERWISE.test(panel))
            expect({ line, way, now }).toEqual({ line, way, now: good[i].now });
        }
    });
  });

  test("many acts are reached", () => {
    process.stdout.write(`${reached.size} different acts: ${[...reached].sort().join(", ")}\n`);
    expect(reached.size).toBeGreaterThanOrEqual(least);
  });
}
