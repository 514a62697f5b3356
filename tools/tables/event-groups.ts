import type { Tables } from "./sheet";

/** The events by their names. Ids of one event differ in the last four digits only; what stands before them is its group. */
export function eventGroups({ event_calendar }: Tables): string {
  const names = new Map<number, string>();
  for (const { id, event } of Object.values(event_calendar)) {
    const group = Math.floor(Number(id) / 10_000);
    if (!event) throw new Error(`event_calendar ${id} has no name in the column "event"`);
    const other = names.get(group) ?? event;
    if (other !== event) throw new Error(`the events ${other} and ${event} both have ids like ${id}: choose others`);
    names.set(group, String(event));
  }
  const twice = [...names.values()].find((name, i, all) => all.indexOf(name) < i);
  if (twice) throw new Error(`there are two events ${twice}, or its ids differ in more than the last four digits`);
  return `
/** The events of \`event_calendar\`: their ids without the last four digits. */
export enum EventGroup {
${[...names].map(([group, name]) => `  ${name} = ${group},\n`).join("")}}
`;
}
