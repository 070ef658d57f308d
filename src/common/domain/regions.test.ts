/*
 * Plays timelines of claims, releases and ticks through the region arbiter and checks who ends up
 * on air, who waits and whose claim was skipped. The arbiter keeps nothing between calls: each
 * step returns a new state that has to be passed to the next one, and time is whatever the caller
 * says, so no timers are needed. The last cases check how raw claim data is clamped or rejected
 * before it can serve as a rule.
 */
import { expect, test } from 'vitest';
import { arbitrateRegions, emptyRegionState, type RegionEvent, regionsView } from './regionArbiter.ts';
import { normaliseRegionClaim, type RegionClaim } from './regions.ts';

const lowerThird = (priority: number, more: Partial<RegionClaim> = {}): RegionClaim => ({
  region: 'lowerThird',
  priority,
  ...more,
});

/** Runs events at their second and tells who is on air, who waits and who was turned away. */
function play(rules: Record<string, RegionClaim | null>, events: [number, RegionEvent['kind'], string?][]) {
  // Can be shared by all runs, since the arbiter works on a clone of the state it is given.
  let state = emptyRegionState;
  for (const [sec, kind, key = ''] of events) {
    const event: RegionEvent = kind === 'tick' ? { kind } : { kind, key };
    state = arbitrateRegions(state, event, sec * 1000, (name) => rules[name]).state;
  }
  const { regions, skips } = regionsView(state);
  // A region that nobody holds is deleted from the state, so it may be missing here.
  const { onAir = null, queue = [] } = regions.lowerThird ?? {};
  return { onAir, queue, skips: skips.map(({ key, reason }) => `${key} ${reason}`) };
}

test('a free region goes to the first claim, the others wait by priority, equals in order of arrival', () => {
  const rules = { a: lowerThird(50), b: lowerThird(40), c: lowerThird(60), d: lowerThird(40) };
  const events: [number, RegionEvent['kind'], string][] = [
    [0, 'claim', 'a'],
    [1, 'claim', 'b'],
    [2, 'claim', 'd'],
    [3, 'claim', 'c'],
    [4, 'claim', 'a'],
  ];
  // The second claim of "a" changes nothing, as it already holds the place. "c" outranks it but
  // has no `canCutIn`, so it only goes to the head of the queue.
  expect(play(rules, events)).toEqual({ onAir: 'a', queue: ['c', 'b', 'd'], skips: [] });
  expect(play(rules, [...events, [5, 'release', 'a']])).toEqual({ onAir: 'c', queue: ['b', 'd'], skips: [] });
});

test('only a higher priority that may cut in pushes the holder out', () => {
  const a = lowerThird(50);
  const claims: [number, RegionEvent['kind'], string][] = [
    [0, 'claim', 'a'],
    [1, 'claim', 'b'],
  ];
  expect(play({ a, b: lowerThird(60) }, claims).onAir).toBe('a');
  // Equal priority is not enough to cut in, even with `canCutIn`.
  expect(play({ a, b: lowerThird(50, { canCutIn: true }) }, claims).onAir).toBe('a');
  const b = lowerThird(60, { canCutIn: true });
  expect(play({ a, b }, claims)).toEqual({ onAir: 'b', queue: ['a'], skips: [] });
  // With a queue time of 0 the ousted holder can't wait, so it is skipped instead of queued.
  expect(play({ a: { ...a, queueTimeoutSec: 0 }, b }, claims)).toEqual({
    onAir: 'b',
    queue: [],
    skips: ['a preempted'],
  });
});

test('claims are turned away when they wait too long or come back too soon', () => {
  const a = lowerThird(50, { cooldownSec: 20 });
  const b = lowerThird(50, { queueTimeoutSec: 10 });
  // "b" waits from second 1, so at 11 its 10 seconds are used up: the wait must stay below the
  // limit.
  expect(play({ a, b }, [[0, 'claim', 'a'], [1, 'claim', 'b'], [11, 'tick']]).skips).toEqual(['b timeout']); // biome-ignore format: a timeline
  const back = (sec: number) => play({ a }, [[0, 'claim', 'a'], [5, 'release', 'a'], [sec, 'claim', 'a']]); // biome-ignore format: a timeline
  expect(back(24)).toEqual({ onAir: null, queue: [], skips: ['a cooldown'] });
  // "a" left at 5 with a cooldown of 20: 19 seconds later it is still refused, at exactly 20 it is
  // let in.
  expect(back(25)).toEqual({ onAir: 'a', queue: [], skips: [] });
  // A page that is reloaded while its graphic is up.
  expect(play({ a }, [[0, 'claim', 'a'], [5, 'lost', 'a'], [6, 'claim', 'a']]).onAir).toBe('a'); // biome-ignore format: a timeline
});

test('who was turned away and still has something to show comes once the place is free', () => {
  const rules = { a: lowerThird(50), b: lowerThird(50, { queueTimeoutSec: 10, cooldownSec: 20 }) };
  const events: [number, RegionEvent['kind'], string?][] = [
    [0, 'claim', 'a'],
    [1, 'claim', 'b'],
    [11, 'tick'],
    [12, 'again', 'b'],
  ];
  // "again" makes no claim while "a" holds the region, so "b" is not queued anew and its old skip
  // stays.
  expect(play(rules, events)).toEqual({ onAir: 'a', queue: [], skips: ['b timeout'] });
  const free = [...events, [20, 'release', 'a'], [20, 'again', 'b']] as typeof events;
  expect(play(rules, free)).toEqual({ onAir: 'b', queue: [], skips: [] });
  // "b" leaves at 30 and cools until 50, so the claim at 31 is skipped and "again" at 40 is
  // ignored.
  const cooling = [...free, [30, 'release', 'b'], [31, 'claim', 'b'], [40, 'again', 'b']] as typeof events;
  expect(play(rules, cooling)).toEqual({ onAir: null, queue: [], skips: ['b cooldown'] });
  expect(play(rules, [...cooling, [50, 'again', 'b']]).onAir).toBe('b');
  // Whoever may cut in needn't wait for that.
  const urgent = { ...rules, b: { ...rules.b, priority: 60, canCutIn: true } };
  // Under these rules "b" ousts "a" as early as second 1. After its cooldown it does so once more
  // at 50, though "a" took the free region at 41.
  const taken = [...cooling, [41, 'claim', 'a'], [50, 'again', 'b']] as typeof events;
  expect(play(urgent, taken)).toEqual({ onAir: 'b', queue: ['a'], skips: [] });
});

test('a graphic whose claim was taken away frees its region', () => {
  const rules: Record<string, RegionClaim | null> = { a: lowerThird(50), b: lowerThird(50) };
  let state = arbitrateRegions(emptyRegionState, { kind: 'claim', key: 'a' }, 0, (key) => rules[key]).state;
  state = arbitrateRegions(state, { kind: 'claim', key: 'b' }, 0, (key) => rules[key]).state;
  rules.a = { region: 'topBar', priority: 50 };
  // The rule is looked up anew in each step, so this tick finds "a" in the wrong region, moves it
  // to its new one and hands the old one to "b" at once.
  state = arbitrateRegions(state, { kind: 'tick' }, 1000, (key) => rules[key]).state;
  expect(regionsView(state).regions).toEqual({
    lowerThird: { onAir: 'b', queue: [] },
    topBar: { onAir: 'a', queue: [] },
  });
});

test.each([
  [
    { region: 'lowerThird', priority: 500, cooldownSec: -1, canCutIn: 'yes' },
    { priority: 100, cooldownSec: 0 },
  ],
  [
    { region: 'lowerThird', priority: 5, queueTimeoutSec: 900, x: 1 },
    { priority: 5, queueTimeoutSec: 300 },
  ],
])('a claim from a file is brought within its limits', (value, expected) => {
  // Numbers are clamped, while a `canCutIn` that is no boolean and unknown fields are dropped.
  expect(normaliseRegionClaim(value)).toEqual({ region: 'lowerThird', ...expected });
});

// "toString" exists on every object by inheritance, so only a check for own keys rejects it; NaN
// is of type number, but not finite.
test.each([null, {}, { region: 'toString', priority: 1 }, { region: 'topBar', priority: Number.NaN }])(
  'what is no claim gives none: %j',
  (value) => expect(normaliseRegionClaim(value)).toBeNull(),
);
