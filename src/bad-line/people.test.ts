/*
 * Plays the panels matching the `people` pattern on bad lines and expects at least 56 different
 * acts.
 */
import { groups } from "./groups";
import { playOnBadLines } from "./play";

playOnBadLines((name) => groups.people.test(name), 56);
