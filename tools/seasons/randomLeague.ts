// A league as its owner has it in a spreadsheet, and its drivers as the simulator knows them.
import { writeCsv } from '#common/league/csv.ts';
import { type Lot, picker } from '../shows/lot.ts';

export interface Person {
  readonly custId: number;
  /** At the simulator. */
  readonly simName: string;
  /** In the league's list; null: not in it. */
  readonly listName: string | null;
  /** He may be called so on air. */
  readonly names: readonly string[];
}

export interface LeagueCar {
  readonly number: string;
  /** "": none. */
  readonly team: string;
  readonly carClass: string;
  /** Several take turns. */
  readonly drivers: readonly Person[];
}

export interface League {
  readonly cars: readonly LeagueCar[];
  /** Who tells the classes: nobody, the simulator, or the list alone. */
  readonly classesBy: 'nobody' | 'simulator' | 'list';
  /** What its list of drivers tells. */
  readonly hasTeams: boolean;
  readonly hasClasses: boolean;
  /** Everybody who was ever in it, and his last car; by custId. */
  readonly listed: ReadonlyMap<number, LeagueCar>;
  /** Who races out of competition. */
  readonly outside: ReadonlySet<number>;
}

// biome-ignore format: one list, read as one
const firstNames = ['Tom', 'Laura', 'Jörg', 'Miguel', 'Sam', 'Émile', 'Ben', 'Olivia', 'Nina', 'Christopher', 'Lee', 'José', 'Anders', 'Michael', 'Tim', 'Ana', 'Jean-Luc'];
// biome-ignore format: one list, read as one
const surnames = ['Becker', 'Ñáñez', 'Hall', 'Großkreutz', 'Moreau', 'Ng', 'Kowalczyk', "O'Neil", 'Ferreira', 'Müßig', 'Day', 'Thompson', 'van der Berg', 'Abernoth', 'da Costa', 'Okonkwo', 'Hernández', 'Whitcombe', 'Li', 'Søndergaard', 'Dvorak', 'Saint-Pierre'];

/** One of so many races with somebody of his family. */
const RELATIVES = 0.15;

interface Spelling {
  list: [first: string, last: string];
  sim: string;
}

const plain = (text: string) =>
  text.replaceAll('ß', 'ss').replaceAll('ø', 'o').normalize('NFD').replace(/\p{M}/gu, '');

/** How the list and the simulator write the same driver. */
const spellings: readonly ((first: string, last: string) => Spelling)[] = [
  ...Array.from({ length: 5 }, () => (first: string, last: string) => ({
    list: [first, last] as [string, string],
    sim: `${first} ${last}`,
  })),
  (first, last) => ({ list: [first, last], sim: plain(`${first} ${last}`) }),
  (first, last) => ({ list: [first, `${last} Jr.`], sim: `${first} ${last}` }),
  (first, last) => ({ list: [first, `${last} III`], sim: plain(`${first} ${last}`) }),
  (first, last) => ({ list: [first, last], sim: `${first} ${last} Jr` }),
  (first, last) => ({ list: [first, last], sim: `${first} ${last} | TTR` }),
  (first, last) => ({ list: [first, last], sim: `${first} ${last}2` }),
  (first, last) => ({ list: [first, last.toUpperCase()], sim: `${first} ${last}` }),
  (first, last) => ({ list: [`${first[0]}.`, last], sim: `${first} ${last}` }),
  (first, last) => ({ list: [first, last], sim: `${first} Maria ${last}` }),
];

export const teamNames = [
  'Nordschleife Racing',
  'Team Apex',
  'Ferreira & Costa',
  'RSC Niederrhein II',
  'Apex',
  'São João Competições',
  'Autohaus Wimmer e. V.',
  'Minho Sim',
  'Granite Bay',
  'Pinecrest',
];
const heads = {
  number: ['#', 'Nr.', 'Startnummer', 'Car', 'No.', 'Dorsal', 'Número', 'Nº', 'Car #'],
  whole: ['Driver', 'Fahrer', 'Piloto', 'Name', 'Nombre', 'Driver Name'],
  parts: [
    ['Vorname', 'Nachname'],
    ['First Name', 'Last Name'],
    ['Nombre', 'Apellidos'],
    ['Nome', 'Sobrenome'],
  ],
  team: ['Team', 'Equipo', 'Equipe', 'Rennstall'],
  carClass: ['Class', 'Klasse', 'Clase', 'Classe'],
  custId: ['iRacing ID', 'CustID', 'Kundennummer', 'Member ID'],
} as const;

export function randomLeague(lot: Lot, people: DrawPerson): League {
  const pick = picker(lot);
  const chance = (share: number) => lot() < share;
  const classesBy = pick(['nobody', 'nobody', 'simulator', 'simulator', 'list'] as const);
  const classes = { nobody: [''], simulator: ['GT3', 'GT4', 'LMP2'], list: ['Pro', 'Am'] }[classesBy];
  const hasTeams = chance(0.7);
  const hasCrews = chance(0.25);
  // Each class counts its cars from the same number.
  const sameNumbers = classesBy === 'simulator' && chance(0.4);
  const count = 6 + Math.floor(lot() * 16);
  const digits = pick([1, 1, 1, 3]);
  const [firstNumber, step] = [1 + Math.floor(lot() * 60), pick([1, 3, 7])];
  const cars = Array.from({ length: count }, (_, index): LeagueCar => {
    const ofClass = Math.floor(index / classes.length);
    const number = firstNumber + step * (sameNumbers ? ofClass : index);
    return {
      number: String(number).padStart(digits, '0'),
      team: hasTeams && chance(0.85) ? pick(teamNames) : '',
      carClass: classes[index % classes.length] ?? '',
      drivers: hasCrews ? [people(sameNumbers), people(true)] : [people(sameNumbers)],
    };
  });
  return {
    ...{ cars, classesBy, hasTeams },
    hasClasses: classesBy === 'list' || sameNumbers || chance(0.5),
    listed: new Map(cars.flatMap((car) => car.drivers.map(({ custId }) => [custId, car] as const))),
    outside: new Set(),
  };
}

/** `isAlone`: nobody could tell him from his father, as they share a car or he isn’t in the list. */
export type DrawPerson = (isAlone?: boolean) => Person;

/** Whoever isn't somebody's brother, father or son has a name that nobody could take for another one's. */
export function drawPeople(lot: Lot): DrawPerson {
  const pick = picker(lot);
  const taken = new Set<string>();
  let custId = 200_000;
  let last: { first: string; surname: string; spelling: Spelling } | null = null;

  function relative(): Spelling | null {
    if (!last || lot() > RELATIVES) return null;
    const { first, surname, spelling } = last;
    const isPlain = [spelling.sim, spelling.list.join(' ')].every((name) => name === `${first} ${surname}`);
    const brother = firstNames.find((name) => name[0] === first[0] && name !== first);
    last = null;
    if (!isPlain) return null;
    if (brother && lot() < 0.5) return { list: [brother, surname], sim: `${brother} ${surname}` };
    return { list: [first, `${surname} Jr.`], sim: `${first} ${surname}2` };
  }

  function anybody(): Spelling {
    for (;;) {
      const [first, surname] = [pick(firstNames), pick(surnames)];
      const key = `${first[0]} ${surname}`;
      if (taken.has(key)) continue;
      taken.add(key);
      const spelling = pick(spellings)(first, surname);
      last = { first, surname, spelling };
      return spelling;
    }
  }

  return (isAlone = false) => {
    const { list, sim } = (!isAlone && relative()) || anybody();
    const listName = list.join(' ');
    custId += 1 + Math.floor(lot() * 50);
    const simNames = [sim, sim.replace(/ \|.*/, ''), sim.replace(/\d$/, '')];
    return { custId, simName: sim, listName, names: [listName, ...simNames] };
  };
}

/** As a file, with heads and signs of its own each time. */
export function listOf({ cars, hasTeams, hasClasses }: League, lot: Lot): string {
  const pick = picker(lot);
  const parts = lot() < 0.4 ? pick(heads.parts) : null;
  const isSorted = !parts && lot() < 0.2;
  const hasIds = lot() < 0.3;
  const none = pick(['', 'N/A', '-', '–']);
  const sign = lot() < 0.3 ? '#' : '';
  const nameCells = (name: string) => {
    const at = name.indexOf(' ');
    const [first, last] = [name.slice(0, at), name.slice(at + 1)];
    if (parts) return [first, last];
    return [isSorted ? `${last}, ${first}` : name];
  };
  const rows = cars.flatMap(({ number, team, carClass, drivers }) =>
    drivers.map(({ custId, listName }) => [
      `${sign}${number}`,
      ...nameCells(listName ?? ''),
      ...(hasTeams ? [team || none] : []),
      ...(hasClasses ? [carClass] : []),
      ...(hasIds ? [custId] : []),
    ]),
  );
  const head = [
    pick(heads.number),
    ...(parts ?? [pick(heads.whole)]),
    ...(hasTeams ? [pick(heads.team)] : []),
    ...(hasClasses ? [pick(heads.carClass)] : []),
    ...(hasIds ? [pick(heads.custId)] : []),
  ];
  return writeCsv([head, ...rows], pick([',', ';', '\t']));
}
