interface Node {
  readonly name: string;
  readonly parts: Node[];
  /** Ids of what it is drawn with. */
  readonly uses: readonly string[];
}

/** How much work one of them is, where a plain shape is 1: each has a picture of its own while it is drawn. */
const weights: Readonly<Record<string, number | undefined>> = {
  mask: 10,
  clipPath: 5,
  pattern: 10,
  filter: 10,
  feGaussianBlur: 200,
  feDropShadow: 200,
  feMorphology: 200,
  feTurbulence: 500,
  feConvolveMatrix: 500,
  feDiffuseLighting: 500,
  feSpecularLighting: 500,
};
const MOST_WORK = 20_000;
const MOST_NODES = 50_000;
const DEEPEST = 500;

/**
 * Whether an SVG asks for so much that the page which shows it stands still. A few lines can do that: masks that are drawn
 * with masks, or hundreds of blurs.
 */
export function isHeavyDrawing(svg: string): boolean {
  const read = readNodes(svg);
  if (!read) return true;
  const known = new Map<Node, number>();
  const open = new Set<Node>();
  const workOf = (node: Node): number => {
    const done = known.get(node);
    if (done !== undefined) return done;
    // What is drawn with itself has no end.
    if (open.has(node) || open.size > DEEPEST) return Number.POSITIVE_INFINITY;
    open.add(node);
    const others = [...node.parts, ...node.uses.flatMap((id) => read.byId.get(id) ?? [])];
    const work = others.reduce((sum, other) => sum + workOf(other), weights[node.name] ?? 1);
    open.delete(node);
    known.set(node, work);
    return work;
  };
  return workOf(read.root) > MOST_WORK;
}

const character = (code: string, isHex: string): string => {
  const point = Number.parseInt(code, isHex ? 16 : 10);
  return point <= 0x10ffff ? String.fromCodePoint(point) : '';
};

/** What stands between them draws nothing, whatever it looks like. */
const notDrawn = [
  ['<!--', '-->'],
  ['<![CDATA[', ']]>'],
] as const;

/** Null for more than a drawing needs. */
function readNodes(svg: string): { root: Node; byId: ReadonlyMap<string, Node> } | null {
  const root: Node = { name: '', parts: [], uses: [] };
  const byId = new Map<string, Node>();
  const path = [root];
  let count = 0;
  for (let at = svg.indexOf('<'); at >= 0; at = svg.indexOf('<', at)) {
    const closing = notDrawn.find(([opening]) => svg.startsWith(opening, at))?.[1];
    if (closing) {
      const closed = svg.indexOf(closing, at);
      if (closed < 0) break;
      at = closed;
      continue;
    }
    const end = endOfTag(svg, at);
    const tag = svg
      .slice(at + 1, end)
      .replace(/&#(x?)([\da-f]+);/gi, (_, isHex, code) => character(code, isHex));
    at = end;
    if (tag.startsWith('/')) {
      if (path.length > 1) path.pop();
      continue;
    }
    const name = /^(?:[\w-]+:)?([\w-]+)/.exec(tag)?.[1];
    if (!name) continue;
    if (++count > MOST_NODES || path.length > DEEPEST) return null;
    const uses = [...tag.matchAll(/url\(\s*["']?#([^"')\s]+)|href\s*=\s*["']\s*#([^"'\s]+)/g)];
    const node: Node = { name, parts: [], uses: uses.map(([, url, href]) => url ?? href ?? '') };
    path.at(-1)?.parts.push(node);
    const id = /\sid\s*=\s*["']([^"']+)/.exec(tag)?.[1];
    if (id !== undefined && !byId.has(id)) byId.set(id, node);
    if (!tag.endsWith('/')) path.push(node);
  }
  return { root, byId };
}

/** Where it closes: not within a value. */
function endOfTag(svg: string, start: number): number {
  let quote = '';
  for (let at = start + 1; at < svg.length; at++) {
    const letter = svg[at] ?? '';
    if (quote) quote = letter === quote ? '' : quote;
    else if (letter === '"' || letter === "'") quote = letter;
    else if (letter === '>') return at;
  }
  return svg.length;
}
