/*
 * Checks measures in metric and imperial units, file sizes, the keys for track wetness and the
 * wording of past times. Most are tables of input and expected text; `written` joins value and
 * unit so that a measure fits in one string.
 */
import { expect, test } from 'vitest';
import {
  formatAgo,
  formatAltitude,
  formatByteSize,
  formatSpeed,
  formatTemperature,
  formatTrackLength,
  type Measure,
  wetnessKey,
} from './units.ts';

const written = ({ value, unit }: Measure) => `${value} ${unit}`;

test.each([
  [formatSpeed(200, true, 'km/h'), '124 mph'],
  [formatSpeed(199.6, false, 'km/h'), '200 km/h'],
  [formatTemperature(31.4, false), '31 °C'],
  [formatTemperature(31.4, true), '89 °F'],
  [formatTemperature(-0.2, false), '0 °C'],
  [formatTrackLength(5891, false), '5.89 km'],
  [formatTrackLength(5891, true), '3.66 mi'],
  [formatTrackLength(3600, false, true), '3,60 km'],
  [formatAltitude(120, false), '120 m'],
  [formatAltitude(120, true), '394 ft'],
])('%j reads %s', (measure, text) => expect(written(measure)).toBe(text));

test('the state of the track has seven steps', () => {
  // 0 means unknown like null, and 8 is past the last step.
  expect([0, 1, 4, 7, 8, null].map(wetnessKey)).toEqual([
    null,
    'overlay.wetness.dry',
    'overlay.wetness.lightlyWet',
    'overlay.wetness.extremelyWet',
    null,
    null,
  ]);
});

// KB are rounded up, so 1 byte is 1 KB and 1536 bytes are 2 KB.
test.each([
  [0, '0 KB'],
  [1, '1 KB'],
  [1536, '2 KB'],
  [1.5 * 1024 ** 2, '1.5 MB'],
  [1.5 * 1024 ** 2, '1,5 MB', true],
  [1024 ** 3, '1 GB'],
  [-1, ''],
  [Number.NaN, ''],
])('%d bytes read %s', (bytes, text, decimalComma = false) =>
  expect(formatByteSize(bytes, decimalComma)).toBe(text),
);

// Now is 12:01:00, and parts of a span are dropped: 90 seconds are 1 minute, 8 days are last week.
test.each([
  ['2026-05-02T12:00:30Z', ''],
  ['2026-05-02T13:00:00Z', ''],
  ['soon', ''],
  ['2026-05-02T11:59:30Z', '1 minute ago'],
  ['2026-05-02T09:30:00Z', '2 hours ago'],
  ['2026-05-01T11:00:00Z', 'yesterday'],
  ['2026-04-24T12:00:00Z', 'last week'],
  ['2024-05-01T12:00:00Z', '2 years ago'],
])('%s was "%s"', (time, text) => {
  expect(formatAgo('en-GB', time, Date.parse('2026-05-02T12:01:00Z'))).toBe(text);
});
