/*
 * Pins down how values and race gaps read, and when a text counts as having nothing to say. The
 * first table runs formatValue with '–' as the placeholder, so a dash in its third column means
 * that the value shows nothing. The second asks saysNothing about a live value and its binding,
 * and the last test reads the gap of one car with and without `preGreen`.
 */
import { expect, test } from 'vitest';
import type { BoundValue } from '#common/domain/data/binding.ts';
import type { ValueFormat } from '#common/domain/data/formats.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { saysNothing } from '../elements/readDataText.ts';
import { type FormatOptions, formatValue } from './formatValue.ts';
import { raceGapText } from './raceGapText.ts';

const metric: FormatOptions = { imperial: false, lang: 'en' };

// Options and decimals follow the expected text where a row needs them. Some rows guard borders:
// 59.96 has to carry over into the minute as '+1:00.0', and 0.04 is still a gap though it rounds
// to 0.0.
test.each<[ValueFormat, BoundValue, string, Partial<FormatOptions>?, number?]>([
  ['plain', null, '–'],
  ['plain', 0, '0'],
  ['plain', 3.6, '3.6'],
  ['plain', 28 / 3, '9.333'],
  ['plain', 3.6, '3,6', { lang: 'pt-BR' }],
  ['plain', '3.6', '3.6', { lang: 'pt-BR' }],
  ['integer', 2.6, '3'],
  ['integer', '12', '–'],
  ['lapTime', 87.06, '1:27.1'],
  ['lapTime', 87.0612, '1:27.061', {}, 3],
  ['gap', 0.04, '+0.0'],
  ['gap', -1, '–'],
  ['gap', 59.96, '+1:00.0'],
  ['raceGap', 75.3, '+1:15.30', {}, 2],
  ['clock', 3725, '1:02:05'],
  ['ordinal', 2.6, 'P3'],
  ['ordinal', 0, '–'],
  ['percent', 0.456, '46%'],
  ['speed', 200, '200 km/h'],
  ['speed', 200, '124 mph', { imperial: true }],
  ['temp', 31.4, '31°C'],
  ['wetness', 3, 'Very lightly wet'],
  ['wetness', 0, '–'],
  ['boolean', 0, 'No'],
  ['boolean', 'false', 'Yes'],
  ['abbrev3', 'Carla van der Hölt', 'HÖL'],
  ['abbrev3', 'Racer 12', 'R12'],
  ['lastName', 'Carla van der Holt', 'van der Holt'],
  ['initialDot', 'Carla van der Holt', 'C. van der Holt'],
  ['initialDot', 'Pelé', 'Pelé'],
  ['countryFlag', 'DEU', '🇩🇪'],
  ['countryFlag', 'GB-ENG', '–'],
  ['flagLabel', 'green', 'GREEN'],
  ['flagLabel', 'none', '–'],
  ['flagLabel', 'something-new', 'SOMETHING NEW'],
  ['enumLabel', 'off-track', 'OFF TRACK'],
  ['integer', 0, 'N', { binding: { scope: 'focusedTelemetry', field: 'gear' } }],
  ['integer', -1, 'R', { binding: { scope: 'car', field: 'gear' } }],
  ['enumLabel', 0, 'CLEAR', { binding: { scope: 'session', field: 'skies' } }],
])('%s of %j reads %s', (format, value, text, options, decimals) => {
  // The row's options are spread last and win over the metric, English base; a row without any
  // spreads undefined, which changes nothing.
  expect(formatValue(format, value, '–', decimals, { ...metric, ...options })).toBe(text);
});

// A gap of 0 says as little as a missing one, whereas a count of 0 is a fact worth showing.
test.each([
  ['session', 'flag', 'none', true],
  ['session', 'flag', 'green', false],
  ['car', 'gapToLeaderSec', null, true],
  ['car', 'gapToLeaderSec', 0, true],
  ['car', 'gapToLeaderSec', 4.2, false],
  ['car', 'incidentCount', 0, false],
] as const)(
  '%s.%s of %j hides a text that goes when it has nothing to say: %s',
  (scope, field, value, hides) => {
    const frame = { x: 0, y: 0, w: 9, h: 9 };
    const live = {
      ...metric,
      value,
      words: undefined,
      decimals: undefined,
      hidesFlags: false,
      isStruck: false,
    };
    expect(saysNothing(live, { id: 'a', type: 'dataText', frame, binding: { scope, field } })).toBe(hides);
  },
);

test('who is disqualified reads so in place of a gap, but on the grid nobody has one', () => {
  const car = simCar(1, { carFlag: 'dsq', position: 999 });
  // With false, raceGapText answers 'DSQ' before it looks at any gap. With true it passes that by
  // and asks statusGapText, whose answer is empty here and becomes null.
  const said = [false, true].map((preGreen) =>
    raceGapText('raceGap', car, [simCar(0), car], 1, {
      lang: 'en',
      isNonRace: false,
      preGreen,
      towToDnfSec: 300,
    }),
  );
  expect(said).toEqual(['DSQ', null]);
});
