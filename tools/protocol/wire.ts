/*
 * Renders, as text, the JavaScript module that reads and writes the messages. Each type gets a
 * constructor, a read and a write function with its fields spelled out, so nothing consults the
 * schema at run time. kindOf settles the encoding for both directions, which keeps reader and
 * writer in agreement.
 */
import type { Field, Type } from "protobufjs";

/**
 * A further scalar in the schemas has to be added here, as kindOf takes what it does not know for
 * an int32.
 */
const scalars = new Set(["int32", "bool", "string", "bytes"]);
const packable = new Set(["int32", "bool"]);

const head = `import { util } from "protobufjs/minimal.js";

const has = Object.prototype.hasOwnProperty; // quicker here than Object.hasOwn

function endOf(reader, length) {
  if (length === undefined) return reader.len;
  const end = reader.pos + length;
  if (end > reader.len) throw new RangeError("index out of range: " + reader.pos + " + " + length + " > " + reader.len);
  return end;
}

function demand(message, name) {
  if (!has.call(message, name)) throw new util.ProtocolError("missing required '" + name + "'", { instance: message });
}
`;

export const wireDeclaration = `import type { Wire } from "../protocol/message-type";
export const wires: Record<string, Wire>;
`;

/** The code that reads and writes each type: as fast as what the library generates, and much smaller. */
export function renderWire(types: Type[]): string {
  const table = types.map(({ name }) => `  ${name}: { Message: ${name}, read: read${name}, write: write${name} },\n`);
  return `${head}${types.map(renderType).join("")}
export const wires = {\n${table.join("")}};\n`;
}

function renderType({ name, fieldsArray: fields }: Type): string {
  // Lists exist from the start, so reading can push at once and an absent list is empty rather
  // than undefined.
  const lists = fields.filter((field) => field.repeated).map((field) => `this.${field.name} = [];`);
  const demands = fields.filter((field) => field.required).map((field) => `  demand(m, "${field.name}");\n`);
  // While a message is read, the reader's end is moved to the message's own end, and it is put
  // back afterwards for the outer one. Required fields are checked last, since they may come in
  // any order.
  return `
function ${name}() {${lists.join(" ")}}
function read${name}(r, length) {
  const m = new ${name}(), outer = r.len, end = endOf(r, length);
  r.len = end;
  while (r.pos < end) {
    const tag = r.uint32();
    switch (tag >>> 3) {
${fields.map((field) => `      case ${field.id}: ${readField(field)}; break;\n`).join("")}      default: r.skipType(tag & 7);
    }
  }
  r.len = outer;
${demands.join("")}  return m;
}
function write${name}(m, w) {
${fields.map((field) => `  ${writeField(field)};\n`).join("")}  return w;
}
`;
}

/** A nested message that comes again replaces the first; lists of numbers may come packed or not. */
function readField(field: Field): string {
  const kind = kindOf(field);
  const target = `m.${field.name}`;
  const value = kind === "message" ? `read${field.type}(r, r.uint32())` : `r.${kind}()`;
  if (!field.repeated) return `${target} = ${value}`;
  const push = `${target}.push(${value})`;
  // Wire type 2 means a packed run with its length in front; otherwise each number has a tag of
  // its own.
  return packable.has(kind) ? `if ((tag & 7) === 2) r.${kind}s(${target}); else ${push}` : push;
}

/** Lists are never packed, and a field that was set travels even with its default. */
function writeField(field: Field): string {
  const target = `m.${field.name}`;
  if (field.repeated) return `if (${target}) for (const v of ${target}) ${writeValue(field, "v")}`;
  // An unset required int32 is written as 0, so that the reader's demand is met.
  if (field.required) return writeValue(field, `${target} ?? ${JSON.stringify(field.typeDefault)}`);
  return `if (${target} != null && has.call(m, "${field.name}")) ${writeValue(field, target)}`;
}

function writeValue(field: Field, value: string): string {
  const kind = kindOf(field);
  // Field 3 gives 24 as an int32 and 26 as a string: the number times eight, plus the wire type.
  const tag = (field.id << 3) | (packable.has(kind) ? 0 : 2);
  // fork() opens a buffer for the nested message, and ldelim() closes it and puts its length in
  // front.
  if (kind === "message") return `write${field.type}(${value}, w.uint32(${tag}).fork()).ldelim()`;
  // the library would write a number as an empty text
  return `w.uint32(${tag}).${kind}(${kind === "string" ? `String(${value})` : value})`;
}

function kindOf(field: Field): string {
  if (scalars.has(field.type)) return field.type;
  return field.resolvedType && "fields" in field.resolvedType ? "message" : "int32";
}
