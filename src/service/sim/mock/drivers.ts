// The drivers of everything made up: the simulated race, and the leagues and liveries that go with it.

export interface MockDriver {
  custId: number;
  name: string;
  carNumber: string;
  team: string;
  /** In an event where several drivers share a car. */
  crew: string;
  country: string;
  iRating: number;
  licString: string;
}

/** The most cars that a simulated race has. */
export const MAX_DRIVERS = 64;
export const FIRST_CUST_ID = 100_000;
/** The second driver of a car has the first one's id plus this. */
export const SECOND_DRIVER_ID_STEP = 500;
const FIRST_CAR_NUMBER = 7;

interface Names {
  /** Sixteen each. */
  first: readonly string[];
  last: readonly string[];
}

// biome-ignore format: one list, read as one
const firstNames = ['Aled', 'Bram', 'Ciro', 'Dag', 'Emil', 'Faro', 'Goran', 'Hiro', 'Ivo', 'Joren', 'Kofi', 'Leif', 'Marek', 'Nilo', 'Oskar', 'Pio'];
// biome-ignore format: one list, read as one
const lastNames = ['Abernoth', 'Brandvik', 'Castrelli', 'Dunhallow', 'Eskerly', 'Farrowmere', 'Grenholt', 'Hartsvale', 'Ibarzun', 'Jorvald', 'Kestering', 'Lindmoor', 'Marchettan', 'Novaresk', 'Ostrandell', 'Pellworth'];
const usualNames: Names = { first: firstNames, last: lastNames };

/** What a graphic has to make room for: names as people write them, a few of them very short. */
// biome-ignore format: one list, read as one
export const longNames: Names = {
  first: ['Maximilian', 'João Pedro', 'Bo', 'Anne-Sophie', 'Christopher', 'Ángel Luis', 'Konstantinos', 'Jean-Baptiste', 'Ty', 'Bartholomew', 'Þorsteinn', 'Marie-Christine', 'Sebastião', 'Wolfram-Dieter', 'Krzysztof', 'Alessandro'],
  last: ['von Hohenberg-Westerwald', 'de Albuquerque Montalvão', 'Li', 'Vandenbossche-Verhaegen', 'Papadimitrakopoulos', 'Fernández de la Reguera', 'Wojciechowska-Kaczmarek', 'O’Shaughnessy-Featherstone', 'Ek', 'Schwarzenbergerhof', 'Sigurðardóttir', 'Montgomery-Cunninghame', 'Lo', 'Quattrocchi della Fontana', 'Szczepańskiewicz', 'Hadjimichalakopoulou2'],
};
const countries = ['NZ', 'US', 'AU', 'GB', 'DE', 'BR'];

export function mockDriver(index: number, names = usualNames): MockDriver {
  const name = `${names.first[index % 16]} ${lastName(index, names)}`;
  return {
    custId: FIRST_CUST_ID + index,
    name,
    carNumber: String(FIRST_CAR_NUMBER + index),
    team: `${lastName(2 * Math.floor(index / 2), names)} Racing`,
    crew: `Team ${name}`,
    country: countries[index % countries.length] ?? '',
    iRating: 6800 - 90 * index,
    licString: licence(index),
  };
}

/** The second driver of a shared car: another name with the same last letters would be misread on air. */
export function mockSecondDriver(index: number): MockDriver {
  const first = mockDriver(index);
  return {
    ...mockDriver((index + MAX_DRIVERS / 2) % MAX_DRIVERS),
    custId: first.custId + SECOND_DRIVER_ID_STEP,
    carNumber: first.carNumber,
    team: first.team,
    crew: first.crew,
    country: first.country,
  };
}

function lastName(index: number, names: Names): string {
  return names.last[(5 * index + Math.floor(index / 16)) % 16] ?? '';
}

/** "A 4.50" for the best, a little less for each after it. */
function licence(index: number): string {
  const points = 450 - 12 * (index % 20);
  return `${'ABC'[Math.floor(index / 20)] ?? 'D'} ${(points / 100).toFixed(2)}`;
}
