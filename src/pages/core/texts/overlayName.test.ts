import { expect, test } from 'vitest';
import { leagueScheduleTitle } from '../../logic/boards/leagueSchedule.ts';
import { orderedIds } from '../storage/useStoredList.ts';
import { overlayDisplayName } from './overlayName.ts';

test('names and orders of the overlays', () => {
  const t = (key: string, vars?: object) => key + (vars ? JSON.stringify(vars) : '');
  expect(overlayDisplayName('grid', undefined, t)).toBe('overlay.name.grid');
  expect(overlayDisplayName('custom:a', 'Mine', t)).toBe('control.ob.yours{"name":"Mine"}');
  expect(overlayDisplayName('gone', undefined, t)).toBeNull();
  const stored = ['b', 'a', 'old'];
  expect(orderedIds(stored, ['a', 'b', 'c'], true)).toEqual(['b', 'a', 'c']);
  expect(orderedIds(stored, ['a', 'b'], false)).toBe(stored);
  const league = {
    leagueId: '',
    seasonId: '',
    seasonName: '',
    leagueName: ' Harbour ',
    hasLogo: false,
    timeZone: '',
  };
  expect(leagueScheduleTitle({ title: ' ', fromLeague: league }, { brand: { focusTeam: null } })).toBe(
    'Harbour',
  );
});
