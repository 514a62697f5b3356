/** Objects of the registered classes by dotted name, so that look-ups carry their type. The build fills it (tools/classes.ts). */
// biome-ignore lint/suspicious/noEmptyInterface: filled by declaration merging
export interface ClassMap {}

/** The classes themselves, with their static members. */
// biome-ignore lint/suspicious/noEmptyInterface: filled by declaration merging
export interface ClassTypes {}

export type AnyClass<T = any> = abstract new (...args: any[]) => T;
export type Newable<T = any> = new (...args: any[]) => T;

interface Entry {
  name: string;
  interfaces: string[];
}

const classes = new Map<string, AnyClass>();
const entries = new Map<AnyClass, Entry>();

export function registerClass(name: string, type: AnyClass, ...interfaces: string[]): void {
  classes.set(name, type);
  entries.set(type, { name, interfaces });
}

/** `@registered("game.ui.friend.FriendPanel", "game.ui.IPanel")` */
export function registered(name: string, ...interfaces: string[]) {
  return <C extends AnyClass>(type: C, _context: ClassDecoratorContext<C>): void => {
    registerClass(name, type, ...interfaces);
  };
}

export function classByName<N extends keyof ClassTypes>(name: N): ClassTypes[N] | undefined;
export function classByName(name: string): Newable | undefined;
export function classByName(name: string): Newable | undefined {
  return classes.get(name) as Newable | undefined;
}

function classOf(target: object): AnyClass {
  return typeof target === "function" ? (target as AnyClass) : (target.constructor as AnyClass);
}

/** The registered name of an object's class or of a class; an unregistered one answers with its plain name. */
export function classNameOf(target: object): string {
  const type = classOf(target);
  return entries.get(type)?.name ?? type.name;
}

/** Marker interfaces and name of the class, then those of its bases. */
export function typeListOf(target: object): string[] {
  const list: string[] = [];
  for (let type = classOf(target); typeof type === "function" && type.name; type = Object.getPrototypeOf(type)) {
    const entry = entries.get(type);
    if (entry) list.push(...entry.interfaces, entry.name);
  }
  return [...new Set(list)];
}
