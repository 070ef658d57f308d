/*
 * Runs summariseLoad against a replaced bridge and checks which name the championship of a set-up
 * gets. Each case sends one championship id through a stubbed describeLoad and compares the name
 * that comes out.
 */
import { beforeEach, expect, test } from 'vitest';
import type { SeriesProfile } from '#common/domain/settings.ts';
import { buildBridges, replaceBridges } from '../../../core/bridge/getBridge.ts';
import type { LoadSummary } from '../../../settings/setups/describeSetupLoad.ts';
import { summariseLoad } from './summariseLoad.ts';

beforeEach(() => {
  const league = { id: 'gt', name: 'GT League', dataScope: 'gt' };
  const setup = { name: 'GT', theme: {}, league } as SeriesProfile;
  // 'sprint' has the scope of the league, so the league's name answers. 'old' has a scope without
  // a league, so the loaded set-up's own name does. 'gone' has no scope at all, which leaves no
  // championship in the summary.
  const scopes: Readonly<Record<string, string>> = { sprint: 'gt', old: 'default' };
  replaceBridges({
    ...buildBridges([], null),
    qor: {
      listChampionships: async () => [{ id: 'cup', name: 'Club Cup' }] as never,
      listSeriesProfiles: async () => [setup],
      getSeriesProfile: async () => setup,
      dataScopeOfChampionship: async (id) => scopes[id] ?? null,
    },
  });
});

test.each([
  ['of the league on air', 'cup', 'Club Cup'],
  ['of another league', 'sprint', 'GT League'],
  ['of a set-up without a league', 'old', 'Friday'],
  ['that was deleted', 'gone', undefined],
])('who loads a set-up reads which championship comes with it: one %s', async (_, id, name) => {
  const championship = { from: '', to: id, changes: true };
  const summary = await summariseLoad(
    { describeLoad: async () => ({ championship }) as LoadSummary },
    'Friday',
  );
  expect(summary?.championship?.to).toBe(name);
});
