/*
 * Checks the pure parts of the track graphics, without rendering: splitting names, the models of
 * the card and the intro, the map and chart geometry, and the timing of the lap. One made-up
 * profile and one race session feed most of the cases, which spread them and change single fields.
 * The expected texts and path strings are exact, so a change of rounding, order or separator shows
 * up here.
 */
import { expect, test } from 'vitest';
import { normaliseSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { readTrackIntroTexts } from '#common/domain/scene/norvane/trackIntro.ts';
import type { TrackProfile } from '#common/domain/tracks.ts';
import { lapMomentAt } from './lapDrawing.ts';
import { nvElevRange, trackArt } from './trackArt.ts';
import { nvMiniOutline, nvTrackFactsModel } from './trackFactsModel.ts';
import { nvTrackModel, type TrackIntroSession } from './trackIntroModel.ts';
import { nvSplitTrackName } from './trackName.ts';

/**
 * The points lie on a straight line from x 0 to 800 at even fractions, so a place on the lap is
 * its fraction times 800: 0.25 is x 200.
 */
const profile: TrackProfile = {
  v: 1,
  trackId: 7,
  name: 'Harbour Ring',
  config: '[Retired] Grand Prix - Short',
  lengthM: 5080,
  dir: 'cw',
  opened: 1964,
  climbM: 31,
  source: 'mockup',
  pit: [],
  ticks: [0, 1],
  sectors: [0.25, 0.5],
  pts: Array.from({ length: 9 }, (_, index) => [index * 100, 0]),
  f: Array.from({ length: 9 }, (_, index) => index / 8),
  elev: [
    [0, 12],
    [0.5, 80],
    [0.75, 10],
    [1, 12],
  ],
  corners: [
    { n: 'Sluice', f: 0.25, dx: -21, dy: -30 },
    { n: 'Heron', f: 0.5, dx: 20, dy: 30 },
  ],
};
/**
 * The length is null so that it comes from the profile, and the blank country must vanish from the
 * place without leaving a separator.
 */
const session: TrackIntroSession = {
  trackName: 'Harbour Ring',
  trackLengthM: null,
  trackNumTurns: 13,
  trackCity: 'Veldmoor',
  trackCountry: ' ',
  sessionKind: 'race',
  racePhase: 'pre',
  sessionLapsScheduled: 30,
  sessionLapsTotal: 30,
  sessionTimeRemainingSec: null,
};
const pole = { driverName: 'Mira Lindqvist', bestQualLapTimeSec: 58.9 };

// Fillers are taken off both ends while more than one word is left, which is why "Motor Speedway"
// keeps "Speedway" as its core. The retired mark goes only from the front.
test.each([
  ['Circuit de Spa-Francorchamps', 'Circuit de', 'Spa-Francorchamps', ''],
  ['[Retired] Daytona  International Speedway', '', 'Daytona', 'International Speedway'],
  ['Daytona [Retired]', '', 'Daytona [Retired]', ''],
  ['Motor Speedway', 'Motor', 'Speedway', ''],
  ['', '', '', ''],
])('%s is called by its core', (name, pre, core, post) =>
  expect(nvSplitTrackName(name)).toEqual({ pre, core, post }),
);

test('the card tells the parts that are on, and leaves out what nobody knows', () => {
  const cards = (off: string[]) => normaliseSceneConfig({ norvaneCards: { off } }).norvaneCards;
  const all = nvTrackFactsModel(profile, session, pole, cards([]));
  expect(all).toMatchObject({ km: '5.080', loc: 'Grand Prix Short · Veldmoor' });
  expect(all.cells.map(({ value }) => value)).toEqual(['13', '31', 'CLOCKWISE', '1964', '58.900']);
  // An unknown climb, year and number of turns each drop their cell, while length and location are
  // switched off by the operator.
  const few = nvTrackFactsModel(
    { ...profile, dir: 'acw', climbM: null, opened: null },
    { ...session, trackNumTurns: null },
    { ...pole, bestQualLapTimeSec: 92.456 },
    cards(['trackFacts.length', 'trackFacts.location']),
  );
  expect(few).toMatchObject({ km: null, loc: '' });
  expect(few.cells.map(({ value }) => value)).toEqual(['ANTI-CW', '1:32.456']);
});

test('a small outline has few points, and keeps the last one', () => {
  const points = Array.from({ length: 1000 }, (_, index) => [index, index % 50] as const);
  const { d, sf } = nvMiniOutline(points);
  // 1000 points give a step of 7, so indexes 0 to 994 make 143 points, and the last one, 999, is
  // added to close the shape.
  expect(d.split('L')).toHaveLength(144);
  // The scale is 84 / 999, as the width is the tighter side. The last point lies 24.5 below the
  // middle, so its y is 35 + 24.5 × 0.084, about 37.1.
  expect(d.endsWith('L84.0,37.1')).toBe(true);
  expect(sf[0]).toBe(0);
});

test("the intro says the operator's words, else the season's, else the simulator's", () => {
  const plain = nvTrackModel(profile, session, null, null, pole);
  expect(plain).toMatchObject({
    kicker: '30 laps',
    title: 'Harbour',
    titleEm: 'Ring',
    loc: 'VELDMOOR',
    tag: '30 laps · 152.4 km',
    headline: ['Harbour', 'Ring'],
    sectors: [0.25, 0.5],
    pole: { label: 'QUALIFYING', name: 'Mira Lindqvist' },
  });
  expect(plain.facts.map(({ label }) => label)).toEqual(['LENGTH', 'TURNS', 'CLIMB', 'DIRECTION', 'OPENED']);
  const texts = readTrackIntroTexts({
    series: 'Touring Cup',
    title: 'Sprint',
    day: 'Sunday',
    laps: 10,
    facts: ['Top speed', 'Grip', 'Cut'].map((label) => ({ label, value: '1' })),
  });
  // The operator's title beats the name of the round, but the round's number still goes into the
  // kicker.
  const own = nvTrackModel(profile, session, texts, { round: 4, name: 'Spring Cup' }, null);
  expect(own).toMatchObject({
    kicker: 'Touring Cup · Round 4 · 10 laps',
    title: 'Sprint',
    titleEm: '',
    pole: null,
    tag: 'Sunday · 10 laps · 50.8 km',
  });
  // Three own facts go in before the year, which makes eight. The cut at six then drops "CUT" and
  // "OPENED".
  expect(own.facts.map(({ label }) => label).slice(4)).toEqual(['TOP SPEED', 'GRIP']);
  const named = (own?: typeof texts) =>
    nvTrackModel(profile, session, own ?? null, null, null, 'Copa Ibérica');
  expect([named().kicker, named(texts).kicker]).toEqual(['Copa Ibérica · 30 laps', 'Touring Cup · 10 laps']);
  // The length of another session isn't that of the race.
  expect(nvTrackModel(profile, { ...session, sessionKind: 'qualifying' }, null, null, null).tag).toBe('');
});

test('the chart makes no mountain of a flat track', () => {
  const range = (...heights: number[]) => nvElevRange(heights.map((height, index) => [index, height]));
  // Rounding outwards gives 0 to 30, which is less than 40. The middle, 16.1, less 20 is rounded
  // down to -10, and the head is 40 above that.
  expect(range(12.4, 19.8)).toEqual([-10, 30]);
  expect(range(100, 180)).toEqual([90, 190]);
});

test('the drawing has its sectors, its labels and what lies below the curve', () => {
  const { secs, sfRot, labs, elev } = trackArt(profile, [0.25, 0.5]);
  // The ends are cut at the exact fractions and here fall on points of the outline, so both appear
  // twice.
  expect(secs[1]).toBe('M200.0,0.0L200.0,0.0L300.0,0.0L400.0,0.0L400.0,0.0');
  expect(sfRot).toBe(90);
  // A shift of -21 is past the limit of 20 and anchors at the end; a shift of exactly 20 isn't,
  // and stays in the middle. The height at 0.25 is halfway between 12 and 80.
  expect(labs.map(({ label, anchor, heightM }) => [...label, anchor, heightM])).toEqual([
    [179, -30, 'end', 46],
    [420, 30, 'middle', 80],
  ]);
  // The start lies 2 m above the lowest place, which is named there.
  expect(elev).toMatchObject({ low: { text: '10 M', anchor: 'start' }, high: { text: '80 M' } });
  // The area starts and ends at the foot of the chart, at 0.25 and 0.5 of its width of 1728.
  expect(elev?.areas[1]).toMatch(/^M432\.0,150\.0L432\.0,.*L864\.0,150\.0Z$/);
  expect(trackArt({ ...profile, elev: [] }, [0.25, 0.5]).elev).toBeNull();
});

test('the lap is drawn in 9 s, and then driven every 14 s', () => {
  expect(lapMomentAt(4500)).toEqual({ position: 0.5, drawn: 0.5 });
  // 2500 ms into a lap of 14,000 ms.
  expect(lapMomentAt(11_500).position).toBeCloseTo(0.1786, 4);
  // 9000 + 14,000 ms is exactly one lap after the drawing, so the car is back at the start while
  // the lap stays drawn.
  expect(lapMomentAt(23_000)).toEqual({ position: 0, drawn: 1 });
});
