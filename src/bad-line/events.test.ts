/*
 * Plays the panels matching the `events` pattern on bad lines and expects at least 33 different
 * acts.
 */
import { groups } from "./groups";
import { playOnBadLines } from "./play";

playOnBadLines((name) => groups.events.test(name), 33);
