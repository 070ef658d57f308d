// Every point of the catalogue has a value while everything is known, and none of them fails while nothing is.
import { expect, test } from 'vitest';
import { simCar } from '../../../../tests/lib/simCar.ts';
import type { BoundValue } from '../../domain/data/binding.ts';
import { bindingTopics } from '../../domain/data/bindingTopics.ts';
import { enumLabels } from '../../domain/data/enumLabels.ts';
import { dataPointCatalogue } from '../../domain/data/find.ts';
import { itemDataPoints } from '../../domain/data/items.ts';
import type { ItemListSource } from '../../domain/data/listSource.ts';
import type { CarSelector } from '../../domain/data/selectors.ts';
import type { DataPoint, ValueType } from '../../domain/data/types.ts';
import type { SessionPayload, StandingsCar } from '../../domain/live/payloads.ts';
import { emptySimState } from '../../domain/live/simState.ts';
import { mergeSceneConfig } from '../../domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '../../domain/scene/sceneConfig.ts';
import { defaultThemeState } from '../../domain/themes/defaultThemeState.ts';
import { type BindingContext, rowContext } from './context.ts';
import { resolveRepeaterRows } from './repeaterRows.ts';
import { resolveDataPoint } from './resolveDataPoint.ts';

/** Pictures that only pages can find: there an image element asks for them itself. */
const fromPagesOnly = ['makeLogo', 'numberPlate'];
/** The followed car is no way off from itself. */
const ofOthersOnly = ['relativeGap'];

/**
 * The followed car, with a value for whatever the points read from a row. Some numbers work
 * together: last and best lap are both 91.7, which makes a personal best, and a start from 5 with
 * position 2 is a gain of 3 places. The custId 501 and carIdx 1 come back in the penalty, the
 * profiles, the standings and the results, which is how those are found for this car.
 */
const car = simCar(1, {
  carNumber: '7',
  simCarNumber: '207',
  driverName: 'Ana van der Molen',
  custId: 501,
  classId: 2,
  className: 'GT3',
  classColor: '#ff0000',
  classPosition: 2,
  position: 2,
  startPosition: 5,
  lap: 13,
  lapsCompleted: 12,
  lapDistPct: 0.4,
  finish: {
    status: 'running',
    lapsDown: 0,
    gapToWinnerSec: 0.6,
    intervalSec: 0.6,
    classIntervalSec: 0.6,
    source: 'official',
  },
  gapToLeaderSec: 0.6,
  intervalSec: 0.6,
  classIntervalSec: 0.6,
  lastLapTimeSec: 91.7,
  bestLapTimeSec: 91.7,
  bestLapNum: 12,
  bestQualLapTimeSec: 91,
  sectorTimes: [30, 20, 10, 11, 12, 13],
  topSpeedKph: 270,
  avgLapTimeSec: 92,
  paceFlags: 2,
  carFlag: 'blue',
  pitStopCount: 1,
  pitTimeSec: 30,
  pitBoxTimeSec: 12,
  lastPitLap: 6,
  lastPitLaneSec: 30,
  lastPitBoxSec: 12,
  pitCycleDelta: -1,
  pitRoadDelta: 1,
  fastRepairsUsed: 0,
  stintLap: 7,
  stintTimeSec: 640,
  stintCount: 2,
  stintFalloffSec: 0.1234,
  stintCleanLaps: 6,
  gear: 5,
  rpm: 7000,
  tyreCompound: 'S',
  qualTyreCompound: 'M',
  p2pCount: 3,
  p2pActive: false,
  incidentCount: 4,
  iRating: 3200,
  licString: 'A 3.2',
  team: 'Blue Racing',
  teamDrivers: ['Ana van der Molen', 'Bo Lind'],
  country: 'NL',
  division: '1',
  divisionPosition: 1,
  hometown: 'Delft',
});
/**
 * Gives the followed car somebody to be measured against, 0.6 seconds ahead in the same class and
 * on the same lap. What isn't replaced here, such as the intervals and sector times, is the same
 * as in the other row. The custId 500 leads to the first driver of the championship.
 */
const leader: StandingsCar = {
  ...car,
  carIdx: 0,
  custId: 500,
  carNumber: '1',
  simCarNumber: '1',
  position: 1,
  classPosition: 1,
  gapToLeaderSec: 0,
};

/**
 * It belongs to car 1 and isn't cleared, so the two readers of the active penalty have a type and
 * 5 seconds to find. The cues of race control go on with 4 and 5 after its 3, up to the lastSeq of
 * 5.
 */
const penalty = {
  seq: 3,
  carIdx: 1,
  custId: 501,
  carNumber: '7',
  driverName: 'Ana van der Molen',
  type: 'timePenalty',
  seconds: 5,
  laps: 0,
  reason: 'Cut the chicane',
  source: 'operator',
  sessionTime: 100,
  lap: 3,
  at: 1,
  cleared: false,
  revision: 0,
} as const;

/**
 * A race in progress, laid over the empty state. Its blocks point at car 1 by carIdx or at custId
 * 501: the car is eligible and has stopped in the pit cycle, stands in a local yellow zone and has
 * led 9 laps. The cast lets the blocks carry less than their types demand. A new point that reads
 * another field needs a value here, or the first test will find null.
 */
const session = {
  ...emptySimState(),
  sessionKind: 'race',
  racePhase: 'racing',
  subSessionId: 9,
  seriesId: 3,
  seriesName: 'Cup',
  roundLabel: 'Race 1',
  announcement: 'Welcome',
  warmup: true,
  trackName: 'Ring',
  trackId: 12,
  trackType: 'road course',
  trackCategory: 'Road',
  trackCity: 'Delft',
  trackCountry: 'NL',
  trackLengthM: 5891,
  trackNumTurns: 14,
  cornerOverrides: [{ lapPct: 0.1, name: 'T1', dx: 0, dy: 0 }],
  sectorStartPct: [0, 0.5],
  sessionLapsTotal: 40,
  sessionLapsRemaining: 28,
  sessionLapsScheduled: 40,
  raceDistanceCompleted: 12,
  sessionTimeRemainingSec: 1800,
  countdownBinding: 'laps',
  paceMode: 4,
  paceCarIdx: 60,
  pitLane: { state: 'open', source: 'admin' },
  airTempC: 20,
  trackTempC: 31,
  skies: 1,
  precipitation: 0,
  fogLevel: 0,
  relativeHumidity: 0.5,
  windSpeedKph: 9,
  windDirDeg: 90,
  solarAltitudeRad: 0.4,
  stageBoundariesFrozen: [10, 20],
  stageResults: [
    { stage: 1, endLap: 10, top: [{ position: 1, custId: 501, name: 'Ana', carNumber: '7', country: 'NL' }] },
  ],
  raceStats: {
    lapsUnderCaution: 2,
    leadChanges: 1,
    countedFromLap: 1,
    leaders: [{ custId: 501, carNumber: '7', name: 'Ana van der Molen', lapsLed: 9 }],
  },
  pitCycle: {
    seq: 1,
    state: 'open',
    openedAtLap: 6,
    closedAtLap: null,
    eligible: [0, 1],
    stopped: [1],
    stayedOut: [],
    thresholdPct: 50,
    manual: false,
  },
  pitLog: [
    {
      carIdx: 1,
      custId: 501,
      carNumber: '7',
      entryLap: 6,
      exitLap: 7,
      laneSec: 30,
      boxSec: 12,
      green: true,
      cycleSeq: 1,
    },
  ],
  driverChanges: [
    { carIdx: 1, carNumber: '7', fromDriver: 'Bo', toDriver: 'Ana', atLap: 6, atSessionTimeSec: 700 },
  ],
  overtakes: { seq: 1, latest: { attackerCarIdx: 1, defenderCarIdx: 0, classPosition: 2 } },
  raceControl: {
    epoch: 1,
    sessionKey: '9:0:0',
    lastSeq: 5,
    penalties: [penalty],
    cues: [
      { seq: 4, kind: 'localYellow', sessionTime: 1, at: 1, lap: 3, sector: 2, sectorCount: 2, turn: 'T1' },
      { seq: 5, kind: 'green', sessionTime: 1, at: 1, lap: 4, restart: true },
    ],
    localYellows: [
      { sector: 2, sectorCount: 2, turn: 'T1', since: 1, cars: [{ carIdx: 1 }] },
      { sector: 1, sectorCount: 2, turn: null, since: 1, cars: [] },
    ],
    raceTime: { greenSessionTime: 1, elapsedSec: 1200, finished: true, winnerCarIdx: 0, winnerTimeSec: 3600 },
  },
  split: { split: 1, total: 4 },
  driverContext: {
    501: {
      recentForm: [{ finish: 3, start: 2, incidents: 1, irDelta: 20, series: 'Cup', track: 'Ring' }],
      career: [{ category: 'road ', starts: 90, wins: 9, poles: 7, avgFinish: 6.5 }],
    },
  },
  driverProfiles: {
    501: {
      displayName: 'Ana M.',
      nationality: 'nl',
      carNumber: '7',
      team: 'Blue',
      sponsor: 'S',
      hometown: 'Delft',
      bio: 'B',
      highlights: 'H',
      favCar: 'GT3',
      favTrack: 'Ring',
      socials: { twitch: 'a', youtube: 'a', x: 'a', instagram: 'a', tiktok: 'a', discord: 'a' },
    },
  },
  sceneConfig: mergeSceneConfig(defaultSceneConfig, {
    partners: [{ id: 'p', name: 'Partner', logo: 'data:,' }],
    leagueSchedule: { rounds: [{ round: 1, date: '1 May', name: 'Ring', extra: 'Night' }] },
  }),
  theme: {
    ...defaultThemeState,
    brand: {
      leagueName: 'League',
      leagueShortName: 'L',
      season: '1',
      website: 'w',
      teamName: 'T',
      teamColor: '#fff',
    },
    teamTable: { byTeam: { 'Blue Racing': { color: '#00f', logo: 'data:,' } } },
  },
} as unknown as SessionPayload;

/**
 * Both championship rows are made from this one. The row of custId 500 replaces rank and points,
 * so this driver lies 120 - 95 = 25 confirmed points behind. A projected rank of 1 against a
 * confirmed 2 agrees with the moverDelta of 1.
 */
const driver = {
  rank: 2,
  custId: 501,
  displayName: 'Ana',
  carNumber: '7',
  team: 'Blue',
  carClass: 'GT3',
  cup: 'Am',
  country: 'nl',
  confirmedPoints: 95,
  projectedPoints: 101,
  confirmedRank: 2,
  projectedRank: 1,
  moverDelta: 1,
  wins: 1,
  bestFinish: 1,
  roundsCounted: 4,
  droppedPoints: 0,
  aboveCut: true,
  advancing: true,
  eliminated: false,
  classRank: 2,
};

/**
 * The context with a value behind the catalogue's points. The places 3, 5, 4 make a positionChange
 * of 1, the order [0, 1] makes car 1 second to the line, and a gain at 1000 seen at 9000 lies 8
 * seconds back. The derived session values aren't worked out here: they are sampled by type from
 * the catalogue, so a new derived point gets its value without a change to this object.
 */
const everything: BindingContext = {
  session,
  standings: { cars: [leader, car] },
  liveData: {
    flag: 'green',
    startLight: 'go',
    cars: [],
    fastestLap: { carIdx: 1, timeSec: 91.7 },
    fastestSector: null,
    radioTransmitCarIdx: 1,
    cautionCount: 2,
    cautionCausedBy: { carIdx: 1 },
  },
  director: {
    focusedCarIdx: 1,
    camGroupNumber: 4,
    replay: { state: 'playing', speed: 1, slowMotion: false, frame: 1, framesToLive: 900 },
    focusedCar: { speedKph: 210, gear: 5, rpm: 7000, throttle: 1, brake: 0 },
    externalOverrideUntil: null,
    autoShot: { situation: 'battle', carIdx: 1 },
    camCameraState: 8,
  },
  championship: {
    championshipId: 'c',
    sheetSource: { state: 'ready' },
    standings: {
      name: 'Cup',
      phase: 'playoff',
      currentStage: 1,
      currentStageLabel: 'Semi-final',
      cutLine: 8,
      projected: true,
      drivers: [{ ...driver, custId: 500, rank: 1, confirmedRank: 1, confirmedPoints: 120 }, driver],
      teams: [
        {
          rank: 1,
          teamKey: 'blue',
          displayName: 'Blue',
          confirmedPoints: 90,
          projectedPoints: 99,
          confirmedRank: 1,
          projectedRank: 1,
          moverDelta: 0,
        },
      ],
    },
  },
  history: {
    sessionKey: '9:0',
    laps: [{ carIdx: 1, custId: 501, laps: [{ lap: 1, timeSec: 92, sectors: [30, 31, 31] }] }],
    stints: [
      {
        carIdx: 1,
        carNumber: '7',
        driver: 'Bo Lind',
        stintCount: 1,
        laps: 6,
        timeSec: 550,
        endedAtLap: 6,
        pitLaneSec: 30,
        pitBoxSec: 12,
      },
    ],
    incidents: [
      {
        id: 1,
        kind: 'contact',
        lap: 3,
        sessionTime: 1,
        carNumber: '7',
        driverName: 'Ana',
        otherCarNumber: '1',
        causedCaution: true,
      },
    ],
  },
  positionHistory: {
    sessionKey: '9:0',
    history: { anchorLap: 0, cars: { 1: { start: 5, pos: [3, 5, 4], cls: [] } } },
  },
  results: {
    sessionResults: [
      {
        sessionNum: 0,
        label: 'Race',
        kind: 'race',
        current: true,
        rows: [
          {
            position: 1,
            classPosition: 1,
            carIdx: 1,
            custId: 501,
            country: 'NL',
            carNumber: '7',
            driverName: 'Ana',
            classId: 2,
            className: 'GT3',
            classColor: '#f00',
            lapsComplete: 12,
            bestLapTimeSec: 91.7,
            gapToWinnerSec: 0,
            lapsDown: 0,
            dsq: false,
            disconnected: false,
          },
        ],
      },
    ],
  },
  showcaller: {
    v: 1,
    sessionKey: '9:0',
    qualifying: {
      active: true,
      mode: 'auto',
      sectors: 3,
      nextToLine: [0, 1],
      classes: [],
      cars: [
        {
          carIdx: 1,
          custId: 501,
          classId: 2,
          phase: 'hot',
          lapStart: 1,
          sector: 1,
          splits: [],
          states: [],
          deltas: [],
          onPace: { pos: 2, poleDelta: 0.25, improving: true, pbDelta: -0.5 },
          best: 91,
          result: { seq: 1, kind: 'improved', lapTime: 91, pos: 2, delta: -0.5, splits: [], states: [] },
        },
      ],
    },
  },
  listRow: 2,
  derived: Object.fromEntries(
    dataPointCatalogue
      .filter((point) => point.scope === 'session' && point.derived)
      .map(({ key, valueType }) => [key, sampleOf(valueType)]),
  ),
  triggers: { pit: { instances: [{ carIdx: 1, value: 'in', snap: { lap: 12 } }] } },
  placeChanges: { now: 9000, byCar: new Map([[1, { dir: 'up', at: 1000 }]]) },
};
/**
 * A car's last change of place went one way, so secSincePlaceGained and secSincePlaceLost can't
 * both have a value in one context. This one turns the change round for the second of them.
 */
const fellBack: BindingContext = {
  ...everything,
  placeChanges: { now: 9000, byCar: new Map([[1, { dir: 'down', at: 1000 }]]) },
};

/**
 * Serves as the value of derived points and also as the measure of a type. Since expectValueOf
 * compares by typeof, one number is enough for the three numeric types, and the remaining ones are
 * strings. A flag gets a real one.
 */
function sampleOf(type: ValueType): BoundValue {
  if (type === 'boolean') return true;
  return type === 'number' || type === 'timeSec' || type === 'gapSec' ? 1 : type === 'flag' ? 'green' : 'x';
}

/**
 * Holds a value against the type that its point declares, and against the labels where the point
 * has a fixed set of values.
 */
function expectValueOf({ scope, key, valueType, values }: DataPoint, value: BoundValue): void {
  // The tests loop over many points, so the name is what tells in a failure which of them it was.
  const name = `${scope}.${key}`;
  // The typeof of null is 'object', which no sample has, so a value that is absent fails here
  // already.
  expect(typeof value, name).toBe(typeof sampleOf(valueType));
  // NaN and the infinities are numbers to typeof and would slip through the check above.
  if (typeof value === 'number') expect(Number.isFinite(value), name).toBe(true);
  // A value without an entry in the label table fails, which keeps the table in step with what the
  // readers return.
  if (values)
    expect(
      enumLabels[values].map((entry) => entry.value),
      name,
    ).toContain(value);
}

/**
 * One shape of binding for points of different scopes. It follows the focused car, and 'pit' is
 * the key under which the full context keeps its one trigger.
 */
function resolve({ scope, key: field }: DataPoint, context: BindingContext): BoundValue {
  const selector: CarSelector = { type: 'focused' };
  return resolveDataPoint({ scope, field, selector, trigger: 'pit' }, context);
}

test('every point has a value of its type while everything is known', () => {
  for (const point of dataPointCatalogue) {
    // The full context holds a place won, so the point about a place lost needs the other one.
    const context = point.key === 'secSincePlaceLost' ? fellBack : everything;
    const value = resolve(point, context);
    // The exceptions must be null and aren't just passed over. A point that gains a value here has
    // to leave its list.
    if ([...fromPagesOnly, ...ofOthersOnly].includes(point.key)) expect(value, point.key).toBeNull();
    else expectValueOf(point, value);
  }
});

// Works each point out twice, once with just the topics that bindingTopics names for it and once
// with the whole context. A reader that consults a payload which isn't named gives another value
// the first time. That can show only where the payload matters, hence several moments.
test('a value needs no other topics than those it is said to change with', () => {
  // These go along whole in the trimmed context, so the comparison says nothing about them;
  // liveData is taken out just to build the caution.
  const { listRow, derived, triggers, placeChanges, liveData } = everything;
  // The flag takes part in whether cars may fight, so the battle points depend on liveData besides
  // the cars.
  const caution = { ...everything, liveData: liveData && { ...liveData, flag: 'caution' as const } };
  const selector: CarSelector = { type: 'focused' };
  // Replaces the followed car and the kind of session while the leader and the other payloads stay
  // as they are.
  const withCar = (changes: Partial<StandingsCar>, sessionKind: SessionPayload['sessionKind']) => ({
    ...everything,
    session: { ...session, sessionKind },
    standings: { cars: [leader, { ...car, ...changes }] },
  });
  // Without a start position the reader falls back on the current position, but only in
  // qualifying. The point then needs the session and not just the standings.
  const qualifying = withCar({ startPosition: null }, 'qualifying');
  // The last lap is marked as a team mate's, and its sectors differ from the car's sectorTimes.
  // The lap and sector points go through withOwnLaps, which takes the session as well as the row.
  const driverChange = withCar(
    { lastLapByTeamMate: true, sectorTimes: [31, 21], lastLapSectors: [30, 20, 10] },
    'race',
  );
  for (const moment of [everything, caution, qualifying, driverChange]) {
    for (const point of dataPointCatalogue) {
      const topics = bindingTopics({ scope: point.scope, field: point.key, selector });
      // A topic has the name of its member in the context, so the named ones can be copied over by
      // key.
      const known = Object.fromEntries(topics.map((topic) => [topic, moment[topic as keyof BindingContext]]));
      const value = resolve(point, { ...known, listRow, derived, triggers, placeChanges });
      const name = `${point.scope}.${point.key} under ${moment.liveData?.flag} in ${moment.session?.sessionKind}`;
      // Compared with toEqual, so a value that is null both times passes as well; the first test
      // is the one that asks for values.
      expect(value, name).toEqual(resolve(point, moment));
    }
  }
  // A row's binding is checked by name, because its topics depend on the field and the scope:
  // custom text needs the two data topics and no standings, while a driver's name needs the
  // standings alone.
  const row = { scope: 'car', selector: { type: 'row' } } as const;
  expect(bindingTopics({ ...row, field: 'custom.text.cd-a.cd-b' })).toEqual(['customData', 'calculatedData']);
  expect(bindingTopics({ ...row, field: 'driverName' })).toEqual(['standings']);
  expect(bindingTopics({ ...row, scope: 'championship', field: 'rank' })).toEqual(['championship']);
  expect(bindingTopics({ scope: 'item', field: 'lap' })).toEqual(['session']);
});

test('no point fails while nothing is known, nor with payloads that hold nothing yet', () => {
  // Payloads that have arrived but are still empty. They take other paths than absent ones:
  // optional chaining stops at undefined, but an empty list goes on to lookups that find nothing.
  const nothingYet: BindingContext = {
    session: { ...emptySimState(), raceControl: null } as unknown as SessionPayload,
    standings: { cars: [] },
    championship: { championshipId: '', standings: null },
    history: { sessionKey: '', laps: [], stints: [], incidents: [] },
    results: { sessionResults: [] },
    showcaller: { v: 1, sessionKey: '', qualifying: null },
    positionHistory: { sessionKey: '', history: null },
  };
  // The fields of lists are included although no row is given, so they have to bear a context
  // without one.
  for (const point of [...dataPointCatalogue, ...itemDataPoints]) {
    // Three stages: no payload, empty payloads, and one filled-in car while the data around it
    // stays empty. The same object is the row's car, which makes lapsOwner hand it back as it
    // stands.
    for (const context of [{}, nothingYet, { ...nothingYet, standings: { cars: [car] }, rowCar: car }])
      expect(() => resolve(point, context), `${point.scope}.${point.key}`).not.toThrow();
  }
});

/**
 * One source for each kind of item in the catalogue. A new kind needs an entry here and data for
 * it in the full context.
 */
const lists: readonly ItemListSource[] = [
  { type: 'carLaps', car: { type: 'focused' } },
  { type: 'carStints', car: { type: 'focused' } },
  { type: 'teamDrivers', car: { type: 'focused' } },
  { type: 'recentForm', car: { type: 'focused' } },
  { type: 'recentIncidents' },
  { type: 'schedule' },
  { type: 'partners' },
  { type: 'sessionResults', session: 'race' },
  { type: 'stageResults', stage: 'latest' },
  { type: 'pitStops' },
  { type: 'driverChanges' },
  { type: 'penalties' },
  { type: 'raceCues' },
  { type: 'teamStandings' },
];

test('every field of every list has a value of its type', () => {
  // Comparing sets ignores order and repeats but works both ways: a kind without a list fails, and
  // so does a list whose kind has no fields.
  expect(new Set(lists.map((list) => list.type))).toEqual(
    new Set(itemDataPoints.map((point) => point.itemKind)),
  );
  for (const list of lists) {
    // One row stands for the whole list, the last one. A list that comes out empty leaves null, so
    // its fields have no row to read from.
    const row = resolveRepeaterRows(list, everything).at(-1) ?? null;
    // Just the fields of this kind are read, since a row of one list doesn't hold those of
    // another.
    for (const point of itemDataPoints.filter(({ itemKind }) => itemKind === list.type))
      expectValueOf(point, resolve(point, rowContext(everything, { row, rowCar: row?.car })));
    // Without payloads a list has no rows; it neither fails nor gives null.
    expect(resolveRepeaterRows(list, {}), list.type).toEqual([]);
  }
});
