/*
 * Checks how operator settings change a text element that stands in a built-in overlay. The
 * helpers make an element bound to a table row, and scene configs that differ from the default in
 * one section. Each case passes both, with an overlay key, to `followText`; the last test does the
 * same for `ownText`.
 */
import { expect, test } from 'vitest';
import type { DataTextElement } from '#common/document/format/elements.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { defaultSceneConfig, type SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { followText, ownText } from './followOverlay.ts';

const ofRow = (field: string, more: Partial<DataTextElement> = {}): DataTextElement => ({
  id: 'a',
  type: 'dataText',
  frame: { x: 0, y: 0, w: 100, h: 20 },
  binding: { scope: 'car', field, selector: { type: 'row' } },
  ...more,
});
const base = defaultSceneConfig;
const tower = (leaderboard: Partial<SceneConfig['leaderboard']>): SceneConfig => ({
  ...base,
  leaderboard: { ...base.leaderboard, ...leaderboard },
});
/**
 * The strip's feature has to be switched on as well, since the chosen figure counts only while
 * that overlay is on.
 */
const strip = (metric: SceneConfig['horizontalLeaderboard']['metric']): SceneConfig => ({
  ...base,
  features: { 'horizontal-leaderboard': true },
  horizontalLeaderboard: { ...base.horizontalLeaderboard, metric },
});
/**
 * A font of 30 makes the expected minimum 15, half of it.
 */
const name = ofRow('driverName', { style: { fontSize: 30 } });

// biome-ignore format: one case a line
test.each<[string, OverlayKey, DataTextElement, SceneConfig, object | null]>([
  ['gap and interval change places', 'leaderboard', ofRow('gapToLeaderSec', { format: 'raceGap' }), tower({ swapGapInt: true }), { format: 'raceInterval' }],
  ['names shrink to half at most', 'leaderboard', name, tower({ fitNames: true }), { fit: 'shrink', minFontPx: 15 }],
  ['codes of three letters always fit', 'leaderboard', { ...name, format: 'abbrev3' }, tower({ fitNames: true }), { format: 'abbrev3' }],
  ['the strip shows the chosen figure', 'horizontal-leaderboard', ofRow('classIntervalSec'), strip('best'), { binding: { field: 'bestLapTimeSec' }, format: 'lapTime' }],
  ['or none', 'horizontal-leaderboard', ofRow('classIntervalSec'), strip('none'), null],
  ['but always the names', 'horizontal-leaderboard', name, strip('none'), name],
])('%s', (_, overlayKey, el, config, expected) => {
  // An expected object lists only the fields that matter, and others may be there too. Null has to
  // be matched exactly: the element is switched off.
  const followed = followText(el, config, overlayKey);
  if (expected) expect(followed).toMatchObject(expected);
  else expect(followed).toBeNull();
});

test('what the operator has written stands in place of the value', () => {
  // The spaces around the text must be gone in the result. Without an overlay key the same config
  // yields an empty string.
  const config = { ...base, raceInfo: { ...base.raceInfo, roundText: ' Round 7 ' } };
  const round = { scope: 'session', field: 'roundLabel' } as const;
  expect([ownText(round, config, 'race-info'), ownText(round, config, undefined)]).toEqual(['Round 7', '']);
});
