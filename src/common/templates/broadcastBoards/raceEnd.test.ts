/*
 * Checks when elements of the broadcast boards are on screen, by evaluating their visibility
 * conditions against small made-up sessions. A template is looked up by id in both lists, and its
 * elements go to conditionHolds with a context that holds nothing but a session. Nothing is
 * rendered, so layout and wording aren't covered.
 */
import { expect, test } from 'vitest';
import { conditionHolds } from '../../document/visibility.ts';
import type { BindingContext } from '../../race/dataPoints/context.ts';
import { findElement } from '../kit/findElement.ts';
import { broadcastCeremony } from './gridPodium.ts';
import { broadcastResults } from './results.ts';

const elementsOf = (id: string) =>
  [...broadcastCeremony, ...broadcastResults].find((template) => template.id === id)?.doc.elements ?? [];
const during = (session: object) => ({ session }) as unknown as BindingContext;

test.each([
  ['pre', false],
  ['racing', false],
  ['checkered', false],
  ['cooldown', true],
])('in the phase "%s" the whole podium is shown: %s', (racePhase, shown) => {
  const seen = elementsOf('qorV2Podium').map(({ visible }) => conditionHolds(visible, during({ racePhase })));
  // A set folds the answers of the top-level elements into one, so a single element that disagrees
  // adds a second member and fails. An unknown id gives an empty set, which fails too.
  expect(new Set(seen)).toEqual(new Set([shown]));
});

test('the recap shows the lap of the leader until the distance is run', () => {
  const { visible } = findElement(elementsOf('qorV2RaceRecap'), 'v2rr-lapv');
  expect(conditionHolds(visible, during({ raceDistanceCompleted: null }))).toBe(true);
  expect(conditionHolds(visible, during({ raceDistanceCompleted: 16 }))).toBe(false);
});

test.each([
  [0, []],
  [1, ['v2rr-caul-one']],
  [4, ['v2rr-caul']],
])('the recap words %i laps under caution as they are spoken', (lapsUnderCaution, shown) => {
  const parts = ['v2rr-caul-one', 'v2rr-caul'].map((id) => findElement(elementsOf('qorV2RaceRecap'), id));
  const seen = parts.filter(({ visible }) =>
    conditionHolds(visible, during({ raceStats: { countedFromLap: 1, lapsUnderCaution } })),
  );
  expect(seen.map(({ id }) => id)).toEqual(shown);
});
