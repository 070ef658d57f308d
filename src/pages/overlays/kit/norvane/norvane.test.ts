/*
 * Checks the helpers behind these graphics by example: gap texts, team colours, round titles, the
 * lap clock and the contour rings. Each is called directly with small inputs, without rendering.
 */
import { expect, test } from 'vitest';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { emptySimState } from '#common/domain/live/simState.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { contourRings } from './contourRings.ts';
import { lapClock } from './lapClock.ts';
import { nvGapText } from './nvText.ts';
import { roundTitle } from './roundTitle.ts';
import { NORVANE_RED, teamColour } from './teamColour.ts';

// 59.9996 would round to 60.000, so it has to read as a full minute already; from there on one
// decimal is left.
test.each([
  [0.1234, '+0.123'],
  [59.9996, '+1:00.0'],
  [65.34, '+1:05.3'],
])('a gap of %s s reads %s', (sec, text) => expect(nvGapText(sec)).toBe(text));

// The team's own colour comes first. The `rgb()` one isn't taken, and the class colour steps in
// where the last argument is true.
test('a car without a usable colour gets that of the brand', () => {
  const car = simCar(1, { team: 'Blue', classColor: '#0f0' });
  expect(teamColour({ byTeam: { Blue: { color: '#00f' } } }, car, false)).toBe('#00f');
  expect(teamColour({ byTeam: { Blue: { color: 'rgb(0,0,1)' } } }, car, true)).toBe('#0f0');
  expect(teamColour(null, car, false)).toBe(NORVANE_RED);
});

test.each([
  [{ round: 3, name: ' Ring ' }, 'Round 3 · Ring'],
  [{ round: 3 }, 'Round 3 · Track'],
  [null, 'Track'],
])('the round %j reads %s', (round, title) => expect(roundTitle(round, 'Track')).toBe(title));

test('laps count up to the distance; a timed race has a clock alone', () => {
  // Only the fields that matter to a case are given; the rest come from the empty state.
  const session = (fields: Partial<SessionPayload>) =>
    ({ ...emptySimState(), ...fields }) as unknown as SessionPayload;
  const laps = { sessionLapsTotal: 40, sessionLapsRemaining: 0 };
  // `toEqual` passes over undefined properties, so `over` needn't be listed.
  expect(lapClock(session(laps), 41)).toEqual({ lap: 40, laps: 40, clock: null });
  // Overtime, and how far the race went in the end.
  const overtime = { sessionLapsTotal: 42, sessionLapsScheduled: 40, sessionLapsRemaining: 2 };
  expect(lapClock(session(overtime), 41)).toMatchObject({ lap: 40, laps: 40 });
  const over = { ...overtime, racePhase: 'cooldown', raceDistanceCompleted: 42 } as const;
  expect(lapClock(session(over), 43)).toMatchObject({ lap: 42, laps: 42 });
  expect(lapClock(session({ sessionTimeRemainingSec: 65 }), 4)).toEqual({
    lap: null,
    laps: null,
    clock: '1:05',
  });
  // Where both limits hold, the one that ends the session counts; the laps of qualifying are everybody's own.
  const both = { ...laps, sessionTimeRemainingSec: 65, countdownBinding: 'time' } as const;
  // The binding to time decides in the mode "auto"; asking for "laps" overrules it.
  expect(lapClock(session(both), 12).lap).toBeNull();
  expect(lapClock(session(both), 12, 'laps').lap).toBe(40);
  // Outside races the lap total is ignored, so the clock shows although the binding says laps.
  const qualifying = { ...both, countdownBinding: 'laps', sessionKind: 'qualifying' } as const;
  expect(lapClock(session(qualifying), 12)).toEqual({ lap: null, laps: null, clock: '1:05' });
  expect(lapClock(session({ ...qualifying, racePhase: 'checkered' }), 12).over).toBe('SESSION');
  // Others are still on their way.
  const home = { ...both, sessionKind: 'race', racePhase: 'checkered' } as const;
  // The chequered flag alone doesn't end the race here: `over` stays undefined until
  // `someFinished` is true.
  expect([false, true].map((won) => lapClock(session(home), 12, 'auto', won).over)).toEqual([
    undefined,
    'RACE',
  ]);
});

test('contour rings are closed curves with a point for each step', () => {
  // The widest ring reaches at most about 53 sideways and 41 up or down, so around (100, 50) no
  // coordinate is negative; the pattern below has no place for a minus sign.
  const rings = contourRings(100, 50, 3, 10, 2);
  expect(rings).toHaveLength(3);
  for (const ring of rings) {
    const start = /^M([\d.]+ [\d.]+)/.exec(ring)?.[1];
    expect(ring.match(/Q/g)).toHaveLength(96);
    // The last curve must end in the very point that the path starts from, or `Z` would add a
    // straight line.
    expect(ring.endsWith(` ${start}Z`)).toBe(true);
  }
});
