/*
 * Pins the texts that the history cards print from plain data: the two columns of a duel, and the
 * name line and flag of drivers who share a car. Nothing is rendered, and the lookups are handed
 * in as small functions, so each result follows from its arguments alone.
 */
import { expect, test } from 'vitest';
import type { CareerRecord } from '#common/race/leagueHistoryStats.ts';
import { joinDriverNames, lineParts, sharedCountry } from './driverNames.ts';
import { duelFigures } from './duelFigures.ts';

const career = (wins: number, avgFinish: number | null) =>
  ({ wins, podiums: 3, poles: 0, avgFinish }) as CareerRecord;

test('the better figure stands out: more wins, but the lower average; what one lacks is left out', () => {
  // 4.25 lies exactly halfway in binary, and toFixed(1) takes such a tie upwards, hence 4.3.
  expect(duelFigures({ a: career(2, 4.25), b: career(5, 3) }, () => true)).toEqual([
    { label: 'WINS', a: '2', b: '5', better: 'b' },
    { label: 'PODIUMS', a: '3', b: '3' },
    { label: 'POLES', a: '0', b: '0' },
    { label: 'AVG FINISH', a: '4.3', b: '3.0', better: 'b' },
  ]);
  // AVG FINISH goes because one side has null, PODIUMS because the card has it switched off. POLES
  // stay: 0 is a figure.
  const shown = duelFigures({ a: career(2, null), b: career(1, 3) }, (part) => part !== 'podiums');
  expect(shown.map(({ label }) => label)).toEqual(['WINS', 'POLES']);
});

test('drivers who share a car share a line, and a flag only where they have one in common', () => {
  const drivers = [
    { custId: 1, name: 'Ana de la Cruz', carNumber: '7' },
    { custId: 2, name: 'Bo Ek', carNumber: '7' },
  ];
  const nobody = () => null;
  expect(joinDriverNames(drivers, nobody)).toBe('de la Cruz / Ek');
  expect(joinDriverNames([{ custId: 3, name: '', carNumber: '12' }], nobody)).toBe('#12');
  const middle = { custId: 4, name: 'Jean-Baptiste Fernández García', carNumber: '9' };
  expect(joinDriverNames([middle], nobody)).toBe('Jean-Baptiste García');
  expect(lineParts('de la Cruz / Ek')).toEqual({ first: '', last: 'de la Cruz / Ek' });
  expect(sharedCountry(drivers, () => 'ES')).toBe('ES');
  // One driver without a country is enough to lose the flag.
  expect(sharedCountry(drivers, (custId) => (custId === 1 ? 'ES' : null))).toBeNull();
});
