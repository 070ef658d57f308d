import { sampleFill } from '../../../overlays/custom/engine/samples/sampleFill.ts';
import { type Race, renumberField, sortedCars, withCars, withSession } from '../../preview/race/field.ts';
import { amongRivals, underWay } from '../../preview/race/underWay.ts';

/** Names as people have them, each hard in its own way, and one for each car of a full field. Nobody of them exists. */
export const hardNames = [
  'Maximiliano-Andrés Villaverde-Ostrano',
  'TOM MWAMWENDA-WOMMACK',
  'Þorsteinn Ærøskøbing-Żółkiewski',
  'Jo Hinterschwepfingerdorfner',
  'MOHAMMAD WAHMAN AL-MAKTOUM',
  'Li Wu',
  'Wilhelmina Hartwigsen-Moor',
  'María Fernanda Albuquerque Cavalcanti de Vasconcelos e Ostrano',
  'Александр Константинопольский',
  'Jean-Christophe de la Villardière-Montclair',
  'Sigríður Brynjólfsdóttir',
  'BARTHOLOMEW FITZWILLIAM-HAWKSWORTH III',
  'Anne-Sophie Wijnhoven-Gruwelaer',
  'Wolfgang Wimmerwaldmüller',
  'Κωνσταντίνος Παπαχατζηγεωργίου',
  'Joost van der Wijngaardenvoort',
  'Mihály Szentgyörgyvölgyi Jr.',
  "Aoife O'Shaughnessy-Mac Giolla",
  'WILLIAM W. WOMERSWOLD',
  'Ilse Übelhör',
  'Rhys Llwynypiodwyn-Gwyllt',
  'Venkataramanan Thirunavukkarasan',
  'Ådne Gjøvåghøgda',
  'Emmanuel Nkwocha-Ogunwumiju',
  'Gianmassimiliano Della Torrebianca',
  'Tuấn Nguyễnhữu',
  'José Iglesias Quintanilla-Echeverría',
  'Mwanahamisi Kihwelembazi',
  'Mohamed Wagdy Abdelmawgoud',
  'Ulrich-Maximilian Freudenschuss-Wammerl',
] as const;
export const hardTeams = [
  'WOMMELSDORFF MOTORSPORT',
  'Villaverde-Ostrano Racing Engineering',
  'Écurie Ært',
  'Autohaus Hinterschwepfingerdorf Endurance Racing by Ostrano',
] as const;
const FIRST_NUMBER = 100;
/** In a long race. */
const LAPS_LED = 128;

/** A driver as a league enters him: what it leaves out is the simulator's. */
export interface Entry {
  readonly name?: string;
  readonly team?: string;
  readonly number?: string;
  readonly carClass?: string;
}

export interface Field {
  readonly entries: readonly Entry[];
  /** How many of them race; all without it. */
  readonly cars?: number;
}

/** `turn`: how far the hard names move on in the field. */
export const hardField = (turn: number): Field => ({
  entries: Array.from({ length: MOST_CARS }, (_, index) => ({
    name: hardNames[(index + turn) % hardNames.length] ?? '',
    team: hardTeams[(index + turn) % hardTeams.length] ?? '',
    number: String(FIRST_NUMBER + 11 * index),
  })),
});
const MOST_CARS = 64;
const classColors = ['#33ccff', '#ffcc00', '#ff6b6b', '#7ddc6f', '#b78cff'];

/** The race under way, with drivers of a league, in their order. */
export function hardRace(race: Race, { entries, cars: count = Infinity }: Field): Race {
  const all = sortedCars(race);
  const drivers = new Map(all.map(({ driverName }, index) => [driverName, entries[index]?.name]));
  const teams = new Map(all.map(({ team }, index) => [team, entries[index]?.team]));
  const numbers = new Map(all.map(({ custId }, index) => [custId, entries[index]?.number]));
  const classes = [...new Set(entries.map(({ carClass }) => carClass))];
  const placed = all.slice(0, count).map((car, index) => {
    const { name, team, number, carClass } = entries[index] ?? {};
    const classIndex = classes.indexOf(carClass);
    return {
      ...car,
      driverName: name ?? car.driverName,
      team: team ?? car.team,
      carNumber: number ?? car.carNumber,
      ...(carClass && {
        className: carClass,
        classId: FIRST_CLASS + classIndex,
        classColor: classColors[classIndex % classColors.length] ?? '',
      }),
    };
  });
  // Whoever is in the season's tables is called the same there.
  const called = JSON.parse(JSON.stringify(race), (_, value) => {
    if (typeof value === 'string') return drivers.get(value) ?? teams.get(value) ?? value;
    const number = numbers.get(value?.custId);
    return number && 'carNumber' in value ? { ...value, carNumber: number } : value;
  }) as Race;
  const usual = amongRivals(underWay(sampleFill(withCars(called, renumberField(placed)))));
  const leaders = sortedCars(usual).map(({ custId, carNumber, driverName }, index) => {
    return { custId, carNumber, name: driverName, lapsLed: index === 0 ? LAPS_LED : 0 };
  });
  const raceStats = { lapsUnderCaution: 0, leadChanges: 1, leaders, countedFromLap: 1 };
  return withSession(usual, { raceStats });
}
const FIRST_CLASS = 900;
