/*
 * Saves are resolved by hand, so the test decides in which order each goTo goes on.
 */
import { expect, test } from 'vitest';
import { goTo, place } from './intent.ts';
import { registerOpenWork } from './openWork.ts';

test('nobody leaves unsaved work, and of two places the later counts', async () => {
  const saves: ((saved: boolean) => void)[] = [];
  const end = registerOpenWork({
    save: () => new Promise((resolve) => saves.push(resolve)),
    isAtRisk: () => true,
  });
  const before = place.get();
  const refused = goTo({ page: 'data' });
  saves[0]?.(false);
  expect(await refused).toBe(false);
  expect(place.get()).toEqual(before);

  // Saves 1 and 2 belong to brand and templates. Brand's ends last, but a later place was asked
  // for, so it sets nothing.
  const both = [goTo({ page: 'brand' }), goTo({ page: 'templates' })];
  saves[2]?.(true);
  saves[1]?.(true);
  await Promise.all(both);
  expect(place.get()).toMatchObject({ page: 'templates' });

  end();
  const { visit } = place.get();
  // Nothing is registered now; the same page still counts as a new visit.
  await goTo({ page: 'templates' });
  expect(place.get()).toEqual({ page: 'templates', visit: visit + 1 });
});
