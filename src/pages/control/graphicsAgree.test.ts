// One race, told by every graphic: none of them may contradict another one.
import { expect, test } from 'vitest';
import type { DataTextElement } from '#common/document/format/elements.ts';
import type { CarSelector } from '#common/domain/data/selectors.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import {
  type DriverBest,
  emptySimState,
  type FinishRecord,
  type SimCar,
} from '#common/domain/live/simState.ts';
import { renumberVisibleCars } from '#common/domain/scene/excludedEntities.ts';
import { roundFromFinish } from '#common/league/points/liveRound.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { withBestLapDriver, withOwnLaps } from '#common/race/bestLapDriver.ts';
import { fastestLapHolder } from '#common/race/cardContent.ts';
import { fastestCar, fastestCarsOfClasses } from '#common/race/carTables.ts';
import type { BindingContext } from '#common/race/dataPoints/context.ts';
import { resolveDataPoint } from '#common/race/dataPoints/resolveDataPoint.ts';
import { selectCar } from '#common/race/dataPoints/selectCar.ts';
import { withDisqualifiedLast } from '#common/race/disqualified.ts';
import { fieldListedAs, type ListedAs, rowGaps } from '#common/race/rowGaps.ts';
import { sectorTone } from '#common/race/sectorBests.ts';
import { shownCars } from '#common/race/shownRace.ts';
import { createOverlayFromTemplate, templateRegistry } from '#common/templates/registry.ts';
import { simCar } from '../../../tests/lib/simCar.ts';
import { defaultHubMeta } from '../../service/race/hubMeta.ts';
import { liveDataPayload } from '../../service/race/model/liveDataPayload.ts';
import { buildTopicPayload } from '../../service/race/model/payloads.ts';
import { demoTopicPayload } from '../core/live/demoPayloads.ts';
import { translateIn } from '../core/texts/translate.ts';
import { behindClassWinner, behindFirst } from '../logic/boards/boardRules.ts';
import {
  fastestPlacedCar,
  orderByBestLap,
  podiumGroups,
  podiumLapText,
  podiumResultText,
} from '../logic/boards/podiumGroups.ts';
import { placesGained } from '../logic/race/places.ts';
import {
  type GapRow,
  gapText,
  intervalText,
  poleGapText,
  statusGapText,
} from '../logic/race/statusGapText.ts';
import { popoutCellText } from '../logic/tower/popoutCell.ts';
import { towerCell } from '../logic/tower/towerCell.ts';
import { readDataText } from '../overlays/custom/elements/readDataText.ts';
import { norvaneDriverCardModel } from '../overlays/graphics/looks/norvaneCardModel.ts';
import { valueText } from '../overlays/graphics/ticker/tickerTexts.ts';
import { statValue } from '../overlays/timing/analysis/watchStats.ts';
import { hlbMetricText } from '../overlays/timing/horizontal/hlbMetricText.ts';
import { resultGapText } from '../overlays/timing/looks/resultCells.ts';
import { norvaneRow } from '../overlays/timing/norvane/norvaneRows.ts';
import '../overlays/timing/podium/podiumTexts.ts';
import {
  leaderGapText,
  intervalText as readoutInterval,
} from '../overlays/graphics/telemetry/readoutTexts.ts';
import { fastestLapRows } from '../overlays/timing/popups/fastestLapRows.ts';
import type { BoardLoss } from '../overlays/timing/results/contracts.ts';
import { resultsGapText } from '../overlays/timing/results/resultsText.ts';
import '../overlays/timing/results/resultsTexts.ts';
import { type TouringCarRowContext, touringCarCells } from '../overlays/timing/touringCar/touringCarCells.ts';
import { openWheelPopoutTiming, openWheelTiming } from '../overlays/timing/tower/openWheelTiming.ts';
import { roadTowerCellText } from '../overlays/timing/tower/roadTowerCellText.ts';
import type { TowerRowFacts } from '../overlays/timing/tower/useTowerRows.ts';
import { driverRows } from './director/table/driverRows.ts';
import { buildRaceReport } from './report/raceReport.ts';
import { gapText as reportGapText } from './report/reportText.ts';

/**
 * In the order in which they are classified. Several tellers look for the car ahead or the first
 * of a class in it.
 */
type Cars = readonly SimCar[];
type Popout = Parameters<typeof popoutCellText>[2];
/** What a graphic says of each car. */
type Teller = (car: SimCar, cars: Cars) => string | null;

const t: Translate = (key, vars) => translateIn('en', key, vars);
/**
 * Seconds. A car that is gone in these fields has been away for 900, well beyond this limit.
 */
const towToDnfSec = 300;
const figures = { gapDecimals: 1, timeDecimals: 3 };
/**
 * The settings of a race under green that most graphics share. Case for case they must be the
 * same, or two graphics would differ by their settings and not by their reckoning.
 */
const race = { t, isNonRace: false, isQuali: false, preGreen: false, ...figures, towToDnfSec };

/**
 * Joins the gaps of a car with the shared settings, as the texts of the towers read both from one
 * object. `listedAs` tells whom the list holds: the whole field, the field by classes, or one
 * class. The last argument of rowGaps is false for a race; the qualifying test below passes true.
 */
function listed(car: SimCar, cars: Cars, listedAs: ListedAs): GapRow {
  return { ...rowGaps(car, cars, listedAs, false), ...race, gapIntDecimals: 1 };
}

/** A row of the towers, as far as their texts of gaps ask for it. */
function towerRow(car: SimCar, cars: Cars, listedAs: ListedAs): TowerRowFacts {
  // The cast hides that most facts of a real row are absent. A cell that begins to read another
  // one gets undefined here, so the field has to be added to this object.
  const row = { ...listed(car, cars, listedAs), car, name: () => '', opStatus: null, swapGapInt: false };
  return row as unknown as TowerRowFacts;
}

const pylon =
  (listedAs: ListedAs): Teller =>
  (car, cars) => {
    // The gaps also decide whether the car counts as out. A cell that isn't plain text becomes
    // null, which factOf reads as saying nothing.
    const gaps = rowGaps(car, cars, listedAs, false);
    const cell = towerCell(car, gaps, 'gap', {}, { gapDecimals: 1, out: gaps.notRunning });
    return cell.kind === 'text' ? cell.text : null;
  };
const popout =
  (stat: 'gap' | 'int', listedAs: ListedAs): Teller =>
  (car, cars) => {
    // The cell gets a function and not finished gaps, so that it can ask for those of any car. It
    // works on the same list of cars as the other tellers.
    const gapsOf = (one: SimCar) => rowGaps(one, cars, listedAs, false);
    return popoutCellText(car, stat, { gapsOf, gapDecimals: 1 } as Popout);
  };
const touring =
  (swapGapInt: boolean, listedAs: ListedAs): Teller =>
  (car, cars) => {
    // One cell serves for both figures: with swapGapInt it tells the gap, without it the interval,
    // which is why the tables below call this teller with true for gaps and false for intervals.
    // No figure is popped out beside it.
    const context = {
      ...{ tower: { swapGapInt }, popout: { stat: null } },
      hasNamesake: () => false,
    } as unknown as TouringCarRowContext;
    return touringCarCells(towerRow(car, cars, listedAs), context).time;
  };
/**
 * Asked with swapGapInt for the gap to the first; the table below has no interval for it. The gaps
 * are those of the whole field.
 */
const openWheel =
  (swapGapInt: boolean): Teller =>
  (car, cars) =>
    openWheelTiming(car, {
      t,
      isRace: true,
      racePhase: 'racing',
      decimals: 1,
      swapGapInt,
      gaps: rowGaps(car, cars, 'field', false),
    }).text;
const norvane =
  (gapMode: boolean): Teller =>
  (car, cars) => {
    // Here gapMode true means the gap and false the interval. The limit of 60 seconds is shorter
    // than in the other graphics, but the cars that are gone have been so for 900 and are out by
    // either.
    const { outWord, gap } = norvaneRow(car, cars, {
      kind: 'race',
      phase: 'racing',
      gapMode,
      towToDnfSec: 60,
    });
    // The first car and those with a word for being out have no gap to tell, so whatever stands in
    // the field for it isn't compared.
    return outWord || car.position === 1 ? '' : gap;
  };
/**
 * What the results ask of their board. Anyone who is no longer running counts as a DNF, by the
 * same rowGaps that the towers use, so results and towers can't disagree here about who is out.
 */
const board = (cars: Cars) => ({
  behindFirst: (car: SimCar) => behindFirst(cars, car, false),
  lossOf: (car: SimCar): BoardLoss | null => (rowGaps(car, cars, 'field', false).notRunning ? 'dnf' : null),
  gapDecimals: 1,
});
/**
 * A report on a finished race without official results, so its figures have to come from the cars
 * themselves. Driver bests matter for the fastest lap alone and are left empty elsewhere.
 */
const reportOf = (cars: Cars, driverBests: readonly DriverBest[] = []) =>
  buildRaceReport(
    { sessionKind: 'race', status: 'final', cars, driverBests } as unknown as Parameters<
      typeof buildRaceReport
    >[0],
    {
      official: null,
      raceControlLog: [],
      language: 'en',
      gapDecimals: 1,
      towToDnfSec,
      imperial: false,
      nameOf: (name) => name,
    },
  );

/** The cells for gaps of the graphics that come with the program, each kind once, as if it stood in a row. */
const readyCells = new Map<string, DataTextElement>();
// JSON.stringify serves as a walk through the whole template: the replacer sees every nested
// value, and the resulting string is thrown away. It has to return each part, as whatever it left
// out wouldn't be searched any further.
for (const entry of templateRegistry)
  JSON.stringify(createOverlayFromTemplate(entry, entry.id), (_, part) => {
    if (part?.type !== 'dataText' || !/^race(Gap|Interval)$/.test(part.format)) return part;
    const { binding, format, decimals, formatWords } = part as DataTextElement;
    // Bound to the row in place of its own selector, so each cell can be asked about any car.
    // Cells that differ in nothing but their selector or their looks get the same key below and
    // are kept once.
    const cell = { binding: { ...binding, selector: { type: 'row' } }, format, decimals, formatWords };
    readyCells.set(JSON.stringify(cell), cell as unknown as DataTextElement);
    return part;
  });
/** What all of them say; several facts where they differ. */
const ready =
  (format: string, inMixedField = false, sessionKind = 'race'): Teller =>
  (rowCar, cars) => {
    // A demo session gives the fields that the cells may need; the kind and phase are set over it,
    // as gaps are told differently in qualifying.
    const session = { ...demoTopicPayload.session, sessionKind, racePhase: 'racing' };
    const context = { session, standings: { cars }, rowCar, inMixedField } as unknown as BindingContext;
    const cells = [...readyCells.values()].filter((cell) => cell.format === format);
    // Each text is reduced to its fact first, so "+1 lap" and "+1L" count as one. Cells that
    // contradict each other give something like "+3.4 or +1L", which equals no expected fact and
    // shows both sides in the failure.
    return [...new Set(cells.map((cell) => factOf(readDataText(cell, context).words ?? '')))].join(' or ');
  };

/** By what they measure. Those marked with "time" tell lapped cars in seconds, too. */
const tellers: Readonly<Record<keyof Told, Readonly<Record<string, Teller>>>> = {
  gap: {
    ticker: (car, cars) =>
      valueText('gap', car, rowGaps(car, cars, 'field', false), { ...race, isTerse: false }),
    tower: (car, cars) => gapText(car, listed(car, cars, 'field')),
    'own graphics': (car, cars) => statusGapText('raceGap', car, cars, { ...race, decimals: 1 }),
    'ready graphics': ready('raceGap'),
    'ready graphics of the field': ready('raceGap', true),
    'road tower': (car, cars) => roadTowerCellText('gap', car, towerRow(car, cars, 'classes') as never),
    'pylon tower': pylon('field'),
    'beside the tower': popout('gap', 'field'),
    'touring cars': touring(true, 'field'),
    'open wheel': openWheel(true),
    telemetry: (car, cars) =>
      leaderGapText({ car, gaps: rowGaps(car, cars, 'field', false), gapDecimals: 1 }, ''),
    results: (car, cars) => resultsGapText(car, cars.indexOf(car), board(cars), t),
    'results of Norvane': (car, cars) =>
      // The winner has his race time there.
      car.position === 1 || board(cars).lossOf(car) ? '' : resultGapText(car, car.position, board(cars)),
    'Norvane, time': norvane(true),
    'strip, time': (car, cars) => hlbMetricText(car, 'gap', { ...race, gained: new Map(), field: cars }),
    'driver card of Norvane': (car, cars) => {
      // The big figure of this card isn't a gap in each case. Its label tells: with one that
      // begins with "TO " it is taken, and any other figure is passed over.
      const hero = norvaneDriverCardModel(car, cars).hero;
      return hero && /^TO /.test(hero.label) ? hero.value : '';
    },
  },
  interval: {
    ticker: (car, cars) =>
      valueText('int', car, rowGaps(car, cars, 'field', false), { ...race, isTerse: false }),
    tower: (car, cars) => intervalText(car, listed(car, cars, 'field')),
    'beside the tower': popout('int', 'field'),
    'touring cars': touring(false, 'field'),
    'Norvane, time': norvane(false),
    telemetry: (car, cars) =>
      readoutInterval({ car, gaps: rowGaps(car, cars, 'field', false), gapDecimals: 1 }),
    'strip, time': (car, cars) => hlbMetricText(car, 'interval', { ...race, gained: new Map(), field: cars }),
  },
  classGap: {
    'tower of one class': (car, cars) => gapText(car, { ...listed(car, cars, 'class'), leaderText: '' }),
    'pylon tower of one class': pylon('class'),
    'beside a tower of one class': popout('gap', 'class'),
    'touring cars': touring(true, 'class'),
    podium(car, cars) {
      // Who is out is decided over the whole field, as in the other tellers, and then handed to
      // the grouping.
      const isOut = (one: SimCar) => rowGaps(one, cars, 'field', false).notRunning;
      const best = podiumGroups(cars, isOut).find(({ classId }) => classId === car.classId)?.cars ?? [];
      const index = best.findIndex(({ carIdx }) => carIdx === car.carIdx);
      const [winner] = best;
      // A car that isn't found in the group of its class has no result to tell.
      if (!winner || index < 0) return '';
      // The winner's own word is empty, since the first of a class has no gap. Laps are written
      // here in the short form that factOf knows.
      const words = { decimals: 1, winner: '', lapsDown: (n: number) => `+${n}L` };
      return podiumResultText(behindClassWinner(winner, car, cars, { isNonRace: false }), index, words);
    },
    report(car, cars) {
      const report = reportOf(cars);
      // The report is sorted by classes and its rows are found again by car number, so the numbers
      // within a field have to differ.
      const row = report.classes
        .flatMap(({ rows }) => rows)
        .find(({ carNumber }) => carNumber === car.carNumber);
      return row ? reportGapText(row, report, t) : null;
    },
  },
  classInterval: {
    'tower by classes': (car, cars) => intervalText(car, listed(car, cars, 'classes')),
    'own graphics': (car, cars) => statusGapText('raceInterval', car, cars, { ...race, decimals: 1 }),
    'ready graphics': ready('raceInterval'),
    'road tower': (car, cars) => roadTowerCellText('int', car, towerRow(car, cars, 'classes') as never),
    'beside the tower': popout('int', 'classes'),
    'touring cars': touring(false, 'class'),
    'ones to watch, time': (car, cars) =>
      statValue('interval', { car, net: null }, { cars, gapDecimals: 1 } as never),
  },
};

/** "+2L", "+5.1", or nothing: for the first, and for who is out. */
function factOf(text: string | null): string {
  // Cuts three decimals down to one, so "+0.400" and "+0.4" are the same fact. It cuts and doesn't
  // round: the figures in the fields have one decimal at most, so nothing is lost.
  const said = (text ?? '').trim().replace(/(\.\d)\d\d$/, '$1');
  // Laps are recognised with either sign and in several spellings: "-1 lap", "+1 Laps" and "+1L"
  // all become "+1L". The sign is dropped because graphics differ in it without meaning anything
  // else.
  const laps = /^[+-](\d+) ?l(ap|aps)?$/i.exec(said)?.[1];
  // What is left counts if it begins with a plus. Words such as "DNF" or "PIT" and a negative time
  // become empty, which is why the test for disqualified cars looks at the raw text.
  return laps ? `+${laps}L` : /^\+/.test(said) ? said : '';
}

/** What is true of a car; a graphic without its own words for it says nothing. */
interface Told {
  /**
   * To the first of the whole field.
   */
  gap: string;
  /**
   * To the car ahead in the whole field, of whichever class.
   */
  interval: string;
  /**
   * To the first of its own class.
   */
  classGap: string;
  /**
   * To the car ahead of its own class, over any cars of other classes between them.
   */
  classInterval: string;
}

interface Entry {
  /**
   * In the order of the keys of `tellers`, as the test picks the fact by column. Car 5 of
   * `running` shows the four apart: 1.32 laps behind the first, so "+1L"; 1.3 s behind the car
   * ahead; 8.2 + 1.3 = 9.5 s behind the first of its class; and 1.3 s behind the next of its
   * class. The difference of the gaps to the leader, 105 − 95 = 10, would be wrong for the third.
   */
  told: readonly [gap: string, interval: string, classGap: string, classInterval: string];
  car: SimCar;
}

/**
 * The classId of the slower class. Cars of the quick one keep the class that simCar gives them.
 */
const SLOW = 2;
/**
 * All have the same best lap unless the patch says otherwise, so no gap can come from lap times by
 * mistake. The four facts follow as plain arguments, in the order of Entry.
 */
const entry = (carIdx: number, patch: Partial<SimCar>, ...told: Entry['told']): Entry => ({
  car: simCar(carIdx, { bestLapTimeSec: 80, ...patch }),
  told,
});
/**
 * Splits a distance in laps: 20.46 becomes 20 completed laps and 0.46 of the next one. The seconds
 * are given apart from it, so a lapped car has both, and a graphic must choose laps: car 2 is at
 * 19.3 against 20.5 and reads "+1L", not "+95.0".
 */
const on = (
  laps: number,
  gapToLeaderSec: number | null,
  intervalSec: number | null,
  classIntervalSec: number | null,
) => ({
  lapsCompleted: Math.floor(laps),
  lapDistPct: laps % 1,
  gapToLeaderSec,
  intervalSec,
  classIntervalSec,
});
/**
 * Far beyond both limits for giving up that are used here, 300 and 60 seconds.
 */
const gone = { trackLoc: 'not-in-world', outOfWorldSec: 900 } as const;

/** A slower class is a lap behind, with cars of the quick one between; its last car has given up. */
const running = [
  entry(0, { classPosition: 1, ...on(20.5, 0, null, null) }, '', '', '', ''),
  entry(1, { classPosition: 2, ...on(20.46, 3.4, 3.4, 3.4) }, '+3.4', '+3.4', '+3.4', '+3.4'),
  entry(2, { classId: SLOW, classPosition: 1, ...on(19.3, 95, 92, null) }, '+1L', '+1L', '', ''),
  entry(3, { classPosition: 3, ...on(19.25, 99, 4, 96) }, '+1L', '+4.0', '+1L', '+1L'),
  entry(4, { classId: SLOW, classPosition: 2, ...on(19.2, 103, 4.1, 8.2) }, '+1L', '+4.1', '+8.2', '+8.2'),
  entry(5, { classId: SLOW, classPosition: 3, ...on(19.18, 105, 1.3, 1.3) }, '+1L', '+1.3', '+9.5', '+1.3'),
  entry(6, { classId: SLOW, classPosition: 4, ...on(4, 1490, 1385, 1385), ...gone }, '', '', '', ''),
];

/** The record and the figures that a car has from the winner's flag on. */
const atFlag = (
  status: FinishRecord['status'],
  lapsDown: number | null,
  gapToWinnerSec: number | null,
  intervalSec: number | null,
  classIntervalSec: number | null,
): Partial<SimCar> => ({
  finish: { status, lapsDown, gapToWinnerSec, intervalSec, classIntervalSec, source: 'provisional' },
  ...(gapToWinnerSec !== null && { gapToLeaderSec: gapToWinnerSec }),
  ...(intervalSec !== null && { intervalSec }),
  ...(classIntervalSec !== null && { classIntervalSec }),
});
/**
 * Takes the car from `running` and moves it to a place on the road that fits no result: car 3 is
 * then at 21.9 laps and car 1 at 20.9. A graphic that still measures on the road after the flag
 * fails by that. Figures that the record leaves null stay as they were, so car 4 keeps its
 * interval of 4.1 while its class interval becomes 7.7. Car 5 is two laps down behind one that is
 * one down, so its interval is "+1L" and no longer 1.3 s.
 */
const laterOn = (index: number, patch: Partial<SimCar>, ...told: Entry['told']): Entry => ({
  // Wherever they roll by now.
  car: { ...(running[index]?.car as SimCar), lapsCompleted: 21 - (index % 3), lapDistPct: 0.9, ...patch },
  told,
});

/** The same race in the lap after the flag: car 3 is still on its way to the line. */
const finished = [
  laterOn(0, atFlag('finished', 0, 0, null, null), '', '', '', ''),
  laterOn(1, atFlag('finished', 0, 2.8, 2.8, 2.8), '+2.8', '+2.8', '+2.8', '+2.8'),
  laterOn(2, atFlag('finished', 1, null, null, null), '+1L', '+1L', '', ''),
  laterOn(3, atFlag('running', 1, null, null, null), '+1L', '+4.0', '+1L', '+1L'),
  laterOn(4, atFlag('finished', 1, null, null, 7.7), '+1L', '+4.1', '+7.7', '+7.7'),
  laterOn(5, atFlag('finished', 2, null, null, null), '+2L', '+1L', '+1L', '+1L'),
  laterOn(6, atFlag('retired', null, null, null, null), '', '', '', ''),
];

/** As if the quick class weren't there. */
const withoutTheQuick: Entry[] = [
  ['', '', '', ''],
  ['+7.7', '+7.7', '+7.7', '+7.7'],
  ['+1L', '+1L', '+1L', '+1L'],
  ['', '', '', ''],
].flatMap((told, index) => {
  const all = finished.map(({ car }) => car);
  // The cars are renumbered over the field that is left, and the facts above follow that order.
  // The second, car 4, is now 7.7 s behind the first in all four columns, and car 5 has 2 − 1 = 1
  // lap to it.
  const car = renumberVisibleCars(
    all,
    all.filter(({ classId }) => classId === SLOW),
  )[index];
  // A missing car is left out here, and with it its facts.
  return car ? [{ car, told: told as unknown as Entry['told'] }] : [];
});

/** The cars of a finished race as pages get them. */
function asPublished(cars: SimCar[]): SimCar[] {
  // Goes the way of the service: disqualified cars are put last first, and then the payload is
  // built from that order. The phase is the cooldown, so the flag has fallen for all who use this.
  const state = { ...emptySimState(), sessionKind: 'race' as const, racePhase: 'cooldown' as const, cars };
  return buildTopicPayload('standings', withDisqualifiedLast(state)).cars;
}

/** Its last car was first at the line. */
const withoutTheWinner = (() => {
  // He keeps the record of his win and gets the flag for disqualification on top. Nobody may be
  // measured to him afterwards, although his figures are still the best ones.
  const [winner, ...others] = finished.map(({ car }) => car);
  const cars = [{ ...(winner as SimCar), carFlag: 'dsq' as const }, ...others];
  return asPublished(cars);
})();

/** The simulator has put him last by itself, with the time that he drove. */
const officially = asPublished(
  withoutTheWinner.map((car) =>
    car.carFlag === 'dsq'
      ? { ...car, position: 7, classPosition: 3, gapToLeaderSec: -3, ...atFlag('finished', 0, -3, 4, 4) }
      : car,
  ),
);

/** Nobody has seen the flag, and the winner alone has crossed the line since. */
const stopped = running.map(({ car, told }) => {
  // Each car is set back by 0.48 of a lap. The first is then at 20.02 and the second at 19.98:
  // their completed laps differ by one, but the road between them is still 0.04 of a lap. The
  // facts stay those of `running`, so whoever counts completed laps alone says "+1L" where "+3.4"
  // is true.
  const laps = car.lapsCompleted + car.lapDistPct - 0.48;
  return { car: { ...car, lapsCompleted: Math.floor(laps), lapDistPct: laps % 1 }, told };
});

/** The second has just lost a lap, and keeps its place until the next timing line. */
const spun = [
  entry(0, { classPosition: 1, ...on(20.5, 0, null, null) }, '', '', '', ''),
  entry(1, { classPosition: 2, ...on(19.4, null, null, null) }, '', '', '', ''),
  entry(2, { classPosition: 3, ...on(20.3, 15, null, null) }, '+15.0', '+15.0', '+15.0', '+15.0'),
];

/**
 * The facts are unchanged on purpose: a black flag doesn't end the race of car 1, and neither its
 * own gaps nor those of the cars behind may vanish.
 */
const penalised = running.map(({ car, told }, index) => ({
  car: index === 1 ? { ...car, carFlag: 'black' as const } : car,
  told,
}));

/**
 * Both ways to disqualify the winner must lead to the same facts. Car 1 is now first and says
 * nothing, the others are measured to it: car 5 is still two laps down, because car 1 was on the
 * lap of the old winner. The last two lines are for the car that gave up and for the disqualified
 * one.
 */
const disqualified = [withoutTheWinner, officially].map((cars) =>
  [
    ['', '', '', ''],
    ['+1L', '+1L', '', ''],
    ['+1L', '+4.0', '+1L', '+1L'],
    ['+1L', '+4.1', '+7.7', '+7.7'],
    ['+2L', '+1L', '+1L', '+1L'],
    ['', '', '', ''],
    ['', '', '', ''],
  ].flatMap((told, index) => {
    // The index is the place in the published order and not the index of the car, as the
    // disqualified one has moved to the end.
    const car = cars[index];
    return car ? [{ car, told: told as unknown as Entry['told'] }] : [];
  }),
);

/**
 * The keys become part of the test names. Each field goes through every teller, so a new situation
 * needs its cars and four facts for each of them, and nothing else.
 */
const fields = {
  'while it runs': running,
  'with a car under the black flag': penalised,
  'with a car that has just lost a lap': spun,
  'stopped under red': stopped,
  'after the flag': finished,
  'with a class hidden': withoutTheQuick,
  'with the winner disqualified': disqualified[0] ?? [],
  'with the winner disqualified in the official results': disqualified[1] ?? [],
};
/**
 * One case for each field, figure and graphic. `column` is the position of the figure among the
 * keys of `tellers` and picks the matching fact from `told`; changing the order of one without the
 * other would compare gaps with intervals.
 */
const cases = Object.entries(fields).flatMap(([moment, field]) =>
  Object.entries(tellers).flatMap(([what, graphics], column) =>
    Object.entries(graphics).map(([graphic, tell]) => ({ moment, field, what, graphic, tell, column })),
  ),
);

test.each(cases)('$moment, the $what in $graphic', ({ field, graphic, tell, column }) => {
  const cars = field.map(({ car }) => car);
  // Each car is asked with the whole field beside it, and all answers are compared at once, so a
  // failure shows the complete column of a graphic.
  const said = cars.map((car) => factOf(tell(car, cars)));
  const truth = field.map(({ told }, index) => {
    const fact = told[column] ?? '';
    // For graphics with "time" in their name, a fact in laps is replaced by what they said, so
    // that car can't fail. Facts in seconds and empty ones are still compared. The name of a
    // teller is therefore part of the check: the word "time" in it takes lapped cars out.
    return graphic.includes('time') && fact.endsWith('L') ? said[index] : fact;
  });
  expect(said).toEqual(truth);
});

// Picks the two fields by identity, as `fields` holds the very arrays of `disqualified`.
test.each(cases.filter(({ field }) => disqualified.includes(field)))(
  '$moment, that car has no $what in $graphic',
  ({ field, tell }) => {
    const cars = field.map(({ car }) => car);
    const car = cars.find(({ carFlag }) => carFlag === 'dsq') as SimCar;
    // Looks at the raw text. The official result gives that car a gap of −3, and factOf would turn
    // "-3.0" into nothing and hide it. Words are fine, a digit isn't.
    expect(tell(car, cars) ?? '').not.toMatch(/\d/);
  },
);

test('in qualifying every graphic measures to the pole of the class, however many laps were driven', () => {
  // The laps driven grow with the index, 0, 3, 6 and so on, against the order of the times. A
  // graphic that tells laps in qualifying would show them at once.
  const timed = (index: number, classId: number, bestLapTimeSec: number, patch: Partial<SimCar>) =>
    simCar(index, { ...on(3 * index, 0, null, null), classId, bestLapTimeSec, ...patch });
  // The figures are those to the quickest of all, as the field has them. For the slower class they
  // are of no use: 13.8 s for the last car, where 0.7 to the pole of its class is true.
  const behind = (gapToLeaderSec: number, intervalSec: number, classIntervalSec: number | null) => ({
    ...{ gapToLeaderSec, intervalSec, classIntervalSec },
  });
  const cars = [
    timed(0, 1, 80, { classPosition: 1 }),
    // As quick, but later.
    timed(1, 1, 80, { classPosition: 2, ...behind(0, 0, 0) }),
    // Its last lap was deleted.
    timed(2, 1, 80.4, { classPosition: 3, lastLapTimeSec: 79, ...behind(0.4, 0.4, 0.4) }),
    timed(3, SLOW, 93.1, { classPosition: 1, ...behind(13.1, 12.7, null) }),
    timed(4, SLOW, 93.8, { classPosition: 2, ...behind(13.8, 0.7, 0.7) }),
  ];
  // The quickest car of each class, by class, for the tower that measures to it directly.
  const poles = fastestCarsOfClasses(cars);
  const quiet = { ...race, isNonRace: true, isQuali: true };
  // Three decimals, since gaps between lap times are written that way; factOf cuts them to one
  // before they are compared.
  const row = (car: SimCar) => ({ ...rowGaps(car, cars, 'classes', true), ...quiet, gapIntDecimals: 3 });
  const inClass: Readonly<Record<string, (car: SimCar) => string | null>> = {
    tower: (car) => poleGapText(car, poles.get(car.classId), quiet),
    'touring cars': (car) => gapText(car, row(car)),
    'own graphics': (car) => statusGapText('raceGap', car, cars, { ...quiet, decimals: 3 }),
    'ready graphics': (car) => ready('raceGap', false, 'qualifying')(car, cars),
    // The interval may stand among the gaps because in this field both are equal: ahead of each
    // car that isn't on pole stands one with the time of the pole.
    interval: (car) => statusGapText('raceInterval', car, cars, { ...quiet, decimals: 3 }),
    ticker: (car) =>
      valueText('gap', car, rowGaps(car, cars, fieldListedAs(true), true), { ...quiet, isTerse: false }),
    strip: (car) => hlbMetricText(car, 'gap', { ...quiet, gained: new Map(), field: cars }),
    'ones to watch': (car) =>
      statValue('gap', { car, net: null }, { cars, isNonRace: true, inClass: true, gapDecimals: 3 } as never),
    'beside the tower': (car) =>
      popoutCellText(car, 'gap', { gapsOf: row, gapDecimals: 3 } as unknown as Popout),
    'driver card of Norvane': (car) => norvaneDriverCardModel(car, cars, 'qualifying').hero?.value ?? '',
    podium: (car) => {
      // Here the order comes from the best laps and not from the places in the list. If the car
      // isn't found, the index is −1.
      const best = podiumGroups(orderByBestLap(cars, false)).find(({ classId }) => classId === car.classId);
      const index = best?.cars.findIndex(({ carIdx }) => carIdx === car.carIdx) ?? -1;
      // The first reads "POLE", which factOf takes as nothing, like the empty texts of the others.
      return podiumLapText(car, index, best?.cars[0], 3, 'POLE');
    },
  };
  const said = Object.entries(inClass).map(([graphic, tell]) => [
    graphic,
    ...cars.map((car) => factOf(tell(car))),
  ]);
  // Car 1 is as quick as the pole and has a gap of zero, which has to be told and not left empty.
  // Car 2 is measured by its 80.4 and not by the deleted 79. Car 3 is on the pole of its class,
  // and car 4 has 93.8 − 93.1 = 0.7.
  const truth = ['', '+0.0', '+0.4', '', '+0.7'];
  expect(said).toEqual(Object.keys(inClass).map((graphic) => [graphic, ...truth]));
});

/**
 * The best lap of one driver in a car. The customer number is that of the car when the name is
 * that of the driver who sits in it, and 9 for a team-mate, so both can be told apart.
 */
const best = (car: SimCar, driverName: string, bestLapSec: number, atLap: number): DriverBest => ({
  carIdx: car.carIdx,
  carNumber: car.carNumber,
  driverName,
  custId: driverName === car.driverName ? car.custId : 9,
  bestLapSec,
  atLap,
});
/**
 * The rival in each case: 80 s in lap 4, driven by "Driver 2".
 */
const steady = simCar(1, { bestLapTimeSec: 80, bestLapNum: 4 });
/**
 * The car with two drivers: 79 s in lap 3, with "Driver 1" at the wheel now. Who drove that lap
 * follows from the list of bests of each case.
 */
const shared = simCar(0, { bestLapTimeSec: 79, bestLapNum: 3 });

// Each case gives the other car, the expected name and, if needed, the bests of its drivers. In
// the first, 79 s in lap 3 fits the entry of "Who Drove", so the name beside the car, "Driver 1",
// would be wrong. Among the equal laps, lap 4 comes before lap 9 in the case with a start
// position, and the car listed first wins in the one without.
test.each<[string, SimCar, holder: string, bests?: DriverBest[]]>([
  [
    'in a car that two drivers share',
    shared,
    'Who Drove',
    [best(shared, 'Who Drove', 79, 3), best(shared, 'Driver 1', 79.5, 9)],
  ],
  [
    'that a team-mate drove out of the pits, before more rain',
    shared,
    'Who Drove',
    [{ ...best(shared, 'Who Drove', 85, 4), pitLap: { sec: 79, lap: 3 } }, best(shared, 'Driver 1', 86, 9)],
  ],
  ['beside a disqualified car', simCar(0, { bestLapTimeSec: 70, carFlag: 'dsq' }), 'Driver 2'],
  [
    'beside a quicker one that was deleted',
    simCar(0, { bestLapTimeSec: 81, lastLapTimeSec: 70 }),
    'Driver 2',
  ],
  ['beside a driver who has only deleted ones', simCar(0, { lastLapTimeSec: 70 }), 'Driver 2'],
  [
    'driven before an equal one of the leader',
    simCar(0, { bestLapTimeSec: 80, bestLapNum: 9, startPosition: 1 }),
    'Driver 2',
  ],
  ['of two equal ones in qualifying', simCar(0, { bestLapTimeSec: 80, bestLapNum: 9 }), 'Driver 1'],
  ['beside one from qualifying', simCar(0, { bestLapTimeSec: 70, bestLapFromQual: true }), 'Driver 2'],
])('every graphic names the same driver for the fastest lap %s', (_, other, holder, driverBests = []) => {
  // The cars go through the same preparation as for the pages, for a race, before any graphic sees
  // them.
  const cars = shownCars([other, steady], 'race');
  const session = { ...demoTopicPayload.session, driverBests };
  const liveData = liveDataPayload({ ...emptySimState(), cars }, defaultHubMeta);
  const context = { standings: { cars }, session, liveData } as BindingContext;
  // Some graphics name a car and not a driver. This turns the car into the one who drove its best
  // lap, by the same bests.
  const driverOf = (car: SimCar | null | undefined) => car && withBestLapDriver(car, driverBests).driverName;
  // Asks the car of the row whether it holds the fastest lap, as a rule in an own graphic does.
  const isHolder = { scope: 'car', field: 'isFastestLapHolder', selector: { type: 'row' } } as const;
  const told = {
    card: fastestLapHolder([], cars, null, driverBests)?.driverName,
    board: fastestLapRows(cars, driverBests, 1)[0]?.driverName,
    results: driverOf(fastestCar(cars)),
    podium: driverOf(fastestPlacedCar(cars)),
    report: reportOf(cars, driverBests).fastestOverall?.driverName,
    'own graphics': selectCar({ type: 'fastestLapHolder' }, context)?.driverName,
    'rules of own graphics': driverOf(
      cars.find((rowCar) => resolveDataPoint(isHolder, { ...context, rowCar }) === true),
    ),
    points: driverOf(
      cars.find(({ custId }) =>
        roundFromFinish(cars, '', 0, '').rows.some((row) => row.fastestLap && row.custId === custId),
      ),
    ),
  };
  // Expects the one name under each key of `told`, so a graphic that is added there is checked
  // without a further line.
  expect(told).toEqual(Object.fromEntries(Object.keys(told).map((graphic) => [graphic, holder])));
});

// The car is `shared` in each case, with a best of 79. In a race the driver at the wheel has his
// own: 81 after a quicker team-mate, and nothing while he has no lap or just one out of the pits.
// In qualifying the time belongs to the car, and 79 stays whoever drove it.
test.each<[string, SessionPayload['sessionKind'], DriverBest[], sec: number | null]>([
  [
    'after a quicker team-mate',
    'race',
    [best(shared, 'Team Mate', 79, 3), best(shared, 'Driver 1', 81, 9)],
    81,
  ],
  ['in his first lap after one', 'race', [best(shared, 'Team Mate', 79, 3)], null],
  [
    'whose only lap led out of the pits',
    'race',
    [best(shared, 'Team Mate', 79, 3), { ...best(shared, 'Driver 1', 138, 9), isPitLap: true }],
    null,
  ],
  [
    'who was the quicker one',
    'race',
    [best(shared, 'Team Mate', 80, 3), best(shared, 'Driver 1', 79, 9)],
    79,
  ],
  ['whose place a team-mate drove for', 'qualifying', [best(shared, 'Team Mate', 79, 3)], 79],
])('a driver %s has his own best lap beside his name', (_, sessionKind, driverBests, sec) => {
  const session = { ...demoTopicPayload.session, sessionKind, driverBests };
  const context = { standings: { cars: [shared] }, session } as BindingContext;
  // Reads the best lap through a selector, as a graphic does, with or without the car of a row.
  const bound = (selector: CarSelector, rowCar?: SimCar) =>
    resolveDataPoint({ scope: 'car', field: 'bestLapTimeSec', selector }, { ...context, rowCar });
  expect(withOwnLaps(shared, session).bestLapTimeSec).toBe(sec);
  expect(bound({ type: 'byCarNumber', carNumber: shared.carNumber })).toBe(sec);
  // In a row the car keeps its 79 in every case, also where the same car picked by its number
  // shows 81 or nothing.
  expect(bound({ type: 'row' }, shared), 'lists compare cars').toBe(79);
});

test('a driver who has taken over is measured by his own sectors, as by his own laps', () => {
  const lap = [34];
  // The lap has 34 s in its first sector. The best of the car there is 30, by a team-mate, and the
  // best of the driver himself is 34.
  const car = simCar(0, {
    ...{ sectorTimes: lap, sectorBests: [30], ownSectorBests: [34] },
    ...{ lastLapSectors: lap, lastLapTones: ['down'] },
  });
  const session = { ...demoTopicPayload.session, sessionKind: 'race' as const, driverBests: [] };
  // In a race the 34 equals his own best and is a personal one. In qualifying the same 34 is held
  // against the 30 of the car and is slower.
  expect(sectorTone(withOwnLaps(car, session), 0, [30])).toBe('pb');
  expect(sectorTone(withOwnLaps(car, { ...session, sessionKind: 'qualifying' }), 0, [30])).toBe('down');
  const outLap = { ...best(shared, 'Driver 1', 138, 9), isPitLap: true as const };
  const fresh = { ...shared, sectorTimes: [34], sectorBests: [30], ownSectorBests: [34] };
  const driverBests = [best(shared, 'Team Mate', 79, 3), outLap];
  // His only lap led out of the pits, so its 34 doesn't count as a best of his own, although
  // ownSectorBests has it.
  expect(sectorTone(withOwnLaps(fresh, { ...session, driverBests }), 0, [30]), 'his out-lap').toBe('down');
});

// The car is in a new lap with one sector of 17 done, after a last lap of three times 18. In a
// race the sectors have to add up to the last lap beside them, 54; in qualifying the running lap
// is shown.
test.each([
  ['race', [18, 18, 18]],
  ['qualifying', [17, null, null]],
] as const)('in a %s the sectors %j stand beside the last lap', (sessionKind, sectors) => {
  const lastLapSectors = [18, 18, 18];
  const car = simCar(0, { lastLapTimeSec: 54, sectorTimes: [17, null, null], lastLapSectors });
  const session = { ...demoTopicPayload.session, sessionKind, driverBests: [] };
  const context = { standings: { cars: [car] }, session } as BindingContext;
  const selector = { type: 'byCarNumber', carNumber: car.carNumber } as const;
  expect(withOwnLaps(car, session).sectorTimes).toEqual(sectors);
  // The data point for a single sector has to take its time from the same lap as the row of
  // sectors.
  expect(resolveDataPoint({ scope: 'car', field: 'sector1TimeSec', selector }, context)).toBe(sectors[0]);
});

// The 80 s were driven by a team-mate. Beside a name the lap is left empty; in a row, where cars
// are compared, it stays.
test('a driver who has taken over has no last lap beside his name', () => {
  const rowCar = simCar(0, { lastLapTimeSec: 80, lastLapByTeamMate: true });
  const context = { standings: { cars: [rowCar] }, session: demoTopicPayload.session } as BindingContext;
  const bound = (selector: CarSelector, row?: SimCar) =>
    resolveDataPoint({ scope: 'car', field: 'lastLapTimeSec', selector }, { ...context, rowCar: row });
  // Holds without a session, too: the mark on the car is enough.
  expect(withOwnLaps(rowCar, null).lastLapTimeSec).toBeNull();
  expect(bound({ type: 'row' }, rowCar), 'lists compare cars').toBe(80);
  expect(bound({ type: 'byCarNumber', carNumber: rowCar.carNumber })).toBeNull();
});

test('every graphic counts places from the turned grid, and none for a disqualified car', () => {
  // The first four of the heat start in reverse order.
  const cars = asPublished(
    [4, 3, 2, 1, 5].map((startPosition, index) =>
      simCar(index, { startPosition, ...(index === 1 && { carFlag: 'dsq' as const }) }),
    ),
  );
  const gained = { scope: 'car', field: 'placesGained', selector: { type: 'row' } } as const;
  // Three ways to the same number: the movers over the whole field, the report and the data point.
  // Each gets the cars as published, with the disqualified one already at the end.
  const movers = placesGained(cars, 'race', 'racing');
  const report = reportOf(cars).classes.flatMap(({ rows }) => rows);
  const told = {
    movers: (car: SimCar) => movers.get(car.carIdx) ?? null,
    report: (car: SimCar) => report.find(({ carNumber }) => carNumber === car.carNumber)?.gained ?? null,
    'own graphics': (rowCar: SimCar) => resolveDataPoint(gained, { standings: { cars }, rowCar }),
  };
  // The published order is car 0, 2, 3, 4 and then the disqualified 1. From their starts 4, 2, 1
  // and 5 to the places 1 to 4 they gain 3, 0, −2 and 1. The last has null and not a number.
  for (const [graphic, tell] of Object.entries(told))
    expect([graphic, ...cars.map(tell)]).toEqual([graphic, 3, 0, -2, 1, null]);
});

// On its way the car is in lap 40, with 40 − 19 = 21 laps since its stop. At home there is no lap
// 40 any more: it has 39, and 39 − 19 = 20 in the stint.
test.each([
  ['on its way', {}, { lap: '40', stint: '21' }],
  ['at home', { finish: { status: 'finished' } }, { lap: '39', stint: '20' }],
])('every graphic counts the same laps of a car %s', (_, patch, told) => {
  const rowCar = simCar(0, { lap: 40, lapsCompleted: 39, lastPitLap: 19, ...(patch as Partial<SimCar>) });
  const bound = (field: string) => {
    const binding = { scope: 'car', field, selector: { type: 'row' } } as const;
    return String(resolveDataPoint(binding, { standings: { cars: [rowCar] }, rowCar }));
  };
  // The table of the director has the same two counts under names of its own.
  const table = driverRows([rowCar], ['laps', 'sincePit'], race as never)[0]?.cells;
  expect({ lap: bound('lap'), stint: bound('lapsSincePit') }).toEqual(told);
  expect({ lap: table?.laps, stint: table?.sincePit }).toEqual(told);
  expect(popoutCellText(rowCar, 'stintLaps', {} as Popout)).toBe(`L${told.stint}`);
  expect(openWheelPopoutTiming(rowCar, 'stintLaps', race as never).text).toBe(`L${told.stint}`);
});

test('a lap carried over from qualifying is the best lap of the race in no graphic', () => {
  // 71.234 s would be the quicker lap by far, but it was driven in qualifying. The 80 s are the
  // best of the race.
  const [carried, driven] = asPublished([
    simCar(0, { bestLapTimeSec: 71.234, bestLapFromQual: true }),
    simCar(1, { bestLapTimeSec: 80 }),
  ]) as [SimCar, SimCar];
  const popoutRow = { ...race, gaps: rowGaps(carried, [carried], 'field', false), isRace: true } as never;
  // Taken out of the reckoning, so no cell can show the lap because the car was marked as the
  // fastest.
  const row = { ...towerRow(carried, [carried], 'field'), isFastest: false };
  const said = {
    'road tower': roadTowerCellText('best', carried, row as never),
    'pylon tower': towerCell(carried, row, 'bestLap', {}, { gapDecimals: 1, out: false }),
    'beside the tower': popoutCellText(carried, 'best', {} as Popout),
    'open wheel': openWheelPopoutTiming(carried, 'best', popoutRow).text,
    strip: hlbMetricText(carried, 'best', { ...race, gained: new Map(), field: [] }),
    ticker: valueText('best', carried, row, { ...race, isTerse: false }),
    'ones to watch': statValue('best', { car: carried, net: null }, { ...race, lapTimeDecimals: 3 } as never),
  };
  // Some graphics answer with a text and others with an object, so all are searched as one string.
  // 71.234 s would be written as 1:11.
  expect(JSON.stringify(said)).not.toContain('1:11');
  expect(fastestCar([carried, driven])).toBe(driven);
  expect(fastestPlacedCar([carried, driven])).toBe(driven);
});
