/*
 * Plays the panels that no pattern in `groups` matches, so that new ones aren't missed, and
 * expects at least 41 different acts.
 */
import { isElsewhere } from "./groups";
import { playOnBadLines } from "./play";

playOnBadLines((name) => !isElsewhere(name), 41);
