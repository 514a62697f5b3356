import { Reader, Writer } from "protobufjs/minimal.js";
import * as generated from "../generated/protocol";
import { wires } from "../generated/wire";
import { type EnumValues, enumKind, type Kind, scalars, type ToObjectOptions } from "./kind";

export type MessageName = keyof generated.MessageTypes;

/** What a new message may be given, down to its nested records; fields left out or null stay unset. */
export type MessageFields<T> = { [K in keyof T]?: FieldValue<T[K]> | null };
type FieldValue<V> = V extends Uint8Array
  ? V
  : V extends (infer Element)[]
    ? FieldValue<Element>[]
    : V extends object
      ? MessageFields<V>
      : V;

interface Field {
  name: string;
  kind: Kind;
  repeated: boolean;
  required: boolean;
  default: unknown;
}

type Values = Record<string, unknown>;

/** The generated code of a message type. */
export interface Wire {
  /** Makes a message with its empty lists. */
  Message: new () => Values;
  read(reader: Reader, length?: number): Values;
  write(message: object, writer: Writer): Writer;
}

/**
 * One type of message. A field is set when the message holds it as a property of its own; an unset one reads as the
 * default on the prototype and doesn't travel.
 */
export class MessageType<T extends object = object> {
  private readonly fields: Field[];

  constructor(
    readonly name: string,
    layout: string,
    private readonly wire: Wire,
  ) {
    // Minifiers rename the function, and the constructor's name leads from a message to its type.
    Object.defineProperty(wire.Message, "name", { value: name });
    this.fields = layout.split(" ").filter(Boolean).map(parseField);
    const prototype: Values = wire.Message.prototype;
    for (const field of this.fields) if (!field.repeated) prototype[field.name] = field.default;
    Object.defineProperty(prototype, "toJSON", { value: toJSON(this) });
  }

  create(fields?: MessageFields<T> | null): T {
    const message = new this.wire.Message();
    for (const [name, value] of Object.entries(fields ?? {})) {
      if (value != null) message[name] = value;
    }
    return message as T;
  }

  encode(message: MessageFields<T>, writer = Writer.create()): Writer {
    return this.wire.write(message, writer);
  }

  encodeDelimited(message: MessageFields<T>, writer = Writer.create()): Writer {
    return this.encode(message, writer.fork()).ldelim();
  }

  decode(source: Reader | Uint8Array, length?: number): T {
    return this.wire.read(readerOf(source), length) as T;
  }

  decodeDelimited(source: Reader | Uint8Array): T {
    const reader = readerOf(source);
    return this.decode(reader, reader.uint32());
  }

  /** Null when the plain object can stand for a message of this type, else its first fault. */
  verify(object: unknown): string | null {
    if (!isObject(object)) return "object expected";
    for (const field of this.fields) {
      const value = ownValue(object, field);
      if (value == null && !field.required) continue;
      const fault = field.repeated ? listFault(field.kind, value) : field.kind.fault(value, false);
      if (fault) return field.name + fault;
    }
    return null;
  }

  /** A message from a plain object, each value converted to the kind of its field. */
  fromObject(object: object): T {
    if (object instanceof this.wire.Message) return object as T;
    const message = new this.wire.Message();
    for (const field of this.fields) {
      const value = ownValue(object, field);
      if (value == null || (field.repeated && !value)) continue;
      if (field.repeated && !Array.isArray(value)) throw this.conversionError(field, "array");
      const values = field.repeated ? (value as unknown[]) : [value];
      if (field.kind.isMessage && !values.every(isObject)) throw this.conversionError(field, "object");
      const converted = values.map(field.kind.fromPlain);
      if (field.repeated) message[field.name] = converted;
      else if (converted[0] !== undefined) message[field.name] = converted[0];
    }
    return message as T;
  }

  toObject(message: MessageFields<T>, options: ToObjectOptions = {}): Values {
    const object: Values = {};
    for (const field of this.fields) {
      const value = ownValue(message, field);
      if (field.repeated) {
        const list = (value ?? []) as unknown[];
        if (list.length === 0 && !options.arrays && !options.defaults) continue;
        object[field.name] = list.map((element) => field.kind.toPlain(element, options));
      } else if (value != null) {
        object[field.name] = field.kind.toPlain(value, options);
      } else if (options.defaults) {
        object[field.name] = field.kind.isMessage ? null : field.kind.toPlain(field.default, options);
      }
    }
    return object;
  }

  private conversionError(field: Field, expected: string): TypeError {
    return new TypeError(`.${this.name}.${field.name}: ${expected} expected`);
  }
}

const types = new Map<string, MessageType>();

/** The type of that name. Requests without fields have one too. */
export function messageType<N extends MessageName>(name: N): MessageType<generated.MessageTypes[N]>;
export function messageType(name: string): MessageType | undefined;
export function messageType(name: string): MessageType | undefined {
  let type = types.get(name);
  if (!type && Object.hasOwn(generated.layouts, name)) {
    type = new MessageType(name, generated.layouts[name], wires[name]);
    types.set(name, type);
  }
  return type;
}

/** Reads "name:kind", then "*" for a list, "!" for a required field, "=" and a default of its own. */
function parseField(word: string): Field {
  const [, name, kindName, mark, ownDefault] = /^(\w+):(\w+)([*!]?)(?:=(.+))?$/.exec(word) as RegExpExecArray;
  const kind = scalars[kindName] ?? enumOrMessage(kindName);
  return { name, kind, repeated: mark === "*", required: mark === "!", default: ownDefault ?? kind.default };
}

function enumOrMessage(name: string): Kind {
  const type = messageType(name);
  if (!type) return enumKind((generated as Record<string, EnumValues>)[name]);
  return {
    default: null,
    fault(value) {
      const fault = type.verify(value);
      return fault && `.${fault}`;
    },
    fromPlain: (value) => type.fromObject(value as object),
    toPlain: (value, options) => type.toObject(value as object, options),
    isMessage: true,
  };
}

function toJSON(type: MessageType) {
  return function (this: object): Values {
    return type.toObject(this, { enums: String, bytes: String });
  };
}

function ownValue(object: object, field: Field): unknown {
  return Object.hasOwn(object, field.name) ? (object as Values)[field.name] : undefined;
}

function listFault(kind: Kind, list: unknown): string | null {
  if (!Array.isArray(list)) return ": array expected";
  for (const element of list) {
    const fault = kind.fault(element, true);
    if (fault) return fault;
  }
  return null;
}

function isObject(value: unknown): value is object {
  return typeof value === "object" && value !== null;
}

/** Not `Reader.create`: in Node.js that gives a reader that is slower on short texts. */
function readerOf(source: Reader | Uint8Array): Reader {
  return source instanceof Reader ? source : new Reader(source);
}
