/*
 * Checks the two functions that put the race into words, without drawing anything. Each table row
 * patches a usual case with the few fields that matter to it and gives the expected result. The
 * first table is about the status in the head, the second about the text that pops out beside a
 * row.
 */
import { expect, test } from 'vitest';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { rowGaps } from '#common/race/rowGaps.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { translateIn } from '../../../core/texts/translate.ts';
import { type TouringCarMoment, touringCarStatus } from './touringCarStatus.ts';
import { type PopoutRow, towerRowPopoutText } from './towerRowPopoutText.ts';

/**
 * Fixed to English and free of React, so the expected words can be written out below.
 */
const t = (key: string, vars?: Record<string, string | number>) => translateIn('en', key, vars);
/**
 * Put on the first car, this is what tells "winner home" from "flag out": the phase is "checkered"
 * in both cases.
 */
const finish = { status: 'finished', lapsDown: 0, gapToWinnerSec: 0 } as StandingsCar['finish'];

// The columns are the name, a patch of the session, a patch of the moment, and the result. With 41
// laps left of 40 the head must still say lap 1, and with 43 laps in the session it must stop at
// the 40 that were scheduled.
test.each<[string, Partial<SessionPayload>, Partial<TouringCarMoment>, object]>([
  ['a race over laps', {}, {}, { lap: 12, total: 40 }],
  ['before the start', { sessionLapsRemaining: 41 }, { phase: 'pre' }, { lap: 1, total: 40 }],
  ['more laps than planned', { sessionLapsTotal: 43, sessionLapsRemaining: 1 }, {}, { lap: 40, total: 40 }],
  [
    'a race against the clock',
    { sessionLapsTotal: null, sessionLapsScheduled: null, sessionTimeRemainingSec: 605 },
    {},
    { text: '10:05', isClock: true },
  ],
  [
    'the last lap of such a race',
    { sessionLapsTotal: null, sessionLapsScheduled: null, sessionTimeRemainingSec: 0 },
    { finalLapByClock: true },
    { text: 'Final lap' },
  ],
  ['qualifying, where laps are everybody’s own', {}, { kind: 'qualifying' }, { text: 'Title' }],
  ['the end of qualifying', {}, { kind: 'qualifying', flag: 'checkered' }, { text: 'End of qualifying' }],
  [
    'the flag, before the winner is home',
    { sessionLapsRemaining: 1 },
    { phase: 'checkered' },
    { lap: 40, total: 40 },
  ],
  ['the winner home', {}, { phase: 'checkered', field: [simCar(0, { finish })] }, { text: 'End of race' }],
])('the head tells %s', (_, session, moment, said) => {
  const race: TouringCarMoment = { kind: 'race', phase: 'racing', flag: 'green', field: [simCar(0)] };
  // The comparison covers the whole object, so a text that wrongly carried "isClock" would fail
  // too.
  expect(
    touringCarStatus({ ...demoTopicPayload.session, ...session }, { ...race, ...moment }, 'Title', t),
  ).toEqual(said);
});

/**
 * The last lap of 0 stands for a time that isn't there: it must give an empty text and not 0:00.
 */
const car = simCar(3, {
  gapToLeaderSec: 1.234,
  intervalSec: 0.51,
  lastLapTimeSec: 0,
  bestLapTimeSec: 83.4567,
});

// Times round to three decimals, so 83.4567 s becomes 1:23.457; gaps have one, so 0.51 becomes
// +0.5. The row patch changes derived facts, the car patch raw data.
test.each<
  [stat: Parameters<typeof towerRowPopoutText>[1], Partial<PopoutRow>, Partial<StandingsCar>, string]
>([
  ['gained', { gained: 2 }, {}, '▲2'],
  ['gained', { gained: -3 }, {}, '▼3'],
  ['gained', { gained: 0 }, {}, '—'],
  ['gained', { gained: null }, {}, ''],
  ['last', {}, {}, ''],
  ['best', {}, {}, '1:23.457'],
  ['gap', {}, {}, '+1.2'],
  ['gap', { preGreen: true }, {}, ''],
  ['gap', {}, { position: 1 }, ''],
  ['gap', {}, { position: 999 }, ''],
  ['gap', { gapLapsDown: 2 }, {}, '+2L'],
  ['int', { notRunning: true }, {}, ''],
  ['int', {}, {}, '+0.5'],
  ['stops', {}, { pitStopCount: 2 }, '2'],
  ['fuel', {}, {}, ''],
])('%s pops out as it is known: %j %j', (stat, row, patch, text) => {
  const shown = { ...car, ...patch };
  // The gaps are worked out from the patched car, so a case with position 1 is alone in its field
  // and leads it.
  const usual = {
    t,
    isNonRace: false,
    preGreen: false,
    gapIntDecimals: 1,
    towToDnfSec: 300,
    ...rowGaps(shown, shown.position === 1 ? [shown] : [simCar(0), shown], 'field', false),
    timeDecimals: 3,
    gained: null,
  };
  const context = {
    isNonRace: false,
    inClass: false,
    gapsOf: () => usual,
    gapDecimals: 1,
    gained: new Map(),
    fuel: { ...defaultSceneConfig.strategy.fuel, lapsPerTank: null },
  };
  expect(towerRowPopoutText(shown, stat, { ...usual, ...row }, context)).toBe(text);
});
