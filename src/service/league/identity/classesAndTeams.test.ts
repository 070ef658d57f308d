/*
 * Runs the league's classes and the lists of team drivers on plain objects. Most tests follow one
 * path: `classColours` turns roster rows into a catalogue, which `applyClassOverrides` applies to
 * cars and `applyResultClasses` to result rows, at times both to the same objects so that the two
 * can be compared. Cars are reused between calls within a test, which works because both functions
 * copy what they change. Where `toBe` is used, the rule is that a list that needs no change comes
 * back as the same object.
 */
import { expect, test } from 'vitest';
import type { ResultRow } from '#common/domain/live/raceRecords.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { applyClassOverrides, applyResultClasses } from './applyClassOverrides.ts';
import { classCatalogue, classColours } from './rosterClasses.ts';
import { createTeamDriverSightings, resolveTeamDrivers } from './teamDrivers.ts';

/**
 * Unless told otherwise the custId is also the car index, the place overall and the place in
 * class, and the gap to the leader is one less: car 3 is third, 2 s behind. All start in the
 * simulator's class 5 with its default white. The cast allows for the fields that are left out.
 */
const car = (custId: number, fields: Partial<SimCar> = {}) =>
  ({
    custId,
    carIdx: custId,
    driverName: `Driver ${custId}`,
    team: null,
    teamDrivers: null,
    classId: 5,
    className: 'Stock',
    classColor: '#FFFFFF',
    position: custId,
    classPosition: custId,
    gapToLeaderSec: custId - 1,
    classIntervalSec: 1,
    ...fields,
  }) as SimCar;

test('a league’s classes keep their ids when others come, and tell teams that are in two', () => {
  const rows = [
    { custId: 1, carClass: 'Pro', team: 'Red' },
    { custId: 2, carClass: ' Am ', team: 'Red', division: 'West' },
    { custId: 3, carClass: 'Pro' },
    { custId: 4 },
  ];
  // Driver 4 has no class, so three are assigned. Red has a driver in Pro and one in Am, which
  // makes it a conflict, and " Am " loses its spaces.
  const catalogue = classColours(rows);
  expect(catalogue).toMatchObject({ assignedCount: 3, divisionNames: ['West'], conflictTeams: ['Red'] });
  expect([...catalogue.classIdByName.keys()]).toEqual(['Am', 'Pro']);
  // "Alpha" sorts before both other names, so an id taken from the place in the sorted list would
  // shift for Pro here.
  const more = classColours([...rows, { custId: 5, carClass: 'Alpha' }]);
  expect(more.classIdByName.get('Pro')).toBe(catalogue.classIdByName.get('Pro'));

  const pro = catalogue.classIdByName.get('Pro') ?? 0;
  // Class 7 is in no roster row but is still listed by the name given here. Its colour "red"
  // doesn't appear in the expected entry, while the hex colour does.
  const own = { classNames: { [pro]: 'Gold', 7: 'Cup' }, classColors: { [pro]: '#ABCDEF', 7: 'red' } };
  expect(classCatalogue(catalogue, own)).toEqual([
    expect.objectContaining({ className: 'Am' }),
    { classId: 7, className: 'Cup' },
    { classId: pro, className: 'Gold', classColor: '#ABCDEF' },
  ]);
});

test('a shared car stays in its class while somebody drives it whom the league doesn’t list', () => {
  const league = classColours([
    { custId: 1, carClass: 'Pro' },
    { custId: 2, carClass: 'Am' },
  ]);
  // Driver 9 isn't listed but shares a car with 1, so he is in Pro. Driver 2 shares with 1 as
  // well, but his own entry comes first and keeps him in Am. Driver 8 has neither and stays in
  // Stock.
  const crews = new Map([
    [9, [1]],
    [2, [1]],
  ]);
  const classesOf = (rows: readonly { className: string }[]) => rows.map(({ className }) => className);
  const cars = [car(9), car(2), car(8)];
  expect(classesOf(applyClassOverrides(cars, league, 'racing', crews))).toEqual(['Pro', 'Am', 'Stock']);
  const rows = cars as unknown as ResultRow[];
  expect(classesOf(applyResultClasses(rows, league, crews))).toEqual(['Pro', 'Am', 'Stock']);
});

test('counts places and gaps in the league’s classes, and leaves cars without a place out', () => {
  const league = classColours([
    ...[1, 3, 4].map((custId) => ({ custId, carClass: 'Pro', division: custId === 1 ? undefined : 'West' })),
  ]);
  // Listed from last to first, so that places have to come from `position` and not from the order
  // of the list.
  const cars = [car(4, { position: 999 }), car(3), car(2), car(1)];
  const [unplaced, third, other, first] = applyClassOverrides(cars, league, 'racing');
  expect(first).toMatchObject({
    className: 'Pro',
    iracingClassId: 5,
    classPosition: 1,
    classIntervalSec: null,
  });
  // Car 2 isn't in Pro, so car 3 moves up from third to second. Its interval is now to car 1: 2 -
  // 0 = 2 s.
  expect(third).toMatchObject({ classPosition: 2, classIntervalSec: 2, division: 'West' });
  // It changes class like the others, but the count skips it, so the class position 4 that it came
  // with stays.
  expect(unplaced).toMatchObject({ className: 'Pro', classPosition: 4 });
  expect(other).toMatchObject({ classId: 5, classPosition: 1 });
  expect(other?.classColor).not.toBe('#FFFFFF');
  expect(applyClassOverrides(cars, league, 'pre')[1]?.classIntervalSec).toBeNull();
  expect(applyClassOverrides([car(9)], league, 'racing')).toHaveLength(1);

  // These cars carry the league's ids and divisions already, so nothing differs and the list
  // itself must come back.
  const once = applyClassOverrides(cars, league, 'racing');
  expect(applyClassOverrides(once, league, 'racing')).toBe(once);
});

test('the league’s classes have intervals of their own, in the race and at the line', () => {
  const league = classColours(
    [1, 2, 3, 4].map((custId) => ({ custId, carClass: custId % 2 ? 'Pro' : 'Am' })),
  );
  const finish = { status: 'finished', lapsDown: 1, gapToWinnerSec: null, source: 'provisional' } as const;
  // To the leader, a car of another class, the gaps are those of his shorter laps.
  const cars = [1, 2, 3, 4].map((custId) =>
    car(custId, {
      classIntervalSec: custId === 1 ? null : 2.5,
      finish: { ...finish, intervalSec: 2, classIntervalSec: custId === 1 ? null : 2 },
    }),
  );
  const intervals = applyClassOverrides(cars, league, 'checkered').map(
    ({ classIntervalSec, finish: own }) => [classIntervalSec, own?.classIntervalSec],
  );
  // Cars 1 and 2 lead Pro and Am and have nobody ahead. From car 1 to car 3 there are two
  // intervals of the simulator's class: 2.5 + 2.5 = 5 on track, 2 + 2 = 4 at the line. The gaps to
  // the leader would give only 2, so they must not be preferred.
  expect(intervals).toEqual([
    [null, null],
    [null, null],
    [5, 4],
    [5, 4],
  ]);
});

test('what a stop has cost is counted in the league’s classes', () => {
  const pits = { pitFrom: { position: 3, classPosition: 3 }, pitDeltasInClass: { road: -5, cycle: -5 } };
  const field = (fields: Partial<SimCar>) =>
    [1, 2, 3, 4, 5, 6, 7].map((id) => car(id)).concat(car(8, fields));
  const stopOf = (carClass: (custId: number) => string, fields: Partial<SimCar>) => {
    const league = classColours(field({}).map(({ custId }) => ({ custId, carClass: carClass(custId) })));
    const { classPosition, pitFrom, pitDeltasInClass } =
      applyClassOverrides(field(fields), league, 'racing').at(-1) ?? {};
    return [pitFrom?.classPosition, classPosition, pitDeltasInClass];
  };
  const inTwo = (custId: number) => (custId % 2 ? 'Pro' : 'Am');
  // Am has cars 2, 4, 6 and 8, so car 8 is fourth now. Only car 2 was ahead of its old place 3,
  // which made it second before the stop: 2 - 4 = -2.
  expect(stopOf(inTwo, pits)).toEqual([2, 4, { road: -2, cycle: -2 }]);
  // Once nobody follows the stop any more, only the simulator's own classes tell.
  const later = { pitDeltasInClass: pits.pitDeltasInClass };
  expect(stopOf(inTwo, later)).toEqual([undefined, 4, { road: null, cycle: null }]);
  // With all eight in one class, it holds the same cars as the simulator's class 5, so the
  // simulator's own counts stay, even the -5.
  expect(stopOf(() => 'Cup', pits)).toEqual([3, 8, pits.pitDeltasInClass]);
});

test('a class of the league and one of the simulator are the same when viewers read the same name', () => {
  const league = classColours([
    { custId: 2, carClass: 'Pro', division: 'West' },
    { custId: 3, division: 'West' },
  ]);
  // Only driver 2 is listed in Pro. Car 1 joins by its class name alone, and car 3, listed with
  // just a division, gets the class by name and keeps that division.
  const cars = [1, 2, 3].map((custId) => car(custId, { className: 'PRO', classPosition: custId }));
  const [first, listed, inDivision] = applyClassOverrides(cars, league, 'racing');
  expect(new Set([first?.classId, listed?.classId, inDivision?.classId]).size).toBe(1);
  expect([first?.classPosition, listed?.classPosition, inDivision?.classPosition]).toEqual([1, 2, 3]);
  expect(inDivision).toMatchObject({ className: 'Pro', division: 'West' });
});

test('a class of the race keeps its colour when the league lists drivers in it', () => {
  const league = classColours([
    { custId: 1, carClass: 'GTP' },
    { custId: 3, carClass: 'GTP' },
    { custId: 4, carClass: 'Am' },
  ]);
  const gtp = { classId: 7, className: 'GTP', classColor: '#FFDA59' };
  // Car 2 isn't listed and joins by name. Car 3 comes from white Stock and must take the colour
  // that GTP already has in this race, not the catalogue's.
  const cars = [car(1, gtp), car(2, gtp), car(3), car(4)];
  const onTrack = applyClassOverrides(cars, league, 'racing').map(({ classColor }) => classColor);
  expect(onTrack.slice(0, 3)).toEqual(['#FFDA59', '#FFDA59', '#FFDA59']);
  // No class of the race is called Am, so here the catalogue's colour applies.
  expect(onTrack[3]).toBe(league.byCustId.get(4)?.classColor);
  const inResults = applyResultClasses(cars as unknown as ResultRow[], league);
  expect(inResults.map(({ classColor }) => classColor)).toEqual(onTrack);
});

test('results of earlier sessions have the classes of the league, too', () => {
  const league = classColours([1, 2, 4].map((custId) => ({ custId, carClass: custId % 2 ? 'Pro' : 'Am' })));
  // Position 0 is no place: car 4 goes to Am but keeps its 4, and car 2 is first there.
  const rows = [4, 3, 2, 1].map((custId) => car(custId, { position: custId === 4 ? 0 : custId }));
  const table = applyResultClasses(rows as unknown as ResultRow[], league);
  expect(table.map(({ className, classPosition }) => `${className} ${classPosition}`)).toEqual([
    ...['Am 4', 'Stock 1', 'Am 1', 'Pro 1'],
  ]);
  const [, other, second] = table;
  // Worked out apart from the table, with fewer cars: ids and colours must still agree, or viewers
  // would see one class in two colours.
  const onTrack = applyClassOverrides([car(2), car(3)], league, 'racing');
  expect(onTrack.map(({ classId, classColor }) => [classId, classColor])).toEqual(
    [second, other].map((row) => [row?.classId, row?.classColor]),
  );
  expect(applyResultClasses(table, league)).toBe(table);
});

test('a car lists its team’s drivers, but nobody who sits in another one', () => {
  const roster = [1, 2, 3, 4].map((custId) => ({
    custId,
    displayName: `Roster ${custId}`,
    team: 'Red  Team',
  }));
  const sightings = createTeamDriverSightings();
  sightings.observe('1:0', [car(7, { carIdx: 1 })]);
  const listed = (cars: SimCar[], isTeamSession = true) =>
    resolveTeamDrivers(cars, { isTeamSession, roster, seen: sightings.seen }).map((car) => car.teamDrivers);

  const red = car(1, { team: 'red team' });
  // The car's own driver has the name from the car, the others theirs from the roster. Driver 2 is
  // missing because he sits in the Blue car, and driver 7, who is on no roster, comes from the
  // sightings. Case and double spaces don't keep "red team" and "Red  Team" apart.
  expect(listed([red, car(2, { team: 'Blue' })])).toEqual([
    ['Driver 1', 'Roster 3', 'Roster 4', 'Driver 7'],
    null,
  ]);
  // Two cars of one team: nobody knows whose they are.
  expect(listed([red, car(2, { team: 'Red Team' })])).toEqual([['Driver 7', 'Driver 1'], null]);
  const told = car(5, { teamDrivers: ['Driver 5', 'Simulator'] });
  // A list that the car brings along is kept as it is; outside a team session, as in the next
  // check, even that one is dropped.
  expect(listed([told])).toEqual([told.teamDrivers]);
  expect(listed([told], false)).toEqual([null]);
  // Another key stands for another session, so whoever was seen in car 1 before is forgotten.
  sightings.observe('1:1', []);
  expect(sightings.seen(1)).toEqual([]);
});
