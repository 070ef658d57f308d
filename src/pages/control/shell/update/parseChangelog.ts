// Release notes are plain text with a few marks: headings, lists of two levels, bold words.

export interface Span {
  /**
   * Has at least one character when it comes from spansOf, which drops empty parts.
   */
  readonly text: string;
  readonly bold: boolean;
}

export type ChangelogBlock =
  | { readonly kind: 'heading'; readonly level: 1 | 2 | 3; readonly spans: readonly Span[] }
  | { readonly kind: 'paragraph'; readonly spans: readonly Span[] }
  | { readonly kind: 'list'; readonly items: readonly ChangelogItem[] };

export interface ChangelogItem {
  readonly spans: readonly Span[];
  /**
   * One entry for each sub-item. Items indented still deeper land here as well, beside the others,
   * as there is no third level.
   */
  readonly children: readonly (readonly Span[])[];
}

/** While it grows, line by line; the last text of an item's list is the one that goes on. */
type Draft =
  | { readonly kind: 'paragraph'; readonly lines: string[] }
  | { readonly kind: 'list'; readonly items: string[][][] };

/** From this width on, an item belongs to the one above it. */
const SUB_ITEM_INDENT = 2;
/**
 * One tab alone is thus wide enough for a sub-item.
 */
const TAB_WIDTH = 4;

/**
 * Goes through the lines with at most one draft open, which end() closes and adds to the blocks. A
 * draft keeps raw lines and is searched for bold only when it closes, so bold words may run over a
 * line break.
 */
export function parseChangelog(notes: string): ChangelogBlock[] {
  const blocks: ChangelogBlock[] = [];
  let draft: Draft | null = null;
  const end = () => {
    if (draft) blocks.push(finished(draft));
    draft = null;
  };

  for (const line of notes.split(/\r?\n/).map((text) => text.replace(/[ \t]+$/, ''))) {
    // The draft as this line found it, still at hand after end() has cleared the variable.
    const running = draft as Draft | null;
    // Takes one to three marks with a blank after them, so "#### x" is left for a paragraph.
    // Closing marks are dropped: "## Fixes ##" gives level 2 and "Fixes".
    const heading = /^(#{1,3})[ \t]+(.+?)[ \t]*#*$/.exec(line);
    const item = /^([ \t]*)[-*][ \t]+(.+)$/.exec(line);
    if (line === '') {
      end();
    } else if (heading) {
      end();
      const level = heading[1]?.length as 1 | 2 | 3;
      blocks.push({ kind: 'heading', level, spans: spansOf(heading[2] ?? '') });
    } else if (item) {
      if (running?.kind !== 'list') end();
      const items: string[][][] = running?.kind === 'list' ? running.items : [];
      draft = { kind: 'list', items };
      const last = items.at(-1);
      const text = [item[2] ?? ''];
      // After "- a", the line "  - b" has width 2 and joins the texts of a. An indented item with
      // none above it has nowhere to go and starts the list itself.
      if (last && indentWidth(item[1] ?? '') >= SUB_ITEM_INDENT) last.push(text);
      else items.push([text]);
    } else if (running?.kind === 'list' && /^[ \t]/.test(line)) {
      // An indented line without a mark continues the text opened last, be it an item or a
      // sub-item. Without the indent it would end the list and begin a paragraph.
      running.items.at(-1)?.at(-1)?.push(line.trim());
    } else if (running?.kind === 'paragraph') {
      running.lines.push(line.trim());
    } else {
      end();
      draft = { kind: 'paragraph', lines: [line.trim()] };
    }
  }
  // Notes need not end with a blank line, so the last draft is closed here.
  end();
  return blocks;
}

function finished(draft: Draft): ChangelogBlock {
  if (draft.kind === 'paragraph') return { kind: 'paragraph', spans: spansOf(draft.lines.join(' ')) };
  const items = draft.items.map((texts) => {
    // The first text is the item's own and the rest are its sub-items.
    const [spans = [], ...children] = texts.map((lines) => spansOf(lines.join(' ')));
    return { spans, children };
  });
  return { kind: 'list', items };
}

function indentWidth(indent: string): number {
  return [...indent].reduce((width, sign) => width + (sign === '\t' ? TAB_WIDTH : 1), 0);
}

/** Bold stands between double asterisks that touch its words. */
function spansOf(text: string): Span[] {
  // The group in the pattern makes split keep the bold parts, and they always fall on odd places:
  // "a **b** c" gives "a ", "**b**" and " c". The slice then takes two asterisks off each end.
  return text
    .split(/(\*\*(?!\s)(?:(?!\*\*).)*?\S\*\*)/)
    .map((part, index) =>
      index % 2 === 1 ? { text: part.slice(2, -2), bold: true } : { text: part, bold: false },
    )
    .filter((span) => span.text !== '');
}
