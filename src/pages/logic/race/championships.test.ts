/*
 * Checks the rules behind championship tables, shares per band of places, the age of standings and
 * race control messages. Each test feeds small hand-made data straight into the functions and
 * compares the finished texts or bands, so no page or live data is needed. The tests share no
 * state and can run in any order.
 */
import { expect, test } from 'vitest';
import { stewardWords } from '#common/domain/league/stewardTemplates.ts';
import { championshipBands, lastInsideRank, pointsGapText } from './championshipBubble.ts';
import { normalizePositionBands, validatePositionBands } from './positionBands.ts';
import { checkStewardMessage, fillStewardTemplate } from './stewardTemplates.ts';
import {
  type YazrekProvenance,
  yazrekAsOfText,
  yazrekBehindText,
  yazrekShouldShow,
} from './yazrekFreshness.ts';

test('the table falls into bands around its cut', () => {
  const rows = Array.from({ length: 14 }, (_, i) => ({
    rank: i + 1,
    aboveCut: i < 10,
    // Still in the playoffs, wherever the cut is.
    advancing: i !== 8,
    ...(i === 8 && { eliminated: true }),
  }));
  // Points fall by one per rank, so toCut is the distance in ranks: rank 7 has 93 against 90 at
  // the cut, hence "in3".
  const bands = (bubbleSize: number, cutLine = 10) =>
    championshipBands({ rows, cutLine, bubbleSize, pointsOf: ({ rank }) => 100 - rank });
  expect(
    bands(3)
      ?.rows.slice(6)
      .map(({ band, toCut }) => `${band}${toCut}`),
  ).toEqual(['in3', 'bubble2', 'out1', 'bubble0', 'bubble-1', 'bubble-2', 'bubble-3', 'bubble-4']);
  // The season goes on, but without him.
  const ofSeason = rows.map(({ advancing: _, ...row }) => row);
  // Without the advancing flag only distance counts: the bubble ends at rank 13, so rank 14 is
  // out, while above it was still "bubble-4".
  const season = championshipBands({ rows: ofSeason, cutLine: 10, bubbleSize: 3, pointsOf: () => 1 });
  expect(season?.rows.at(-1)?.band).toBe('out');
  // Size 0 also switches off the rule for advancing rows. Rank 9 is eliminated, which leaves nine
  // of the first ten inside and five out.
  expect(bands(0)?.counts).toEqual({ in: 9, bubble: 0, out: 5 });
  expect([bands(2, 0), bands(2, 99)]).toEqual([null, null]);
  const model = bands(3);
  // The answer depends on the order of the bands: with the bubble shown first, the rows that are
  // in come last, and they end at rank 7.
  expect(model && [lastInsideRank(model), lastInsideRank(model, ['bubble', 'in'])]).toEqual([10, 7]);
  // In binary the first difference is slightly more than 0.3, and -0 must not show a sign.
  const gaps = [27.5 - 27.2, -0.5, -0, -7, null];
  expect(gaps.map((gap) => pointsGapText(gap, 'en'))).toEqual(['+0.3', '-0.5', '0', '-7', '']);
  expect(gaps.map((gap) => pointsGapText(gap, 'de'))).toEqual(['+0,3', '-0,5', '0', '-7', '']);
});

test('the cut is at the last driver inside, also where ranks are shared across it', () => {
  const bandsOf = (ranks: number[]) =>
    championshipBands({
      rows: ranks.map((rank) => ({ rank, aboveCut: rank <= 3 })),
      cutLine: 3,
      bubbleSize: 0,
      pointsOf: ({ rank }) => 100 - 10 * rank,
    });
  // No row has rank 3, so the shared rank 2 with 80 points sets the cut: 90 gives +10, 60 gives
  // -20.
  expect(bandsOf([1, 2, 2, 4])?.rows.map(({ band, toCut }) => `${band}${toCut}`)).toEqual([
    'in10',
    'in0',
    'in0',
    'out-20',
  ]);
  expect(bandsOf([1, 2])).toBeNull();
});

test('nobody is on the bubble before the first points, or once a stage of the playoff is over', () => {
  const bandsOf = (isOver: boolean, points: number) =>
    championshipBands({
      rows: [1, 2, 3, 4].map((rank) => ({ rank, aboveCut: rank <= 2, eliminated: isOver && rank > 2 })),
      cutLine: 2,
      bubbleSize: 2,
      pointsOf: () => points,
    })?.rows.map(({ band }) => band);
  // Two ranks on either side of the cut at 2 cover all four rows.
  expect(bandsOf(false, 5)).toEqual(['bubble', 'bubble', 'bubble', 'bubble']);
  // Once everyone beyond the cut is eliminated, the bubble size counts as 0.
  expect(bandsOf(true, 5)).toEqual(['in', 'in', 'out', 'out']);
  expect(bandsOf(false, 0)).toBeUndefined();
});

test('bands of places that make no sense are named and left out, shares scale down to one', () => {
  const band = (from: number, to: number | null, share: number) => ({ from, to, share });
  const settings = (...bands: ReturnType<typeof band>[]) => ({ basis: 'class', bands }) as const;
  const wrong = settings(band(0, 5, 0.5), band(6, 4, 0.2), band(7, null, 1.5), band(9, 12, 0.6));
  // Each issue carries the index of its band; the sum belongs to all of them, so it has null.
  expect(validatePositionBands(wrong).map((issue) => `${issue.code} ${issue.band}`)).toEqual([
    'from 0',
    'to 1',
    'share 2',
    'overlap 3',
    'sum null',
  ]);
  expect(normalizePositionBands(wrong)).toBeNull();
  expect(validatePositionBands(settings(band(1, 1, 0.1), band(2, 3, 0.2), band(4, null, 0.7)))).toEqual([]);
  // The shares 0.9 and 0.6 add up to 1.5 and scale to 0.6 and 0.4. The band with share 0 drops
  // out, but the others keep their original index.
  const usable = normalizePositionBands(settings(band(1, 1, 0.9), band(2, 3, 0), band(4, null, 0.6)));
  expect(usable?.bands.map(({ index, share }) => [index, Math.round(share * 10)])).toEqual([
    [0, 6],
    [2, 4],
  ]);
});

test('the standings say how old they are', () => {
  const DAY = 86_400_000;
  // Months count from 0 here, so 2 is March.
  const at = Date.UTC(2026, 2, 12);
  const season = (fields: Partial<YazrekProvenance>) => ({
    roundsRun: 5,
    roundsScored: 4,
    roundsBehind: 1,
    lastScoredRound: 4,
    lastScoredLabel: null,
    lastScoredAtMs: at,
    ...fields,
  });
  // The age is added from 22 days on; just below that the date stands alone.
  expect(yazrekAsOfText(season({}), at + 21.9 * DAY)).toBe('AFTER ROUND 4 - 12 MAR');
  expect(yazrekAsOfText(season({}), at + 22 * DAY)).toBe('AFTER ROUND 4 - 12 MAR (22 DAYS AGO)');
  expect(
    yazrekAsOfText(season({ lastScoredRound: null, lastScoredLabel: 'Final', lastScoredAtMs: null }), at),
  ).toBe('AFTER FINAL');
  expect([1, 3, 0].map((roundsBehind) => yazrekBehindText(season({ roundsBehind })))).toEqual([
    'ROUND 5 NOT YET SCORED',
    '3 ROUNDS NOT YET SCORED',
    '',
  ]);
  // With one round behind, limit 1 already hides the table and 2 doesn't; 0 sets no limit.
  expect([0, 1, 2].map((limit) => yazrekShouldShow(season({}), limit))).toEqual([true, false, true]);
  expect(yazrekShouldShow(season({ roundsScored: 0 }), 0)).toBe(false);
});

test('race control messages name each car once, and what is still to be chosen', () => {
  const penalty = stewardWords.en.templates.find(({ id }) => id === 'penalty')?.text ?? '';
  // " #7" and "7" are the same car, and the empty number is dropped.
  expect(fillStewardTemplate(penalty, { carNumbers: [' #7', '12', '7', ''] })).toEqual({
    text: 'Cars #7 and #12 will receive a penalty.',
    missing: ['penalty'],
  });
  // {toString} must come out empty rather than find the method every object inherits.
  expect(
    fillStewardTemplate('{cars} {toString}{lap}', { carNumbers: ['1', '2', '3'], lap: ' lap  4 ' }).text,
  ).toBe('Cars #1, #2 and #3 lap 4');
  const said = Object.entries(stewardWords).map(([language, { templates }]) => {
    // One car in English and two elsewhere cover both the singular and the plural wording.
    const carNumbers = language === 'en' ? ['7'] : ['7', '12'];
    return fillStewardTemplate(templates.at(1)?.text ?? '', { carNumbers }, language as 'en').text;
  });
  expect(said).toEqual([
    'Incident involving Car #7 is under investigation.',
    'Vorfall mit Autos #7 und #12 wird untersucht.',
    'Incidente con los coches #7 y #12 bajo investigación.',
    'Incidente com os carros #7 e #12 sob investigação.',
  ]);
  // 117 characters are 2 over, so the limit is 115.
  expect(checkStewardMessage('x'.repeat(117))).toEqual({ fits: false, length: 117, over: 2 });
  expect(checkStewardMessage('  ').fits).toBe(false);
});
