/*
 * Holds the overlay table against the lists and lookups that depend on it. Uniqueness is tested by
 * comparing a list's length with the size of its set, and dangling names by filtering for those
 * that a lookup doesn't return. The rest pins how addresses and element types are derived from the
 * table's rows.
 */
import { expect, test } from 'vitest';
import { OVERLAY_CUES } from '../control/cues.ts';
import { findTheme } from '../themes/lookup.ts';
import {
  engineType,
  findOverlay,
  overlayKeyOfRoute,
  pageKeys,
  sceneKeys,
  starterGraphics,
} from './lookup.ts';
import { PROGRAM_ORDER } from './programOrder.ts';
import { type OverlayEntry, overlayRegistry } from './registry.ts';

const keysWith = (test: (entry: OverlayEntry) => unknown) =>
  overlayRegistry.filter(test).map((entry) => entry.key);
const sorted = (keys: Iterable<string>) => [...keys].sort();

test('keys and addresses are unique, and all that the table names exists', () => {
  const keys = keysWith(() => true);
  const routes = overlayRegistry.flatMap((entry) => [entry.route, ...(entry.aliases ?? [])]);
  expect(new Set(keys).size).toBe(keys.length);
  expect(new Set(routes).size).toBe(routes.length);
  // Rows without a theme of their own contribute "qor", so the list holds only ids to look up.
  const themes = overlayRegistry.flatMap((entry) => [...(entry.looks ?? []), entry.onlyLook ?? 'qor']);
  expect(themes.filter((id) => findTheme(id)?.id !== id)).toEqual([]);
  expect(starterGraphics('race').filter((key) => !findOverlay(key))).toEqual([]);
});

test('the lists beside the table name each overlay once, and its cues are those that can be called', () => {
  for (const list of [sceneKeys, pageKeys, PROGRAM_ORDER]) expect(new Set(list).size).toBe(list.length);
  // Both sides are sorted because only membership counts, not order.
  expect(sorted(OVERLAY_CUES.map((cue) => cue.key))).toEqual(sorted(keysWith((entry) => entry.cue)));
});

// Addresses match by prefix, longest first: "/overlay/pit-popup" is no route itself but begins
// with "/overlay/pit".
test.each([
  ['/overlay/battle-card', 'battle-card'],
  ['/overlay/battle?preview=1', 'battle'],
  ['/overlay/driver-cam-card-2', 'driver-cam-card-2'],
  ['/overlay/lower-third', 'driver-card'],
  ['/overlay/pit-popup', 'pit-popup'],
  ['/overlay/pit', 'pit-popup'],
  ['/overlay/custom/a', null],
  ['/program', null],
])('%s shows %s', (route, key) => expect(overlayKeyOfRoute(route)).toBe(key));

test('scenes that custom graphics embed have an element type each', () => {
  // Scenes whose `element` is null drop out here; "pit-popup" sets none, so its key becomes
  // "pitPopup".
  const types = sceneKeys.map(engineType).filter((type) => type !== null);
  expect(new Set(types).size).toBe(types.length);
  expect(types).toEqual(expect.arrayContaining(['statusStrip', 'carRenderScene', 'pitPopup', 'grid']));
  expect(engineType('corner-bug')).toBeNull();
});
