/*
 * Keeps which parts of each card are hidden. The table of parts is the single source: the types,
 * the accepted "card.part" keys and the switching function all derive from it. Only hidden parts
 * are stored, so a part added to the table shows in existing records until someone switches it
 * off. Both the parser and the setter sort the list, so the same choice gives the same record
 * whatever the order of the clicks.
 */
import { list, oneOf, record, same, type ValueOf } from '../section.ts';

/** The parts of each card of the set, in the order of its switches. All are on until they are switched off. */
// biome-ignore format: one card a line
export const norvaneCardParts = {
  tower: ['series', 'event', 'lap', 'flag', 'columns', 'changes', 'number', 'firstName', 'gap', 'pit', 'fastestTag', 'battle', 'footer'],
  bugBar: ['logo', 'series', 'event', 'lap', 'live', 'replay'],
  driverCard: ['position', 'number', 'photo', 'flag', 'teamLine', 'hero', 'grid', 'bestLap', 'shootout', 'coDriver', 'league'],
  battle: ['positions', 'numbers', 'teams', 'title', 'closing', 'history'],
  pitStop: ['number', 'teamLine', 'typical', 'inPos', 'bar', 'outPos'],
  fastestLap: ['icon', 'time', 'meta'],
  raceControl: ['tab', 'label', 'detail', 'lap'],
  trackIntro: ['kicker', 'logo', 'corners', 'heights', 'pitLane', 'car', 'location', 'tag', 'facts', 'pole', 'legend', 'profile'],
  trackFacts: ['outline', 'location', 'length', 'turns', 'climb', 'direction', 'opened', 'pole'],
  pitStrategy: ['meta', 'chart', 'cards', 'insight', 'facts'],
  results: ['kicker', 'logo', 'changes', 'number', 'coDrivers', 'poleTag', 'fastestTag', 'gap', 'footer'],
  lastHere: ['kicker', 'winner', 'photo', 'car', 'flag', 'numberArt', 'podium', 'pole', 'fastest', 'mostWins', 'lapRecord'],
  career: ['photo', 'car', 'number', 'numberArt', 'flag', 'team', 'starts', 'wins', 'podiums', 'poles', 'fastestLaps', 'lapsLed', 'avgFinish', 'seasons', 'form'],
  championship: ['kicker', 'number', 'numberArt', 'flag', 'team', 'gap', 'wins', 'movers', 'photo', 'car'],
  headToHead: ['kicker', 'photo', 'car', 'numbers', 'numberArt', 'flag', 'meetings', 'wins', 'podiums', 'poles', 'avgFinish', 'lastMeeting'],
} as const;
export type NorvaneCard = keyof typeof norvaneCardParts;
/**
 * Given one card, this is the union of that card's part names; without an argument, of the parts
 * of all cards.
 */
export type NorvaneCardPart<C extends NorvaneCard = NorvaneCard> = (typeof norvaneCardParts)[C][number];

/**
 * The card's name in front tells apart parts that share a name, such as `tower.gap` and
 * `results.gap`.
 */
const partKeys = Object.entries(norvaneCardParts).flatMap(([card, parts]) =>
  parts.map((part) => `${card}.${part}`),
);

/** The parts that are switched off, as "card.part". */
export const norvaneCards = record({ off: list(oneOf(partKeys), { by: same }) }, ({ off }) => ({
  off: off.toSorted(),
}));
export type NorvaneCards = ValueOf<typeof norvaneCards>;

/** The record to store when the card shows these parts and no others. */
export function setSceneToggles<C extends NorvaneCard>(
  cards: NorvaneCards,
  card: C,
  shown: readonly NorvaneCardPart<C>[],
): NorvaneCards {
  // What is hidden on other cards is carried over untouched. The dot closes the card's name, so a
  // card whose name merely begins the same way would not match.
  const others = cards.off.filter((key) => !key.startsWith(`${card}.`));
  // Starts from the table, not from the earlier record, so the card's old entries don't matter; an
  // empty `shown` hides all its parts.
  const hidden = norvaneCardParts[card].filter((part) => !(shown as readonly string[]).includes(part));
  // Showing just `tab` and `lap` of `raceControl` adds `raceControl.detail` and
  // `raceControl.label`, in sorted order.
  return { off: [...others, ...hidden.map((part) => `${card}.${part}`)].toSorted() };
}
