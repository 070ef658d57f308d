// The result of a race that was driven elsewhere, as a league's spreadsheet has it.
import { writeCsv } from '#common/league/csv.ts';
import { type Lot, picker } from '../shows/lot.ts';
import type { League, LeagueCar, Person } from './randomLeague.ts';
import type { Result } from './randomRace.ts';
import type { Earlier } from './reckon.ts';

/**
 * Each row is one language's headings, in the column order of the rows built below. Index 4 must
 * stay the class column, which is dropped by that index.
 */
const heads = [
  ['Pos', 'No.', 'Driver', 'Team', 'Class', 'Grid', 'Laps', 'Laps Led', 'Best Lap', 'Status'],
  [
    'Platz',
    'Startnummer',
    'Fahrer',
    'Rennstall',
    'Klasse',
    'Startplatz',
    'Runden',
    'Führungsrunden',
    'Beste Runde',
    'Status',
  ],
  [
    'Posición',
    'Dorsal',
    'Piloto',
    'Equipo',
    'Clase',
    'Salida',
    'Vueltas',
    'Vueltas lideradas',
    'Mejor vuelta',
    'Estado',
  ],
  [
    'Posição',
    'Número',
    'Piloto',
    'Equipe',
    'Classe',
    'Largada',
    'Voltas',
    'Voltas lideradas',
    'Melhor volta',
    'Situação',
  ],
] as const;

export function resultsFile(lot: Lot, results: readonly Result[], { classesBy }: League): string {
  const pick = picker(lot);
  const names = pick(heads);
  // One choice holds for the whole file; a driver without a listName falls back to simName.
  const called = pick(['listName', 'simName'] as const);
  // A shared car gives one row per driver with the same position: two drivers of the third result
  // both get 3. With isOut set the status is DSQ, however the race ended.
  const rows = results.flatMap((result, index) =>
    result.drivers.map((driver) => [
      ...[
        index + 1,
        result.car.number,
        driver[called] ?? driver.simName,
        result.car.team || `Team ${result.drivers[0]?.simName}`,
      ],
      ...[result.car.carClass, result.grid, result.laps, result.led, lapText(result.bestSec)],
      result.isOut ? 'DSQ' : { home: '', retired: 'DNF', absent: 'DNS' }[result.ended],
    ]),
  );
  // Headings and rows pass the same filter, so they stay aligned when the class is left out.
  const isWanted = (_: unknown, column: number) => column !== 4 || classesBy !== 'nobody';
  return writeCsv(
    [names.filter(isWanted), ...rows.map((row) => row.filter(isWanted))],
    pick([',', ';', '\t']),
  );
}

const standingsHeads = [
  ['Rank', 'No.', 'Driver', 'Points', 'Wins'],
  ['Rang', 'Startnummer', 'Fahrer', 'Punkte', 'Siege'],
  ['Puesto', 'Dorsal', 'Piloto', 'Puntos', 'Victorias'],
  ['Lugar', 'Número', 'Piloto', 'Pontos', 'Vitórias'],
];

/** How the season stood before it came here. */
export function standingsFile(
  lot: Lot,
  drivers: readonly { car: LeagueCar; driver: Person }[],
  earlier: ReadonlyMap<number, Earlier>,
): string {
  const pick = picker(lot);
  const comma = pick(['.', ',']);
  const rows = drivers.map(({ car, driver }, index) => {
    // A driver missing from the map still gets a row, with 0 points and 0 wins.
    const { points = 0, wins = 0 } = earlier.get(driver.custId) ?? {};
    return [index + 1, car.number, driver.listName ?? '', String(points).replace('.', comma), wins];
  });
  // Fixed to a semicolon, since points may carry a decimal comma, as in 12,5.
  return writeCsv([pick(standingsHeads), ...rows], ';');
}

/**
 * 65.2 becomes 1:05.200, the padding to six characters keeping the zero before the 5. A time of 0
 * gives an empty cell.
 */
function lapText(sec: number): string {
  return sec ? `${Math.floor(sec / 60)}:${(sec % 60).toFixed(3).padStart(6, '0')}` : '';
}
