/*
 * Checks the plain functions behind the panel, without drawing it: first how stored tiles are
 * read, packed, moved and resized on the grid, then which camera keys come out of a simulator's
 * groups and the operator's choice. Choices are built up with withCamera and withoutCamera and
 * read back as labels.
 */
import { expect, test } from 'vitest';
import { type QuickCameraChoice, quickCameras, withCamera, withoutCamera } from './quickCameras.ts';
import { defaultLayout, hiddenAtFirst, movedTile, packTiles, readTileLayout, resizedTile } from './tiles.ts';

const rect = (x: number, y: number, w: number, h: number) => ({ x, y, w, h });

test('tiles that lie on each other are laid out one below the other', () => {
  // Two tiles claim cell 0,0, and lap holds something that is no rect, so it falls back to its
  // default place.
  const stored = JSON.stringify({ quick: rect(0, 0, 8, 6), 'focus-leader': rect(0, 0, 2, 2), lap: 'gone' });
  // Tiles are placed by row, then column. On a tie the stable sort keeps the order of the tile
  // table, so focus-leader stays and the quick tile goes down to row 2.
  const packed = packTiles(readTileLayout(stored), hiddenAtFirst);
  expect(packed['focus-leader']).toEqual(rect(0, 0, 2, 2));
  expect(packed.quick).toEqual(rect(0, 2, 8, 6));
  expect(packed.transport, 'not stored').toEqual(defaultLayout.transport);
  expect(packed.lap, 'hidden').toEqual(defaultLayout.lap);
  expect(packTiles(defaultLayout, hiddenAtFirst)).toEqual(defaultLayout);
  expect(packTiles({ ...defaultLayout, simui: rect(40, -3, 90, 2) }, []).simui).toMatchObject({
    x: 0,
    w: 24,
  });
});

test('a dragged tile stays on the grid', () => {
  // A tile 4 wide can start at column 20 at most, as 20 + 4 = 24.
  expect(movedTile(rect(0, 0, 4, 2), 23, -2)).toEqual(rect(20, 0, 4, 2));
  expect(resizedTile(rect(20, 2, 4, 2), 30, 40)).toEqual(rect(20, 2, 4, 16));
  expect(resizedTile(rect(5, 5, 4, 2), 0, 0)).toEqual(rect(5, 5, 1, 1));
});

const groups = ['TV1', 'TV Mixed', 'Far Chase', 'Blimp'].map((name, index) => ({ num: index + 1, name }));
const untouched: QuickCameraChoice = { changed: {}, added: [], removed: [] };
const labels = (choice: QuickCameraChoice) => quickCameras(groups, choice).map(({ label }) => label);

test("camera keys follow the simulator's groups and the operator's changes", () => {
  // The order is that of the built-in table, not of the groups; Blimp fits no built-in pattern.
  expect(labels(untouched)).toEqual(['Mixed TV', 'TV1', 'Far Chase']);
  const blimp = { num: 4, name: 'Blimp' };
  const added = withCamera(untouched, null, blimp);
  expect(labels(added)).toEqual(['Mixed TV', 'TV1', 'Far Chase', 'Blimp']);
  // The very same object must come back, not just an equal one.
  expect(withCamera(added, null, blimp), 'once').toBe(added);
  expect(labels(withCamera(untouched, 'chase', blimp)), 'a key without a camera of its own').toContain(
    'Blimp',
  );
  // No group has number 99, so the key falls back to the camera found by name.
  expect(labels(withCamera(untouched, 'tv1', { num: 99, name: 'gone' }))).toContain('TV1');
  const [own = { id: '' }] = added.added;
  expect(labels(withoutCamera(withoutCamera(added, 'tv1'), own.id))).toEqual(['Mixed TV', 'Far Chase']);
});
