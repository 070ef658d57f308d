/*
 * Checks how raw laps, stints and incidents are cut down to the lap chart's frame, and how a
 * position history is signed. Two small factories supply a plain lap or incident, so each case
 * spells out only the values it turns on. The expected counts follow from the limits in
 * constants.ts and must change with them.
 */
import { expect, it } from 'vitest';
import type { HistoryLap } from '#common/domain/live/payloads.ts';
import type { PositionHistory } from '#common/domain/live/raceRecords.ts';
import { buildHistoryFrame, type LoggedIncident } from './historyFrame.ts';
import { positionHistorySignature } from './positionHistorySignature.ts';

const lap = (number: number, timeSec = 90): HistoryLap => ({ lap: number, timeSec, sectors: [] });

function incident(id: number, patch: Partial<LoggedIncident> = {}): LoggedIncident {
  const who = { carNumber: '7', driverName: 'Kim' };
  return { id, kind: 'spin', lap: 3, sessionTime: 100, source: 'live', ...who, ...patch };
}

it('keeps usable laps and the incidents of this session, newest first', () => {
  // Car 5 hands in laps 250 down to 1, which are sorted and cut to the newest 200, so its first is
  // 51. Car 3 loses the lap with time 0, and its NaN custId becomes 0. Car 4 has no usable lap
  // left and car -1 no valid index, so both drop out.
  const frame = buildHistoryFrame({
    subSessionId: 12,
    sessionNum: 2,
    laps: [
      { carIdx: 5, custId: 50, laps: Array.from({ length: 250 }, (_, i) => lap(250 - i)) },
      { carIdx: 3, custId: Number.NaN, laps: [lap(2), lap(1), lap(3, 0)] },
      { carIdx: 4, custId: 40, laps: [lap(1, 0)] },
      { carIdx: -1, custId: 0, laps: [lap(1)] },
    ],
    stints: [],
    incidents: [
      incident(1),
      incident(2, { sessionNum: 2, causedCaution: true }),
      incident(3, { sessionNum: 1 }),
      incident(4, { source: 'predicted' }),
      incident(5, { sessionTime: 300, source: 'event', causedCaution: false, otherCarNumber: '9' }),
    ],
  });
  expect(frame.sessionKey).toBe('12:2');
  expect(frame.laps.map(({ carIdx, custId, laps }) => [carIdx, custId, laps.length, laps[0]?.lap])).toEqual([
    [3, 0, 2, 1],
    [5, 50, 200, 51],
  ]);
  // Incident 1 has no session number and counts for the session asked for; 3 belongs to another
  // and 4 is only predicted. 2 and 1 share a time, so the higher id goes first.
  expect(frame.incidents.map(({ id }) => id)).toEqual([5, 2, 1]);
  expect(frame.incidents[0]).toMatchObject({ otherCarNumber: '9' });
  // A false causedCaution is dropped like a missing one, so the key exists on incident 2 alone.
  expect(frame.incidents.map((one) => 'causedCaution' in one)).toEqual([false, true, false]);
});

it('keeps the newest stints of every car, however many there are', () => {
  const stints = Array.from({ length: 64 * 10 }, (_, i) => ({
    ...{ carIdx: Math.floor(i / 10), carNumber: '7', driver: 'Kim', stintCount: 1 + (i % 10) },
    ...{ laps: 20, timeSec: 1800, endedAtLap: 20 * (1 + (i % 10)), pitLaneSec: null, pitBoxSec: null },
  }));
  // 640 stints exceed the limit of 400, which leaves each of the 64 cars floor(400 / 64) = 6, its
  // stints 5 to 10.
  const frame = buildHistoryFrame({ subSessionId: 1, sessionNum: 0, laps: [], stints, incidents: [] });
  const ofFirst = frame.stints.filter(({ carIdx }) => carIdx === 0);
  expect(ofFirst.map(({ stintCount }) => stintCount)).toEqual([5, 6, 7, 8, 9, 10]);
  expect(new Set(frame.stints.map(({ carIdx }) => carIdx)).size).toBe(64);
});

it('signs a position history so that every change of a millisecond shows', () => {
  const history = (patch: Partial<PositionHistory['cars'][number]> = {}): PositionHistory => ({
    anchorLap: 1,
    lapTimeFromLap: 1,
    cars: {
      10: { start: 2, pos: [2, 1], cls: [2, null], t: [9000], ...patch },
      9: { start: 1, pos: [1], cls: [1] },
    },
  });
  const changes = [
    {},
    { pos: [2, 2] },
    { pos: [2, 1, 1] },
    { cls: [2, 1] },
    { t: [9000.001] },
    { t: undefined },
  ];
  const signatures = changes.map((change) => positionHistorySignature(history(change)));
  expect(new Set(signatures).size).toBe(changes.length);
  // Times are signed in whole thousandths: 9000.0004 rounds to the same 9000000 as 9000, while
  // 9000.001 above gives 9000001.
  expect(positionHistorySignature(history({ t: [9000.0004] }))).toBe(signatures[0]);
  expect(positionHistorySignature(null)).toBe('none');
  // Two values are counted even without cars: the anchor lap and the missing lapTimeFromLap.
  expect(positionHistorySignature({ anchorLap: 0, cars: {} })).toMatch(/^0:2:[0-9a-z]+:[0-9a-z]+$/);
});
