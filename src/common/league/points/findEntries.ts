// Who somebody is in a championship. Results, lists of drivers, sheets, corrections and the running race all ask here.
import { normalizeSearchText } from '../../lib/searchText.ts';
import { nameWords, splitDriverName } from '../../race/driverNames.ts';
import type { ChampionshipEntry } from './types.ts';

export interface NamedDriver {
  /** 0: not given. Below: of an entry without a number at the simulator. */
  readonly custId: number;
  readonly carNumber: string;
  readonly driverName: string;
  readonly carClass?: string | undefined;
  readonly country?: string | null | undefined;
  /** Who is called otherwise is somebody else, though the car be the same: so it is in a list of drivers. */
  readonly byName?: boolean;
}

type Entry = Pick<ChampionshipEntry, 'custId' | 'carNumber' | 'displayName' | 'carClass'>;

interface Identity {
  readonly custId: number;
  /** Cars "7" and "07" are two. */
  readonly car: string;
  /** Empty for one without a name yet. */
  readonly name: string;
  /** Without tags, accents and signs. */
  readonly bare: string;
  readonly first: string;
  readonly last: string;
  readonly carClass: string;
}

interface Driver extends Identity {
  readonly byName: boolean;
}

const suffix = / (jr|sr|ii|iii|iv)$/;

type Test = (entry: Identity, driver: Driver) => boolean;

/** The same for all usual spellings of a name. */
export function nameKey(driverName: string): string {
  return driverName.normalize('NFC').toLowerCase().replace(/\s+/g, ' ').trim();
}

/** Has an entry only a number instead of a name? */
export function isNameless({ displayName }: Pick<ChampionshipEntry, 'displayName'>): boolean {
  return displayName.trim() === '' || displayName.startsWith('#');
}

/** Neither the simulator nor a car's number tells whom it is for. */
export function isNobody(entry: Pick<ChampionshipEntry, 'custId' | 'displayName' | 'carNumber'>): boolean {
  return entry.custId <= 0 && isNameless(entry) && entry.carNumber.trim() === '';
}

/**
 * The entry of each driver of one race, or of one file; undefined for whoever has none yet. The number at the simulator
 * decides, then the name, then the car. An entry that is clearly one driver's is nobody else's.
 */
export function findEntries<E extends Entry>(
  entries: readonly E[],
  drivers: readonly NamedDriver[],
): (E | undefined)[] {
  const known = entries.map((entry) => identityOf({ ...entry, driverName: nameOf(entry) }));
  const field = withToldIds(drivers).map((driver) => ({
    ...identityOf(driver),
    byName: driver.byName ?? false,
  }));
  const found = new Map<number, number>();
  /** The drivers whom the entries belong to. */
  const owners = new Map<number, string>();
  for (const isHis of testsFor(known, field, sharedCars(drivers)))
    for (const [index, driver] of field.entries()) {
      if (found.has(index)) continue;
      const isSomebody = driver.custId !== 0 || driver.name !== '';
      const isFree = (at: number) =>
        !isSomebody || (owners.get(at) ?? personKey(driver)) === personKey(driver);
      const his = known.flatMap((entry, at) => (isHis(entry, driver) && isFree(at) ? at : []));
      // Classes can have the same numbers. Of those who share a car the newest drives it.
      const at =
        his.findLast((one) => driver.carClass && known[one]?.carClass === driver.carClass) ?? his.at(-1);
      if (at === undefined) continue;
      found.set(index, at);
      if (isSomebody) owners.set(at, personKey(driver));
    }
  return drivers.map((_, index) => entries[found.get(index) ?? -1]);
}

/** A driver whose id stands in one row has it in his others, too. */
export function withToldIds<Driver extends NamedDriver>(drivers: readonly Driver[]): readonly Driver[] {
  const isOpen = ({ custId, driverName }: Driver) => custId === 0 && nameKey(driverName) !== '';
  if (!drivers.some(isOpen)) return drivers;
  const keyOf = ({ driverName, carNumber }: Driver) => `${nameKey(driverName)} ${carNumber.trim()}`;
  const told = new Map(drivers.flatMap((driver) => (driver.custId ? [[keyOf(driver), driver.custId]] : [])));
  return drivers.map((driver) =>
    isOpen(driver) ? { ...driver, custId: told.get(keyOf(driver)) ?? 0 } : driver,
  );
}

/** The numbers of the cars that several of them drive. */
export function sharedCars(
  drivers: readonly Pick<NamedDriver, 'carNumber' | 'driverName'>[],
): ReadonlySet<string> {
  const crews = Map.groupBy(drivers, ({ carNumber }) => carNumber.trim());
  const crewOf = (car: string) =>
    new Set(crews.get(car)?.flatMap(({ driverName }) => nameKey(driverName) || []));
  return new Set([...crews.keys()].filter((car) => car !== '' && crewOf(car).size > 1));
}

/** The surest first. */
function testsFor(known: readonly Identity[], field: readonly Driver[], shared: ReadonlySet<string>): Test[] {
  const people = [...new Map(field.map((driver) => [personKey(driver), driver])).values()];
  /** Nobody else has the name, neither here nor there. */
  const isOnly = (nameIn: (one: Identity) => string): Test => {
    const [entered, racing] = [Map.groupBy(known, nameIn), Map.groupBy(people, nameIn)];
    return (entry, driver) => {
      const name = nameIn(driver);
      return (
        name !== '' &&
        nameIn(entry) === name &&
        entered.get(name)?.length === 1 &&
        racing.get(name)?.length === 1
      );
    };
  };
  const ofCar =
    (test: Test): Test =>
    (entry, driver) =>
      entry.car !== '' && entry.car === driver.car && test(entry, driver);
  /** A file without cars often has but an initial, or the surname alone. */
  const isOnlyAlike: Test = (entry, driver) =>
    driver.car === '' &&
    isSpeltAlike(entry, driver) &&
    known.filter((one) => isSpeltAlike(one, driver)).length === 1 &&
    people.filter((one) => isSpeltAlike(entry, one)).length === 1;
  const isOnlyUnnumbered = isOnly(({ name }) => unnumbered(name));
  const tests: Test[] = [
    ofCar((entry, driver) => entry.name !== '' && entry.name === driver.name),
    // In his own car the son is not his father, though the simulator calls them the same.
    ofCar((entry, driver) => !driver.byName && isSonCalledSo(entry.bare, driver.bare)),
    isOnly(({ name }) => name),
    ofCar(isSpeltAlike),
    // Some lists say "Groß Jürgen".
    ofCar((entry, driver) => entry.bare !== '' && inOrder(entry.bare) === inOrder(driver.bare)),
    isOnly(({ bare }) => bare),
    isOnlyAlike,
    ofCar((entry, driver) => !driver.byName && isCalledLike(entry, driver)),
    ofCar(
      (entry, driver) =>
        !driver.byName &&
        // "Jr." is not "Sr.".
        (isCalledLike(withoutSuffix(entry), driver) || isCalledLike(entry, withoutSuffix(driver))),
    ),
    (entry, driver) => !driver.byName && isOnlyUnnumbered(entry, driver),
    // Whoever had but a number gets the first name.
    ofCar((entry) => entry.name === ''),
    ofCar((_, driver) => !driver.name || !(driver.custId || driver.byName || shared.has(driver.car))),
  ];
  return [
    ({ custId }, driver) => custId === driver.custId && custId !== 0,
    // Another number at the simulator is another driver.
    ...tests.map(
      (test): Test =>
        (entry, driver) => {
          const isOpen = driver.custId === 0 || (driver.custId > 0 && entry.custId < 0);
          return isOpen && test(entry, driver);
        },
    ),
  ];
}

/** The same for all orders of the words. */
function inOrder(words: string): string {
  return words.split(' ').sort().join(' ');
}

/** The simulator numbers those who are called the same: "Kim Li2". */
function unnumbered(name: string): string {
  return name.replace(/(?<=\p{L})\d+$/u, '');
}

/** … and often has no word for father and son. */
function withoutSuffix(one: Identity): Identity {
  return { ...one, last: one.last.replace(suffix, '') };
}

/** "Jr." is there or not, and "Sr." is somebody else. */
function isSonCalledSo(entered: string, raced: string): boolean {
  const [one, other] = [unnumbered(entered), unnumbered(raced)];
  return one !== '' && (one.replace(suffix, '') === other || one === other.replace(suffix, ''));
}

/** Two rows of a file can speak of one driver. */
function personKey({ custId, name, car }: Identity): string {
  return custId ? String(custId) : `${name} ${car}`;
}

/** "J. Gross" is Jürgen Groß. */
function isSpeltAlike(entry: Identity, driver: Identity): boolean {
  const isShort = entry.first.startsWith(driver.first) || driver.first.startsWith(entry.first);
  return isShort && hasSurnameOf(entry, driver);
}

/** "Mike" is Michael, but Tim is his brother. */
function isCalledLike(entry: Identity, driver: Identity): boolean {
  const isSame = entry.first[0] === driver.first[0] || !entry.first || !driver.first;
  return isSame && hasSurnameOf(entry, driver);
}

function hasSurnameOf({ last }: Identity, driver: Identity): boolean {
  const isSame = last === driver.last || unnumbered(last) === driver.last || last === unnumbered(driver.last);
  return isSame && last !== '';
}

function nameOf(entry: Entry): string {
  return isNameless(entry) ? '' : entry.displayName;
}

function identityOf({ custId, carNumber, driverName, carClass = '' }: NamedDriver): Identity {
  const { first, last } = splitDriverName(driverName);
  return {
    ...{ custId, carClass, car: carNumber.trim().replace(/^#\s*/, ''), name: nameKey(driverName) },
    bare: normalizeSearchText(nameWords(driverName).join(' ')),
    first: normalizeSearchText(first),
    last: normalizeSearchText(last),
  };
}
