/*
 * Tests the form rows of the boards without rendering them, on the real scene merge and the real
 * setters. The first group writes sample values through each row that has a value and expects to
 * read the same back. The other tests apply the show conditions to a patched scene and search the
 * joined text keys for what should be there or gone. Both ways get their scene from sceneOf.
 */
import { describe, expect, test } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { createSceneSetters } from '../../core/scene/sceneSetters.ts';
import type { FormRow, OverlayLook, ValueRow } from '../kit/rows.ts';
import { gridRows } from './gridRows.ts';
import { asphaltTuneRows } from './gridTuneRows.ts';
import { podiumRows } from './podiumRows.ts';
import { resultsRows } from './resultsRows.ts';

/**
 * A small scene store in a closure. A change swaps the config for a merged one, so read() has to
 * be called again after a setter to see the result.
 */
function sceneOf(patch: ScenePatch) {
  let config = mergeSceneConfig(defaultSceneConfig, patch);
  const change = (next: ScenePatch) => {
    config = mergeSceneConfig(config, next);
    return true;
  };
  return {
    read: () => config,
    setters: createSceneSetters({ read: () => config, subscribe: () => () => {}, change }),
  };
}

/**
 * Heads, notes and rows with their own component have no get, so they drop out of the round trip.
 */
const isValue = (row: FormRow): row is ValueRow => 'get' in row;

function valuesOf(row: ValueRow): readonly unknown[] {
  switch (row.kind) {
    case 'check':
      return [true, false];
    case 'select':
      return row.options.map(({ value }) => value);
    case 'stepper':
      // Both ends and one step up from the lower one, with a missing step counting as 1. toFixed
      // removes floating-point remainders, which toBe would not forgive: 0.1 + 0.2 becomes 0.3.
      return [row.min, row.max, Number((Number(row.min) + (row.step ?? 1)).toFixed(2))];
    default:
      // The empty text is tried too, since a cleared field must read back as empty and not as some
      // default.
      return ['Five lights', ''];
  }
}

describe.each(Object.entries({ gridRows, asphaltTuneRows, podiumRows, resultsRows }))('%s', (_, rows) => {
  test.each(rows.filter(isValue).map((row) => [row.labelKey, row] as const))(
    '%s shows what is set',
    (_, row) => {
      const { read, setters } = sceneOf({});
      // The values go into the same scene one after another, so each write must also replace the
      // one before.
      for (const value of valuesOf(row)) {
        // The row may be of any kind, each with its own value type, and never is the one type that
        // fits them all.
        row.set(value as never, setters);
        expect(row.get(read())).toBe(value);
      }
    },
  );
});

const house: OverlayLook = { themeId: 'qor-mono', isReplaced: false };

/**
 * A row without a show test counts as shown, and one without a text key adds an empty string. The
 * keys keep the order of the rows, so a pattern can check order as well.
 */
function shown(rows: readonly FormRow[], patch: ScenePatch, look = house): string {
  const { read } = sceneOf(patch);
  return rows
    .filter((row) => row.show?.(read(), look) ?? true)
    .map((row) => ('labelKey' in row ? row.labelKey : 'textKey' in row ? row.textKey : ''))
    .join(' ');
}

// The first check proves that the page time is there without manual turning; otherwise its absence
// later would prove nothing.
test('a list whose rows are turned by hand has no time for its pages', () => {
  expect(shown(gridRows, { grid: { style: 'lanes' } })).toContain('gl.pageSec');
  const byHand = shown(gridRows, { grid: { style: 'lanes' }, gridIntro: { manual: true } });
  expect(byHand).toContain('gl.manual.note');
  expect(byHand).not.toContain('gl.pageSec');
});

test('the theme with a grid of its own has the settings of that, and not those of the style', () => {
  const ferro = { ...house, themeId: 'ferro-signal' };
  const walk = shown(gridRows, { grid: { style: 'intro' } }, ferro);
  expect(walk).toContain('ferro.bookends');
  expect(walk).not.toContain('carsAtOnce');
  expect(shown(gridRows, { grid: { style: 'cards' } }, ferro)).not.toContain('ferro.bookends');
});

// Two patches in a row must add up: hiding gap leaves team hidden, and the change of style leaves
// the heading alone. The last pattern also demands that the page size comes before the parts and
// the parts before the headings.
test('the table of results has no settings of the cards, which stay as they were', () => {
  const { read, setters } = sceneOf({
    results: { style: 'cards', show: { team: false }, headings: { title: 'Final' } },
  });
  setters.setResults({ show: { gap: false } });
  setters.setResults({ style: 'classic' });
  expect(read().results).toMatchObject({ show: { team: false, gap: false }, headings: { title: 'Final' } });
  expect(shown(resultsRows, { results: { style: 'classic' } })).not.toMatch(/pageSize|part\.|heading\./);
  expect(shown(resultsRows, { results: { style: 'cards' } })).toMatch(/pageSize.*part\.team.*heading\.title/);
});
