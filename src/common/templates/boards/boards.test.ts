import { expect, test } from 'vitest';
import { conditionHolds } from '../../document/visibility.ts';
import type { BindingContext } from '../../race/dataPoints/context.ts';
import { resultsBoards } from './results.ts';
import { streamCards } from './streamCards.ts';
import { streamScreens } from './streamScreens.ts';

const templateOf = (id: string) =>
  [...streamScreens, ...streamCards, ...resultsBoards].find((template) => template.id === id);

test.each([
  ['a timed session', { session: { isTimedSession: true } }, ['ss-clock']],
  ['a race over laps', { session: { isTimedSession: false } }, ['ss-laps']],
  ['no session yet', {}, []],
])('before the show, %s has its own measure of what is to come', (_, context, shown) => {
  const elements = templateOf('streamStartingSoon')?.doc.elements ?? [];
  const seen = elements.filter(
    ({ visible }) => visible && conditionHolds(visible, context as unknown as BindingContext),
  );
  expect(seen.map(({ id }) => id)).toEqual(shown);
});

test.each([
  ['classificationBoard', 'rows-6', { 'cb-rows': 262, 'cb-panel': 410 }],
  ['topTenSummary', 'rows-12', { 'ts-rows': 720, 'ts-panel': 840 }],
  ['gridLineup', 'rows-16', { 'gl-rows': 436 }],
])('%s with %s is as high as its rows need', (id, optionId, heights) => {
  const control = templateOf(id)?.doc.controls?.find((one) => one.id === 'rows');
  const option = control?.kind === 'choice' ? control.options.find((one) => one.id === optionId) : undefined;
  const frames = Object.entries(heights).map(([elementId, h]) => ({ elementId, set: { frame: { h } } }));
  expect(option?.patches).toMatchObject(frames);
});
