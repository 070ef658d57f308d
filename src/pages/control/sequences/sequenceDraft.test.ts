/*
 * Checks the functions that change a draft and turn it into a sequence to store, without drawing
 * the editor.
 */
import { expect, test } from 'vitest';
import { finished, newDraft, toggled } from './sequenceDraft.ts';

test('an overlay is put on or taken off, never both', () => {
  const hidden = toggled(newDraft(), 'hides', 'ticker');
  // `ticker` is in `hides` by now, so this must also take it out there.
  const shown = toggled(hidden, 'shows', 'ticker');
  expect([shown.shows, shown.hides]).toEqual([['ticker'], []]);
  expect(toggled(shown, 'shows', 'ticker').shows).toEqual([]);
});

test('a sequence is stored with a name, and without moves of nothing', () => {
  // The empty key means that no overlay is chosen yet, so this move must be dropped.
  const move = { key: '', x: 0, y: 0, anim: 'slide', speedMs: 600 } as const;
  const draft = { ...newDraft(), name: ' At green ', moves: [move], commands: [] };
  expect(finished(draft)).toMatchObject({ name: 'At green', moves: [] });
  expect(finished(draft)).not.toHaveProperty('commands');
  // Two spaces trim to an empty name, which isn't stored.
  expect(finished({ ...draft, name: '  ' })).toBeNull();
});
