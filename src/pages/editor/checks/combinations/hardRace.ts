import { sampleFill } from '../../../overlays/custom/engine/samples/sampleFill.ts';
import { type Race, sortedCars, withCars, withSession } from '../../preview/race/field.ts';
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

/** The race under way, with hard names, and numbers of three digits. `turn`: how far the names move on in the field. */
export function hardRace(race: Race, turn: number): Race {
  const usual = amongRivals(underWay(sampleFill(race)));
  const cars = sortedCars(usual).map((car, index) => ({
    ...car,
    driverName: hardNames[(index + turn) % hardNames.length] ?? '',
    team: hardTeams[(index + turn) % hardTeams.length] ?? '',
    carNumber: String(FIRST_NUMBER + 11 * index),
  }));
  const leaders = cars.map(({ custId, carNumber, driverName }, index) => {
    return { custId, carNumber, name: driverName, lapsLed: index === 0 ? LAPS_LED : 0 };
  });
  const raceStats = { lapsUnderCaution: 0, leadChanges: 1, leaders, countedFromLap: 1 };
  return withSession(withCars(usual, cars), { raceStats });
}
