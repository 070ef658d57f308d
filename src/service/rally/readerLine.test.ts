/*
 * Checks that a line of the reader process gives back the bytes it carries, and that malformed
 * lines give null.
 */
import { expect, test } from 'vitest';
import { rallyDemoFrame } from './demo.ts';
import { parseRallyReaderLine } from './readerLine.ts';

const blocks = rallyDemoFrame();
const frame = {
  kind: 'frame',
  processId: 4711,
  processStartedAt: '639342501864185910',
  physics: blocks.physics.toString('base64'),
  graphics: blocks.graphics.toString('base64'),
  static: blocks.static.toString('base64'),
};

test('a frame comes with the bytes of its blocks', () => {
  expect(parseRallyReaderLine(JSON.stringify(frame))).toEqual({
    kind: 'frame',
    processId: 4711,
    processStartedAt: '639342501864185910',
    ...blocks,
  });
});

// Each object spoils one field of a frame that is otherwise right. 2,147,483,648 is one above the
// largest int32, twenty digits are one too many, 295 bytes are too few, and the asterisk isn't
// base64.
test.each([
  'no JSON',
  '[]',
  '{"kind":"status","state":"connected"}',
  ...[
    { processId: 0 },
    { processId: 2_147_483_648 },
    { processId: 1.5 },
    { processId: '12' },
    { processStartedAt: '0' },
    { processStartedAt: '0123' },
    { processStartedAt: '1'.repeat(20) },
    { processStartedAt: 12 },
    { physics: Buffer.alloc(295).toString('base64') },
    { static: `*${frame.static}` },
  ].map((wrong) => JSON.stringify({ ...frame, ...wrong })),
])('what the reader never writes is refused: %s', (line) => {
  expect(parseRallyReaderLine(line)).toBeNull();
});
