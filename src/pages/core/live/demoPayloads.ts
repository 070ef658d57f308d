// An invented race, topic by topic, so that every graphic can be seen and styled without a simulator.
import { defaultPlayoffRules, defaultPointsRules } from '#common/domain/league/points.ts';
import type {
  ChampionshipPayload,
  DirectorPayload,
  LiveDataPayload,
  SessionPayload,
  StandingsCar,
  StandingsPayload,
  TopicPayloads,
} from '#common/domain/live/payloads.ts';
import type {
  OvertakeBlock,
  PenaltyRecord,
  RaceControlBlock,
  ShowcallerCar,
  ShowcallerSnapshot,
} from '#common/domain/live/raceRecords.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { championshipStandings } from '#common/league/points/standings.ts';
import type { ChampionshipRound } from '#common/league/points/types.ts';
import { demoCars, demoFocusedIdx, rounded } from './demoField.ts';
import { demoHistory } from './demoHistory.ts';
import { sampleDriverContext } from './sampleDriverContext.ts';

/**
 * The array is new but the cars in it are the same objects, by which isDemoStandings recognises
 * the field.
 */
const demoStandings: StandingsPayload = { cars: [...demoCars] };

/**
 * Timing is copied from the cars, so both topics agree. The leader has the lowest best lap of the
 * field and can therefore hold the fastest lap without a search. The fastest sector is searched
 * for at index 1 of sectorTimes, and on a tie the car further ahead keeps it.
 */
const demoLiveData: LiveDataPayload = {
  flag: 'green',
  startLight: 'none',
  cars: demoCars.map((car) => ({
    carIdx: car.carIdx,
    position: car.position,
    classPosition: car.classPosition,
    gapToLeaderSec: car.gapToLeaderSec,
    intervalSec: car.intervalSec,
    lastLapTimeSec: car.lastLapTimeSec,
    bestLapTimeSec: car.bestLapTimeSec,
    sectorTimes: car.sectorTimes,
  })),
  fastestLap: { carIdx: row(1).carIdx, timeSec: row(1).bestLapTimeSec ?? 0 },
  fastestSector: demoCars
    .map(({ carIdx, sectorTimes }) => ({ carIdx, sectorNum: 1, timeSec: sectorTimes[1] ?? 0 }))
    .reduce((fastest, next) => (next.timeSec < fastest.timeSec ? next : fastest)),
  radioTransmitCarIdx: null,
  cautionCausedBy: null,
  cautionCount: 0,
};

/**
 * The focused car is also the one that qualifyingCar puts on a fast lap and that uses its
 * push-to-pass in demoCar. Those places have the index 2 written out, so they have to change
 * together with demoFocusedIdx.
 */
const demoDirector: DirectorPayload = {
  focusedCarIdx: demoFocusedIdx,
  camGroupNumber: null,
  replay: { state: 'live', speed: 1, slowMotion: false, frame: null, framesToLive: 0 },
  focusedCar: { speedKph: 248, gear: 5, throttle: 0.92, brake: 0, rpm: 8200 },
  externalOverrideUntil: null,
  camCameraState: null,
};

/**
 * Penalties and cues share one run of numbers: 1 and 3 are penalties, 2 and 4 are cues, and
 * lastSeq is the highest. The standing yellow repeats the sector, turn and time of cue 4. The race
 * clock fits the session too: green at 120 plus 1080 elapsed gives its sessionTime of 1200.
 */
const demoRaceControl: RaceControlBlock = {
  epoch: 1,
  sessionKey: '1:0:0',
  lastSeq: 4,
  penalties: [
    penalty(row(8), {
      seq: 1,
      lap: 5,
      type: 'timePenalty',
      seconds: 5,
      reason: 'Causing a collision',
      sessionTime: 640,
      cleared: true,
      revision: 1,
    }),
    penalty(row(6), {
      seq: 3,
      lap: 9,
      type: 'driveThrough',
      seconds: null,
      reason: 'Speeding in the pit lane',
      sessionTime: 1010,
      cleared: false,
      revision: 0,
    }),
  ],
  cues: [
    { seq: 2, kind: 'green', sessionTime: 900, at: 0, lap: 8, restart: true },
    {
      seq: 4,
      kind: 'localYellow',
      sessionTime: 1100,
      at: 0,
      lap: 11,
      sector: 2,
      sectorCount: 3,
      turn: 'Turn 4',
    },
  ],
  localYellows: [
    {
      sector: 2,
      sectorCount: 3,
      turn: 'Turn 4',
      since: 1100,
      cars: [
        {
          carIdx: row(10).carIdx,
          carNumber: row(10).carNumber,
          driverName: row(10).driverName,
          kind: 'offTrack',
          lapDistPct: 0.41,
        },
      ],
    },
  ],
  raceTime: {
    greenSessionTime: 120,
    elapsedSec: 1080,
    finished: false,
    winnerCarIdx: null,
    winnerTimeSec: null,
  },
};

/**
 * Shows the state after the pass: the attacker already holds fourth place and the defender is
 * fifth, right behind in the same class. The lap is the one that all demo cars are on.
 */
const demoOvertakes: OvertakeBlock = {
  seq: 6,
  latest: {
    seq: 6,
    attackerCarIdx: row(4).carIdx,
    attackerCarNumber: row(4).carNumber,
    defenderCarIdx: row(5).carIdx,
    defenderCarNumber: row(5).carNumber,
    classId: row(4).classId,
    classPosition: row(4).classPosition,
    lap: 12,
    sessionTime: 1150,
  },
};

/**
 * Figures here have to agree with the cars: 40 laps less 29 remaining are the 11 that each car has
 * completed. The blocks for race control and overtakes are constants, so they must be defined
 * above. Theme and scene settings are only defaults, which liveOrDemo replaces with those of a
 * live session that has them.
 */
const demoSession: SessionPayload = {
  sessionTime: 1200,
  subSessionId: 1,
  sessionNum: 0,
  sessionKind: 'race',
  roundLabel: null,
  roundResults: null,
  trackName: 'Preview Raceway',
  trackId: 0,
  trackType: 'road course',
  trackCategory: 'Sports Car',
  trackCity: '',
  trackCountry: '',
  trackLengthM: null,
  trackNumTurns: null,
  seriesId: 0,
  weekendLeagueId: 0,
  seriesName: 'QOR Demo Series',
  cornerOverrides: null,
  trackTempC: 28,
  airTempC: 21,
  trackWetness: 1,
  skies: null,
  precipitation: null,
  fogLevel: null,
  weatherDeclaredWet: false,
  solarAltitudeRad: null,
  isTimedSession: false,
  standingStart: false,
  sessionLapsTotal: 40,
  sessionLapsRemaining: 29,
  sessionLapsScheduled: 40,
  raceDistanceCompleted: null,
  sessionTimeRemainingSec: null,
  countdownBinding: 'laps',
  racePhase: 'racing',
  paceMode: null,
  paceCarIdx: null,
  oneToGreen: false,
  driverChanges: [],
  driverBests: [],
  stageResults: null,
  stageBoundariesFrozen: null,
  raceStats: {
    countedFromLap: 1,
    lapsUnderCaution: 4,
    leadChanges: 2,
    leaders: [8, 3, 1].map((lapsLed, index) => {
      // Places count from 1 and the index from 0, so the laps led belong to first, second and
      // third place in that order.
      const { custId, carNumber, driverName } = row(index + 1);
      return { custId, carNumber, name: driverName, lapsLed };
    }),
  },
  pitCycle: null,
  pitLog: null,
  resultsOfficial: false,
  projectedFreePassCarIdx: null,
  pitLane: { state: 'open', source: 'operator' },
  yazrekActive: false,
  raceControl: demoRaceControl,
  overtakes: demoOvertakes,
  health: null,
  source: null,
  driverContext: sampleDriverContext(demoCars.map(({ custId }) => custId)),
  driverProfiles: null,
  leagueId: 0,
  split: null,
  obsSources: { program: 0, programSizes: [], overlays: [] },
  rosterLoaded: true,
  liveryCacheWarm: true,
  theme: defaultThemeState,
  sceneConfig: defaultSceneConfig,
  themeLinkedDocIds: [],
  announcement: null,
  stewardCue: null,
  chatLines: [],
  raceAdmin: 'unknown',
  activeBumper: null,
};

/**
 * The table is calculated from three invented rounds by the league's own points code and default
 * rules, not written out, so totals and order follow from the results. Previews depend on at least
 * one driver having confirmed points in it.
 */
const demoChampionship: ChampionshipPayload = {
  standings: championshipStandings(
    {
      name: 'Demo Championship',
      points: defaultPointsRules(),
      playoff: defaultPlayoffRules(),
      entries: demoCars.map(({ custId, driverName, carNumber, team }) => ({
        custId,
        displayName: driverName,
        carNumber,
        team: team ?? '',
      })),
      teams: [],
      teamAliases: {},
    },
    [1, 2, 3].map(demoRound),
    null,
    new Map(),
  ),
  championshipId: '',
};

/**
 * Stands apart from demoTopicPayload, so liveOrDemo leaves this topic as it is and only
 * previewFallback shows it. The six cars are the whole first class. Index 2 in nextToLine is the
 * car that qualifyingCar puts on a fast lap, and three sectors match the length of its split
 * lists.
 */
export const demoShowcaller: ShowcallerSnapshot = {
  v: 1,
  sessionKey: 'demo',
  qualifying: {
    active: true,
    mode: 'on',
    sectors: 3,
    nextToLine: [2],
    classes: [],
    cars: demoCars.slice(0, 6).map(qualifyingCar),
  },
};

export const demoTopicPayload = {
  standings: demoStandings,
  liveData: demoLiveData,
  director: demoDirector,
  session: demoSession,
  championship: demoChampionship,
  leagueHistory: demoHistory,
} satisfies Partial<TopicPayloads>;

/** The demo car in that place. */
function row(place: number): StandingsCar {
  // Place 1 is index 0. The constants above call this while the module loads, so a field with
  // fewer than the ten cars they ask for fails at once, not later in a graphic.
  const car = demoCars[place - 1];
  if (!car) throw new Error(`The demo field has no car in place ${place}`);
  return car;
}

/**
 * Who is penalised comes from the car alone: the type of given leaves out those fields, so a
 * caller can't name a driver who doesn't match the car number.
 */
function penalty(
  { carIdx, carNumber, driverName, custId }: StandingsCar,
  given: Omit<PenaltyRecord, 'carIdx' | 'carNumber' | 'driverName' | 'custId' | 'laps' | 'source' | 'at'>,
): PenaltyRecord {
  return { carIdx, carNumber, driverName, custId, laps: null, source: 'operator', at: 0, ...given };
}

/** Everybody finishes one place further back each round; the last one wins. */
function demoRound(n: number): ChampionshipRound {
  return {
    roundId: `demo-${n}`,
    label: `Round ${n}`,
    seasonRound: n,
    playoffStage: null,
    multiplier: 1,
    recordedAt: '',
    rows: demoCars.map(({ custId, team }, index) => {
      // Wraps around the field, so each place is given once a round. With 18 cars, index 0 is
      // first in round 1 and second in round 2, where index 17 wins: (17 + 1) % 18 + 1 = 1.
      const place = ((index + n - 1) % demoCars.length) + 1;
      return {
        custId,
        team: team ?? '',
        finishPos: place,
        classPos: place,
        startPos: place,
        lapsLed: 0,
        fastestLap: false,
        dnf: false,
        dsq: false,
        pointsOverride: null,
      };
    }),
  };
}

/** One car on a fast lap, one that has just taken pole, the others on their way out or in the pits. */
function qualifyingCar({ carIdx, custId, classId, bestLapTimeSec }: StandingsCar): ShowcallerCar {
  const best = bestLapTimeSec ?? 90;
  // The state of a car that is not on a timed lap: even indexes are on their way out, odd ones in
  // the pits. The two special cases below spread this and override what differs.
  const car: ShowcallerCar = {
    carIdx,
    custId,
    classId,
    phase: carIdx % 2 === 0 ? 'out' : 'pit',
    lapStart: null,
    sector: 0,
    splits: [null, null, null],
    states: ['unset', 'unset', 'unset'],
    deltas: [null, null, null],
    onPace: null,
    best,
    result: null,
  };
  if (carIdx === 0) {
    // The lap beats the car's own best by 0.2: 92.46 gives about 92.26. The lists are added in the
    // next line because as const would turn them into readonly tuples.
    const result = { seq: 1, kind: 'pole', lapTime: best - 0.2, pos: 1, delta: 0.087 } as const;
    return { ...car, phase: 'in', result: { ...result, splits: [], states: [] } };
  }
  if (carIdx !== 2) return car;
  // Two sectors are done and the third is running, so index 2 has no split and the state live.
  // Each split is the car's usual share of its best lap less the gain in deltas: 92.66 * 0.32 is
  // 29.651, less 0.08 makes 29.571.
  return {
    ...car,
    phase: 'hot',
    sector: 2,
    splits: [rounded(best * 0.32, 3) - 0.08, rounded(best * 0.36, 3) - 0.05, null],
    states: ['pb', 'overall', 'live'],
    deltas: [-0.08, -0.05, null],
    onPace: { pos: 2, poleDelta: 0.124, improving: true, pbDelta: -0.131 },
  };
}
