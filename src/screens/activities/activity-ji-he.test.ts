/*
 * Pushes server messages or table rows into a test game, then checks what `ActivityMain` and the
 * icon at home show. `run` makes events active; `lines` and `shown` read the ids back from the
 * drawn rows, grouped by line or flat. A new game over the same small table is made before each
 * test, while `Config` and `platform` are module-wide and outlive it.
 */
import { beforeEach, expect, test } from "vitest";
import { Component, Image, type Label } from "#engine";
import { Config, DAY, platform } from "#framework";
import { MsgHead } from "#protocol";
import { createTestGame, type TestGame, useTables } from "#runtime/testing/index";
import { Dot } from "#uikit";
import { openPanel, told } from "../testing";
import { ActivityMain } from "./activity-main";
import { RechargeDiscountIcon } from "./recharge-discount-icon";

/**
 * Without `actType` in `more` the row counts as kind 1. `more` is spread last, so it can also
 * replace the `Rank` and `Entrance` given here.
 */
const row = (id: number, Rank: number, more = {}) => ({
  id,
  Rank,
  title_l: `event ${id}`,
  Entrance: ["entrance_rank", ""],
  PanelID: ["game.ui.activity.MonopolyUI"] as const,
  ...more,
});

interface Entry {
  remaintime: Label;
}

let game: TestGame;

beforeEach(() => {
  game = createTestGame({
    recharge_discount_group: {},
    funcswitch_client: {
      330001: row(330001, 2),
      340001: row(340001, 2),
      360001: row(360001, 1),
      440001: row(440001, 1, { actType: 2 }),
      22001: row(22001, 9),
    },
  });
});

const run = (...ids: number[]) =>
  game.receive(MsgHead.DseFuncSwitch, {
    funcswitch: ids.map((id) => ({ id, starttime: "1", endtime: "99999999999", showposition: 1 })),
  });

const lines = ({ events }: ActivityMain) =>
  events.itemGroup.rows.map(({ data }) => (data as { row: { id: number } }[]).map(({ row }) => row.id));
const shown = (hub: ActivityMain) => lines(hub).flat();

test("events stand in the order of their rank; equal ones as the registry has them", () => {
  // Rank 1 goes first. 330001 and 340001 share rank 2 and come out in registry order although they
  // were pushed the other way round; 999001 has no row in the table and drops out.
  run(340001, 330001, 360001, 999001);
  const hub = openPanel(game, ActivityMain);
  expect(shown(hub)).toEqual([360001, 330001, 340001]);
  expect(hub.tab_3.visible).toBe(false);
});

test("large events and small ones stand in one order", () => {
  const rank = (Rank: number, end: "" | "_wide") => ({ Rank, Entrance: ["entrance_rank", end] });
  const events = { 10001: row(10001, 1, rank(1, "")), 20001: row(20001, 2, rank(2, "_wide")) };
  useTables({ funcswitch_client: { ...events, 30001: row(30001, 3), 40001: row(40001, 4), 50001: row(50001, 5) } });
  // 10001 stays alone because a wide entry follows it, 30001 and 40001 fill a line, and 50001
  // begins the next.
  run(50001, 40001, 30001, 20001, 10001);
  expect(lines(openPanel(game, ActivityMain))).toEqual([[10001], [20001], [30001, 40001], [50001]]);
});

test("what ends today says so beside what goes on, and the host tells", () => {
  Config.ServerTimer = 1000;
  // With the clock at 1000, 330001 ends at 4600, within a day, and 340001 a week later: their
  // times differ in colour and the bubble names the first.
  const event = (id: number, left: number) => ({ id, starttime: "1", endtime: `${1000 + left}`, showposition: 1 });
  game.receive(MsgHead.DseFuncSwitch, { funcswitch: [event(330001, 3600), event(340001, 7 * DAY)] });
  const hub = openPanel(game, ActivityMain);
  const { first, second } = hub.events.itemGroup.rows[0] as unknown as Record<"first" | "second", Entry>;
  expect([first.remaintime.color === second.remaintime.color, hub.bubbleText.text]).toEqual([
    false,
    expect.stringContaining("event 330001"),
  ]);
});

test("the fourth tab comes with its first event, shows what waits there, and a panel still to come says so", () => {
  run(330001, 440001);
  const hub = openPanel(game, ActivityMain);
  const dots = (state: boolean) => {
    // Index 440000 is group 44 times 10,000, the dot of event 440001. That event is of kind 2, so
    // the fourth tab lights up and the first stays dark.
    game.receive(MsgHead.DseRedDotInfo, { reddotactivelist: [{ index: 440000, state }] });
    return [hub.dot_0.visible, hub.dot_3.visible];
  };
  expect([hub.tab_3.visible, dots(true), dots(false)]).toEqual([true, [false, true], [false, false]]);
  game.stage.tap(hub.tab_3);
  expect(shown(hub)).toEqual([440001]);
  game.stage.tap(hub.events.itemGroup.rows[0]);
  expect(told()).toHaveLength(1);
});

test("the icon at home is lit while something waits in one of the events", () => {
  const icon = new RechargeDiscountIcon();
  const activityDot = game.stage.addChild(new Dot());
  const animation_new = Object.assign(new Component(), { skinName: "main_new_mark" });
  Object.assign(icon, { mainFace: { activityDot, animation_new, rechargeImage: new Image() } });
  icon.OnLoad();
  const isLit = (index: number, state: boolean) => {
    game.receive(MsgHead.DseRedDotInfo, { reddotactivelist: [{ index, state }] });
    return activityDot.visible;
  };
  expect([isLit(330000, true), isLit(330000, false), isLit(990000, true)]).toEqual([true, false, false]);
});

test.each([
  [true, 2, []],
  [true, 0, [22001]],
  [false, 2, [22001]],
])("under review: %s, edition %i: the seven-day goals stand there: %j", (isReview, platformType, events) => {
  // Kept to be put back below: later cases share `platform`, and its value decides what they list.
  const kind = platform.platformType;
  Object.assign(platform, { platformType });
  Config.IsAudit = isReview;
  run(22001);
  expect(shown(openPanel(game, ActivityMain))).toEqual(events);
  Object.assign(platform, { platformType: kind });
  Config.IsAudit = false;
});
