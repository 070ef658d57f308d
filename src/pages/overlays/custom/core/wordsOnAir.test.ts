/*
 * Checks that ready words beside a value are translated and that an operator's own are left alone.
 * The data texts sit in the row of a repeater, so nested elements and the repeater's own empty
 * text are tried together.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { wordsOnAir } from './wordsOnAir.ts';

const frame = { x: 0, y: 0, w: 10, h: 10 };
const value = (id: string, words: object) => ({
  ...{ id, type: 'dataText', frame, binding: { scope: 'row', field: 'points' } },
  ...words,
});
const written = (language: string, row: readonly object[], emptyText?: string) =>
  ({ id: 'post', language, elements: [{ id: 'list', type: 'repeater', frame, row, emptyText }] }) as never;

test('ready words beside a value follow the broadcast’s language, an operator’s own stay', () => {
  const points = value('points', { suffix: ' PKT.', fallback: { mode: 'text', text: 'Meisterschaft' } });
  const own = value('own', { suffix: ' Zähler' });
  const german: GraphicDoc = written('de', [points, own], 'Noch keine Wertung');
  expect(wordsOnAir(german, 'pt-BR')).toEqual(
    written(
      'de',
      [{ ...points, suffix: ' PTS', fallback: { mode: 'text', text: 'Campeonato' } }, own],
      'Nenhuma classificação ainda',
    ),
  );
  // With nothing to translate the same object comes back, not a copy.
  expect(wordsOnAir(german, 'de')).toBe(german);
  // Chosen by somebody who writes in German.
  const chosen: GraphicDoc = written('de', [value('points', { suffix: ' PTS' })]);
  // The ready German suffix is ' PKT.', so ' PTS' in a German graphic counts as the operator's
  // own.
  expect(wordsOnAir(chosen, 'es')).toBe(chosen);
});
