/*
 * Checks the rules for choosing a career line, for falling back between career and form, and for
 * sizing a name by its longest word.
 */
import { expect, test } from 'vitest';
import { careerNameLen, pickCareerLine, resolveBlock } from './careerContent.ts';

const line = (category: string, starts: number) => ({ category, starts, wins: 0, poles: 0, avgFinish: 9 });
const result = { finish: 1, start: 0, incidents: 0, irDelta: 0, series: '', track: 'Hoshikawa' };

test('a career is told where the driver has raced most, the first of equals', () => {
  expect(pickCareerLine([line('Oval', 12), line('Road', 40), line('Dirt', 40)])?.category).toBe('Road');
  expect(pickCareerLine([line('Oval', 0)])).toBeNull();
  expect(pickCareerLine(undefined)).toBeNull();
});

// Each row holds the block asked for, the career line, the form and the expected block; the first
// two cover a request for something that is missing.
test.each([
  ['career', null, [result], 'form'],
  ['form', line('Road', 3), [], 'career'],
  ['form', line('Road', 3), [result], 'form'],
  ['auto', line('Road', 3), [result], 'career'],
  ['auto', null, [], null],
] as const)('asked for %s, the card shows what there is', (block, career, form, shown) => {
  expect(resolveBlock(block, career, form)).toBe(shown);
});

// The longest words have 4, 12 and 19 letters, one for each size class.
test.each([
  ['Ana de la Cruz', 's'],
  ['Jo Quirellimont', 'm'],
  ['Wojciech Brzęczyszczykiewicz', 'l'],
])('%s is written in size %s', (name, size) => {
  expect(careerNameLen(name)).toBe(size);
});
