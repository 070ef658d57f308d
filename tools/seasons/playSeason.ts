// One season by lot: each round is driven, counted and corrected, and all standings are compared after each step.
import { idOrder } from '#common/league/points/ranking.ts';
import { standingsWithQualifiers } from '#common/league/points/standings.ts';
import { sum } from '#common/lib/sum.ts';
import {
  readResults,
  readStandings,
  writeStandings,
} from '../../src/pages/settings/championship/championshipCsv.ts';
import {
  type StagedRow,
  unknownNames,
  withCrewsApart,
} from '../../src/pages/settings/championship/namedRows.ts';
import { addDrivers, CARRIED_ROUND, carryStandings } from '../../src/pages/settings/championship/rounds.ts';
import { type Lot, lotOf, picker } from '../shows/lot.ts';
import { asClassified, noDecision, randomDecision } from './decisions.ts';
import { differences, type Seen } from './differences.ts';
import type { Correct, LeagueDesk } from './leagueDesk.ts';
import { randomNews } from './leagueNews.ts';
import { drawPeople, listOf, type Person, randomLeague, teamNames } from './randomLeague.ts';
import { type Race, type Result, randomRace, shuffled, stateOf } from './randomRace.ts';
import { randomPlayoff, randomRules } from './randomRules.ts';
import { type Earlier, type Round, reckonSeason } from './reckon.ts';
import { type CompareEntries, nextStage, reckonPlayoff } from './reckonPlayoff.ts';
import { resultsFile, standingsFile } from './resultsFile.ts';

/**
 * The first mismatch of a season; the seed is enough to play that season again.
 */
export interface Difference {
  readonly seed: number;
  readonly step: string;
  readonly texts: readonly string[];
  /** All that led to it. */
  readonly about: string;
}

/** Null when all was right. What follows a first difference says nothing new. */
export async function playSeason(desk: LeagueDesk, seed: number): Promise<Difference | null> {
  // One lot feeds all draws of the season, in the order of the code. The same seed therefore gives
  // the same season, and a draw that is added, dropped or moved changes all that follows it.
  const lot = lotOf(seed);
  const pick = picker(lot);
  const chance = (share: number) => lot() < share;
  const people = drawPeople(lot);
  let league = randomLeague(lot, people);
  // Someone who drives without being in the league's list, hence no name there.
  const standIn = () => ({ ...people(true), listName: null });
  const rules = randomRules(lot, { hasClasses: league.classesBy !== 'nobody' });
  const countBest = chance(0.3) ? 2 : 0;
  const playoff = chance(0.3) ? randomPlayoff(lot) : null;
  const earlier = new Map<number, Earlier>();
  // The reckoning's own record of what has been counted. It has to be changed together with the
  // desk's championship, and before the comparison that follows.
  const counted: Round[] = [];
  const steps: string[] = [];
  let found: Difference | null = null;

  // Reckons the whole season anew from the given rounds, so no error can carry over from an
  // earlier step. Once a difference is found, later calls do nothing.
  function compare(step: string, seen: Seen, rounds: readonly Round[]) {
    if (found) return;
    const season = reckonSeason(rounds, rules, league, { countBest, earlier });
    const decided =
      playoff && reckonPlayoff(rounds, rules, playoff, league, { earlier, compareEntries: byEntry() });
    const texts = differences(seen, season, rules, decided);
    const about = [
      JSON.stringify({ rules, countBest, playoff }),
      league.classesBy,
      ...steps,
      tableOf(rounds.at(-1)?.results ?? []),
    ];
    if (texts.length > 0) found = { seed, step, texts, about: about.join('\n') };
  }
  /** The ids of the entries decide between equals. */
  function byEntry(): CompareEntries {
    const { entries } = desk.shown().config;
    // Looks for an entry with the person's id, then for one with a negative id under one of his
    // names. The entry's first id goes before its present one; without an entry the person's own
    // id is used.
    const idOf = ({ custId, names }: Person) => {
      const entry =
        entries.find((one) => one.custId === custId) ??
        // His father may be called as he is at the simulator.
        names.flatMap((name) => entries.find((one) => one.custId < 0 && one.displayName === name) ?? [])[0];
      return entry?.firstId ?? entry?.custId ?? custId;
    };
    const compareIds = idOrder([]);
    return (a, b) => compareIds(idOf(a), idOf(b));
  }
  // Takes the rounds raced before the one in question, so it has to be asked before that round is
  // added. Without a playoff it gives null.
  const stageAfter = (raced: readonly Round[]) => playoff && nextStage(playoff, raced.length);
  // The standings as the pages show them with no race on air, along with their export, so both are
  // checked against the same reckoning.
  function onPages(): Seen {
    const shown = desk.shown();
    const standings = standingsWithQualifiers(shown, desk.settings.getAllChampionships(), null, new Map());
    return { standings, file: writeStandings(standings) };
  }

  await desk.open('Cup');
  const list = listOf(league, lot);
  steps.push(list);
  const ofSeason = { points: rules, ...(playoff && { playoff }) };
  await desk.change((now) => ({ ...now, config: { ...now.config, ...ofSeason } }));
  await desk.change((now) => addDrivers(now, readResults(list)));
  if (countBest > 0) {
    // Set for all possible team names, not just those in use, since news can give a car another
    // team later.
    const teams = teamNames.map((team) => ({ teamKey: team.toLowerCase(), countBestPerRound: countBest }));
    await desk.change((now) => ({ ...now, config: { ...now.config, teams } }));
  }

  // In about one season of five the drivers bring points from before. They are entered in
  // `earlier` for the reckoning and carried into the championship from a file, then compared
  // before the first race.
  if (chance(0.2)) {
    const drivers = league.cars.flatMap((car) => car.drivers.map((driver) => ({ car, driver })));
    for (const { driver } of drivers)
      earlier.set(driver.custId, { points: Math.floor(lot() * 240) / 2, wins: Math.floor(lot() * 2) });
    const file = standingsFile(lot, drivers, earlier);
    steps.push(file);
    const names = { label: 'Earlier', recordedAt: '' };
    await desk.change((now) => carryStandings(now, readStandings(file), names));
    compare('earlier standings', onPages(), counted);
  }

  /** From the grid to the flag, behind earlier races of the evening that nobody has counted yet. */
  function drive(race: Race, label: string, earlier: readonly Round[]) {
    // `earlier` is here the evening's uncounted races, not the map of points from before the
    // season.
    const before = [...counted, ...earlier];
    // The states have to come in this order: before the start, racing, then after the flag. The
    // tick is shown the race as it would unfold, and the standings are compared at the last two if
    // a championship is chosen.
    desk.show(stateOf(race, 'pre', league));
    const running = onTheWay(race, lot);
    desk.show(stateOf(running, 'racing', league));
    const stage = stageAfter(before);
    // The multiplier is 1 because the operator chooses another only when he counts the race.
    const round = { results: running.results, multiplier: 1, isRunning: true, stage };
    if (desk.isChosen()) compare(`${label}, on the way`, desk.onAir(), [...before, round]);
    desk.show(stateOf(race, 'cooldown', league));
    const over = { results: asClassified(race.results), multiplier: 1, stage };
    if (desk.isChosen()) compare(`${label}, at the flag`, desk.onAir(), [...before, over]);
    return over;
  }

  async function countFile(race: Race, label: string, correct: Correct) {
    const rows = readResults(resultsFile(lot, race.results, league));
    const { entries } = desk.shown().config;
    // Names of all who have ever been listed, so a driver who has since lost his seat still counts
    // as known.
    const known = new Set(
      [...league.listed.values()].flatMap(({ drivers }) => drivers.flatMap(({ names }) => names)),
    );
    await desk.countFile(label, withCrewsApart(entries, rows), (staged) => {
      // The page says whose results would go to the owner of the car.
      const { replaced } = unknownNames(entries, staged.rows);
      // A row is marked as named by the operator only if its name would be replaced and no list
      // has ever had it. Known drivers are left to be matched by the page.
      const isNew = (row: StagedRow) => replaced.includes(row) && !known.has(row.driverName);
      return correct({
        ...staged,
        rows: staged.rows.map((row) => (isNew(row) ? { ...row, isNamed: true } : row)),
      });
    });
  }

  // The rounds before the cut and those of all stages: a cut after 3 and stages of 2, 2 and 1
  // rounds make 8. Without a playoff this stays null, and the season has 2 to 7 evenings.
  const ofPlayoff = playoff && playoff.cutoffAfterRound + sum(playoff.stages.map((one) => one.roundCount));
  const length = ofPlayoff ?? 2 + Math.floor(lot() * 6);
  // An evening with two heats counts as two rounds, so a playoff can be complete before `number`
  // reaches `length`.
  const isOver = () => found || (ofPlayoff !== null && counted.length >= ofPlayoff);
  for (let number = 1; number <= length && !isOver(); number += 1) {
    if (number > 1 && chance(0.3)) {
      const news = randomNews(lot, league, people);
      steps.push(news.text);
      league = news.league;
      await desk.change(news.step);
      compare(news.text, onPages(), counted);
    }
    const how = pick(['race', 'race', 'race', 'file', 'nobody looks'] as const);
    // No second heat when only one round of the playoff is left, as it would go beyond the last
    // stage.
    const hasHeats = how === 'race' && chance(0.2) && counted.length + 1 !== ofPlayoff;
    const heats = hasHeats ? 2 : 1;
    // Heats share the subsession and differ in the session number, 2 and 3. The id joins seed and
    // evening: seed 7 and evening 3 give 703.
    const races = Array.from({ length: heats }, (_, heat) =>
      randomRace(lot, { league, standIn }, { subSessionId: seed * 100 + number, sessionNum: 2 + heat }),
    );
    const evening: Round[] = [];
    // All heats are driven before the first is counted, so the later ones run while earlier ones
    // still wait. Results that come as a file are never shown to the desk.
    for (const [heat, race] of how === 'file' ? [] : races.entries()) {
      const go = () => evening.push(drive(race, `Round ${number}.${heat + 1}`, evening));
      if (how === 'race') go();
      else await desk.withoutChampionship(go);
    }
    for (const [heat, race] of races.entries()) {
      const label = `Round ${number}.${heat + 1}`;
      // Three times in five the round counts once, otherwise half or double.
      const multiplier = pick([1, 1, 1, 0.5, 2]);
      // Nobody's list tells who led a class.
      const filed = race.results.map((result) => ({ ...result, ledInClass: result.led }));
      // A file keeps the order of the race, while a captured race has those who are out at its
      // end. The decision has to start from the same order as the rows on the page.
      const results = how === 'file' ? filed : asClassified(race.results);
      const decision = chance(0.3) ? randomDecision(lot, results, rules) : noDecision(results);
      // The multiplier is set on the staged round first, and the decision then changes its rows.
      const correct: Correct = (round) => decision.correct({ ...round, multiplier });
      steps.push(`${label}: ${how}, ${multiplier}×${decision.text}`);
      if (how === 'file') await countFile(race, label, correct);
      else await desk.countRace(label, correct);
      // The stage is asked for before the push takes effect, so it depends on the rounds before
      // this one.
      counted.push({ results: decision.results, multiplier, stage: stageAfter(counted) });
      compare(`${label}, counted (${how})`, onPages(), counted);
      // The heats still waiting have to stay in the standings on air. After the first of two is
      // counted, `slice(1)` adds the second; after the second, nothing is left to add.
      if (how !== 'file')
        compare(`${label}, counted, on air`, desk.onAir(), [...counted, ...evening.slice(heat + 1)]);
    }
    if (chance(0.25)) {
      const at = Math.floor(lot() * counted.length);
      // The carried standings are stored as a round too, but `counted` has no entry for them.
      // Without this filter the two lists would be shifted against each other.
      const own = desk.shown().rounds.filter(({ roundId }) => roundId !== CARRIED_ROUND);
      const [before, label] = [counted[at], own[at]?.label];
      if (!before || !label) continue;
      // Draws from the result as already decided, so a second ruling comes on top of the first.
      const later = randomDecision(lot, before.results, rules);
      steps.push(`${label} again:${later.text}`);
      // Only the results change. Multiplier and stage stay, and `later.correct` doesn't touch the
      // multiplier of the stored round either.
      counted[at] = { ...before, results: later.results };
      await desk.correctRound(label, later.correct);
      compare(`${label}, corrected`, onPages(), counted);
    }
  }
  return found;
}

/**
 * One line for a car, in the order of the result, so that a difference can be checked by hand.
 */
const tableOf = (results: readonly Result[]) =>
  results
    .map(({ car, drivers, grid, laps, bestSec, led, ledInClass, ended, isOut }, index) => {
      const names = drivers.map(({ simName }) => simName).join(' / ');
      const whose = `P${index + 1} #${car.number} ${car.carClass} ${names} (${car.team})`;
      return `${whose}: grid ${grid}, ${laps} laps, ${bestSec}, led ${led}/${ledInClass}, ${isOut ? 'out' : ended}`;
    })
    .join('\n');

/**
 * A race under way: the same cars in a drawn order, with nobody out or retired yet. The given race
 * stays unchanged, as it is still needed for the flag.
 */
function onTheWay(race: Race, lot: Lot): Race {
  const results = race.results.map((result): Result => ({ ...result, ended: 'home', isOut: false }));
  return { ...race, results: shuffled(results, lot) };
}
