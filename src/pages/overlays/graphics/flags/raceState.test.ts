/*
 * Tests of what the flag graphics derive from the state of a race: stage counts, the light panel,
 * the dial and the status strip. The two tables feed one row at a time through stageStatus or
 * boardSource and boardFace, and squeeze the result into a short text to compare. The strip's
 * tests build cells with statusCells, pass some of them on through cellsBesideTower, and read them
 * back with weatherLine and metaOf. Sessions there start from the shared demo payload, so a test
 * spells out the fields that its result hangs on.
 */
import { expect, test } from 'vitest';
import type { CarFlag, SessionKind, SimFlag } from '#common/domain/enums.ts';
import type { TowerFamily } from '#common/domain/themes/registry.ts';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { boardFace, boardSource } from './boardFaces.ts';
import { type DialSession, dialShare } from './dialShare.ts';
import { type StageRace, stageStatus } from './stageStatus.ts';
import { cellsBesideTower, metaOf, statusCells, weatherLine } from './statusCells.ts';

// biome-ignore format: one race a line
test.each<[string, Partial<StageRace>, string]>([
  ['58 of 200', { sessionLapsRemaining: 143 }, 'stage 1, 3 to go'],
  ['the last lap of a stage', { sessionLapsRemaining: 141 }, 'stage 1, 1 to go'],
  ['the first lap of the next', { sessionLapsRemaining: 140 }, 'stage 2, 1/60'],
  ['the final stage', { sessionLapsRemaining: 80 }, 'final, 1/80'],
  ['its end', { sessionLapsRemaining: 4 }, 'final, 4 to go'],
  ['the white flag', { sessionLapsRemaining: 2, flag: 'white' }, 'final, 1 to go'],
  ['the white flag before the last stage', { sessionLapsTotal: null, sessionLapsRemaining: null, firstCarLap: 110, flag: 'white' }, 'stage 2, 1 to go'],
  ['a race of unknown length', { sessionLapsTotal: null, sessionLapsRemaining: null, firstCarLap: 130 }, 'final, 10/null'],
  ['a replay of lap 130', { sessionLapsTotal: null, sessionLapsRemaining: null, firstCarLap: 130, liveLap: 150 }, 'final, 30/null'],
  ['before the start', { phase: 'pre' }, 'none'],
  ['the winner is home', { phase: 'checkered', hasFinished: true, sessionLapsRemaining: 0 }, 'none'],
  ['practice', { kind: 'practice' }, 'none'],
])('stages: %s', (_, patch, text) => {
  // The patch comes last and wins over the defaults. The lap being run counts: 200 laps with 143
  // remaining is lap 58, and 58, 59 and 60 make "3 to go" in a stage that ends at 60.
  const race = { kind: 'race', phase: 'racing', flag: 'none', hasFinished: false, sessionLapsTotal: 200, sessionLapsRemaining: 150, firstCarLap: null, ...patch } as const;
  const at = stageStatus([60, 120], race);
  // A closing stage is told by its countdown, any other by lap and length. A final stage of
  // unknown length prints as "10/null": lap 130 less the 120 before it.
  const lap = at?.isClosing ? `${at.toGo} to go` : `${at?.lap}/${at?.length}`;
  expect(at ? `${at.isFinal ? 'final' : `stage ${at.stage}`}, ${lap}` : 'none').toBe(text);
});

// biome-ignore format: one panel a line
test.each<[CarFlag, SimFlag, SessionKind, string | null]>([
  ['black', 'green', 'race', 'car fbd-black'],
  ['blue', 'caution', 'race', 'car fbd-blue'],
  ['none', 'caution', 'race', 'global fbd-caution'],
  ['none', 'checkered', 'race', 'global fbd-checkered'],
  ['none', 'checkered', 'qualifying', 'global fbd-ended'],
  ['none', 'none', 'race', null],
])('the light panel shows the flag that counts for the car: %s, %s in %s', (car, track, kind, shown) => {
  // Null means that there is nothing to show. The && below hands it on as it is, so the last row
  // can expect null itself.
  const source = boardSource(car, track, false);
  // The phase stays checkered throughout, so the kind of session alone parts fbd-checkered in a
  // race from fbd-ended in qualifying.
  expect(source && `${source.from} ${boardFace(source, 'pace-car', { kind, phase: 'checkered' }).mod}`).toBe(shown);
});

test('the dial follows the laps of a race by laps, else the time, also for a page that opens late', () => {
  // Time and laps give different shares here, 450 of 900 s and 10 of 40 laps, so a result shows
  // which one was read.
  const timed: DialSession = {
    ...demoTopicPayload.session,
    isTimedSession: false,
    countdownBinding: 'time',
    sessionLapsTotal: 40,
    sessionLapsRemaining: 10,
    sessionTimeRemainingSec: 450,
    longestTimeLeftSec: 900,
  };
  expect(dialShare(timed)).toBe(0.5);
  expect(dialShare({ ...timed, countdownBinding: 'laps' })).toBe(0.25);
  // Qualifying keeps to the time even where laps are the binding countdown.
  expect(dialShare({ ...timed, countdownBinding: 'laps', sessionKind: 'qualifying' })).toBe(0.5);
  // Without a time left the dial is full, not empty.
  expect(dialShare({ ...timed, sessionTimeRemainingSec: null })).toBe(1);
});

test('the status strip says nothing twice and leaves out what is not known', () => {
  // With everything switched on, a text that is missing was left out by a rule or for want of
  // data.
  const shows = { showTemps: true, showCond: true, showSplit: true, showSession: true, showTrack: true };
  // Round label and split are cleared, so that the demo's own can't slip into the results. The
  // translator returns the last part of a key: 'overlay.status.air' reads "air".
  const cellsOf = (session: object, flag: SimFlag = 'green', imperial = false, namesFlags = false) =>
    statusCells(
      {
        session: {
          ...demoTopicPayload.session,
          roundLabel: null,
          split: null,
          trackName: 'Kestrel',
          ...session,
        },
        flag,
        shows,
        imperial,
        namesFlags,
        mode: 'auto',
        lapsToGoFrom: 5,
        finishSeen: false,
        leaderLap: 9,
      },
      (key) => key.split('.').at(-1) ?? key,
    );
  const wet = { airTempC: 20, trackTempC: 30, trackWetness: 4 };
  expect(weatherLine(cellsOf(wet))).toBe('air 20°C · trk 30°C · lightlyWet');
  expect(weatherLine(cellsOf(wet, 'green', true))).toBe('air 68°F · trk 86°F · lightlyWet');
  // An unknown temperature drops its cell, label included, and wetness 0 adds no word for the
  // track.
  expect(weatherLine(cellsOf({ airTempC: 20, trackTempC: null, trackWetness: 0 }))).toBe('air 20°C');
  const laps = {
    countdownBinding: 'laps',
    isTimedSession: false,
    sessionLapsTotal: 16,
    sessionLapsScheduled: 16,
    sessionLapsRemaining: 8,
  };
  // 16 laps with 8 remaining make lap 9, as the lap being run counts.
  expect(cellsOf({ ...laps, sessionTimeRemainingSec: null }).timeMain).toBe('9/16');
  expect(metaOf(cellsOf({}))).toEqual(['race', 'Kestrel']);
  // Without a flag the label is already "race", so the session's name would repeat it.
  expect(metaOf(cellsOf({}, 'none'))).toEqual(['Kestrel']);
  // A look that names flags itself still prints the label while none is out, so the name stays
  // away here too.
  expect(metaOf(cellsOf({}, 'none', false, true))).toEqual(['Kestrel']);
  const qualified = { sessionKind: 'qualifying', racePhase: 'checkered' };
  // The label after qualifying is the session's name even under the checkered flag, hence no
  // second one.
  expect(metaOf(cellsOf(qualified, 'checkered'))).toEqual(['Kestrel']);
  // Here the look puts its own flag name where the label would be, so the session has to be told
  // in the list.
  expect(metaOf(cellsOf(qualified, 'checkered', false, true))).toEqual(['qualifying', 'Kestrel']);

  // Returns label, time and list in one array. In this setup the pylon alone has no clock, and the
  // default session counts laps.
  const beside = (family: TowerFamily, flag: SimFlag, seriesName = '', session: object = laps) => {
    const tower = { family, hasClock: family !== 'pylon' };
    const cells = cellsBesideTower(cellsOf(session, flag), tower, { roundLabel: null, seriesName });
    return [cells.label, cells.timeMain, ...metaOf(cells)];
  };
  // A standard tower names the session and, lacking round and series, the track; its clock covers
  // the time. Only the flag is left to say.
  expect(beside('standard', 'green')).toEqual(['green', null]);
  expect(beside('standard', 'none')).toEqual(['', null]);
  // The series takes the tower's one place for a name, so the track returns to the strip.
  expect(beside('standard', 'green', 'Cup')).toEqual(['green', null, 'Kestrel']);
  // A lap count such as 9/16 has no colon and is dropped even beside a tower without a clock.
  expect(beside('pylon', 'green')).toEqual(['green', null, 'race', 'Kestrel']);
  const timed = { isTimedSession: true, countdownBinding: 'time', sessionTimeRemainingSec: 754 };
  // 754 s is 12:34. The colon marks it as a time, which the pylon doesn't tell, so the strip keeps
  // it.
  expect(beside('pylon', 'green', '', timed)).toEqual(['green', '12:34', 'race', 'Kestrel']);
  expect(beside('standard', 'green', '', timed)).toEqual(['green', null]);
});
