/*
 * Runs made-up replies through the mappers and checks what comes out, with no client or network
 * between. The standings test goes the whole way from a reply to the championship's confirmed
 * points; the others cover the roster, the labels and grouping of rounds, and the points table.
 * Times are counted from a fixed moment, so the results don't hang on the clock.
 */
import { expect, test } from 'vitest';
import { defaultPointsRules, emptyChampionshipStore } from '#common/domain/league/points.ts';
import { championshipStandings } from '#common/league/points/standings.ts';
import { mapYazrekRoster } from './mapRoster.ts';
import { pointsFromYazrekSeason } from './mapSeason.ts';
import {
  groupRounds,
  mapYazrekSchedule,
  nextScoringRound,
  roundClassLabel,
  scoringProvenance,
} from './seasonRounds.ts';
import { standingsToChampionship } from './standingsToChampionship.ts';

/**
 * The id is of unknown type so that a test can also pass one that isn't text.
 */
const driver = (iRacingId: unknown, displayName = '') => ({ iRacingId, displayName });

test('the table on air shows exactly the service’s points, in its order', () => {
  const result = (id: string, totalPoints: number, events: number[], position?: number) => ({
    driver: driver(id, `Driver ${id}`),
    totalPoints,
    position,
    eventResults: events.map((points, index) => ({ eventNumber: index + 1, points, finishPosition: 1 })),
  });
  // Three good drivers and three to skip: 'x' is no number, the id 4 isn't text and so counts as
  // missing, and '1' comes a second time. The blanks around ' 2 ' are trimmed.
  const results = [
    // 0.1 + 2.7 is no 2.8 in binary.
    ...[result('1', 2.8, [0.1, 2.7]), result(' 2 ', 100, [30, 60]), result('3', 7, [], 1)],
    ...[{ driver: driver('x') }, { driver: driver(4) }, result('1', 5, [])],
  ];
  // Only one event has a name, so the second round must find its own label.
  const standings = { standings: { driverStandings: [{ results }], events: [{ name: 'Opener' }] } };
  const base = emptyChampionshipStore();
  const rules = { ...base.config, qualifiesFrom: [{ championshipId: 'feeder', topN: 3 }] };
  const { store, skipped } = standingsToChampionship(
    { standings, points: defaultPointsRules() },
    { ...base, config: rules },
  );
  expect(skipped.map(({ reason }) => reason)).toEqual(['badId', 'noId', 'duplicate']);
  // Drivers 1 and 2 have results in both rounds. The adjustment has two rows because driver 2
  // lacks 10 of his 100 points and driver 3 all of his 7, while the rounding error of driver 1
  // must not make a third.
  expect(store.rounds.map(({ label, rows }) => `${label}: ${rows.length}`)).toEqual([
    ...['Opener: 2', 'Round 2: 2', 'Season adjustment: 2'],
  ]);
  // The base's qualifying rule must not carry over into a championship that comes from the
  // service.
  expect(store.config.qualifiesFrom).toBeUndefined();
  const { drivers } = championshipStandings(store.config, store.rounds, null, new Map());
  expect(Object.fromEntries(drivers.map((row) => [row.custId, row.confirmedPoints]))).toEqual({
    1: 2.8,
    2: 100,
    3: 7,
  });
  // A reply without standings gives an empty championship instead of an error.
  expect(standingsToChampionship({ standings: {}, points: defaultPointsRules() }, base).store).toMatchObject({
    rounds: [],
    config: { entries: [] },
  });
});

test('a driver who stands on two cars keeps the first', () => {
  const { rows, skipped } = mapYazrekRoster({
    entries: [
      {
        carNumber: '7',
        name: 'Red',
        className: 'PRO',
        drivers: [{ ...driver('1', 'Ann'), country: 'GER' }, {}],
      },
      { carNumber: '8', name: 'Blue', drivers: [driver('1', 'Ann'), { ...driver('2'), firstName: 'Bo' }] },
    ],
  });
  // Ann keeps car 7 with its team and class. Bo has no display name, so his first name serves; GER
  // is read as DE.
  expect([...rows.values()]).toEqual([
    { custId: 1, carNumber: '7', displayName: 'Ann', team: 'Red', carClass: 'PRO', country: 'DE' },
    { custId: 2, carNumber: '8', displayName: 'Bo', team: 'Blue' },
  ]);
  // In the order of the entries: the empty record on the first car, then Ann's second appearance.
  expect(skipped).toEqual([
    { reason: 'noId', carNumber: '7' },
    { reason: 'duplicate', carNumber: '8', name: 'Ann', rawId: '1' },
  ]);
});

// A label needs names that share their beginning and differ in a class. Equal names, a name
// without a class, plain different words and a blank name give none.
test.each<[string[], string | undefined]>([
  [['Round 3 - PRO', 'Round 3 - AM'], 'PRO/AM'],
  [['Sprint GT3', 'Sprint GT4', 'Sprint GT4'], 'GT3/GT4'],
  [['Round 3', 'Round 3'], undefined],
  [['Round 3', 'Round 3 PRO'], undefined],
  [['Day', 'Night'], undefined],
  [['Round 3', ''], undefined],
])('classes of %j', (names, label) => {
  expect(roundClassLabel(names.map((name) => ({ name }))).label).toBe(label);
});

test('events at one time are one round; a round counts as run some hours after its start', () => {
  const hour = 3_600_000;
  const now = Date.UTC(2026, 4, 20);
  const event = (name: string, hours: number, raceResultsLoaded = false) => ({
    name,
    raceResultsLoaded,
    eventDate: new Date(now + hours * hour).toISOString(),
  });
  // Two events share each of the first two start times. Only one of the two classes in round Two
  // has results, so that round is run but not scored.
  const rounds = groupRounds({
    events: [
      ...[event('One - PRO', -400, true), event('One - AM', -400, true)],
      ...[event('Two - PRO', -200, true), event('Two - AM', -200)],
      ...[event('Three', -1), event('Four', 100)],
    ],
  });
  // Two is completed by its age though a class is missing. Three began an hour ago and isn't
  // completed yet.
  expect(mapYazrekSchedule(rounds, now).rounds).toMatchObject([
    { round: 1, name: 'One', extra: 'PRO/AM', completed: true },
    { round: 2, name: 'Two', completed: true },
    ...[
      { name: 'Three', completed: false },
      { name: 'Four', completed: false },
    ],
  ]);
  // Two rounds run less one scored leaves one behind.
  expect(scoringProvenance(rounds, now, 25)).toMatchObject({
    roundsTotal: 4,
    roundsRun: 2,
    roundsScored: 1,
    roundsBehind: 1,
    lastScoredRound: 1,
    lastScoredLabel: 'One',
    lastScoredAtMs: now - 400 * hour,
  });
  expect(nextScoringRound(rounds, now)).toMatchObject({ round: 3, name: 'Three', hasArt: false });
  // By then Four, which starts 100 hours after now, lies 100 hours back and no round is left.
  expect(nextScoringRound(rounds, now + 200 * hour)).toBeNull();
});

test('takes the points that count for everybody', () => {
  // The limited table stands first, so taking simply the first one would fail here.
  const eventPointsDriver = [
    { appliesToClass: 'PRO', points: [9] },
    { appliesToClass: null, points: [50, 'x', 40] },
  ];
  const season = { season: { points: { eventPoints: { eventPointsDriver } } } };
  const base = { ...defaultPointsRules(), polePoints: 3, dropWorst: 2 };
  expect(pointsFromYazrekSeason(season, base)).toMatchObject({
    positionPoints: [50, 40],
    polePoints: 0,
    dropWorst: 0,
  });
  // Without a points table the base's places stay.
  expect(pointsFromYazrekSeason({}, base).positionPoints).toEqual(base.positionPoints);
});
