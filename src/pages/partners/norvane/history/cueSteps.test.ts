/*
 * Plays timelines through the two step functions that decide when a card comes by itself, and
 * checks when a race still counts as about to start. The step functions keep nothing between
 * calls, so the tests carry the returned state into the next call and begin with null, like a page
 * that has just opened. Time is a plain number here, which needs no fake timers.
 */
import { expect, test } from 'vitest';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { emptySimState } from '#common/domain/live/simState.ts';
import {
  type DwellState,
  type OnceState,
  type Subject,
  stepDwellCooldown,
  stepOncePerSubject,
} from './cueSteps.ts';
import { preRaceSubject } from './subjects.ts';

const sec = 1000;
const min = 60 * sec;

/** Who is in the picture from which moment on → when the card comes, seen every half second. */
function showings(
  shots: readonly (readonly [atMs: number, key: Subject])[],
  endMs: number,
  takenUntilMs = 0,
): [number, string][] {
  // With these, 'a' in the picture from 1 s fires at 6 s; 'b' from 7 s has lasted by 12 s but
  // waits for 6 + 28 = 34 s.
  const times = { dwellMs: 5 * sec, cooldownMs: 15 * min, spacingMs: 28 * sec };
  const fired: [number, string][] = [];
  let state: DwellState | null = null;
  for (let now = 0; now <= endMs; now += 500) {
    // The last shot that has begun counts, so the shots must be listed in order of time.
    const key = shots.findLast(([at]) => at <= now)?.[1];
    const step = stepDwellCooldown(state, key, now, { ...times, isTaken: now < takenUntilMs });
    state = step.state;
    if (step.fires && key) fired.push([now, key]);
  }
  return fired;
}

test.each<[string, Parameters<typeof showings>[0], number, [number, string][]]>([
  ['who is in the picture as the page opens has to come back', [[0, 'a']], 60 * sec, []],
  [
    '… and the same holds when that is known late',
    [
      [0, undefined],
      [2 * sec, 'a'],
    ],
    60 * sec,
    [],
  ],
  [
    'a short look is none',
    [
      [0, null],
      [1 * sec, 'a'],
      [5.5 * sec, null],
    ],
    60 * sec,
    [],
  ],
  [
    'the next one waits until the card has been away for a while',
    [
      [0, null],
      [1 * sec, 'a'],
      [7 * sec, 'b'],
    ],
    60 * sec,
    [
      [6 * sec, 'a'],
      [34 * sec, 'b'],
    ],
  ],
  [
    'who comes back too soon has to leave and return once more',
    [
      [0, null],
      [1 * sec, 'a'],
      [7 * sec, null],
      [10 * min, 'a'],
      [30 * min, null],
      [31 * min, 'a'],
    ],
    60 * min,
    [
      [6 * sec, 'a'],
      [31 * min + 5 * sec, 'a'],
    ],
  ],
])('%s', (_, shots, endMs, expected) => {
  expect(showings(shots, endMs)).toEqual(expected);
});

test('a card waits for the one that is up in its place, and for nobody who has left meanwhile', () => {
  const shots = [
    [0, null],
    [1 * sec, 'a'],
    [20 * sec, 'b'],
  ] as const;
  // 'a' has lasted by 6 s but stays armed while the place is taken, and fires at 12 s. 'b' has
  // lasted by 25 s and waits for 12 + 28 = 40 s.
  expect(showings(shots, 60 * sec, 12 * sec)).toEqual([
    [12 * sec, 'a'],
    [40 * sec, 'b'],
  ]);
  // 'a' left at 20 s, before the place was free, and lost its turn. Nothing has fired yet, so 'b'
  // needs only its five seconds.
  expect(showings(shots, 60 * sec, 22 * sec)).toEqual([[25 * sec, 'b']]);
});

test('each race brings its card once, and not the one that the page was opened in', () => {
  let state: OnceState | null = null;
  const fires = (subject: Subject, hasContent?: boolean) => {
    const step = stepOncePerSubject(state, subject, hasContent);
    state = step.state;
    return step.fires;
  };
  // Undefined leaves the state at null, so 'first' is still the subject that the page opened with
  // and counts as done.
  expect([undefined, 'first', null, 'first'].map((subject) => fires(subject))).not.toContain(true);
  // Without content the state stays as it was, so the next call still sees 'second' as new.
  expect(fires('second', false)).toBe(false);
  expect(fires('second')).toBe(true);
  expect([null, 'second'].map((subject) => fires(subject))).toEqual([false, false]);
  // The list of those done holds 32, so exactly this many later races push 'second' out and it may
  // fire again.
  const later = Array.from({ length: 32 }, (_, race) => fires(`later ${race}`));
  expect(later).not.toContain(false);
  expect(fires('second')).toBe(true);
});

test.each([
  ['gets into its cars', 'pre', 4, false],
  ['lines up', 'pre', 1, true],
  ['waits for the start, in a simulator without a pace car', 'pre', null, true],
  ['races there', 'racing', null, false],
] as const)('a field that %s has a race before it: %s, %s', (_, racePhase, paceMode, isBefore) => {
  const session = { ...emptySimState(), subSessionId: 7, sessionKind: 'race', racePhase, paceMode };
  expect(preRaceSubject(session as unknown as SessionPayload) !== null).toBe(isBefore);
});
