// The drivers of a league, as its owner has entered them: ordinary names among which one is long, and classes for some.
import type { ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { type Entry, hardNames, hardTeams } from '../../src/pages/editor/checks/combinations/hardRace.ts';
import { MAX_DRIVERS, mockDriver, SECOND_DRIVER_ID_STEP } from '../../src/service/sim/mock/drivers.ts';
import { type Lot, picker } from './lot.ts';

export const driverLists = [
  'usual',
  'league',
  'league',
  'league',
  'league',
  'hard',
  'endless',
  'world',
] as const;
export type DriverList = (typeof driverLists)[number];

// biome-ignore format: one list, read as one
const firstNames = ['Tom', 'Laura', 'Jonas', 'Miguel', 'Sam', 'Katharina', 'Ben', 'Oliver', 'Nina', 'Christopher', 'Lee', 'Rafael', 'Anders'];
// biome-ignore format: one list, read as one
const lastNames = ['Becker', 'Ortega', 'Hall', 'Lindqvist', 'Moreau', 'Ng', 'Kowalczyk', 'Barnes', 'Ferreira', 'Wimmer', 'Day', 'Thompson', 'Van Dijk', 'Richter', 'Costa', 'Montgomery', 'Ruiz'];
/** By the driver's place in the list. */
const longNames: Readonly<Record<number, string>> = {
  3: 'Maximilian Hohenstein-Westermann',
  14: 'Jean-Christophe Vandenbossche',
};

const teams = {
  none: [''],
  some: ['Nordschleife Racing', '', 'Team Apex', ''],
  long: [
    'Autohaus Wimmer Motorsport e. V.',
    'Ferreira & Costa Endurance Racing Team',
    'Apex',
    'RSC Niederrhein II',
  ],
} as const;

/** "" is the simulator's own. */
const classes = {
  none: [''],
  some: ['Porsche 911 GT3 Cup (992)', '', ''],
  alike: ['Porsche 911 GT3 Cup (992)', 'Porsche 718 Cayman GT4'],
  tiers: ['GT4 Silver Pro-Am', 'GT4 Silver Am', 'GT4 Gold'],
  short: ['Pro', 'Am', ''],
} as const;
/** As leagues enter them: a name in both columns, and a word without an end. */
const endless = [
  'Maximilian-Alexander von und zu Hohenlohe-Waldenburg-Schillingsfürst III',
  'Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbau',
] as const;
/** Of all scripts, of one letter, of figures, in capitals, the surname first, with signs round them. */
// biome-ignore format: one list, read as one
const worldNames = ['Ana X', 'عبد الرحمن الهاشمي المنصوري', 'Q', 'Joost van der Wijngaard', 'יונתן בן-שמעון', '山田 太郎', 'MICHAEL WESTERMANN', 'Racer 99', 'محمد علي', 'Juan Pablo García Hernández', 'de la Cruz', '[QTR] Lars Øvregård', 'Владимир Щербаков', '404', 'João dos Santos Jr.', "D'Arcy O'Dell", 'Li Ng', 'José Ñáñez Ibáñez', 'Zoë Śliwińska-Błażejewska', '佐々木 健太郎', 'Max', 'María de los Ángeles Peña'];
// biome-ignore format: one list, read as one
const worldTeams = ['فريق الصحراء للسباقات', 'Equipo Náutico Ibérico de Resistencia SA', '', 'チーム東京レーシング', 'X', 'RACING TEAM NIEDERRHEIN-WESTMÜNSTERLAND', 'Крылья Советов Моторспорт'];
/** Of the leagues that enter their drivers. */
const ALL_THREE_DIGITS = 0.3;
/** Of the leagues with classes: one of them has a single car. */
const ONE_ALONE = 0.4;
/** One of so many has his neighbour's surname. */
const SIBLING = 7;

export function driversOf(list: DriverList, lot: Lot): ScenePatch['onAirOverrides'] {
  const entryOf = entriesOf(list, lot);
  const drivers = Array.from({ length: MAX_DRIVERS }, (_, index) => {
    const entry = entryOf(index);
    const { custId } = mockDriver(index);
    // Their cars change hands.
    return [custId, custId + SECOND_DRIVER_ID_STEP].map(
      (id) => [id, entry && { ...filled(entry), setAt: '' }] as const,
    );
  });
  return Object.fromEntries(drivers.flat());
}

/** By the driver's place in the list. */
export const entriesOf = (list: DriverList, lot: Lot): ((index: number) => Entry | null) =>
  list === 'usual' ? () => null : { league, hard, endless: unending, world }[list](lot);

const filled = (entry: Entry) => Object.fromEntries(Object.entries(entry).filter(([, value]) => value));

function league(lot: Lot): (index: number) => Entry {
  const pick = picker(lot);
  const [ownTeams, ownClasses] = [pick(Object.values(teams)), pick(Object.values(classes))];
  const from = Math.floor(lot() * lastNames.length);
  const alone = lot() < ONE_ALONE && ownClasses.length > 1 ? Math.floor(lot() * 6) : -1;
  const numberOf = numbers(lot);
  return (index) => ({
    name: longNames[index] ?? ordinary(from + index),
    team: ownTeams[index % ownTeams.length],
    number: numberOf(index),
    carClass: index === alone ? 'Invitational Car' : ownClasses[index % ownClasses.length],
  });
}

function ordinary(index: number): string {
  const surname = index % SIBLING === 1 ? index - 1 : index;
  return `${firstNames[index % firstNames.length]} ${lastNames[surname % lastNames.length]}`;
}

function hard(lot: Lot): (index: number) => Entry {
  const from = Math.floor(lot() * hardNames.length);
  const numberOf = numbers(lot);
  return (index) => ({
    name: hardNames[(index + from) % hardNames.length],
    team: hardTeams[(index + from) % hardTeams.length],
    number: numberOf(index),
  });
}

function world(lot: Lot): (index: number) => Entry {
  const from = Math.floor(lot() * worldNames.length);
  const numberOf = numbers(lot);
  return (index) => ({
    name: worldNames[(index + from) % worldNames.length],
    team: worldTeams[(index + from) % worldTeams.length],
    number: numberOf(index),
  });
}

function unending(lot: Lot): (index: number) => Entry {
  const others = hard(lot);
  return (index) => {
    const long = endless[index % 5];
    return { ...others(index), ...(long && { name: long, team: long }) };
  };
}

/** Of one to three digits, or all of three. */
function numbers(lot: Lot): (index: number) => string {
  if (lot() < ALL_THREE_DIGITS) return (index) => String(100 + 13 * index);
  return (index) => String(([2, 30, 400][index % 3] ?? 0) + Math.floor(index / 3));
}
