import { expect, test } from 'vitest';
import { type ColumnSurface, columnOn, columnRegistry, columnSurfaces } from './registry.ts';
import { towerCoreKeys, towerDefaultColumns } from './surfaces.ts';

test('column ids are unique, and every key of a surface has its column', () => {
  expect(new Set(columnRegistry.map((column) => column.id)).size).toBe(columnRegistry.length);
  for (const [surface, keys] of Object.entries(columnSurfaces)) {
    expect(new Set<string>(keys).size, surface).toBe(keys.length);
    const bare = (keys as readonly string[]).filter((key) => !columnOn(surface as ColumnSurface, key));
    expect(
      bare.filter((key) => key !== 'none'),
      surface,
    ).toEqual([]);
  }
  expect(towerDefaultColumns).toEqual(expect.arrayContaining([...towerCoreKeys]));
});

test.each<[ColumnSurface, string, string | undefined]>([
  ['watch', 'net', 'gained'],
  ['tower', 'classpos', 'classpos'],
  ['driverCard', 'classpos', 'pos'],
  ['ticker', 'avg', undefined],
  ['horizontal', 'toString', undefined],
])('on %s the key %s shows the column %s', (surface, key, id) => {
  expect(columnOn(surface, key)?.id).toBe(id);
});
