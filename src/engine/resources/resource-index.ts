export type ResourceType = "image" | "font" | "json" | "text" | "sheet" | "xml" | "sound" | "bin";

export interface ResourceEntry {
  name: string;
  /** Below the root; may carry the file's version as the query parameter `v`. */
  url: string;
  type: ResourceType;
  root?: string;
  /** A short text comes with the index. */
  content?: string;
  /** Frames of a sheet, known before it is loaded. */
  subkeys?: string[];
}

export interface ResourceIndexJson {
  groups: { name: string; keys: string | string[] }[];
  resources: (Omit<ResourceEntry, "subkeys"> & { subkeys?: string | string[] })[];
}

const listOf = (keys: string | string[] = []): string[] =>
  typeof keys === "string" ? keys.split(",").filter(Boolean) : keys;

/** What can be loaded, by name, by address, and by the frames of the sheets. */
export class ResourceIndex {
  private readonly entries = new Map<string, ResourceEntry>();
  /** Addresses and frame names → entry names. */
  private readonly aliases = new Map<string, string>();
  private readonly groups = new Map<string, string[]>();

  read(json: ResourceIndexJson, root = ""): void {
    for (const resource of json.resources) this.add({ root, ...resource, subkeys: listOf(resource.subkeys) });
    for (const group of json.groups) this.addGroup(group.name, listOf(group.keys));
  }

  add(entry: ResourceEntry): void {
    this.entries.set(entry.name, entry);
    this.aliases.set(entry.url.split("?")[0], entry.name);
    for (const frame of entry.subkeys ?? []) {
      this.aliases.set(`${entry.name}#${frame}`, entry.name);
      if (!this.aliases.has(frame)) this.aliases.set(frame, entry.name);
    }
  }

  addGroup(name: string, keys: string[]): void {
    this.groups.set(name, keys);
  }

  /** The entry of that very name or address, not that of a sheet's frame. */
  entry(name: string): ResourceEntry | undefined {
    const own = this.entries.get(name);
    if (own) return own;
    const other = this.entries.get(this.aliases.get(name) ?? "");
    return other && other.url.split("?")[0] === name ? other : undefined;
  }

  /** The entry that has to be loaded for a name, frames of sheets included. */
  source(name: string): ResourceEntry | undefined {
    const key = this.aliases.get(name) ?? name.split("#")[0];
    return this.entries.get(name) ?? this.entries.get(key);
  }

  has(name: string): boolean {
    return this.source(name) !== undefined;
  }

  group(name: string): ResourceEntry[] {
    const members = (this.groups.get(name) ?? []).map((key) => this.source(key));
    return members.filter((entry) => entry !== undefined);
  }

  clear(): void {
    this.entries.clear();
    this.aliases.clear();
    this.groups.clear();
  }
}
