/*
 * Feeds short series of readings through the leader lap gate and the readout hold and compares the
 * laps that come out. Both step functions take the state of the previous call, so the two helpers
 * carry it from one reading to the next, and the order and times of the rows decide each result.
 * The pack count, which the gate takes as a plain number, is tested on its own with three cars.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { type LapReadoutHoldInput, type LapReadoutHoldState, stepLapReadoutHold } from './lapReadoutHold.ts';
import {
  type LeaderLapGateInput,
  type LeaderLapGateState,
  leaderPackLaps,
  stepLeaderLapGate,
} from './leaderLapGate.ts';

/** Leader laps of readings `[sessionTime, raw]`; "!" marks a jump. */
function gateLaps(readings: [number, number | null][], patch: Partial<LeaderLapGateInput> = {}): string {
  // Undefined for the first reading, so the gate starts without a lap and takes the first finite
  // count as it is.
  let state: LeaderLapGateState | undefined;
  const laps = readings.map(([sessionTime, raw]) => {
    const reading = stepLeaderLapGate(state, {
      sessionKey: '1:2',
      raw,
      sessionTime,
      raceOver: false,
      leaderPackLaps: null,
      anyInWorld: true,
      ...patch,
    });
    // Without this every reading would be a first one, and no fall or jump could be noticed.
    state = reading.state;
    return `${reading.leaderLap}${reading.discontinuity ? '!' : ''}`;
  });
  return laps.join(' ');
}

// A reading below the lap has to last five seconds here. In the lasting fall the wait starts at 1
// and the reading of 5 doesn't restart it, so at 6 the gate gives in and marks a jump. In the
// short fall only 4.9 seconds have passed at 5.9, and the 7 that follows clears the wait. A lap
// ahead of the pack waits likewise from 20 to 25, but then counts as an ordinary step, without a
// mark.
test.each<[string, [number, number | null][], Partial<LeaderLapGateInput>, string]>([
  [
    'first reading, then none',
    [
      [0, null],
      [1, 7],
      [2, null],
    ],
    {},
    'null 7 7',
  ],
  [
    'a short fall',
    [
      [0, 7],
      [1, 6],
      [5.9, 5],
      [6, 7],
    ],
    {},
    '7 7 7 7',
  ],
  [
    'a lasting fall',
    [
      [0, 7],
      [1, 6],
      [3, 5],
      [6, 6],
    ],
    {},
    '7 7 7 6!',
  ],
  [
    'a fall with every car in the garage',
    [
      [0, 7],
      [1, 0],
      [60, 0],
    ],
    { anyInWorld: false },
    '7 7 7',
  ],
  [
    'five laps in two seconds',
    [
      [0, 7],
      [2, 12],
    ],
    {},
    '7 12!',
  ],
  [
    'five laps in the time for them',
    [
      [0, 7],
      [40, 12],
    ],
    {},
    '7 12',
  ],
  [
    'after the finish',
    [
      [0, 7],
      [2, 12],
      [20, 6],
      [21, 8],
    ],
    { raceOver: true },
    '7 7 7 8',
  ],
  [
    'a lap that nobody has run yet',
    [
      [0, 7],
      [20, 8],
      [24, 8],
      [25, 8],
    ],
    { leaderPackLaps: 7 },
    '7 7 7 8',
  ],
])('the leader lap through %s', (_name, readings, patch, expected) => {
  expect(gateLaps(readings, patch)).toBe(expected);
});

// The leader's progress is 9.98. The near car's is 10.01, only 0.03 more, so its 10 laps count;
// the far car's is 11.5, which is more than a lap away.
test('a car just ahead of the leader on the road counts for the pack, a lapping one does not', () => {
  const leader = simCar(0, { lapsCompleted: 9, lapDistPct: 0.98 });
  const near = simCar(1, { lapsCompleted: 10, lapDistPct: 0.01 });
  const far = simCar(2, { lapsCompleted: 11, lapDistPct: 0.5 });
  expect(leaderPackLaps([leader, near, far], leader)).toBe(10);
  expect(leaderPackLaps([leader, far], leader)).toBe(9);
  // A lap fraction of -1 means no position, so there is no pack to measure, although the completed
  // laps are known.
  expect(leaderPackLaps([leader], { ...leader, lapDistPct: -1 })).toBeNull();
});

/** Held laps of frames `[sessionTime, raw, leader, pct]`. */
function heldLaps(frames: [number, number | null, number, number][], gateLap = 12): (number | null)[] {
  let state: LapReadoutHoldState | undefined;
  return frames.map(([sessionTime, raw, carIdx, lapDistPct]) => {
    // The gate lap is never below the raw count, so a frame whose count moves on moves the gate in
    // the same frame.
    const input: LapReadoutHoldInput = {
      sessionKey: '1:2',
      racing: true,
      gateLap: Math.max(gateLap, raw ?? 0),
      discontinuity: false,
      raw,
      leader: { carIdx, lapDistPct },
      sessionTime,
      forwardHeld: false,
      anyInWorld: true,
    };
    state = stepLapReadoutHold(state, input);
    return state.lap;
  });
}

// The fall from 0.98 to 0.01 is the crossing: the count of 12 has stood since 0, long enough for a
// lap, so 13 is shown until the count reaches 13 itself.
test('the readout moves on with the leader at the line until the count follows or the hold ends', () => {
  expect(
    heldLaps([
      [0, 12, 3, 0.5],
      [60, 12, 3, 0.98],
      [61, 12, 3, 0.01],
      [62, 12, 3, 0.03],
      [63, 13, 3, 0.05],
    ]),
  ).toEqual([null, null, 13, 13, null]);
  // Here the count never follows. The hold began at 60, still stands after 4.9 seconds and is
  // given up after 5.
  expect(
    heldLaps([
      [0, 12, 3, 0.98],
      [60, 12, 3, 0.01],
      [64.9, 12, 3, 0.1],
      [65, 12, 3, 0.1],
    ]),
  ).toEqual([null, 13, 13, null]);
});

// Each case has a fall of the lap fraction that must not add a lap. A new leader's fraction isn't
// compared with the old one's; a count that moved on 0.1 seconds earlier already includes this
// crossing; and at lap 0 the cars cross the line only to start.
test.each<[string, [number, number | null, number, number][], number?]>([
  [
    'another car takes the lead',
    [
      [0, 12, 3, 0.98],
      [60, 12, 4, 0.01],
    ],
  ],
  [
    'the count moved on just before the crossing',
    [
      [0, 12, 3, 0.9],
      [60, 13, 3, 0.999],
      [60.1, 13, 3, 0.001],
    ],
  ],
  [
    'the race starts',
    [
      [0, 0, 3, 0.98],
      [60, 0, 3, 0.01],
    ],
    0,
  ],
])('the readout stays when %s', (_name, frames, gateLap) => {
  expect(heldLaps(frames, gateLap).at(-1)).toBeNull();
});
