/*
 * Runs each penalty through prepareAnnouncement twice, once as it is and once with car 28 shown as
 * 7, and expects the same English or German sentence both times save for the number.
 */
import { expect, test } from 'vitest';
import type { PenaltyRecord } from '#common/domain/live/raceRecords.ts';
import { remapDisplayNumbers } from '../../core/live/remapNumbers.ts';
import { loadLocaleCatalogue, translateIn } from '../../core/texts/translate.ts';
import { emptyAutoSteward } from './autoSteward.ts';
import { prepareAnnouncement } from './autoStewardTexts.ts';

test.each([
  ['en', 'Incident points', 'Car 28, F. Kestering: drive-through penalty. Incident points.'],
  ['de', 'Incident points', 'Auto 28, F. Kestering: Durchfahrtsstrafe. Vorfallpunkte.'],
  ['en', 'overtaking under yellow.', 'Car 28, F. Kestering: drive-through penalty. Overtaking under yellow.'],
  ['en', null, 'Car 28, F. Kestering: drive-through penalty.'],
] as const)('viewers read in %s why a car is penalised: %s', async (language, reason, text) => {
  // The texts below are made synchronously, so the catalogue of the language has to be there
  // first.
  await loadLocaleCatalogue(language);
  const penalty = {
    type: 'driveThrough',
    carNumber: '28',
    driverName: 'F. Kestering',
    reason,
    lap: 2,
  } as PenaltyRecord;
  const pick = { from: 'penalty', key: 'pen:1:2', wall: 1, penalty } as const;
  const t = (key: string, vars?: object) => translateIn(language, key, { ...vars });
  expect(prepareAnnouncement(pick, emptyAutoSteward, [], t).text).toBe(text);
  // Maps the simulator's number 28 to 7. The replace below swaps only the first 28, which is
  // enough because each expected sentence has it once.
  const onAir = <T>(told: T) => remapDisplayNumbers(told, { byCust: {}, bySim: { 28: '7' } });
  expect(prepareAnnouncement(pick, emptyAutoSteward, [], t, onAir).text).toBe(text.replace('28', '7'));
});
