import { readFileSync } from "node:fs";
import { addTheme } from "#engine";
import { Game } from "#runtime";
import "./index";

/** Tests that import this file have all widgets, and the real skins and texts as the resource build wrote them. */

const read = (name: string) => JSON.parse(readFileSync(`build/resource/${name}`, "utf8"));

for (const name of ["default.thm.json", "skins.json"]) addTheme(read(name));
Game.language = read("language.json");
