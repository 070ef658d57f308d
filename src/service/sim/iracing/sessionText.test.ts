/*
 * Checks the way from the simulator's session text to the event that is read from it. Texts
 * written out here go through parseSessionText, which leaves each figure a string, and then
 * through readEvent, which makes numbers, flags and result rows of them. The last test also hands
 * in the earlier event, since a newer text alone can't tell who drove before.
 */
import { expect, test } from 'vitest';
import { readEvent } from './readEvent.ts';
import { parseSessionText } from './sessionText.ts';

test('names may hold whatever breaks a YAML reader', () => {
  const names = ['Ann: Lee', '- Bo', "O'Neil #2", '"Ace" Kim', '{x}', '&b *c', 'a: b: c', ''];
  // A key ends at the first colon, so "a: b: c" stays whole as a value. Quotes go when one pair
  // encloses the entire value: the number of car 1 becomes 01, while "Ace" Kim keeps its quotes.
  const drivers = names.map((name, i) => ` - CarIdx: ${i}\n   UserName: ${name}\n   CarNumber: "0${i}"`);
  // Both line endings are mixed on purpose. "Other" has no indentation, which closes the list of
  // drivers.
  const text = parseSessionText(`---\nDriverInfo:\n Drivers:\n${drivers.join('\r\n')}\n\nOther:\n A: 1\n`);
  expect(text).toEqual({
    DriverInfo: {
      Drivers: names.map((name, i) => ({ CarIdx: String(i), UserName: name, CarNumber: `0${i}` })),
    },
    Other: { A: '1' },
  });
});

/**
 * ResultsPositions and the dashes of its list share an indentation of 3, the keys of the items
 * have 5. ResultsOfficial, back at 3, thus belongs to the session.
 */
const text = `---
WeekendInfo:
 TrackID: 18
 TrackLength: 3.55 km
 TrackDisplayName: Veldmoor
 TrackConfigName: Long
 TrackType: road course
 TeamRacing: 1
 Category: SportsCar
 WeekendOptions:
  StandingStart: 1
SessionInfo:
 Sessions:
 - SessionNum: 0
   SessionType: Warmup
   SessionName: WARMUP
   ResultsPositions:
   - Position: 1
     ClassPosition: 0
     CarIdx: 2
     Time: -1.0000
     LastTime: -1.0000
     FastestTime: 70.5
     FastestLap: 3
     LapsComplete: 4
     ReasonOutStr: Disconnected
   - Position: 2
     CarIdx: 0
   ResultsOfficial: 1
 - SessionNum: 1
   SessionType: Lone Qualify
   SessionName: QUALIFY
CameraInfo:
 Groups:
 - GroupNum: 1
   GroupName: Nose
   Cameras:
   - CameraNum: 1
     CameraName: CamNose
 - GroupNum: 2
   GroupName: TV1
DriverInfo:
 PaceCarIdx: 0
 DriverIsAdmin: 1
 DriverTires:
 - TireIndex: 0
   TireCompoundType: "Soft"
 - TireIndex: 1
   TireCompoundType: "Wet"
 Drivers:
 - CarIdx: 0
   UserName: Pace Car
   CarIsPaceCar: 1
   CarClassID: 11
 - CarIdx: 2
   UserName: Ann
   TeamName: Blue
   UserID: 77
   CarNumber: "007"
   CarNumberRaw: 3007
   CarClassID: 5
   CarClassShortName: GT3
   CarClassColor: 0x00cc0a
   IRating: 2100
   LicString: A 4.50
   FlairName: Germany
   CurDriverIncidentCount: 2
   TeamIncidentCount: 9
 - CarIdx: 3
   CarClassID: 6
   ClubName: Finland
   IsSpectator: 0
 - CarIdx: 4
   IsSpectator: 1
`;

test('the event, its results and its drivers', () => {
  const event = readEvent(parseSessionText(text), () => null);
  // Lists must match in length, so the pace car 0 and the spectator 4 have to be absent. Car 3 has
  // no FlairName and gets its country from ClubName.
  expect(event).toMatchObject({
    state: {
      trackName: 'Veldmoor - Long',
      trackCategory: 'Sports Car',
      trackLengthM: 3550,
      standingStart: true,
      raceAdmin: 'yes',
      cameraGroups: [
        { num: 1, name: 'Nose' },
        { num: 2, name: 'TV1' },
      ],
    },
    paceCarIdx: 0,
    tyres: ['S', 'W'],
    drivers: [
      {
        carIdx: 2,
        carNumber: '007',
        teamName: 'Blue',
        classColor: '#00cc0a',
        className: 'GT3',
        country: 'DE',
        incidentCount: 9,
      },
      { carIdx: 3, country: 'FI' },
    ],
  });
  expect(event?.sessions).toMatchObject([
    { isOfficial: true, block: { kind: 'practice', warmup: true } },
    { isOfficial: false, block: { kind: 'qualifying', warmup: false, rows: [] } },
  ]);
  // ClassPosition 0 becomes 1 while Position 1 stays 1, and times of -1.0000 become null. The
  // second result is the pace car's and yields no row.
  expect(event?.blocks[0]?.rows).toEqual([
    {
      carIdx: 2,
      custId: 77,
      country: 'DE',
      carNumber: '007',
      driverName: 'Ann',
      teamName: 'Blue',
      classId: 5,
      className: 'GT3',
      classColor: '#00cc0a',
      position: 1,
      classPosition: 1,
      lapsComplete: 4,
      bestLapTimeSec: 70.5,
      bestLapNum: 3,
      lastSec: null,
      timeSec: null,
      dsq: false,
      disconnected: true,
    },
  ]);
});

test('results of a session that is over keep the drivers who were in it', () => {
  // The length of the name serves as UserID, 3 for Ann and 5 for Berit, so a row that mixes two
  // drivers would show.
  const at = (driver: string, racePlace: string) =>
    parseSessionText(`WeekendInfo:
 TrackName: a
DriverInfo:
 Drivers:
 - CarIdx: 2
   UserName: ${driver}
   UserID: ${driver.length}
   CarNumber: "7"
SessionInfo:
 Sessions:
 - SessionNum: 0
   SessionType: Open Qualify
   ResultsPositions:
   - CarIdx: 2
     Position: 1
     FastestTime: 80.5
 - SessionNum: 1
   SessionType: Race
   ResultsPositions:
   - CarIdx: 2
     Position: ${racePlace}
`);
  const first = readEvent(at('Ann', '1'), () => null);
  // Car 2 has the same qualifying result in both texts, but another driver. The finished session
  // must keep Ann, and the race, where the place changed, takes Berit.
  const then = readEvent(at('Berit', '2'), () => null, undefined, first);
  expect(then?.blocks.map(({ rows }) => rows.map((row) => `${row.driverName} ${row.custId}`))).toEqual([
    ['Ann 3'],
    ['Berit 5'],
  ]);
});
