/*
 * Runs the parser over a table of notes and compares the blocks as short strings. flat and write
 * turn each block into such strings first, so a case fits on one row and a failure can be read as
 * text.
 */
import { expect, test } from 'vitest';
import { type ChangelogBlock, parseChangelog, type Span } from './parseChangelog.ts';

/** "<b>…</b>" for bold, "> " before a sub-item. */
const write = (spans: readonly Span[]) =>
  spans.map(({ text, bold }) => (bold ? `<b>${text}</b>` : text)).join('');
/**
 * Sub-items follow right after their item, so one flat array shows both order and nesting.
 */
function flat(block: ChangelogBlock): string[] {
  if (block.kind === 'heading') return [`h${block.level} ${write(block.spans)}`];
  if (block.kind === 'paragraph') return [`p ${write(block.spans)}`];
  return block.items.flatMap(({ spans, children }) => [
    `- ${write(spans)}`,
    ...children.map((child) => `> ${write(child)}`),
  ]);
}

// The rows are mostly edge cases: four marks make no heading, line ends of either kind count
// alike, a tab is enough for a sub-item, and asterisks that do not touch their words stay as they
// are.
test.each([
  ['## Fixes ##', ['h2 Fixes']],
  ['#### Four marks', ['p #### Four marks']],
  ['# One\ntext\r\ngoes on  \n\nnew', ['h1 One', 'p text goes on', 'p new']],
  ['- a\n  - b\n\t* c\n    on\n- d', ['- a', '> b', '> c on', '- d']],
  ['  - first of its list\n - one blank is no level', ['- first of its list', '- one blank is no level']],
  ['- a\ntext ends it\n- b', ['- a', 'p text ends it', '- b']],
  ['**two words** and ** not ** and **open', ['p <b>two words</b> and ** not ** and **open']],
  ['**Bold** begins a line', ['p <b>Bold</b> begins a line']],
  ['', []],
])('%j', (notes, blocks) => expect(parseChangelog(notes).flatMap(flat)).toEqual(blocks));
