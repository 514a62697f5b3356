import { util } from "protobufjs/minimal.js";

/** What a field holds: how such a value is checked and converted. */
export interface Kind {
  default: unknown;
  /** Null when a plain object may hold the value, else how the complaint goes on after the field's name. */
  fault(value: unknown, inList: boolean): string | null;
  /** The value for a message; undefined leaves the field unset. */
  fromPlain(value: unknown): unknown;
  toPlain(value: unknown, options: ToObjectOptions): unknown;
  isMessage?: boolean;
}

export interface ToObjectOptions {
  /** Unset fields are given with their defaults, empty lists included. */
  defaults?: boolean;
  /** Empty lists are given. */
  arrays?: boolean;
  /** Enum values by name instead of number. */
  enums?: StringConstructor;
  /** Bytes as Base64 text or as a list of numbers. */
  bytes?: StringConstructor | ArrayConstructor;
}

function expect(what: string, accepts: (value: unknown) => boolean): Kind["fault"] {
  return (value, inList) => (accepts(value) ? null : `: ${what}${inList ? "[]" : ""} expected`);
}

const same = (value: unknown) => value;

const int32: Kind = {
  default: 0,
  fault: expect("integer", Number.isInteger),
  fromPlain: (value) => Number(value) | 0,
  toPlain: same,
};

const bool: Kind = {
  default: false,
  fault: expect("boolean", (value) => typeof value === "boolean"),
  fromPlain: Boolean,
  toPlain: same,
};

const string: Kind = {
  default: "",
  fault: expect("string", (value) => typeof value === "string"),
  fromPlain: String,
  toPlain: same,
};

const bytes: Kind = {
  default: new Uint8Array(0),
  fault: expect("buffer", (value) => typeof (value as Uint8Array | undefined)?.length === "number"),
  fromPlain(value) {
    if (typeof value !== "string") return value;
    const buffer = new Uint8Array(util.base64.length(value));
    util.base64.decode(value, buffer, 0);
    return buffer;
  },
  toPlain(value, options) {
    const buffer = value as Uint8Array;
    if (options.bytes === String) return util.base64.encode(buffer, 0, buffer.length);
    return options.bytes === Array ? Array.from(buffer) : new Uint8Array(buffer);
  },
};

export const scalars: Record<string, Kind> = { int32, bool, string, bytes };

/** An enum as TypeScript makes it: names to numbers and back. */
export type EnumValues = Record<string, string | number>;

export function enumKind(values: EnumValues): Kind {
  return {
    ...int32,
    default: Object.values(values).find((value) => typeof value === "number"),
    fault: expect("enum value", (value) => typeof value === "number" && value in values),
    fromPlain(value) {
      const number = typeof value === "number" ? value : values[String(value)];
      return typeof number === "number" && number in values ? number : undefined;
    },
    toPlain: (value, options) => (options.enums === String ? (values[value as number] ?? value) : value),
  };
}
