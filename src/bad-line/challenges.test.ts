/*
 * Plays the panels matching the `challenges` pattern on bad lines and expects at least 29
 * different acts.
 */
import { groups } from "./groups";
import { playOnBadLines } from "./play";

playOnBadLines((name) => groups.challenges.test(name), 29);
