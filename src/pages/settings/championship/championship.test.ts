/*
 * Tests the way of a championship from pasted or stored text to points, and the editor that saves
 * it. Most cases read a text into rows, stage them as a round, commit the round to a store and
 * then look at the entries, the places or the standings. The steps return new stores, so one call
 * is nested in another and the inner one is the earlier race. Near the end an in-memory service
 * stands in for the bridge, to test two editors at once and a failed write.
 */
import { expect, test, vi } from 'vitest';
import type { EditedChampionship, PendingCapture } from '#common/domain/bridge/championships.ts';
import { emptyChampionshipStore } from '#common/domain/league/points.ts';
import type { StoredChampionship } from '#common/domain/settings.ts';
import { countedInCalendar, roundInCalendar } from '#common/league/points/calendarRounds.ts';
import { withClassPlaces } from '#common/league/points/classPlaces.ts';
import { roundsRun } from '#common/league/points/roundsRun.ts';
import { championshipStandings } from '#common/league/points/standings.ts';
import type { ChampionshipStore, DriverStandingsRow } from '#common/league/points/types.ts';
import { raceRound } from '../../../../tests/lib/raceRound.ts';
import {
  passedOver,
  type ResultRow,
  readResults,
  readStandings,
  writeResults,
  writeStandings,
} from './championshipCsv.ts';
import { createChampionshipEditor } from './championshipEditor.ts';
import { fileNameOf } from './championshipFiles.ts';
import { freeEntryId, withConfig, withEntry, withoutEntry, withoutStage, withStages } from './changes.ts';
import {
  emptyPlace,
  holdsUpOthers,
  sharedPlaces,
  withCarRuled,
  withDisqualifiedLast,
  withPardon,
  withPlacesApart,
  withPlacesClosed,
} from './classPlaces.ts';
import { withFastestLap } from './fastestLap.ts';
import { unknownNames, withCrewsApart } from './namedRows.ts';
import { withTyped } from './RoundEditor.tsx';
import {
  addDrivers,
  carryStandings,
  commitRound,
  restageRound,
  sameRound,
  stageRound,
  withoutRound,
} from './rounds.ts';
import { withName, withSeason } from './seasonLink.ts';
import { stageWork } from './stagedWork.ts';
import { championshipStandingsGroups } from './standingsGroups.ts';
import german from './texts.de.json' with { type: 'json' };
import english from './texts.en.json' with { type: 'json' };
import spanish from './texts.es.json' with { type: 'json' };
import portuguese from './texts.pt-BR.json' with { type: 'json' };
import { unearnedPoints } from './unearnedPoints.ts';

/**
 * Given to the commits here, so rounds get the same label and time. The test of equal rounds
 * relies on the label 'Race'.
 */
const names = { label: 'Race', recordedAt: '2026-05-01T20:00:00.000Z' };
/**
 * Many tests start from this one object. A function that changed its argument, and didn't return a
 * new store, would spoil the tests after it.
 */
const empty = emptyChampionshipStore();

/**
 * Plays one race: reads the text, stages it and commits it. Without a second argument the race is
 * the first of a new championship.
 */
function results(text: string, championship: ChampionshipStore = empty): ChampionshipStore {
  return commitRound(championship, stageRound(championship, '', readResults(text)), names);
}

// The label, the round number and the playoff stage must all agree for a round to be the same.
// Case and outer spaces of the label don't count, so 'race ' as round 1 matches, while 'Heat B' or
// stage 0 doesn't.
test.each([
  ['race ', 1, null, true],
  ['Race', 2, null, false],
  ['Heat B', 1, null, false],
  ['Race', 1, 0, false],
])(
  'results named %j as round %i, playoff %s: the same round as before is %s',
  (name, seasonRound, playoffStage, isSame) => {
    const raced = results('Pos,Driver\n1,Ann Able\n2,Bob Best');
    const staged = { ...stageRound(raced, ''), seasonRound, playoffStage };
    expect(sameRound(raced, staged, name)).toBe(isSame ? raced.rounds[0] : undefined);
    const [corrected] = raced.rounds;
    // A round opened for correction is the stored one itself and must not be reported as its own
    // duplicate.
    if (corrected) expect(sameRound(raced, restageRound(raced, corrected), 'Race')).toBeUndefined();
  },
);

// Accents are dropped, ß becomes ss and the exclamation mark goes. A name that leaves no usable
// letters falls back to a fixed word, so the file still has a name.
test.each([
  ['Müngersdorf Cup 2026', 'mungersdorf-cup-2026'],
  ['Größe GT!', 'grosse-gt'],
  ['Чемпионат', 'championship'],
])('the file of %s is %s', (name, file) => expect(fileNameOf(name)).toBe(file));

test('a results file of any country finds its columns, and comes out as it went in', () => {
  // One text with many traps: a byte order mark, semicolons, padded headings, a line break inside
  // quotes, 'P1' for a place and a line of nothing but separators, which gives no row. The car
  // number stays text, as '007' would lose its zeros as a number.
  const rows = readResults(
    '\uFEFFPos; Driver ;CAR;number;Grid;Laps Led;FL;DNF;id\r\nP1;"Groß;\nJ.";007;5;2;14;x;;\r\n;;;;;;;;\r\n3;;;;;;;;12',
  );
  expect(rows).toEqual([
    {
      custId: 0,
      carNumber: '007',
      driverName: 'Groß; J.',
      team: '',
      finishPos: 1,
      classPos: 1,
      startPos: 2,
      lapsLed: 14,
      fastestLap: true,
      dnf: false,
      dsq: false,
    },
    expect.objectContaining({ custId: 12, finishPos: 3, fastestLap: false }),
  ]);
  // Writer and reader have to agree on the headings and on the quoting, else the name with a
  // semicolon would come back broken. An empty list still writes its heading line.
  expect(readResults(writeResults(rows))).toEqual(rows);
  expect(writeResults([])).toBe('pos,classPos,car,driver,custId,team,start,lapsLed,fastestLap,dnf,dsq\r\n');
});

// The real headings stand in the third line, after an event block with headings of its own. 'Car'
// holds the model here and 'Car ID' the number 169, so the car number must come from 'Car #',
// which gives '07'.
test('a file that begins with the event and names the car’s model gives the right numbers', () => {
  const rows = readResults(
    [
      '"Start Time","Track","Series"',
      '"2026-05-01","Veldmoor","Cup"',
      '"Fin Pos","Car ID","Car","Car Class","Cust ID","Name","Start Pos","Car #","Laps Led"',
      '"1","169","Porsche 911 GT3 R (992)","GT3","4711","Kim Lee","3","07","12"',
    ].join('\n'),
  );
  expect(rows).toMatchObject([
    { finishPos: 1, carNumber: '07', driverName: 'Kim Lee', custId: 4711, carClass: 'GT3', startPos: 3 },
  ]);
});

// Cid's 1:21,0 is the best time, but he is disqualified, and Dee's 0:00,000 counts as no time.
// That leaves 1:23,456 against 1:22,9, so Bob gets the mark.
test('a column may say in words how the race ended, and another hold all best laps', () => {
  const rows = readResults(
    'Platz;Fahrer;Status;Schnellste Runde\n1;Ann;;1:23,456\n2;Bob;;1:22,9\n3;Cid;DSQ;1:21,0\n4;Dee;DNF;0:00,000',
  );
  expect(rows.map(({ fastestLap, dnf, dsq }) => [fastestLap, dnf, dsq])).toEqual([
    [false, false, false],
    [true, false, false],
    [false, false, true],
    [false, true, false],
  ]);
});

// Times decide as long as nothing else does: 1:22.9 beats 1:23.4 and Bob has the lap. A column of
// marks goes before the times, so Ann has it in the other two cases although she was slower.
test.each([
  ['Best lap', ['1:23.4', '1:22.9']],
  ['Best lap;Fastest lap', ['1:23.4;x', '1:22.9;']],
  ['Best lap;V. rápida', ['1:23.4;sí', '1:22.9;no']],
])('who has the fastest lap is read from "%s"', (heads, cells) => {
  const rows = readResults([`pos;driver;${heads}`, `1;Ann;${cells[0]}`, `2;Bob;${cells[1]}`].join('\n'));
  expect(rows.find(({ fastestLap }) => fastestLap)?.driverName).toBe(heads.includes(';') ? 'Ann' : 'Bob');
});

test.each([
  'Führungsrunden;Rennstall',
  'Vueltas en cabeza;Escuderia',
  'Voltas na liderança;Equipa',
  'VOLTAS LIDERADAS;Equipe',
])('laps led and team are read from "%s", and what nobody reads is named', (heads) => {
  // The first line belongs to the event and must not be taken for headings. The column that nobody
  // reads is named without its outer spaces.
  const text = `Event 4;;\npos;driver;${heads}; Sponsor \n1;Ann;12;Red;Blue`;
  expect(readResults(text)[0]).toMatchObject({ driverName: 'Ann', lapsLed: 12, team: 'Red' });
  expect(passedOver(text, 'results')).toEqual(['Sponsor']);
});

// A dash or 'n/a' means no team when it fills the whole cell, so the dash in 'Red-Line' stays. The
// sign # goes together with the space behind it, but the zero of '08' is kept.
test('numbers are written "#7" and missing teams "-" in lists, but not on air', () => {
  const rows = readResults('car,driver,team\n#7,Ann,-\n# 08,Bob,n/a\n9,Cid,Red-Line');
  expect(rows.map(({ carNumber, team }) => [carNumber, team])).toEqual([
    ['7', ''],
    ['08', ''],
    ['9', 'Red-Line'],
  ]);
});

// The file has no column for class places, so they are counted within each class: overall places 1
// and 3 are LMP2's 1 and 2, places 2 and 4 are those of GT3.
test('a column of class names gives the places within each class', () => {
  const rows = readResults('pos,class,driver\n1,LMP2,Ann\n2,GT3,Bob\n3,LMP2,Cid\n4,GT3,Dee');
  expect(rows.map(({ carClass, classPos }) => [carClass, classPos])).toEqual([
    ['LMP2', 1],
    ['GT3', 1],
    ['LMP2', 2],
    ['GT3', 2],
  ]);
  // Its own column may hold what looks like a place.
  const renamed = rows.map((row) => ({ ...row, carClass: row.carClass === 'LMP2' ? 'P2' : '3' }));
  expect(readResults(writeResults(renamed))).toEqual(renamed);
});

// The headings come straight from the text files. If a translation changes a heading to a word
// that the reader doesn't know, this test fails for that language.
test.each([english, german, spanish, portuguese])(
  'the headings of our own table are read back in every language',
  (texts) => {
    const heads = (['pos', 'driver', 'id', 'team', 'pts', 'wins'] as const).map(
      (column) => texts[`control.champ.panel.col.${column}`],
    );
    const text = [...heads, '#'].join(';');
    const read = { custId: 4711, carNumber: '7', driverName: 'Kim', team: 'Red', points: 50, wins: 2 };
    expect(readStandings(`${text}\n1;Kim;4711;Red;50;2;7`)).toEqual([read]);
    expect(readResults(`${text}\n3;Kim;4711;Red;50;2;7`)[0]).toMatchObject({
      finishPos: 3,
      driverName: 'Kim',
    });
  },
);

// A comma before three digits marks thousands, before one digit it marks decimals: '1,234' is 1234
// and '12,5' is 12.5. A number before a unit or a bracket is taken alone. Sums, fractions and
// formulas give NaN and not a guess, and toBe accepts NaN as equal to NaN.
test.each([
  ['12.5', 12.5],
  ['"12,5"', 12.5],
  ['"1,234"', 1234],
  ['"1.234,5"', 1234.5],
  ['0.125', 0.125],
  ['232 pts', 232],
  ['20 (2)', 20],
  ['-5', -5],
  ['- 5', -5],
  ['-', 0],
  ['25+1', Number.NaN],
  ['12/3', Number.NaN],
  ['12½', Number.NaN],
  ['1e3', Number.NaN],
  ['=5+5', Number.NaN],
])('%s points are %d', (cell, points) => {
  expect(readStandings(`driver,points\nKim,${cell}`)[0]?.points).toBe(points);
});

test.each([
  ['1.250 985', [1250, 985]],
  ['25.000 18.500 0', [25, 18.5, 0]],
  ['12.125 8.5 6', [12.125, 8.5, 6]],
])('a column of the points %s', (column, points) => {
  const rows = column.split(' ').map((cell, index) => `${index},${cell}`);
  expect(readStandings(['car,points', ...rows].join('\n')).map((row) => row.points)).toEqual(points);
});

// Four lines hold three drivers, as Bob's line stands there twice, equal in each cell. Counting
// both would add a row to the results and another 18 points to the standings.
test('a line that a file holds twice counts once', () => {
  const rows = '1,7,Ann,25\n2,8,Bob,18\n2,8,Bob,18\n3,9,Cid,15';
  expect(readResults(`pos,car,driver,points\n${rows}`).map((row) => row.driverName)).toEqual([
    'Ann',
    'Bob',
    'Cid',
  ]);
  expect(readStandings(`pos,car,driver,points\n${rows}`).map((row) => row.points)).toEqual([25, 18, 15]);
});

test('standings carried over keep their points under every rule, and come back from the file written here', () => {
  // One worst result is dropped. Kim brings 100.5 and then scores 18 and 25, Lee brings 90 and
  // scores 25 and 18. Each loses his 18, so they have 125.5 and 115. What was carried over is
  // never the result that goes.
  const rules = { ...empty.config.points, dropWorst: 1 };
  const strict = { ...empty, config: { ...empty.config, points: rules } };
  const carried = carryStandings(
    strict,
    readStandings('car,driver,team,points,wins\n7,Kim,Red,100.5,2\nA,Lee,Blue,90,'),
    names,
  );
  const table = (championship: ChampionshipStore) =>
    championshipStandings(championship.config, championship.rounds, null, new Map());
  const raced = results('pos,car\n1,7\n2,A', results('pos,car\n1,A\n2,7', carried));
  expect(
    table(raced).drivers.map(({ displayName, confirmedPoints }) => [displayName, confirmedPoints]),
  ).toEqual([
    ['Kim', 125.5],
    ['Lee', 115],
  ]);
  expect(table(raced).drivers.map(({ wins }) => wins)).toEqual([3, 1]);
  // Teams lose nothing here: Red has 100.5 + 18 + 25 = 143.5 and Blue has 90 + 25 + 18 = 133. A
  // rule for drivers must not leak into the count of the teams.
  expect(
    table(raced).teams.map(({ displayName, confirmedPoints }) => [displayName, confirmedPoints]),
  ).toEqual([
    ['Red', 143.5],
    ['Blue', 133],
  ]);
  // The races name just cars, so a race that failed to find its drivers would show up here as
  // additional entries.
  expect(raced.config.entries).toHaveLength(2);
  const again = readStandings(writeStandings(table(raced)));
  expect(again.map(({ driverName, points }) => [driverName, points])).toEqual([
    ['Kim', 125.5],
    ['Lee', 115],
  ]);
});

test('a file of standings says who leads which class, where each has a title', () => {
  const config = { ...empty.config, points: { ...empty.config.points, scoreByClass: true } };
  const rows = { 1: { carClass: 'GT3' }, 2: { carClass: 'GT4', classPos: 1 } };
  // Both drivers lead their class: the second row is place 2 overall but place 1 in GT4. The
  // assertion cuts off the first six columns and looks at the two behind them.
  const file = writeStandings(championshipStandings(config, [raceRound([1, 2], rows)], null, new Map()));
  const lines = file.split('\r\n').slice(0, 3);
  expect(lines.map((line) => line.split(',').slice(6).join())).toEqual(['class,classRank', 'GT3,1', 'GT4,1']);
  expect(readStandings(file).map(({ carClass }) => carClass)).toEqual(['GT3', 'GT4']);
  // Whatever heading the writer puts out must be known to the reader, so nothing of our own file
  // is passed over.
  expect(passedOver(file, 'standings')).toEqual([]);
});

test('standings carried over tell the classes, where their column names some', () => {
  const classesOf = (cells: string[]) => {
    const rows = cells.map((cell, index) => `${index + 1},${cell},50`);
    const { config, rounds } = carryStandings(
      empty,
      readStandings(['car,class,points', ...rows].join('\n')),
      names,
    );
    return championshipStandings(config, rounds, null, new Map()).drivers.map(({ carClass }) => carClass);
  };
  expect(classesOf(['GTP', 'LMP2', ''])).toEqual(['GTP', 'LMP2', undefined]);
  // These cells look like places and not like names, so no class comes out of them. Taken as
  // names, they would give the drivers made-up classes.
  expect(classesOf(['1', 'P2', '3.'])).toEqual([undefined, undefined, undefined]);
});

// A driver without an id gets the negative of his car number, so car 8 becomes -8. The row without
// a name and Lee's row end in one entry, as both have that car. In the second file the cars alone
// lead back to 4711 and -8.
test('a driver without an id is the one of his car, in every file', () => {
  const first = results('pos,car,driver,id\n1,7,Kim,4711\n2, 8 ,,\n3,8,Lee,');
  const second = results('pos,car\n1,8\n2,7', first);
  expect(second.config.entries.map(({ custId, displayName }) => [custId, displayName])).toEqual([
    [4711, 'Kim'],
    [-8, 'Lee'],
  ]);
  expect(second.rounds[1]?.rows.map(({ custId }) => custId)).toEqual([-8, 4711]);
});

// The entry for car 7 first has an id made from its number. When the result brings 4711 and a name
// that fits, the entry takes that id, and so does the earlier round, or the driver's points would
// be split. Car 8 is driven by somebody with another name, so he gets an entry of his own.
test('a driver of a file without ids is the one who then races', () => {
  const listed = addDrivers(empty, readResults('no;name;team\n7;Jürgen Groß;Red\n8;Kim Lee;Blue'));
  const raced = results(
    'pos,car,driver,id\n1,7,J. Gross,4711\n2,8,Ann Guest,4712',
    results('pos,car\n1,7', listed),
  );
  expect(raced.config.entries.map(({ custId, displayName }) => [custId, displayName])).toEqual([
    [4711, 'Jürgen Groß'],
    [-8, 'Kim Lee'],
    [4712, 'Ann Guest'],
  ]);
  expect(raced.rounds.map(({ rows }) => rows[0]?.custId)).toEqual([4711, 4711]);
});

// The names are compared without regard to case or double spaces, so 'ann  lee' is the driver
// entered with car 7 and keeps -7. The other two have no number, and the test just asks that their
// ids stay the same from one race to the next.
test('drivers without numbers are known by their names, also those who are entered with one', () => {
  const first = results('pos,car,driver\n1,7,Ann Lee');
  const second = results('pos,driver\n1,Bob Lee\n2,ann  lee\n3,Cid', first);
  const third = results('pos,driver\n1,Cid\n2,Bob Lee', second);
  expect(third.config.entries.map(({ displayName }) => displayName)).toEqual(['Ann Lee', 'Bob Lee', 'Cid']);
  const [, bob, cid] = third.config.entries.map(({ custId }) => custId);
  expect(third.rounds.map(({ rows }) => rows.map(({ custId }) => custId))).toEqual([
    [-7],
    [bob, -7, cid],
    [cid, bob],
  ]);
});

// The id of the standings replaces the one made from the car number. Two entries here would mean
// that the points went to a second Kim Lee.
test('standings with ids belong to the drivers who were entered by their cars', () => {
  const listed = addDrivers(empty, readResults('car,driver\n7,Kim Lee'));
  const carried = carryStandings(listed, readStandings('id,car,driver,points\n4711,7,Kim Lee,50'), names);
  expect(carried.config.entries.map(({ custId }) => custId)).toEqual([4711]);
});

// A name once given stays, so 'K. Lee' doesn't replace 'Kim Lee', but the car number follows the
// newest round and goes from 12 to 99. When that round is taken out, the number goes back to 12.
test('a driver who was but a number gets the first name that a result gives him, and always the newest number', () => {
  const numbered = results('pos,id\n1,7');
  const named = results('pos,id,driver,car\n1,7,Kim Lee,12', numbered);
  const renumbered = results('pos,id,driver,car\n1,7,K. Lee,99', named);
  expect(renumbered.config.entries).toMatchObject([{ displayName: 'Kim Lee', carNumber: '99' }]);
  const taken = withoutRound(renumbered, renumbered.rounds.at(-1)?.roundId ?? '');
  expect(taken.config.entries[0]?.carNumber).toBe('12');
});

// The second list has no column for teams, so 'Red' from the first list has to survive. A column
// that is missing says nothing and must not empty a field.
test('a corrected list of drivers corrects those who are there', () => {
  const raced = addDrivers(results('pos,id\n1,7'), readResults('id,team\n7,Red'));
  const { config } = addDrivers(raced, readResults('id,car,name\n7,12,Kim Lee\n8,,Ann'));
  expect(config.entries).toEqual([
    expect.objectContaining({ custId: 7, displayName: 'Kim Lee', carNumber: '12', team: 'Red' }),
    expect.objectContaining({ custId: 8, displayName: 'Ann' }),
  ]);
});

// The new name on car 7 has nothing in common with the old one, so Ann Berg becomes a driver of
// her own and the first round stays with Kim Lee. 'K. Lee' fits the old name and just corrects the
// entry, which is why one entry is expected.
test('the new driver of a car in a list without ids doesn’t take over the points of the one before', () => {
  const raced = results('pos,car,driver\n1,7,Kim Lee');
  const listed = addDrivers(raced, readResults('car,driver\n7,Ann Berg'));
  const next = results('pos,car\n1,7', listed);
  const nameOf = (id?: number) => next.config.entries.find(({ custId }) => custId === id)?.displayName;
  expect(next.rounds.map(({ rows }) => nameOf(rows[0]?.custId))).toEqual(['Kim Lee', 'Ann Berg']);
  expect(addDrivers(raced, readResults('car,driver\n7,K. Lee')).config.entries).toMatchObject([
    { displayName: 'K. Lee' },
  ]);
});

// A car is known by number, class and place together. The ruling on one row takes its co-driver
// along, but not the GT4 car with the same number. Car 8 then moves to 1, the GT4 car to 2, and
// the two rows of the disqualified car share place 3. The pardon undoes all of this.
test('a disqualified car is out for all who drove it, and so is back', () => {
  const rows = readResults('pos,class,car\n1,GT3,7\n1,GT3,7\n2,GT3,8\n3,GT4,7');
  const out = withCarRuled(rows, rows[1] as ResultRow, true);
  expect(out.map(({ dsq }) => dsq)).toEqual([true, true, false, false]);
  const movedUp = withDisqualifiedLast(out);
  expect(movedUp.map(({ finishPos }) => finishPos)).toEqual([3, 3, 1, 2]);
  const back = withCarRuled(movedUp, movedUp[0] as ResultRow, false);
  expect(back.map(({ finishPos, dsq }) => [finishPos, dsq])).toEqual(
    [1, 1, 2, 3].map((place) => [place, false]),
  );
});

// Without classes, the place tells the two cars with number 7 apart. The one from place 1 goes to
// 4 and the other moves from 3 to 2.
test('a disqualified car leaves another one with the same number alone, and so does its pardon', () => {
  const rows = readResults('pos,car\n1,7\n2,8\n3,7\n4,9');
  const out = withDisqualifiedLast(withCarRuled(rows, rows[0] as ResultRow, true));
  expect(out.map(({ finishPos, dsq }) => [finishPos, dsq])).toEqual([
    [4, true],
    [1, false],
    [2, false],
    [3, false],
  ]);
  const back = withCarRuled(out, out[0] as ResultRow, false);
  expect(back.map(({ finishPos }) => finishPos)).toEqual([1, 2, 3, 4]);
  // Each class counts from 1 here, so number, place and start are equal in two rows and just the
  // class tells the cars apart.
  const byClass = readResults('pos,class,car,start\n1,GT3,7,1\n1,GT4,7,1\n2,GT3,8,2\n2,GT4,9,2');
  const ruled = withCarRuled(byClass, byClass[0] as ResultRow, true);
  expect(
    ruled.map(({ dsq }) => dsq),
    'each class has a first place and a pole',
  ).toEqual([true, false, false, false]);
});

// Number and place are the same in both rows, so a team looked up by them alone would give both
// cars to one team.
test('cars with the same number and place in their classes drive for the teams that entered them', () => {
  const { config } = addDrivers(
    empty,
    readResults('car,driver,class,team\n7,Ann Lee,GT3,Hill\n7,Bo Li,GT4,Reef'),
  );
  const raced = results('pos,class,car,driver\n1,GT3,7,Ann Lee\n1,GT4,7,Bo Li', { config, rounds: [] });
  expect(raced.rounds[0]?.rows.map(({ team }) => team)).toEqual(['Hill', 'Reef']);
});

// The two are scored in different classes, but car, place and start are equal, which makes them
// one car. So place 1 isn't reported as shared by two, and a ruling on one row also hits the
// other. A class typed for one of them stays his alone.
test('drivers of two classes who share a car have one place, and are out together', () => {
  const staged = stageRound(
    empty,
    '',
    readResults('pos,class,car,driver,start\n1,Pro,7,Ann Lee,2\n1,Am,7,Bo Li,2\n2,Pro,8,Cid Ek,1'),
  );
  const [row] = staged.rows;
  if (!row) return expect.unreachable();
  expect(sharedPlaces(staged.rows, false).size).toBe(0);
  expect(withCarRuled(staged.rows, row, true).map(({ dsq }) => dsq)).toEqual([true, true, false]);
  const typed = withTyped(staged, [{ row, column: 'class', text: 'Gold' }], [], true);
  expect(typed.rows.map(({ carClass }) => carClass)).toEqual(['Gold', 'Am', 'Pro']);
});

test('cars behind a disqualified one can move up, within their class, too', () => {
  // Cars 1 and 4 are disqualified, and car 3 has two drivers. Cars 2, 3 and 5 move up to 1, 2 and
  // 3, and the disqualified follow as 4 and 5 in their old order. Within GT4 that gives car 2, car
  // 5, car 4.
  const rows = readResults('pos,class,car,dsq\n1,GT3,1,1\n2,GT4,2,\n3,GT3,3,\n3,GT3,3,\n4,GT4,4,1\n5,GT4,5,');
  const placesOf = (all: typeof rows) => all.map(({ finishPos, classPos }) => [finishPos, classPos]);
  expect(holdsUpOthers(rows)).toBe(true);
  const next = withDisqualifiedLast(rows);
  expect(placesOf(next)).toEqual([
    [4, 2],
    [1, 1],
    [2, 1],
    [2, 1],
    [5, 3],
    [3, 2],
  ]);
  expect(holdsUpOthers(next)).toBe(false);
  // A second run changes nothing, so the step can be repeated without harm.
  expect(withDisqualifiedLast(next)).toEqual(next);
  // Taken back, in any order, they are where they were.
  for (const order of [
    [0, 4],
    [4, 0],
  ]) {
    // The reducer pardons the row at the given index in the list as it stands after the pardon
    // before. Both orders must lead back to the first places, so no pardon may depend on the
    // other.
    const pardon = (now: typeof rows, at = 0) => withPardon(now, now[at] as (typeof rows)[number]);
    expect(placesOf(order.reduce(pardon, next))).toEqual(placesOf(rows));
  }
});

// The car is put on a place that is still taken, and the others close the gap it left. Moved from
// 2 to 5, it sends 3, 4 and 5 to 2, 3 and 4. Moved from 5 to 2, it sends 2, 3 and 4 one place
// down.
test.each([
  ['down', 2, 5, [1, 5, 2, 3, 4, 6]],
  ['up', 5, 2, [1, 3, 4, 5, 2, 6]],
  ['behind the last', 2, 6, [1, 6, 2, 3, 4, 5]],
])('the others make room for a car that was moved %s', (_, from, to, places) => {
  const rows = readResults(
    `pos,car\n${[1, 2, 3, 4, 5, 6].map((place) => `${place},${place + 10}`).join('\n')}`,
  );
  const moved = rows.map((row) => (row.finishPos === from ? { ...row, finishPos: to } : row));
  expect(withPlacesApart(moved, false).map(({ finishPos }) => finishPos)).toEqual(places);
});

// GT3 holds the overall places 1, 3 and 5. When the car from 5 takes 3, the one that was there
// gets 5, the free place of its own class, and not 4, which belongs to GT4.
test('a car that makes room for another one of its class takes no place of another class', () => {
  const rows = readResults('pos,class,car\n1,GT3,1\n2,GT4,2\n3,GT3,3\n4,GT4,4\n5,GT3,5\n6,GT4,6');
  const moved = rows.map((row) => (row.finishPos === 5 ? { ...row, finishPos: 3 } : row));
  expect(withPlacesApart(moved, true).map(({ finishPos, classPos }) => [finishPos, classPos])).toEqual([
    ...[
      [1, 1],
      [2, 1],
      [5, 3],
      [4, 2],
      [3, 2],
      [6, 3],
    ],
  ]);
  // Some lists count the places of each class from 1.
  const apart = readResults('pos,class,car\n1,GT3,1\n2,GT3,3\n2,GT3,5\n1,GT4,2\n2,GT4,4\n3,GT4,6');
  // Two GT3 cars stand on place 2, and the first of them goes to 3. The places of GT4 repeat the
  // same numbers, which is no conflict, so they stay.
  expect(withPlacesApart(apart, true).map(({ finishPos }) => finishPos)).toEqual([1, 3, 2, 1, 2, 3]);
});

test('a round that is counted again takes its own place', () => {
  const two = results('pos,car\n1,7', results('pos,car\n1,8'));
  const [first] = two.rounds;
  if (!first) throw new Error('no round');
  // The results here have no column for laps, so the field is added by hand to see whether it
  // survives the correction.
  const raced = { ...first, rows: first.rows.map((row) => ({ ...row, laps: 12 })) };
  // The multiplier 0 of the staged round is stored as 1. The round is replaced by its id, so the
  // list keeps its length and its order.
  const again = commitRound(two, { ...restageRound(two, raced), multiplier: 0 }, names);
  expect(again.rounds[0]?.rows).toEqual(raced.rows);
  expect(again.rounds.map(({ roundId, multiplier }) => [roundId, multiplier])).toEqual(
    two.rounds.map(({ roundId }) => [roundId, 1]),
  );
  // Heats of one round have the same number.
  const heats = { ...two, rounds: two.rounds.map((round) => ({ ...round, seasonRound: 2 })) };
  // Three rounds count as one that was run: the two heats share number 2, and number 0 is not
  // counted.
  expect(roundsRun([...heats.rounds, { ...first, seasonRound: 0 }])).toBe(1);
  // With equal numbers the round id alone can tell which heat is corrected. Replacing by number
  // would lose the other heat.
  const corrected = commitRound(heats, restageRound(heats, { ...first, seasonRound: 2 }), names);
  expect(corrected.rounds.map(({ roundId }) => roundId)).toEqual(two.rounds.map(({ roundId }) => roundId));
});

// In these cases the first playoff race comes right after the highest round number or the cutoff,
// whichever is greater. A playoff alone has nothing but a round 0 and a cutoff of 7, so its first
// race is 8.
test.each([
  ['a season that is all here', [1, 2, 3], 0, 4],
  ['heats of one evening', [1, 2, 2], 0, 3],
  ['a season of which the first rounds were elsewhere', [0, 6, 7], 0, 8],
  ['a playoff alone', [0], 7, 8],
])('races of a playoff follow in the calendar after %s', (_, regular, cutoffAfterRound, next) => {
  const { playoff } = empty.config;
  const raced = regular.map((seasonRound) => ({ seasonRound, playoffStage: null }));
  const season = (rounds: readonly object[]) =>
    ({ config: { ...empty.config, playoff: { ...playoff, cutoffAfterRound } }, rounds }) as typeof empty;
  const race = { seasonRound: 1, playoffStage: 0 };
  expect(roundInCalendar(season(raced), race)).toBe(next);
  // The stored race has no number of its own and still takes a place in the calendar, so the
  // following race gets next + 1.
  const withRace = season([...raced, { ...race, seasonRound: null }]);
  expect(roundInCalendar(withRace, race)).toBe(next + 1);
  expect(countedInCalendar(withRace)).toEqual(new Set([...regular, next]));
});

// The rules here give points for pole, fastest lap and a led lap. With the grid as the only
// column, the other two are reported. The default rules have nothing to report even for a list
// without these columns, and neither does an empty list.
test('points that nobody gets, as a column is missing, are told', () => {
  const rules = { ...empty.config.points, polePoints: 2, fastestLapPoints: 1, leadALapPoints: 1 };
  const told = (text: string) => unearnedPoints(readResults(text), rules);
  expect(told('pos,driver,grid,led,fl\n1,Ann,2,,x\n2,Bo,1,3,')).toEqual([]);
  expect(told('pos,driver,grid\n1,Ann,2\n2,Bo,1')).toEqual(['led', 'fl']);
  expect(unearnedPoints(readResults('pos,driver\n1,Ann'), empty.config.points)).toEqual([]);
  expect(unearnedPoints([], rules)).toEqual([]);
});

test('cars behind somebody who was taken out can move up, within their class, too', () => {
  // Builds rows out of places and classes alone. The remaining fields come from a row that was
  // read, and the class places are counted anew from what is given.
  const field = (...places: [finish: number, carClass?: string][]) =>
    withClassPlaces(
      places.map(([finishPos, carClass]) => ({
        ...(readResults('pos,driver\n1,Ann')[0] as ResultRow),
        ...{ finishPos, classPos: finishPos, ...(carClass && { carClass }) },
      })),
    );
  const closed = (rows: readonly ResultRow[]) =>
    withPlacesClosed(rows).map(({ finishPos, classPos }) => [finishPos, classPos]);
  // Place 3 is free. The two on 4 share a car and both move to 3, and 5 moves to 4. Place 0 is no
  // position: it isn't moved, and it isn't reported as a gap.
  const guestOut = field([1], [2], [4], [4], [5], [0]);
  expect(emptyPlace(guestOut, false)).toBe(3);
  expect(closed(guestOut).map(([place]) => place)).toEqual([1, 2, 3, 3, 4, 0]);
  expect(emptyPlace(withPlacesClosed(guestOut), false)).toBeNull();
  // This row is disqualified, stands on 4 and remembers place 2 for a pardon. If the winner was
  // taken out, the remembered place has to move up with the others, and the pardon gives 1. If the
  // gap was behind the winner, it stays 2.
  const out = { ...{ dsq: true, heldPlace: 2 }, finishPos: 4 };
  const pardoned = (left: number[]) => {
    const rows = field(...left.map((place): [number] => [place]), [4]);
    const next = withPlacesClosed(rows.map((row) => (row.finishPos === 4 ? { ...row, ...out } : row)));
    return withPardon(next, next.at(-1) as ResultRow).map(({ finishPos }) => finishPos);
  };
  expect(pardoned([2, 3]), 'the winner was taken out').toEqual([2, 3, 1]);
  expect(pardoned([1, 3]), 'the one behind him').toEqual([1, 3, 2]);
  // The first PRO car is dropped from the list, so AM leads overall and the remaining PRO car
  // moves up to first in its class.
  const [, ...classes] = field([1, 'PRO'], [2, 'AM'], [3, 'PRO']);
  expect(emptyPlace(classes, true)).toBe(1);
  expect(closed(classes)).toEqual([
    [1, 1],
    [2, 1],
  ]);
});

// Ann has 29.5, Cy 29.8 and Bo 30.1. With Ann out the mark goes to Cy, but if only the first two
// places may have it, to Bo. When she is pardoned it returns to her.
test('the fastest lap of a disqualified car goes to the next, and back; what was decided otherwise stays', () => {
  const rows = readResults('pos,driver,best lap\n1,Ann,0:29.5\n2,Bo,0:30.1\n3,Cy,0:29.8');
  const disqualified = rows.map((row, index) => ({ ...row, dsq: index === 0 }));
  const marks = (after: readonly { fastestLap: boolean }[]) => after.map(({ fastestLap }) => fastestLap);
  const passed = withFastestLap(rows, disqualified, {});
  expect(marks(passed)).toEqual([false, false, true]);
  expect(marks(withFastestLap(rows, disqualified, { fastestLapTopN: 2 }))).toEqual([false, true, false]);
  const pardoned = passed.map((row) => ({ ...row, dsq: false }));
  expect(marks(withFastestLap(passed, pardoned, {}))).toEqual([true, false, false]);
  // Here the mark is on Bo, who wasn't the fastest. As nobody was disqualified in between, the
  // times must not overrule it.
  const decided = rows.map((row, index) => ({ ...row, fastestLap: index === 1 }));
  expect(marks(withFastestLap(decided, decided, {}))).toEqual([false, true, false]);
  const file = 'pos,class,driver,best lap\n1,Pro,Ann,0:29.5\n2,Am,Bo,0:30.1\n3,Am,Cy,0:29.8';
  // With points by class, one mark is given in each: Ann alone in Pro, and Cy with 29.8 before Bo
  // with 30.1 in Am.
  const byClass = withConfig(empty, { points: { ...empty.config.points, scoreByClass: true } });
  expect(marks(stageRound(byClass, '', readResults(file)).rows), 'one in each class').toEqual([
    true,
    false,
    true,
  ]);
});

test('whoever a round has brought in by mistake leaves once it is corrected, unless he has raced since or somebody has entered him', () => {
  const file = (...drivers: string[]) =>
    `pos,driver\n${drivers.map((driver, index) => `${index + 1},${driver}`).join('\n')}`;
  const entered = results(file('Ann', 'Kostas Szczepański'));
  // Corrects the second round by typing Ann over its second row, and returns the names that are
  // entered afterwards.
  const correct = (store: ChampionshipStore) => {
    const [, round] = store.rounds;
    if (!round) throw new Error('no round');
    const staged = restageRound(store, round);
    const row = staged.rows[1];
    if (!row) throw new Error('no row');
    const after = commitRound(store, withTyped(staged, [{ row, column: 'driver', text: 'Ann' }], []), names);
    return after.config.entries.map(({ displayName }) => displayName);
  };
  // The round brings in a garbled spelling as a third entry. Once corrected, nothing holds that
  // entry any more and it goes. In the three checks that follow it stays, because it raced again,
  // stands in a list of drivers or was edited by hand.
  const garbled = results(file('Kostas Szczepański', 'Kostas Szczepa?ski'), entered);
  expect(garbled.config.entries).toHaveLength(3);
  expect(correct(garbled)).toEqual(['Ann', 'Kostas Szczepański']);
  expect(correct(results(file('Kostas Szczepa?ski'), garbled))).toHaveLength(3);
  expect(correct(addDrivers(garbled, readResults('driver\nKostas Szczepa?ski')))).toHaveLength(3);
  const { custId = 0 } = garbled.config.entries.at(-1) ?? {};
  expect(correct(withEntry(garbled, custId, { team: 'Nord' }))).toHaveLength(3);
  // … or deleted.
  const deleted = withoutRound(garbled, garbled.rounds[1]?.roundId ?? '');
  // Taking out the whole round removes the entry too, and leaves the store as it was before that
  // round.
  expect(deleted).toMatchObject({ config: { entries: entered.config.entries }, rounds: entered.rounds });
});

test('a round that is corrected keeps what nobody can correct, and its pole as long as the grid stays', () => {
  const first = results('pos,id,start\n1,7,2\n2,8,1');
  const [round] = first.rounds;
  if (!round) throw new Error('no round');
  const kept = { bonusesApply: false, finalRound: true, endurance: true };
  // The stored pole is deliberately not what the start column says, where driver 8 starts first.
  // So the test sees whether the pole is kept or worked out again.
  const grid = { poleCustIds: [7], qualifyingPos: [{ custId: 7, pos: 1 }] };
  const raced = { ...first, rounds: [{ ...round, ...kept, ...grid }] };
  const again = (startPos?: number) => {
    const staged = restageRound(raced, { ...round, ...kept, ...grid });
    const rows = staged.rows.map((row) => ({ ...row, startPos: startPos ?? row.startPos }));
    return commitRound(raced, { ...staged, rows }, names).rounds[0];
  };
  expect(again()).toEqual({ ...round, ...kept, ...grid });
  // A changed start makes the stored pole void, while the three flags, which no column shows,
  // stay.
  expect(again(3)).toMatchObject(kept);
  expect(again(3)?.poleCustIds).toBeUndefined();
});

// 'Ann Lee' is taken for the entered 'A. Lee', who has 25 from the first race and twice 25 more,
// so 75. Bob Lee has his own two results. The first race names no team, and in the others Red
// counts its car once, which gives 50 and not 100.
test('drivers who share a car in a file without ids keep their own scores, and their team counts the car once', () => {
  const race = 'pos,car,driver,team\n1,7,Ann Lee,Red\n1,7,Bob Lee,Red\n2,8,Cid,Blue';
  const twice = results(race, results(race, results('pos,car,driver\n1,7,A. Lee')));
  const { drivers, teams } = championshipStandings(twice.config, twice.rounds, null, new Map());
  expect(drivers.map((row) => [row.displayName, row.confirmedPoints])).toEqual([
    ['A. Lee', 75],
    ['Bob Lee', 50],
    ['Cid', 36],
  ]);
  expect(teams.map((row) => [row.displayName, row.confirmedPoints])).toEqual([
    ['Red', 50],
    ['Blue', 36],
  ]);
});

// Ann Lee won one race for 25 points, and Zora Beck was sixth in another for 8. Typing Zora's name
// over the winner gives her 33, and a new name gets the 25 alone. A name that is almost the old
// one is a correction: the entry is renamed and no driver is added.
test.each([
  ['who is entered', 'Zora Beck', ['Ann Lee', 'Zora Beck'], { 'Zora Beck': 33 }],
  ['who is new', 'Cid Ek', ['Ann Lee', 'Zora Beck', 'Cid Ek'], { 'Cid Ek': 25, 'Zora Beck': 8 }],
  ['who was misspelt', 'Anne Lee', ['Anne Lee', 'Zora Beck'], { 'Anne Lee': 25, 'Zora Beck': 8 }],
])('the result goes to the driver named in its place: %s', (_, name, entrants, points) => {
  const entered = addDrivers(empty, readResults('car,driver\n7,Ann Lee\n7,Zora Beck'));
  const before = results('pos,car,driver\n1,7,Ann Lee', results('pos,driver\n6,Zora Beck', entered));
  const round = before.rounds.find(({ rows }) => rows[0]?.finishPos === 1);
  if (!round) throw new Error('no round');
  const staged = restageRound(before, round);
  const [row] = staged.rows;
  if (!row) throw new Error('no row');
  const after = commitRound(before, withTyped(staged, [{ row, column: 'driver', text: name }], []), names);
  expect(after.config.entries.map(({ displayName }) => displayName)).toEqual(entrants);
  // The round must still be found under its id, and open again with the name that was typed.
  const again = after.rounds.find(({ roundId }) => roundId === round.roundId);
  expect(again && restageRound(after, again).rows[0]?.driverName).toBe(name);
  const { drivers } = championshipStandings(after.config, after.rounds, null, new Map());
  const scored = drivers.filter(({ confirmedPoints }) => confirmedPoints > 0);
  expect(
    Object.fromEntries(scored.map((driver) => [driver.displayName, driver.confirmedPoints])),
  ).toMatchObject(points);
});

// The bar separates the tag from the name, so the row stays as it was and isn't divided into two
// drivers.
test('the tag of a team behind a name is no second driver', () => {
  const { config } = addDrivers(empty, readResults('car,driver\n7,Ann Lee'));
  const rows = readResults('pos,car,driver\n1,7,Ann Lee | TTR');
  expect(withCrewsApart(config.entries, rows)).toEqual(rows);
});

// The row is divided into its drivers, and 'Z. Lee' finds the entered Zora Lee. If the pair is
// entered under one joint name, the row stays whole, or the points would miss that entry. With
// nobody entered it is divided as written.
test.each([
  [
    'each of them is entered',
    '7,Ann Lee\n7,Zora Lee\n8,Cid Ek',
    { 'Ann Lee': 25, 'Zora Lee': 25, 'Cid Ek': 18 },
  ],
  ['they are entered as one', '7,Ann Lee / Z. Lee\n8,Cid Ek', { 'Ann Lee / Z. Lee': 25, 'Cid Ek': 18 }],
  ['nobody is entered yet', '', { 'Ann Lee': 25, 'Z. Lee': 25, 'Cid Ek': 18 }],
])('a row that names the whole crew of a car: %s', (_, list, points) => {
  const { config, rounds } = addDrivers(empty, readResults(`car,driver\n${list}`));
  const rows = withCrewsApart(
    config.entries,
    readResults('pos,car,driver\n1,7,Ann Lee / Z. Lee\n2,8,Cid Ek'),
  );
  const raced = commitRound({ config, rounds }, stageRound({ config, rounds }, '', rows), names);
  const { drivers } = championshipStandings(raced.config, raced.rounds, null, new Map());
  expect(Object.fromEntries(drivers.map((driver) => [driver.displayName, driver.confirmedPoints]))).toEqual(
    points,
  );
});

// A slash divides names, but '&' and 'Jr.' don't. In the last case the tag behind the bar isn't
// counted as a third driver.
test.each(['Kim Lee Jr.', 'Smith & Jones Racing', 'R&D', 'Ann Lee / Zora Lee | TTR'])(
  '%s in a new championship',
  (name) => {
    const rows = withCrewsApart([], readResults(`pos,car,driver\n1,7,${name}`));
    expect(rows).toHaveLength(name.includes('/') ? 2 : 1);
  },
);

// Both drivers get the full 90 points and not a half each. The team has one car on 90 and one on
// 50, so 140. Adding up its drivers would give 230.
test('a crew in standings from elsewhere counts for each of its drivers, and once for its team', () => {
  const standings = withCrewsApart(
    [],
    readStandings('car,driver,team,points\n7,Ann Lee / Zora Lee,Red,90\n8,Cid Ek,Red,50'),
  );
  const { config, rounds } = carryStandings(empty, standings, names);
  const { drivers, teams } = championshipStandings(config, rounds, null, new Map());
  expect(
    drivers.map(({ displayName, team, confirmedPoints }) => [displayName, team, confirmedPoints]),
  ).toEqual([
    ['Ann Lee', 'Red', 90],
    ['Zora Lee', 'Red', 90],
    ['Cid Ek', 'Red', 50],
  ]);
  expect(teams.map(({ confirmedPoints }) => confirmedPoints)).toEqual([140]);
});

test('a crew shares one place, also in a list without cars', () => {
  // Zora's row has neither class nor start. Blank cells don't contradict the row before, so the
  // two are still one car.
  const told = readResults('pos,class,car,driver,start\n1,GT3,7,Ann Lee,3\n1,,7,Zora Lee,\n2,GT3,8,Cid Ek,1');
  expect(sharedPlaces(told, false).size, 'the grid and the class stand in one of its rows').toBe(0);
  const { config } = addDrivers(empty, readResults('car,driver\n7,Ann Lee\n7,Zora Lee\n8,Cid Ek'));
  // The file has no column for cars, so there is no number in it to show that the two names on
  // place 1 belong together. They still must not be reported as two cars on one place.
  const rows = withCrewsApart(config.entries, readResults('pos,driver\n1,Ann Lee / Zora Lee\n2,Cid Ek'));
  expect(rows.map(({ driverName }) => driverName)).toEqual(['Ann Lee', 'Zora Lee', 'Cid Ek']);
  expect(sharedPlaces(rows, false).size).toBe(0);
});

// The place is typed for Ann alone, but Zora was in the same car and goes to 3 with her. Cars 8
// and 9 move up to 1 and 2, and car 10 stays on 4 with both drivers.
test('whoever is moved takes along those who drove the same car', () => {
  const staged = stageRound(
    empty,
    '',
    readResults(
      'pos,car,driver\n1,7,Ann Lee\n1,7,Zora Lee\n2,8,Cid Ek\n3,9,Bo Li\n4,10,Al Fox\n4,10,Eve Fox',
    ),
  );
  const [row] = staged.rows;
  if (!row) throw new Error('no row');
  const { rows } = withTyped(staged, [{ row, column: 'finish', text: '3' }], []);
  expect(withPlacesApart(rows, false).map(({ driverName, finishPos }) => [finishPos, driverName])).toEqual([
    [3, 'Ann Lee'],
    [3, 'Zora Lee'],
    [1, 'Cid Ek'],
    [2, 'Bo Li'],
    [4, 'Al Fox'],
    [4, 'Eve Fox'],
  ]);
  const started = withTyped(staged, [{ row, column: 'start', text: '5' }], []);
  expect(sharedPlaces(started.rows, false).size, 'they stay one car with another place on the grid').toBe(0);
});

// The id stands in just one of the two rows, once in the first and once in the second. The order
// must not matter: both files give a single entry with id 11.
test.each([
  'pos,car,driver,id\n1,7,Ann Lee,\n4,7,Ann Lee,11',
  'pos,car,driver,id\n1,7,Ann Lee,11\n4,7,Ann Lee,',
])('a new driver in two rows is one', (file) =>
  expect(results(file).config.entries).toMatchObject([{ custId: 11, displayName: 'Ann Lee' }]),
);

// Staging without rows lists the entered drivers. Two of them are overtyped with the name of the
// third, and there must still be three ids in the round, as otherwise two results would fall on
// one driver.
test('of two rows with the same name each is a driver of his own', () => {
  const entered = addDrivers(empty, readResults('car,driver\n7,Kim Lee\n8,Ann Ek\n9,Bob Fox'));
  const staged = stageRound(entered, '');
  const typed = staged.rows.slice(1).map((row) => ({ row, column: 'driver', text: 'Kim Lee' }));
  const { rounds } = commitRound(entered, withTyped(staged, typed, []), names);
  expect(new Set(rounds[0]?.rows.map(({ custId }) => custId)).size).toBe(3);
});

test('results that are pasted by surname are those of the drivers entered', () => {
  const entered = addDrivers(empty, readResults('car,driver\n7,Ann Lee\n8,Kim Berg\n9,Bob Fox'));
  const staged = stageRound(entered, '');
  const [first, second] = staged.rows;
  if (!first || !second) throw new Error('no rows');
  const typed = [
    { row: first, column: 'driver', text: 'Berg, Kim' },
    { row: second, column: 'driver', text: 'Lee, Ann' },
  ];
  // Just two rows are left in the round, so the pasted third name has to be added as a new row.
  // The names come with the surname first and are turned round to match the entries, which is why
  // no entry is added.
  const round = withTyped({ ...staged, rows: [first, second] }, typed, [['Fox, Bob']]);
  const { config } = commitRound(entered, round, names);
  expect(round.rows.map(({ driverName }) => driverName)).toEqual(['Kim Berg', 'Ann Lee', 'Bob Fox']);
  expect(config.entries).toHaveLength(3);
});

// 'K. Berg' fits the driver entered for car 8, but nothing connects Zora Ek with the one of car 7.
// Her row is reported and counts for Ann Lee at first. With isNamed set, the name goes before the
// number and she becomes a driver of her own.
test('a file’s driver whom nobody has entered counts for the one with his number until the operator says otherwise', () => {
  const entered = addDrivers(empty, readResults('car,driver\n7,Ann Lee\n8,Kim Berg'));
  const staged = stageRound(entered, '', readResults('pos,car,driver\n1,7,Zora Ek\n2,8,K. Berg'));
  const { replaced } = unknownNames(entered.config.entries, staged.rows);
  expect(replaced).toEqual([staged.rows[0]]);
  const rows = staged.rows.map((row) => ({ ...row, isNamed: replaced.includes(row) }));
  const winner = (round: typeof staged) => {
    const { config, rounds } = commitRound(entered, round, names);
    return config.entries.find(({ custId }) => custId === rounds[0]?.rows[0]?.custId)?.displayName;
  };
  expect([winner(staged), winner({ ...staged, rows })]).toEqual(['Ann Lee', 'Zora Ek']);
});

test('a race that was driven counts for the teams of the entry list, a file for those that it names', () => {
  const shown = { ...addDrivers(empty, readResults('car,driver,team\n7,Ann Lee,Red')), id: 'a', revision: 1 };
  const rows = readResults('pos,car,driver,id,team\n1,7,Ann Lee,4711,Team Ann Lee\n2,8,Bob,4712,Blue');
  // A capture marks the rows as a race that was driven, and null as a file. For the driven race
  // the entry's 'Red' replaces the team in the rows, while Bob, who isn't entered, keeps his.
  const teamsOf = (capture: PendingCapture | null) =>
    stageWork(shown, {}, capture, '', rows).round.rows.map(({ team }) => team);
  expect(teamsOf({ rows } as PendingCapture)).toEqual(['Red', 'Blue']);
  expect(teamsOf(null)).toEqual(['Team Ann Lee', 'Blue']);
});

test('who came with a result drives for the team that the newest file names, not for the simulator’s', () => {
  const teamOf = ({ config }: ChampionshipStore) => config.entries[0]?.team;
  const red = results('pos,car,driver,id,team\n1,7,Ann Lee,11,Red');
  const rows = readResults('pos,car,driver,id,team\n1,7,Ann Lee,11,Team Ann Lee');
  // The last argument says that the race was driven. Its team name is then not taken over, and the
  // entry keeps 'Red'.
  const driven = commitRound(red, stageRound(red, '', rows, undefined, true), names);
  expect([red, driven].map(teamOf)).toEqual(['Red', 'Red']);
  const blue = results('pos,car,driver,id,team\n1,7,Ann Lee,11,Blue', red);
  const [first, second] = blue.rounds;
  if (!first || !second) throw new Error('no rounds');
  const corrected = restageRound(blue, first);
  const typed = corrected.rows.map((row) => ({ ...row, team: 'Green' }));
  // The corrected round is the older one, so its 'Green' doesn't reach the entry: the newer file
  // has said 'Blue'. If that newer round is removed, the team is empty and doesn't go back to
  // 'Red'.
  expect(teamOf(commitRound(blue, { ...corrected, rows: typed }, names))).toBe('Blue');
  expect([blue, withoutRound(blue, second.roundId)].map(teamOf)).toEqual(['Blue', '']);
});

// Not having started sets both flags, dns and dnf. In the other rows dns may be missing, hence the
// default.
test('"DNF", "NC", "DSQ" and "DNS" in the column of places are no places', () => {
  const rows = readResults('pos,driver\n1,Ann\nNC,Bob\nDisqualifiziert,Cid\nDid not start,Dee');
  expect(rows.map(({ dnf, dsq, dns = false }) => [dnf, dsq, dns])).toEqual([
    [false, false, false],
    [true, false, false],
    [false, true, false],
    [true, false, true],
  ]);
});

// Cars without a place are put behind the last one that has one. There is one such car before
// them, so the two drivers of car 8 share 2 and car 9 gets 3.
test('drivers who share a car that retired share its place', () => {
  const rows = readResults('pos,car,driver\n1,7,Ann\n1,7,Bob\nDNF,8,Cid\nDNF,8,Dee\nDNF,9,Eve');
  expect(rows.map(({ finishPos }) => finishPos)).toEqual([1, 1, 2, 2, 3]);
});

// Zora isn't entered, but car 7 is, so she drives for its team. Nobody has entered car 8, and its
// team stays empty.
test('a file that names no team counts a car for the one that entered it, whoever else drove', () => {
  const entered = addDrivers(empty, readResults('car,driver,team\n7,Ann Lee,Red'));
  const { rounds } = results('pos,car,driver\n1,7,Ann Lee\n1,7,Zora Ek\n2,8,Bob Fox', entered);
  expect(rounds[0]?.rows.map(({ team }) => team)).toEqual(['Red', 'Red', '']);
});

test('classes of a list of drivers, else those last raced in, count in rounds that tell none', () => {
  const list = 'car,driver,class\n1,Ann Lee,GTP\n2,Bob Ek,GT3\n3,Cid Orr,GTP\n4,Dee Fox,GT3';
  const file = 'pos,car,driver\n1,1,Ann Lee\n2,2,Bob Ek\n3,3,Cid Orr\n4,4,Dee Fox';
  const winner = 25;
  const second = 18;
  const byClass = (championship: ChampionshipStore) => {
    const points = { ...championship.config.points, scoreByClass: true };
    return { ...championship, config: { ...championship.config, points } };
  };
  // Counts the latest round alone, so that points from an earlier race don't hide which class was
  // used.
  const last = ({ config, rounds }: ChampionshipStore) => {
    const { drivers } = championshipStandings(config, rounds.slice(-1), null, new Map());
    return Object.fromEntries(drivers.map((row) => [row.displayName, row.confirmedPoints]));
  };
  const right = { 'Ann Lee': winner, 'Bob Ek': winner, 'Cid Orr': second, 'Dee Fox': second };
  const listed = byClass(addDrivers(empty, readResults(list)));
  const raced = byClass(results(list));
  // The classes are known once from a list of drivers and once from a race before. Both a typed
  // round and a file without a class column must find them: Ann and Bob each win their class for
  // 25, Cid and Dee are second for 18.
  for (const known of [listed, raced]) {
    expect(last(commitRound(known, stageRound(known, ''), names))).toEqual(right);
    expect(last(results(file, known))).toEqual(right);
    // Two names change places in the typed list: each brings his class along.
    const staged = stageRound(known, '');
    const [ann, , , dee] = staged.rows;
    if (!ann || !dee) throw new Error('no rows');
    const typed = [
      { row: ann, column: 'driver', text: 'Dee Fox' },
      { row: dee, column: 'driver', text: 'Ann Lee' },
    ];
    // The order is now Dee, Bob, Cid, Ann. Dee and Bob are GT3, Cid and Ann are GTP, so Dee and
    // Cid win their classes. If a class stayed with the row, the points would be different.
    const swapped = { 'Dee Fox': winner, 'Bob Ek': second, 'Cid Orr': winner, 'Ann Lee': second };
    expect(last(commitRound(known, withTyped(staged, typed, []), names))).toEqual(swapped);
  }
  // A round from before the classes were known is put right by counting it again.
  const early = byClass(addDrivers(results(file), readResults(list)));
  const [round] = early.rounds;
  if (!round) throw new Error('no round');
  expect(last(commitRound(early, restageRound(early, round), names))).toEqual(right);
});

// The staged list gives the class places 1, 2, 1, 2. The two GT3 cars are swapped by typing one
// place after the other, so for a moment both are on 4. In the end the class places have followed,
// and LMP2 is untouched.
test('whoever corrects a place leaves each class its own places', () => {
  const entry = { displayName: '', carNumber: '', team: '' };
  const entries = ['LMP2', 'LMP2', 'GT3', 'GT3'].map((carClass, index) => ({
    ...entry,
    custId: index + 1,
    carClass,
  }));
  const staged = stageRound({ ...empty, config: { ...empty.config, entries } }, '');
  const places = ({ rows }: typeof staged) => rows.map(({ finishPos, classPos }) => [finishPos, classPos]);
  expect(places(staged).map(([, inClass]) => inClass)).toEqual([1, 2, 1, 2]);
  const type = (round: typeof staged, at: number, text: string) => {
    const row = round.rows[at];
    if (!row) throw new Error('no row');
    return withTyped(round, [{ row, column: 'finish', text }], []);
  };
  expect(places(type(type(staged, 2, '4'), 3, '3'))).toEqual([
    [1, 1],
    [2, 2],
    [4, 2],
    [3, 1],
  ]);
});

// Both entries are removed, but the round that was run with their ids is still in the store. A new
// entry with one of these ids would inherit its results, so the free id has to look at the rounds
// as well.
test('no entry gets the id or the results of one that was removed', () => {
  const add = (championship: ChampionshipStore) => {
    const custId = freeEntryId(championship);
    return withEntry(championship, custId, { displayName: `Driver ${-custId}` });
  };
  const two = add(add(empty));
  const [first, second] = two.config.entries.map(({ custId }) => custId);
  const raced = commitRound(two, stageRound(two, ''), names);
  const again = add(withoutEntry(withoutEntry(raced, first ?? 0), second ?? 0));
  expect([first, second]).not.toContain(again.config.entries[0]?.custId);
});

test('a playoff stage leaves with its rounds, and the later ones keep theirs', () => {
  const stage = { roundCount: 1, advanceCount: 4, resetToBase: true };
  const staged = withStages(empty, [
    { ...stage, label: 'Semi' },
    { ...stage, label: 'Final' },
  ]);
  const round = (playoffStage: number) => (championship: ChampionshipStore) =>
    commitRound(championship, { ...stageRound(championship, ''), playoffStage }, names);
  // Stage 0 is removed with its round. The final moves from index 1 to 0, and its round must
  // change its number along with it, or it would point to a stage that no longer exists.
  const left = withoutStage(round(1)(round(0)(staged)), 0);
  expect(left.config.playoff.stages.map(({ label }) => label)).toEqual(['Final']);
  expect(left.rounds.map(({ playoffStage }) => playoffStage)).toEqual([0]);
});

// The ranks in the input are all 9, so the ranks of the cup must come from the points: 5, 5 and 3
// give 1, 1 and 3. The driver without a cup isn't in this group.
test('equal points in a cup share a rank', () => {
  const driver = (confirmedPoints: number, cup?: string) =>
    ({ rank: 9, confirmedPoints, cup }) as DriverStandingsRow;
  const [, cup] = championshipStandingsGroups(
    { drivers: [driver(9), driver(5, 'Am'), driver(5, 'Am'), driver(3, 'Am')] },
    false,
  );
  expect(cup?.rows.map(({ rank }) => rank)).toEqual([1, 1, 3]);
});

/** The service, with one championship. */
function service() {
  // Holds the stored championships. Tests look at it directly and also delete from it, as another
  // window would.
  const all: Record<string, StoredChampionship> = { a: { ...empty, revision: 1 } };
  let onDisk = true;
  return {
    all,
    failToWrite: (fails: boolean) => {
      onDisk = !fails;
    },
    bridge: {
      getActiveChampionshipId: async () => 'a',
      // Copies are handed out and stored, so an editor can't change the stored data without
      // saving.
      getAllChampionships: async () => structuredClone(all),
      getChampionship: async () => (all.a ? { id: 'a', ...structuredClone(all.a) } : null),
      saveChampionship: vi.fn(async ({ id, revision, config, rounds }: EditedChampionship) => {
        const known = all[id];
        if (!known) return { ok: false as const, error: 'NOT_FOUND' as const };
        // A save has to name the revision it started from. After another window has saved, the
        // number is higher and the caller gets a conflict, which forces it to load and apply its
        // change again.
        if (known.revision !== revision) return { ok: false as const, error: 'conflict' as const };
        // The store is changed before the error is thrown. So after a failed write the service
        // already holds the change with a new revision, though the caller was told that it failed.
        all[id] = structuredClone({ revision: revision + 1, config, rounds });
        if (!onDisk) throw new Error('disk full');
        return { ok: true as const, revision: revision + 1 };
      }),
    },
  };
}
// Filling the empty team for the first time is no correction, and neither is writing the same name
// again. Just the change from 'Ann' to 'Anna' is noted, with the name of the field.
test('only what the operator writes anew counts before the list of drivers', () => {
  const typed = withEntry(emptyChampionshipStore(), 7, { displayName: 'Ann' });
  const correctedIn = (store: ChampionshipStore) => store.config.entries[0]?.corrected;
  expect(correctedIn(withEntry(typed, 7, { team: 'Red' }))).toBeUndefined();
  expect(correctedIn(withEntry(typed, 7, { displayName: 'Ann' }))).toBeUndefined();
  expect(correctedIn(withEntry(typed, 7, { displayName: 'Anna' }))).toEqual(['displayName']);
});

/**
 * A change that adds an entry with nothing but its id, so the tests can see by the ids which
 * changes got through.
 */
const enter = (custId: number) => (championship: ChampionshipStore) => withEntry(championship, custId, {});
const entered = (championship: ChampionshipStore | null | undefined) =>
  championship?.config.entries.map(({ custId }) => custId);

test('two windows that change one championship lose nothing', async () => {
  const { bridge, all } = service();
  const [one, other] = [createChampionshipEditor(bridge), createChampionshipEditor(bridge)];
  await Promise.all([one.load(), other.load()]);
  one.change(enter(1));
  other.change(enter(2));
  one.change(enter(3));
  // A window shows its own changes at once, before they are saved, and doesn't know of the other's
  // yet.
  expect(entered(one.state().shown)).toEqual([1, 3]);
  await Promise.all([one.settled(), other.settled()]);
  // Sorted, because the order of the entries depends on which window saved first.
  expect(entered(all.a)?.toSorted()).toEqual([1, 2, 3]);
  await Promise.all([one.look(true), other.look(true)]);
  expect(entered(one.state().shown)).toEqual(entered(all.a));
  expect(entered(other.state().shown)).toEqual(entered(all.a));

  // The championship is gone while a window still shows it. The change must not bring it back: the
  // window then shows nothing, and the store stays empty.
  delete all.a;
  one.change(enter(4));
  await one.settled();
  expect([one.state().shown, all]).toEqual([null, {}]);
});

test('a change that did not reach the disk is shown, said and never made twice', async () => {
  const { bridge, all, failToWrite } = service();
  const editor = createChampionshipEditor(bridge);
  await editor.load();
  const addRound = (championship: ChampionshipStore) => results('pos,car\n1,7', championship);
  failToWrite(true);
  let isStored = false;
  editor.change(addRound, () => {
    isStored = true;
  });
  await editor.settled();
  // The round stays in sight although the write failed, and the callback for a stored change
  // hasn't run.
  expect([editor.state().saveFailed, editor.state().shown?.rounds.length]).toEqual([true, 1]);
  expect(isStored).toBe(false);
  failToWrite(false);
  // The service kept the first change when its write failed, so applying it again along with this
  // one would count the race twice. One round is expected, and now the callback of the first
  // change runs too.
  editor.change(enter(5));
  await editor.settled();
  expect([editor.state().saveFailed, all.a?.rounds.length]).toEqual([false, 1]);
  expect(isStored).toBe(true);
});

// The operator's name is kept in the link as titleOverride too, which lets it outlast a change to
// the next season. An empty name removes it, and the result equals the state before any name was
// given.
test('an official championship keeps the name that the operator gives it, until he empties it', () => {
  const link = { leagueId: 'l', seasonId: 's', seasonName: 'Cup 2026', mode: 'official' } as const;
  const official = withSeason(emptyChampionshipStore(), link);
  const named = withName(official, 'Cup');
  expect(named.config).toMatchObject({ name: 'Cup', cloudSeason: { titleOverride: 'Cup' } });
  expect(withSeason(named, { ...link, seasonId: 'next' }).config.name).toBe('Cup');
  expect(withName(named, '')).toEqual(official);
});
