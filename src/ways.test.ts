/*
 * Searches the built tables for panel names and fails if one belongs to a sub-panel.
 */
import { expect, test } from "vitest";
import { classByName } from "#engine";
import { BaseControl } from "#framework";
import { buildTables } from "../tools/tables/build";
import "#uikit/testing";
import "./features";

test("the tables lead only to what opens by itself", () => {
  // a gate may also stand before a part of a panel
  const { level_function: _gates, ...tables } = buildTables();
  // Matches only a name that comes first in an array, as in `["game.ui.x.Y"`; later entries are
  // passed over.
  const ways = JSON.stringify(tables).matchAll(/(?<=\[")game\.ui\.[\w.]+(?=")/g);
  const parts = [...new Set([...ways].map(([name]) => name))].filter((name) => {
    const Panel = classByName(name);
    return Panel?.prototype instanceof BaseControl && (new Panel() as BaseControl).isSubPanel;
  });
  expect(parts).toEqual([]);
});
