import { isRecord } from '#common/lib/isRecord.ts';
import { type Field, int, list, oneOf, optional, read, record, type ValueOf } from '../section.ts';

export const DOCK_KINDS = [
  'chaseTop',
  'chaseBubble',
  'spotlight',
  'fastestLaps',
  'pitStops',
  'stayedOut',
  'telemetry',
] as const;
export type DockKind = (typeof DOCK_KINDS)[number];

/** Cards that can come up by themselves. */
export type AutoCard = DockKind | 'raceInfo' | 'raceRecap';

export const CARD_MOMENTS = [
  'caution',
  'restart',
  'stageEnd',
  'cycleClose',
  'cycleRestart',
  'cycleLaps',
  'everyMin',
  'fastestLap',
  'battle',
] as const;
export type CardMoment = (typeof CARD_MOMENTS)[number];

/** Three ways to follow a pit cycle; a card takes one of them. */
export const CYCLE_MOMENTS: ReadonlySet<CardMoment> = new Set(['cycleClose', 'cycleRestart', 'cycleLaps']);
const CYCLE_CARDS: ReadonlySet<AutoCard> = new Set(['pitStops', 'stayedOut', 'raceRecap']);

export function cardMoments(card: AutoCard): readonly CardMoment[] {
  return CYCLE_CARDS.has(card) ? CARD_MOMENTS : CARD_MOMENTS.filter((moment) => !CYCLE_MOMENTS.has(moment));
}

export function cardAutoFields(card: AutoCard) {
  return {
    moments: list(oneOf(cardMoments(card)), {
      by: (moment) => (CYCLE_MOMENTS.has(moment) ? 'cycle' : moment),
    }),
    everyMin: int(10, 1, 60),
    /** Green laps after a closed pit cycle. */
    afterLaps: int(2, 1, 20),
  };
}

const plain = record({ ...cardAutoFields('raceRecap'), holdSec: optional(int(12, 0, 120)) });
/** When a card comes up by itself, and for how long; without `holdSec` the card's usual hold. */
export type CardAuto = ValueOf<typeof plain>;

/** Older files hold the same fields one level deeper, under `auto`. */
export function cardAuto(card: AutoCard): Field<CardAuto> {
  const rule = record({ ...cardAutoFields(card), holdSec: optional(int(12, 0, 120)) });
  return {
    ...rule,
    parse: (value) =>
      rule.parse(isRecord(value) && isRecord(value.auto) ? { ...value.auto, ...value } : value),
  };
}

export function normaliseCardAuto(card: AutoCard, value: unknown): CardAuto {
  return read(cardAuto(card), value);
}
