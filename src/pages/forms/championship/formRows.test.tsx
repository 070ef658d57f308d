/*
 * Tests the rows of many graphic forms against a small scene store kept in memory. One generic
 * test sets each value row to several values and checks that it reads back what was set and that
 * no other row of the form changes. The remaining tests cover what the generic one can't see:
 * which rows are shown, how two choices act on each other, and what exactly is stored.
 */
import { describe, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type SceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { createSceneSetters } from '../../core/scene/sceneSetters.ts';
import { type SceneStore, SceneStoreContext } from '../../core/scene/sceneStore.ts';
import {
  battleCardRows,
  careerCardRows,
  horizontalRows,
  relativeRows,
} from '../analysis/driverGraphicRows.ts';
import { positionChartRows } from '../analysis/positionChartRows.ts';
import { fastestLapRows, moversRows, weatherBannerRows } from '../analysis/raceGraphicRows.ts';
import type { FormRow, OverlayLook, ValueRow } from '../kit/rows.ts';
import type { RowsOf } from '../kit/settingsForm.tsx';
import { withFigure } from '../qualifying/HotLapFigureRows.tsx';
import { hotLapRows } from '../qualifying/hotLapRows.ts';
import { qualifyingStatusRows } from '../qualifying/statusRows.tsx';
import { BoardTableRows } from './BoardTableRows.tsx';
import { bubbleRows, heroRows, tickerRows, titleFightRows } from './cardRows.ts';
import { standingsRows } from './standingsRows.ts';
import {
  yazrekMoversRows,
  yazrekNextRoundRows,
  yazrekSeasonRows,
  yazrekTitleFightRows,
} from './yazrekRows.ts';

/**
 * Each call makes a store of its own, so no test sees the changes of another. The setters write
 * through `store.change`, which merges the patch and then tells the subscribers; `read` must
 * therefore be called again after each change.
 */
function sceneOf(patch: ScenePatch = {}) {
  let config = mergeSceneConfig(defaultSceneConfig, patch);
  const heard = new Set<() => void>();
  const store: SceneStore = {
    read: () => config,
    subscribe(onChange) {
      heard.add(onChange);
      return () => void heard.delete(onChange);
    },
    change(next) {
      config = mergeSceneConfig(config, next);
      for (const onChange of heard) onChange();
      return true;
    },
  };
  return { store, read: store.read, setters: createSceneSetters(store) };
}

/**
 * Notes, heads and rows with their own content have no `get` and drop out of the round trip.
 */
const isValue = (row: FormRow): row is ValueRow => 'get' in row;

function valuesOf(row: ValueRow): readonly unknown[] {
  switch (row.kind) {
    case 'check':
      return [true, false];
    case 'select':
      return row.options.map(({ value }) => value);
    case 'stepper':
    case 'slider':
      // Both ends of the range and one step above the lower end. Rounding to two decimals removes
      // floating-point noise: 0.1 + 0.2 would otherwise give 0.30000000000000004 instead of 0.3.
      return [row.max, row.min, Number((row.min + (row.step ?? 1)).toFixed(2))];
    default:
      // The empty string comes last, to check that a text can also be cleared.
      return ['Five lights', ''];
  }
}

const forms = {
  standingsRows,
  heroRows,
  tickerRows,
  titleFightRows,
  bubbleRows,
  yazrekMoversRows,
  yazrekNextRoundRows,
  yazrekSeasonRows,
  yazrekTitleFightRows,
  positionChartRows,
  weatherBannerRows,
  fastestLapRows,
  moversRows,
  relativeRows,
  battleCardRows,
  horizontalRows,
  careerCardRows,
  hotLapRows,
  qualifyingStatusRows,
} satisfies Record<string, readonly FormRow[] | RowsOf>;

/**
 * Some forms are plain lists, others are functions that need to read the scene to build their
 * rows.
 */
function rowsOf(form: keyof typeof forms, read: () => SceneConfig): readonly FormRow[] {
  const rows = forms[form];
  return typeof rows === 'function' ? rows(read) : rows;
}

describe.each(Object.keys(forms) as (keyof typeof forms)[])('%s', (form) => {
  test('shows each setting as it was set, and leaves the others alone', () => {
    const { read, setters } = sceneOf();
    const rows = rowsOf(form, read).filter(isValue);
    for (const row of rows) {
      const others = rows.filter((other) => other !== row);
      // Taken anew for each row, because the rows before it keep the last value they were given.
      const before = others.map((other) => other.get(read()));
      for (const value of valuesOf(row)) {
        row.set(value as never, setters);
        // The label is compared along with the value so that a failure names the row.
        expect([row.labelKey, row.get(read())]).toEqual([row.labelKey, value]);
      }
      // Fails when setting this row has changed the value of another, for example when two rows
      // write to the same field.
      expect([row.labelKey, others.map((other) => other.get(read()))]).toEqual([row.labelKey, before]);
    }
  });
});

const house: OverlayLook = { themeId: 'qor-mono', isReplaced: false };

/**
 * Joins the keys of the visible rows in their order, so one pattern can check both presence and
 * sequence. A row without a `show` test counts as visible.
 */
function shown(form: keyof typeof forms, patch: ScenePatch): string {
  const { read } = sceneOf(patch);
  return rowsOf(form, read)
    .filter((row) => row.show?.(read(), house) ?? true)
    .map((row) => ('labelKey' in row ? row.labelKey : 'textKey' in row ? row.textKey : ''))
    .join(' ');
}

test('a chart offers only what it draws', () => {
  const chart = (positionChart: ScenePatch['positionChart']) => shown('positionChartRows', { positionChart });
  expect(chart({ mode: 'official' })).not.toMatch(/metric|holdSec|hold|beside/);
  // The pattern also asks for the order: the lap window has to come before the pit tiles.
  expect(chart({ mode: 'compare', metric: 'lapTime' })).toMatch(/lapWindow.*pitTiles/);
  expect(chart({ mode: 'compare', metric: 'lapTime' })).not.toMatch(/axis|headline|beside/);
  expect(chart({ mode: 'single', metric: 'position' })).toMatch(/axis.*headline.*beside/);
});

test('a board without a source for the endurance cup goes back to the drivers', async () => {
  // The id `gone` stands for a cup that the list of championships doesn't contain.
  const { store } = sceneOf({
    championshipOverlay: { table: 'endurance', enduranceChampionshipId: 'gone' },
  });
  const { host } = show(
    <SceneStoreContext value={store}>
      <BoardTableRows />
    </SceneStoreContext>,
  );
  const [table, cup] = host.querySelectorAll('select');
  // One that is no longer there stays chosen until somebody picks another.
  expect(cup?.value).toBe('gone');
  // One choice has to change both fields: the cup becomes empty and the table falls back to
  // `drivers`, after which the endurance option is disabled.
  await userEvent.selectOptions(cup as HTMLSelectElement, '');
  expect(store.read().championshipOverlay).toMatchObject({ table: 'drivers', enduranceChampionshipId: '' });
  expect(table?.querySelector<HTMLOptionElement>('[value="endurance"]')?.disabled).toBe(true);
});

// Here it is switching off that stores a rule, with mode `off` and no matches. Switching on must
// remove the entry altogether, not leave an empty one behind.
test('the hot-lap cards go back to their usual cameras without a rule of their own', () => {
  const { read, setters } = sceneOf();
  const row = hotLapRows.filter(isValue).find(({ labelKey }) => labelKey === 'control.ovf.hlc.onboard');
  row?.set(false as never, setters);
  expect(read().cameraRules).toEqual({ 'hot-lap-cards': { mode: 'off', match: [] } });
  row?.set(true as never, setters);
  expect(read().cameraRules).toEqual({});
});

// Removing the first of two figures moves the second up instead of leaving a gap; setting one in
// an empty list makes a list of one.
test('without its first figure a hot-lap card shows the second in its place', () => {
  expect(withFigure(['ir', 'best'], 0, null)).toEqual(['best']);
  expect(withFigure(['ir', 'best'], 1, 'team')).toEqual(['ir', 'team']);
  expect(withFigure([], 0, 'flag')).toEqual(['flag']);
});
