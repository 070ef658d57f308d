/*
 * Checks which words around a live value survive when a text is pointed at another value. Each row
 * names the old value with its words, then the new value with the words expected. The test builds
 * the text, takes the default format of the new value, applies the result of valuePatch and
 * compares.
 */
import { expect, test } from 'vitest';
import type { DataTextElement } from '#common/document/format/elements.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import { patched } from '#common/lib/patched.ts';
import { car } from '#common/templates/kit/data.ts';
import { value } from '#common/templates/kit/elements.ts';
import { valuePatch } from './valuePatch.ts';

type Ref = Parameters<typeof car>;
type Words = Partial<Pick<DataTextElement, 'format' | 'prefix' | 'fallback'>>;

test.each<[string, Ref, Words, Ref, Words]>([
  ['another car', ['focused', 'driverName'], { format: 'abbrev3' }, [1, 'driverName'], { format: 'abbrev3' }],
  ['another place', ['focused', 'position'], { prefix: 'P' }, ['focused', 'classPosition'], { prefix: 'P' }],
  [
    'a name in place of a number',
    ['focused', 'carNumber'],
    { prefix: '#' },
    ['focused', 'driverName'],
    { format: 'plain' },
  ],
  [
    'a team in place of a number',
    ['focused', 'carNumber'],
    { prefix: '#' },
    ['focused', 'team'],
    { format: 'plain' },
  ],
  [
    'what may be missing',
    ['focused', 'driverName'],
    { fallback: { mode: 'hide' } },
    ['focused', 'bestLapTimeSec'],
    { format: 'lapTime', fallback: { mode: 'hide' } },
  ],
  ...['—:—', '0:00'].map((fallback): [string, Ref, Words, Ref, Words] => [
    `a place where a time stood as "${fallback}" until there was one`,
    ['row', 'lastLapTimeSec'],
    { fallback: { mode: 'text', text: fallback } },
    ['row', 'position'],
    { fallback: '—' },
  ]),
  [
    'another time',
    ['row', 'lastLapTimeSec'],
    { fallback: { mode: 'text', text: '—:—' } },
    ['row', 'bestLapTimeSec'],
    { fallback: { mode: 'text', text: '—:—' } },
  ],
  [
    'what may be missing, with a word of its own',
    ['row', 'lastLapTimeSec'],
    { fallback: { mode: 'text', text: 'NO TIME' } },
    ['row', 'position'],
    { fallback: { mode: 'text', text: 'NO TIME' } },
  ],
])('a text that shows %s is written as suits that', (_, from, words, to, expected) => {
  // The words of the row come last and win over the undefined format. A row that names no format
  // therefore ends with the one offered for the new value.
  const text = value('text', [0, 0, 90, 30], car(...from), {}, { format: undefined, ...words });
  const binding = car(...to);
  const point = findDataPoint('car', binding.field);
  const format = point?.defaultFormatter ?? 'plain';
  // The dash is the fallback on offer: a row that expects it shows that the old one was dropped,
  // as "0:00" is for a position, while "NO TIME" stays.
  const next = patched(text, valuePatch(text, { binding, format, fallback: '—' }));
  expect(next.binding).toEqual(binding);
  expect(next).toMatchObject(expected);
  // toMatchObject ignores what the row doesn't name, so a "#" left over before a driver's name
  // would pass without this line.
  expect(next.prefix).toBe(expected.prefix);
});
