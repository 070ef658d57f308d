// One season by lot: each round is driven, counted and corrected, and all standings are compared after each step.

import { standingsWithQualifiers } from '#common/league/points/standings.ts';
import type { PointsRules } from '#common/league/points/types.ts';
import { readResults, writeStandings } from '../../src/pages/settings/championship/championshipCsv.ts';
import { withCarRuled, withDisqualifiedLast } from '../../src/pages/settings/championship/classPlaces.ts';
import { withFastestLap } from '../../src/pages/settings/championship/fastestLap.ts';
import {
  type StagedRow,
  unknownNames,
  withCrewsApart,
} from '../../src/pages/settings/championship/namedRows.ts';
import { addDrivers, type StagedRound } from '../../src/pages/settings/championship/rounds.ts';
import { type Lot, lotOf, picker } from '../shows/lot.ts';
import { differences, type Seen } from './differences.ts';
import type { Correct, LeagueDesk } from './leagueDesk.ts';
import { drawPeople, randomLeague } from './randomLeague.ts';
import { type Race, type Result, randomRace, shuffled, stateOf } from './randomRace.ts';
import { randomRules } from './randomRules.ts';
import { type Round, reckonSeason } from './reckon.ts';
import { resultsFile } from './resultsFile.ts';

export interface Difference {
  readonly seed: number;
  readonly step: string;
  readonly texts: readonly string[];
  readonly about: string;
}

/** Null when all was right. What follows a first difference says nothing new. */
export async function playSeason(desk: LeagueDesk, seed: number): Promise<Difference | null> {
  const lot = lotOf(seed);
  const pick = picker(lot);
  const chance = (share: number) => lot() < share;
  const people = drawPeople(lot);
  const league = randomLeague(lot, people);
  const standIn = () => ({ ...people(), listName: null });
  const rules = randomRules(lot, { hasClasses: league.classesBy !== 'nobody' });
  const countBest = chance(0.3) ? 2 : 0;
  const listed = new Set(league.cars.flatMap(({ drivers }) => drivers.flatMap(({ names }) => names)));
  const counted: Round[] = [];
  const steps: string[] = [];

  await desk.open('Cup');
  await desk.change((now) => ({ ...now, config: { ...now.config, points: rules } }));
  await desk.change((now) => addDrivers(now, readResults(league.file)));
  if (countBest > 0) {
    const keys = new Set(league.cars.flatMap(({ team }) => team.toLowerCase() || []));
    const teams = [...keys].map((teamKey) => ({ teamKey, countBestPerRound: countBest }));
    await desk.change((now) => ({ ...now, config: { ...now.config, teams } }));
  }

  const about = () =>
    JSON.stringify({ rules, countBest, classesBy: league.classesBy, steps }, null, 1).replace(/\s+/g, ' ');
  function compare(step: string, seen: Seen, rounds: readonly Round[]): Difference | null {
    const texts = differences(seen, reckonSeason(rounds, rules, league, countBest), rules);
    return texts.length > 0
      ? { seed, step, texts, about: `${about()}\n${league.file}\n${told(rounds.at(-1)?.results ?? [])}` }
      : null;
  }
  const onAir = () => {
    const { standings, cars } = desk.onAir();
    return { standings, cars, isOnAir: true };
  };
  const onPages = () => {
    const shown = desk.shown();
    const standings = standingsWithQualifiers(shown, desk.settings.getAllChampionships(), null, new Map());
    return { standings, file: writeStandings(standings) };
  };

  const length = 2 + Math.floor(lot() * 6);
  for (let number = 1; number <= length; number += 1) {
    const race = randomRace(lot, { league, standIn }, { subSessionId: seed * 100 + number, sessionNum: 2 });
    const label = `Round ${number}`;
    const multiplier = pick([1, 1, 1, 0.5, 2]);
    const how = pick(['race', 'race', 'race', 'file', 'nobody looks'] as const);
    // Nobody's list tells who led a class.
    const filed = race.results.map((result) => ({ ...result, ledInClass: result.led }));
    const decision = decide(lot, how === 'file' ? filed : asClassified(race.results), rules);
    const correct: Correct = (round) => decision.correct({ ...round, multiplier });
    steps.push(`${label}: ${how}, ${multiplier}×${decision.text}`);
    const round = { results: decision.results, multiplier };

    if (how === 'file') {
      const rows = readResults(resultsFile(lot, race.results, league));
      const { entries } = desk.shown().config;
      // The page says whose results would go to the owner of the car.
      await desk.countFile(label, withCrewsApart(entries, rows), (staged) => {
        const { replaced } = unknownNames(entries, staged.rows);
        const isStandIn = (row: StagedRow) => replaced.includes(row) && !listed.has(row.driverName);
        return correct({
          ...staged,
          rows: staged.rows.map((row) => (isStandIn(row) ? { ...row, isNamed: true } : row)),
        });
      });
    } else {
      const drive = () => {
        desk.show(stateOf(race, 'pre', league));
        const running = onTheWay(race, lot);
        desk.show(stateOf(running, 'racing', league));
        if (how === 'nobody looks') return desk.show(stateOf(race, 'cooldown', league));
        const fault = compare(`${label}, on the way`, onAir(), [
          ...counted,
          { results: running.results, multiplier: 1, isRunning: true },
        ]);
        desk.show(stateOf(race, 'cooldown', league));
        return (
          fault ??
          compare(`${label}, at the flag`, onAir(), [
            ...counted,
            { results: asClassified(race.results), multiplier: 1 },
          ])
        );
      };
      if (how === 'nobody looks') await desk.withoutChampionship(drive);
      else {
        const fault = drive();
        if (fault) return fault;
      }
      await desk.countRace(label, correct);
    }
    counted.push(round);
    const fault = compare(`${label}, counted (${how})`, onPages(), counted);
    if (fault) return fault;
    if (how !== 'file') {
      const after = compare(`${label}, counted, on air`, onAir(), counted);
      if (after) return after;
    }

    if (chance(0.25)) {
      const at = Math.floor(lot() * counted.length);
      const before = counted[at];
      if (!before) continue;
      const later = decide(lot, before.results, rules, true);
      steps.push(`Round ${at + 1} again:${later.text}`);
      counted[at] = { ...before, results: later.results };
      await desk.correctRound(`Round ${at + 1}`, later.correct);
      const wrong = compare(`Round ${at + 1}, corrected`, onPages(), counted);
      if (wrong) return wrong;
    }
  }
  return null;
}

const told = (results: readonly Result[]) =>
  results
    .map(({ car, drivers, grid, laps, bestSec, led, ledInClass, ended, isOut }, index) =>
      [
        ...[
          `P${index + 1}`,
          `#${car.number}`,
          car.carClass,
          drivers.map(({ simName }) => simName).join(' / '),
        ],
        ...[
          `grid ${grid}`,
          `${laps} laps`,
          bestSec,
          `led ${led}, ${ledInClass} in class`,
          ended,
          isOut ? 'out' : '',
        ],
      ].join(' · '),
    )
    .join('\n');

/** Whoever is disqualified during the race stands last. */
const asClassified = (results: readonly Result[]) => [
  ...results.filter(({ isOut }) => !isOut),
  ...results.filter(({ isOut }) => isOut),
];

function onTheWay(race: Race, lot: Lot): Race {
  const results = race.results.map((result): Result => ({ ...result, ended: 'home', isOut: false }));
  return { ...race, results: shuffled(results, lot) };
}

interface Decision {
  readonly text: string;
  readonly results: readonly Result[];
  readonly correct: Correct;
}

/** What the stewards find after the race. */
function decide(lot: Lot, results: readonly Result[], rules: PointsRules, isSure = false): Decision {
  const nothing = { text: '', results, correct: (round: StagedRound) => round };
  if (!isSure && lot() < 0.7) return nothing;
  const guilty = results[Math.floor(lot() * Math.min(results.length, 8))];
  if (!guilty || guilty.isOut) return nothing;
  const movesUp = lot() < 0.7;
  const others = results.filter((result) => result !== guilty);
  const ruled = { ...guilty, isOut: true };
  return {
    text: ` #${guilty.car.number} out${movesUp ? ', others up' : ''}`,
    results: movesUp
      ? asClassified([...others, ruled])
      : results.map((one) => (one === guilty ? ruled : one)),
    correct(round) {
      const row = round.rows.find(
        ({ carNumber, carClass }) =>
          carNumber === guilty.car.number &&
          (!carClass || !guilty.car.carClass || carClass === guilty.car.carClass),
      );
      if (!row) throw new Error(`#${guilty.car.number} is not in the round`);
      const rows = withFastestLap(round.rows, withCarRuled(round.rows, row, true), rules);
      const moved = movesUp ? withDisqualifiedLast(rows) : rows;
      return { ...round, rows: withFastestLap(rows, moved, rules) };
    },
  };
}
