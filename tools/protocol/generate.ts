/*
 * Turns the .proto schemas into a codec, its declaration and a file of TypeScript types, message
 * numbers and layouts. A hash of all the sources stands at the top of protocol.ts, and a run that
 * finds the same hash there stops early. Otherwise the schemas are parsed into one root, whose
 * top-level messages go both to renderWire and to renderTypes.
 */
import { createHash } from "node:crypto";
import { mkdir, readdir, readFile, writeFile } from "node:fs/promises";
import { join } from "node:path";
import type { Field, Root, Type } from "protobufjs";
import { renderWire, wireDeclaration } from "./wire";

const schemaFolder = join(import.meta.dirname, "../../src/protocol/schema");
const target = join(import.meta.dirname, "../../src/generated");

/**
 * A type that is not listed keeps its own name, which suits enums and messages.
 */
const scalars: Record<string, string> = { int32: "number", bool: "boolean", string: "string", bytes: "Uint8Array" };

/** Writes the message types and their codec from the .proto files, unless they are up to date. */
export async function generateProtocol(): Promise<void> {
  const schemas = await readFolder(schemaFolder);
  // The generator's own folder is part of the hash, so a change to this code also writes the
  // output anew.
  const hash = createHash("sha1").update([...schemas, ...(await readFolder(import.meta.dirname))].join("\0"));
  const stamp = `// ${hash.digest("hex")}\n`;
  // A missing file reads as empty text, which never starts with the stamp.
  const written = await readFile(join(target, "protocol.ts"), "utf8").catch(() => "");
  if (written.startsWith(stamp)) return;

  // Loaded only now, so that a run with nothing to do stays quick.
  const { default: protobuf } = await import("protobufjs");
  const root = new protobuf.Root();
  // the schemas extend it by our messages' numbers
  root.define("google.protobuf").add(new protobuf.Type("MessageOptions"));
  for (const schema of schemas) protobuf.parse(schema, root, { keepCase: true });
  // This fills in resolvedType, by which typeOf and the codec tell messages from enums.
  root.resolveAll();

  const types = root.nestedArray.filter((entry) => entry instanceof protobuf.Type);
  await mkdir(target, { recursive: true });
  await writeFile(join(target, "wire.js"), renderWire(types));
  await writeFile(join(target, "wire.d.ts"), wireDeclaration);
  // Written last, as it carries the stamp: if messageIds finds a fault or a write fails, the next
  // run does not take the output for finished.
  await writeFile(join(target, "protocol.ts"), stamp + renderTypes(root, types));
}

async function readFolder(folder: string): Promise<string[]> {
  // Sorted because the hash depends on the order, and readdir promises none.
  const names = (await readdir(folder)).sort();
  return Promise.all(names.map((name) => readFile(join(folder, name), "utf8")));
}

/** The messages that travel by themselves, in the order of their numbers. */
function messageIds(types: Type[]): [name: string, id: number][] {
  // Faults are gathered first, so that one run reports them all. A message without a number is
  // fine unless its name looks like DceLogin or DseLogin.
  const names = new Map<number, string>();
  const faults: string[] = [];
  for (const { name, options } of types) {
    const id = options?.["(id)"];
    const other = names.get(id);
    if (other) faults.push(`${other} and ${name} have the same number; ${freeId(name, types)} is free`);
    else if (id) names.set(id, name);
    else if (/^D[cs]e[A-Z]/.test(name)) faults.push(`${name} lacks "option (id) = ${freeId(name, types)};"`);
  }
  if (faults.length) throw new Error(faults.join("\n"));
  return [...names].sort(([a], [b]) => a - b).map(([id, name]) => [name, id]);
}

/** It follows from the name: two who add messages at the same time get two numbers. */
function freeId(name: string, types: Type[]): number {
  const first = name.startsWith("Dse") ? 700 : 2200;
  // Two bytes of the hash choose one of 1300 places: 5000 leaves 1100, which gives 1800 for a Dse
  // name and 3300 for others. Numbers in use are stepped over.
  let id = first + (createHash("sha1").update(name).digest().readUInt16BE() % 1300);
  while (types.some(({ options }) => options?.["(id)"] === id)) id++;
  return id;
}

function renderTypes(root: Root, types: Type[]): string {
  const enums = root.nestedArray.filter((entry) => "values" in entry) as { name: string; values: object }[];
  return [
    ...enums.map(({ name, values }) => block(`enum ${name}`, values, " = ", ",")),
    ...types.map((type) => {
      const fields = type.fieldsArray.map((field) => [field.name, typeOf(field)]);
      return block(`interface ${type.name}`, Object.fromEntries(fields), ": ", ";");
    }),
    block("interface MessageTypes", Object.fromEntries(types.map(({ name }) => [name, name])), ": ", ";"),
    block("const messageIds =", Object.fromEntries(messageIds(types)), ": ", ","),
    block("const layouts: Record<string, string> =", Object.fromEntries(types.map(layoutOf)), ": ", ","),
  ].join("");
}

function block(head: string, entries: object, between: string, end: string): string {
  // Values go in as they are, so text has to arrive already quoted, as layoutOf does.
  const lines = Object.entries(entries).map(([name, value]) => `  ${name}${between}${value}${end}\n`);
  return `export ${head} {\n${lines.join("")}}\n`;
}

function typeOf(field: Field): string {
  const type = scalars[field.type] ?? field.type;
  if (field.repeated) return `${type}[]`;
  // A single message may be null; an enum has no "fields" and keeps its plain type.
  return field.resolvedType && "fields" in field.resolvedType ? `${type} | null` : type;
}

/** "name:kind", then "*" for a list, "!" for a required field, "=" and a default of its own. */
function layoutOf(type: Type): [string, string] {
  const words = type.fieldsArray.map((field) => {
    const mark = field.repeated ? "*" : field.required ? "!" : "";
    const ownDefault = field.options?.default === undefined ? "" : `=${field.options.default}`;
    // A required int32 named "id" becomes "id:int32!", and a list of Item named "items" becomes
    // "items:Item*".
    return `${field.name}:${field.type}${mark}${ownDefault}`;
  });
  return [type.name, JSON.stringify(words.join(" "))];
}

// Runs only when started directly; prepare.ts imports the function and calls it itself.
if (process.argv[1] === import.meta.filename) await generateProtocol();
