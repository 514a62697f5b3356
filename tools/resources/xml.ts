/**
 * Turns skin text into a tree of nodes in one pass of a token pattern, with a stack of open
 * elements that starts with a nameless top node. Nodes keep the line they start on, and failures
 * name file and line.
 */
export interface XmlNode {
  tag: string;
  attrs: Map<string, string>;
  children: XmlNode[];
  line: number;
}

const entities: Record<string, string> = { lt: "<", gt: ">", amp: "&", quot: '"', apos: "'", "#10": "\n" };

/** Reads the small part of XML that skins use: elements, attributes and comments, each with its line. */
export function parseXml(text: string, file: string): XmlNode {
  // The last two alternatives catch stray text and a lone "<", so what fits no other form ends in
  // an error and is not skipped.
  const token =
    /<!--[\s\S]*?-->|<\?[\s\S]*?\?>|<\/([\w.-]+)\s*>|<([\w.-]+)((?:\s+[\w.:-]+\s*=\s*"[^"]*")*)\s*(\/?)>|[^<\s]+|</g;
  const top: XmlNode = { tag: "", attrs: new Map(), children: [], line: 1 };
  const open = [top];
  let line = 1;
  let at = 0;
  const fail = (message: string): never => {
    throw new Error(`${file}:${line}: ${message}`);
  };
  for (const match of text.matchAll(token)) {
    // Only the stretch since the last token is counted, so line is right before anything can fail.
    line += text.slice(at, match.index).split("\n").length - 1;
    at = match.index;
    const [all, closing, opening, attributes, selfClosing] = match;
    if (closing) {
      if (open.length === 1 || open.at(-1)?.tag !== closing) fail(`</${closing}> closes nothing`);
      open.pop();
    } else if (opening) {
      const node: XmlNode = { tag: opening, attrs: new Map(), children: [], line };
      for (const [, name, value] of attributes.matchAll(/([\w.:-]+)\s*=\s*"([^"]*)"/g)) {
        if (node.attrs.has(name)) fail(`${name} is given twice`);
        // One pass, not repeated: "&amp;lt;" becomes "&lt;", and unknown entities stay as written.
        node.attrs.set(
          name,
          value.replace(/&([\w#]+);/g, (whole, entity) => entities[entity] ?? whole),
        );
      }
      open.at(-1)?.children.push(node);
      if (!selfClosing) open.push(node);
    } else if (!all.startsWith("<!--") && !all.startsWith("<?")) {
      fail(`unexpected "${all.slice(0, 20)}"`);
    }
  }
  if (open.length > 1) fail(`<${open.at(-1)?.tag}> of line ${open.at(-1)?.line} is not closed`);
  if (top.children.length !== 1) fail("one root element is expected");
  return top.children[0];
}
