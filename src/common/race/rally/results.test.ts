/*
 * Tests the way from JSON text to ranked tables: refusals with their path and message, the normal
 * form of an accepted file, and the places worked out from it. Cases are made by spreading changes
 * over one shared demo event, which is never changed in place. The expected totals therefore
 * depend on the demo's numbers, and change with them.
 */
import { expect, test } from 'vitest';
import { classifyRallyResults } from './classify.ts';
import { rallyDemoResults } from './demoResults.ts';
import { parseRallyResults, validateRallyResults } from './results.ts';

const demo = rallyDemoResults();
const [firstStage, secondStage] = demo.stages;
const [firstResult] = demo.results;
/**
 * Keeps the demo's ids and replaces only the order, so withStages(2, 1) makes ss1 the second
 * stage. The demo has two stages; a third order would yield an entry without ids.
 */
const withStages = (...orders: number[]) => ({
  stages: orders.map((order, index) => ({ ...demo.stages[index], order })),
});
/**
 * Leaves this one result in the file, so the path of a mistake starts at $.results[0].
 */
const withResult = (change: object) => ({ results: [{ ...firstResult, ...change }] });

// Each row has a name, the change, and the path and message expected. 24:01 already fails the
// check of ranges, while 24:00 passes it and fails only when the date is read back. The last row's
// penalty is allowed by itself, but not together with the 100000 ms of driving.
test.each<[string, object, string, string]>([
  ['another version', { schemaVersion: 2 }, '$.schemaVersion', 'Expected 1.'],
  ['an unknown field', { winner: 'me' }, '$', 'Unexpected field.'],
  ['an unknown field within', { source: { ...demo.source, x: 1 } }, '$.source', 'Unexpected field.'],
  ['a list for a record', { source: [] }, '$.source', 'Expected a plain object.'],
  ['a letter too odd', { eventId: 'a/b' }, '$.eventId', 'Expected an identifier.'],
  ['local time', { generatedAt: '2026-10-30T00:00:00' }, '$.generatedAt', 'Expected a UTC ISO timestamp.'],
  ['month 13', { generatedAt: '2026-13-30T00:00:00Z' }, '$.generatedAt', 'Expected a valid UTC timestamp.'],
  ['24:01', { generatedAt: '2026-10-30T24:01:00Z' }, '$.generatedAt', 'Expected a valid UTC timestamp.'],
  [
    '30 February',
    { generatedAt: '2026-02-30T00:00:00Z' },
    '$.generatedAt',
    'Expected a valid calendar date and time.',
  ],
  [
    '24:00',
    { generatedAt: '2026-10-30T24:00:00Z' },
    '$.generatedAt',
    'Expected a valid calendar date and time.',
  ],
  ['no stage', { stages: [] }, '$.stages', 'Expected 1 to 100 entries.'],
  ['a gap between stages', withStages(1, 3), '$.stages', 'Stage order must be contiguous from one.'],
  ['equal orders', withStages(1, 1), '$.stages[1].order', 'Expected a unique one-based stage order.'],
  [
    'a stage twice',
    { stages: [firstStage, { ...secondStage, stageId: 'ss1' }] },
    '$.stages[1].stageId',
    'Duplicate stage occurrence.',
  ],
  [
    'a driver twice',
    { entrants: [demo.entrants[0], demo.entrants[0]] },
    '$.entrants[1].entrantId',
    'Duplicate entrant.',
  ],
  ['a stranger', withResult({ entrantId: 'x' }), '$.results[0].entrantId', 'Unknown entrant.'],
  ['no such stage', withResult({ stageId: 'x' }), '$.results[0].stageId', 'Unknown stage occurrence.'],
  ['no such status', withResult({ status: 'won' }), '$.results[0].status', 'Unknown result status.'],
  [
    'a finish without a time',
    withResult({ rawDrivingTimeMs: null }),
    '$.results[0].rawDrivingTimeMs',
    'A finished result needs its driving time.',
  ],
  [
    'a second try',
    { results: [firstResult, { ...firstResult, attemptId: 'again' }] },
    '$.results[1]',
    'Multiple scored attempts for one entrant/stage.',
  ],
  [
    'a try counted twice',
    { results: [firstResult, { ...firstResult, stageId: 'ss2' }] },
    '$.results[1].attemptId',
    'Attempt identifier reused for this entrant.',
  ],
  [
    'times beyond all measure',
    withResult({ gamePenaltyMs: 604_800_000 }),
    '$.results[0]',
    'Expected times of at most 604800000 ms together.',
  ],
])('a file with a mistake is refused, and the place named: %s', (_, change, path, message) => {
  // The change replaces whole top-level fields, which is why a case for a nested field spreads the
  // old value itself.
  expect(parseRallyResults(JSON.stringify({ ...demo, ...change }))).toEqual({
    ok: false,
    error: { path, message },
  });
});

test('a file that is no JSON, or has holes, is refused', () => {
  expect(parseRallyResults('{')).toMatchObject({ error: { path: '$', message: 'Expected JSON.' } });
  // Given as a value, since JSON text would turn the holes into null. Its length of 2 is within
  // the limits, so only the check for holes can refuse it.
  const holes = validateRallyResults({ ...demo, stages: new Array(2) });
  expect(holes).toMatchObject({
    error: { path: '$.stages', message: expect.stringMatching(/^Sparse/) },
  });
});

test('stages are put into their order, and times into one form', () => {
  // ss1 gets order 2 and ss2 order 1, so ss2 must come out first. The fraction .4 means 400 ms.
  const file = { ...demo, ...withStages(2, 1), generatedAt: '2026-10-30T01:02:03.4Z' };
  const checked = validateRallyResults(file);
  expect(checked).toMatchObject({
    ok: true,
    value: { generatedAt: '2026-10-30T01:02:03.400Z', stages: [{ stageId: 'ss2' }, { stageId: 'ss1' }] },
  });
});

test('equal times share a place, and who retires keeps his stages but no time', () => {
  const { stages, cumulative, overall } = classifyRallyResults(demo);
  const places = (rows: (typeof overall)['rows']) =>
    rows.map((row) => [row.entrantId, row.rank, row.totalTimeMs, row.gapToLeaderMs, row.status]);
  // demo-a has 100000 + 1000 and so ties with demo-b; the id puts him first. demo-c is third, as
  // two stand before him.
  expect(places(stages[0]?.rows ?? [])).toEqual([
    ['demo-a', 1, 101_000, 0, 'finished'],
    ['demo-b', 1, 101_000, 0, 'finished'],
    ['demo-c', 3, 110_000, 9000, 'finished'],
  ]);
  // 101000 + 90000 is 191000 for demo-a, and 101000 + 92000 is 193000 for demo-b.
  expect(places(overall.rows)).toEqual([
    ['demo-a', 1, 191_000, 0, 'finished'],
    ['demo-b', 2, 193_000, 2000, 'finished'],
    ['demo-c', null, null, null, 'dnf'],
  ]);
  // Nothing is missing, because a 'dnf' on ss2 is a result too. The 110000 ms of ss1 are withheld,
  // though that stage counts as completed.
  expect(overall.rows[2]).toMatchObject({ completedStages: 1, missingStageIds: [], rawDrivingTimeMs: null });
  expect(cumulative[0]?.rows).toEqual(stages[0]?.rows);
  expect(cumulative[1]).toMatchObject({ ...overall, throughStageId: 'ss2' });
  // A class has a ranking of its own.
  expect(stages[0]?.classes.map(({ classId, rows }) => [classId, rows.at(-1)?.rank])).toEqual([
    ['rally2', 1],
    ['historic', 1],
  ]);
});

test('who lacks a stage or a final time stands below those who finished, without a place', () => {
  // Without this result demo-b has ss1 alone and nothing grave, which makes him 'unresolved'.
  const results = demo.results.filter(({ attemptId }) => attemptId !== 'b-2');
  // The filter has made a new array, so this assignment doesn't reach the demo that the other
  // tests share.
  results[0] = { ...results[0], status: 'provisional' } as (typeof results)[0];
  const { rows } = classifyRallyResults({ ...demo, results }).overall;
  // Nobody has finished both stages, so no row has a place, and the order is that of the statuses
  // alone.
  expect(rows.map((row) => [row.entrantId, row.status, row.rank, row.missingStageIds])).toEqual([
    ['demo-a', 'provisional', null, []],
    ['demo-b', 'unresolved', null, ['ss2']],
    ['demo-c', 'dnf', null, []],
  ]);
});
