/*
 * Checks how single telemetry samples become state, without a simulator or a session text. An
 * almost empty event and hand-written samples go through `readFrame`, and where the built cars
 * matter through `completeState` too. The tests about flags, countdown and pedals keep one memory
 * over several calls, so the order of their calls is part of what they check.
 */
import { expect, test } from 'vitest';
import { emptySimState, type SimState } from '#common/domain/live/simState.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import type { Sample } from './catalogue.ts';
import type { EventInfo } from './readEvent.ts';
import { completeState, newFrameMemory, readFrame } from './readFrame.ts';

/**
 * Only the pace car index matters here; it shows up in the state while the pace mode is a pacing
 * one.
 */
const event: EventInfo = {
  state: {},
  sessions: [],
  blocks: [],
  qualifying: [],
  drivers: [],
  commandNumbers: new Map(),
  paceCarIdx: 7,
  tyres: [],
};

test.for<[Sample, Partial<SimState>]>([
  [{}, { flag: 'none', startLight: 'none', racePhase: 'unknown', paceMode: null, sessionLapsTotal: null }],
  [{ SessionFlags: 0x1 | 0x2 | 0x4 }, { flag: 'checkered' }],
  [{ SessionFlags: 0x4000 | 0x8 | 0x200 }, { flag: 'caution', oneToGreen: true }],
  [{ SessionFlags: 0x100 }, { flag: 'yellow' }],
  // The highest bit, as a signed number.
  [{ SessionFlags: 0x80000000 | 0x4 }, { flag: 'green', startLight: 'go' }],
  [{ SessionFlags: 0x40000000 }, { startLight: 'set' }],
  [{ PaceMode: 3 }, { paceMode: 3, paceCarIdx: 7 }],
  [{ PaceMode: 4 }, { paceMode: 4, paceCarIdx: null }],
  [
    { SessionLapsTotal: 32767, SessionTimeRemain: 60 },
    { sessionLapsTotal: null, isTimedSession: true },
  ],
  [
    { SessionLapsTotal: 40, SessionTimeRemain: 604800 },
    { sessionTimeRemainingSec: null, isTimedSession: false },
  ],
  [
    { WindVel: 10, WindDir: 6.28 },
    { windSpeedKph: 36, windDirDeg: 0 },
  ],
  [
    { CamCarIdx: -1, RadioTransmitCarIdx: 3 },
    { focusedCarIdx: null, radioTransmitCarIdx: 3 },
  ],
])('%o', ([sample, expected]) => {
  expect(readFrame(event, sample, newFrameMemory()).state).toMatchObject(expected);
});

test('the green of a start and of a restart is seen even when its bit is gone at once', () => {
  const memory = newFrameMemory();
  const flagAt = (SessionTime: number, SessionState: number, SessionFlags: number) =>
    readFrame(event, { SessionTime, SessionState, SessionFlags }, memory).state.flag;
  // Green is held for ten seconds: from 2 it lasts at 11.9 and is gone at 12. The caution that
  // ends at 30 starts it anew, and the yellow at 31 goes before it.
  const seen = [
    // Held on the pace lap, not waved.
    flagAt(1, 3, 0x400),
    flagAt(2, 4, 0),
    flagAt(11.9, 4, 0),
    flagAt(12, 4, 0),
    flagAt(20, 4, 0x4000),
    flagAt(30, 4, 0),
    flagAt(31, 4, 0x8),
    flagAt(40, 4, 0),
  ];
  expect(seen).toEqual(['none', 'green', 'green', 'none', 'caution', 'green', 'yellow', 'none']);
});

test('of two limits the one that ends the session first counts, once it does for a while', () => {
  const memory = newFrameMemory();
  // At 60 s a lap, 10 laps take 600 s, so the time limit comes first as soon as less than that
  // remains.
  const bindingAt = (sessionTime: number, laps: number | null, sec: number | null) => {
    const leader = simCar(0, { avgLapTimeSec: 60 });
    const limits = { sessionLapsRemaining: laps, sessionTimeRemainingSec: sec };
    const state = { ...emptySimState(), sessionTime, ...limits, cars: [leader] };
    return completeState(state, readFrame(event, {}, memory), {}, memory).countdownBinding;
  };
  // From 1 on the time would end the session first, but at 10 that has held for only 9 s.
  expect([bindingAt(0, 10, 700), bindingAt(1, 10, 590), bindingAt(10, 10, 580)]).toEqual([
    'laps',
    'laps',
    'laps',
  ]);
  // After 10 s the answer changes. At 12 the laps would come first again (9 × 60 = 540 < 560),
  // which is too new to count, and at 13 the time is the only limit left.
  expect([bindingAt(11, 10, 570), bindingAt(12, 9, 560), bindingAt(13, null, 560)]).toEqual([
    'time',
    'time',
    'time',
  ]);
  // With one limit or none there is nothing to wait for.
  expect([bindingAt(14, 3, null), bindingAt(15, null, null)]).toEqual(['laps', null]);
});

test('the pedals are shown only while they are the focused car’s', () => {
  const memory = newFrameMemory();
  const state = {
    ...emptySimState(),
    focusedCarIdx: 1,
    cars: [simCar(1, { gear: 4, rpm: 7000, speedKph: 200 })],
  };
  const shown = (Gear: number, RPM: number) => {
    const sample = { Gear, RPM, Throttle: 1, Brake: 0 };
    return completeState(state, readFrame(event, sample, memory), sample, memory).focusedCarTelemetry;
  };
  // A difference of 150 rpm passes for the same engine; 300 rpm or another gear doesn't, and the
  // pedals are left out.
  const own = { speedKph: 200, gear: 4, rpm: 7000 };
  expect([shown(4, 7150), shown(4, 7300), shown(3, 7000)]).toEqual([
    { ...own, throttle: 1, brake: 0 },
    own,
    own,
  ]);
});
