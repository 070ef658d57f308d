// Two championships to look at: a group whose best drivers go on to the finals.
import { defaultChampionshipConfig } from '#common/domain/league/points.ts';
import type { ChampionshipEntry, ChampionshipRound, ChampionshipStore } from '#common/league/points/types.ts';

const drivers: readonly (readonly [carNumber: string, name: string, team: string])[] = [
  ['7', 'Alba Hernández', 'Team Solvay'],
  ['5', 'Sven Lindqvist', 'Redwood Apex'],
  ['88', 'Moses Okonkwo', 'Team Solvay'],
  ['911', 'Lena Dvořák', 'Ostsee Autosport'],
  ['63', 'Paolo Castellani', 'Cobalt Nine'],
  ['204', 'Jan van den Berghe', 'Lumen Racing'],
  ['12', 'Taro Nakamura', 'Meridian GT'],
  ['31', 'Rose Whitcombe', 'Pinecrest'],
  ['99', 'Émile Beaumont', 'Granite Bay'],
  ['46', 'Kasia Wiśniewska', 'Kestrel Works'],
];
/** The finishing order of each race, by place in the list above. */
const races = [
  [0, 2, 1, 3, 5, 4, 7, 6, 9, 8],
  [1, 0, 3, 2, 4, 6, 5, 8, 7, 9],
  [0, 1, 4, 2, 3, 5, 8, 6, 7, 9],
];

/** Below all ids that are made from a car's number or typed in. */
const idOf = (index: number) => index - 3_000_100;

const entries = drivers.map(
  ([carNumber, displayName, team], index): ChampionshipEntry => ({
    custId: idOf(index),
    carNumber,
    displayName,
    team,
  }),
);

/** How many of the group go on. */
const QUALIFY_TOP = 6;

/** `roundLabel` names a race by its number. */
export function exampleGroup(name: string, roundLabel: (n: number) => string): ChampionshipStore {
  const rounds = races.map((order, race): ChampionshipRound => {
    const rows = order.map((driver, place) => ({
      ...{
        custId: idOf(driver),
        team: drivers[driver]?.[2] ?? '',
        finishPos: place + 1,
        classPos: place + 1,
      },
      ...{ startPos: place + 1, lapsLed: place === 0 ? 20 : 0, fastestLap: place === 1 },
      dnf: false,
      dsq: false,
      pointsOverride: null,
    }));
    return {
      roundId: `example-${race + 1}`,
      label: roundLabel(race + 1),
      seasonRound: race + 1,
      playoffStage: null,
      multiplier: 1,
      recordedAt: '',
      rows,
    };
  });
  return { config: { ...defaultChampionshipConfig(), name, entries, qualifyTop: QUALIFY_TOP }, rounds };
}

export function exampleFinals(name: string, groupId: string): ChampionshipStore {
  const qualifiesFrom = [{ championshipId: groupId, topN: QUALIFY_TOP }];
  return { config: { ...defaultChampionshipConfig(), name, qualifiesFrom }, rounds: [] };
}
