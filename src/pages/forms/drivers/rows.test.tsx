/*
 * Checks the settings rows against real scene setters and a config held in memory, without
 * rendering anything. The first block writes several values through each value row of each form,
 * expects the same value back, and expects the other rows to read as before. The tests after it
 * look at which rows the driver's card and the ones-to-watch form offer for a given config and
 * overlay look. Both kinds start from `sceneOf`, which lays a patch over the default scene.
 */
import { describe, expect, test } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type SceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { createSceneSetters } from '../../core/scene/sceneSetters.ts';
import { boothCamsRows } from '../cameras/boothCamsRows.tsx';
import { broadcastTeamRows } from '../cameras/broadcastTeamRows.ts';
import { camCardRows } from '../cameras/camCardRows.tsx';
import { camWallRows } from '../cameras/camWallRows.tsx';
import { onboardBugRows } from '../cameras/onboardBugRows.ts';
import type { FormRow, OverlayLook, ValueRow } from '../kit/rows.ts';
import { carRenderRows } from '../raceState/carRenderRows.tsx';
import { cautionCounterRows } from '../raceState/cautionCounterRows.tsx';
import { flagBoardRows } from '../raceState/flagRows.ts';
import { freePassRows } from '../raceState/freePassRows.ts';
import { safetyCarRows } from '../raceState/safetyCarRows.ts';
import { statusRows } from '../raceState/statusRows.ts';
import { telemetryRows } from '../raceState/telemetryRows.ts';
import { trackIntroRows } from '../raceState/trackIntroRows.tsx';
import { trackMapRows } from '../raceState/trackMapRows.ts';
import { driverCardRows } from './driverCardRows.tsx';
import { onesToWatchRows } from './onesToWatchRows.ts';

/**
 * Each change replaces `config`, so callers get `read` rather than the object: a config that was
 * taken earlier would stay as it was. Nothing listens here, hence the empty `subscribe`.
 */
function sceneOf(patch: ScenePatch = {}) {
  let config = mergeSceneConfig(defaultSceneConfig, patch);
  const change = (next: ScenePatch) => {
    config = mergeSceneConfig(config, next);
    return true;
  };
  const read = () => config;
  return { read, setters: createSceneSetters({ read, subscribe: () => () => {}, change }) };
}

/**
 * Headings, notes and the like have no `get`, and there is nothing to write to them.
 */
const isValue = (row: FormRow): row is ValueRow => 'get' in row;

/**
 * Every list has two different sorts of value, so a row that ignores what is written can't pass by
 * happening to hold one of them already.
 */
function valuesOf(row: ValueRow): readonly unknown[] {
  switch (row.kind) {
    case 'check':
      return [true, false];
    case 'select':
      return row.options.map(({ value }) => value);
    case 'stepper':
      return [row.max, row.min];
    case 'order':
      // The full list in reverse shows that the order is kept, and the empty one that everything
      // can be taken out.
      return [row.items.map(({ value }) => value).reverse(), []];
    case 'colour':
      return ['#12ab34', ''];
    default:
      // This has to come back character for character, so a row that parses its text must print it
      // in the same form, with a comma and a space.
      return ['12, 7', ''];
  }
}

/**
 * The key is the name of the test. A form is either a fixed list or a function that needs `read`,
 * because its rows merge a change into the current config.
 */
const forms: Readonly<
  Record<string, readonly FormRow[] | ((read: () => SceneConfig) => readonly FormRow[])>
> = {
  driverCardRows,
  onesToWatchRows,
  broadcastTeamRows,
  boothCamsRows,
  onboardBugRows,
  firstCamCard: camCardRows(1),
  secondCamCard: camCardRows(2),
  camWallRows,
  carRenderRows,
  cautionCounterRows,
  flagBoardRows,
  freePassRows,
  safetyCarRows,
  statusRows,
  telemetryRows,
  trackIntroRows,
  trackMapRows,
};

/** Can't be switched off before a track is open. */
const NEEDS_TRACK = 'control.ovf.nvTrk.every';

describe('each setting shows what is set, and leaves the others as they are', () => {
  test.each(Object.entries(forms))('%s', (_, form) => {
    const { read, setters } = sceneOf();
    const rows = (typeof form === 'function' ? form(read) : form)
      .filter(isValue)
      .filter(({ labelKey }) => labelKey !== NEEDS_TRACK);
    // The config isn't put back between values, so each write lands on what the ones before it
    // left.
    for (const row of rows) {
      for (const value of valuesOf(row)) {
        // Rows that share a label key with this one are left out as well, since they may be the
        // same setting offered twice.
        const others = rows.filter((other) => other.labelKey !== row.labelKey && !isTied(row, other));
        const before = others.map((other) => other.get(read()));
        // The row is a union of kinds whose setters take different values, so no single type but
        // `never` fits them all.
        row.set(value as never, setters);
        expect(row.get(read()), row.labelKey).toEqual(value);
        expect(
          others.map((other) => other.get(read())),
          row.labelKey,
        ).toEqual(before);
      }
    }
  });
});

/** The same setting under two names, and what depends on it: one driver alone makes a list of one. */
function isTied(row: ValueRow, other: ValueRow): boolean {
  // Both keys must match the same pattern: `otw.style` and `otw.count` are tied, while `otw.style`
  // and `otw.title` are not, and are checked against each other.
  const keys = [row.labelKey, other.labelKey];
  return (
    keys.every((key) => /otw\.title|customTitle/.test(key)) ||
    keys.every((key) => /otw\.(style|count|pool)/.test(key))
  );
}

/**
 * The look that `shown` starts from; a test overrides only what it is about.
 */
const house: OverlayLook = { themeId: 'qor-mono', isReplaced: false };

/**
 * Gives the keys of the visible rows as two strings, in the order of the form, so that a pattern
 * such as `a.*b` also checks that one row comes before the other.
 */
function shown(patch: ScenePatch, look: Partial<OverlayLook> = {}) {
  const { read } = sceneOf(patch);
  const full = { ...house, ...look };
  // A row without a `show` of its own is visible.
  const rows = driverCardRows(read).filter((row) => row.show?.(read(), full) ?? true);
  const keysOf = (some: readonly FormRow[]) =>
    some.map((row) => ('labelKey' in row ? row.labelKey.replace('control.ovf.dc.', '') : '')).join(' ');
  return {
    used: keysOf(rows.filter((row) => !row.unused?.(full))),
    unused: keysOf(rows.filter((row) => row.unused?.(full))),
  };
}

test('the driver’s card offers what its style draws', () => {
  expect(shown({ driverCard: { style: 'classic', block: 'sectors' } }).used).toMatch(/perPage/);
  expect(shown({ driverCard: { style: 'classic', block: 'sectors' } }).used).not.toMatch(/dataCells/);
  expect(shown({ driverCard: { style: 'rake' } }).used).not.toMatch(/perPage|pp\.|sponsorLogos/);
  const plate = shown({ driverCard: { style: 'pylon-plate', showLapsLed: true } }).used;
  expect(plate).toMatch(/pp\.startingTab.*statRotate/);
});

test('a league with a card of its own greys the style, and has settings of its own', () => {
  const ferro = shown({}, { themeId: 'ferro-signal' });
  expect(ferro.unused).toMatch(/styleLabel.*dataCells/);
  expect(ferro.used).toMatch(/signalPicture.*signalGapBehind.*showPhoto/);
  const zeb = shown({ driverCard: { showCam: true } }, { themeId: 'zeb' });
  // The space after `showCam` makes it match as the end of a key, not as the beginning of a longer
  // one.
  expect(zeb.used).toMatch(/showCam .*zebCam\.size.*dataCells/);
});

test('a title that stands in place of the usual ones can be taken away', () => {
  const offersTitle = (onesToWatch: ScenePatch['onesToWatch']) => {
    const { read } = sceneOf({ onesToWatch });
    const row = onesToWatchRows(read).find((one) => 'labelKey' in one && /customTitle/.test(one.labelKey));
    // Gives undefined when there is no such row, so `toBe(false)` below passes only for a row that
    // exists and is hidden.
    return row?.show?.(read(), house);
  };
  expect(offersTitle({ style: 'feature', title: 'Local hero' })).toBe(true);
  expect(offersTitle({ style: 'feature', title: '' })).toBe(false);
});
