/*
 * Turns an incident record into an event with a kind, a severity and a text key. The source picks
 * the path: live records are graded by their points, those from 'event' go through one table, and
 * the rest through another after the cases with several cars.
 */
import type { IncidentKind } from '../../domain/enums.ts';
import type { IncidentRecord } from './incidentRecords.ts';

export const eventKinds = ['crash', 'slow', 'incident', 'flag', 'tow', 'pit', 'fastestLap'] as const;
export type EventKind = (typeof eventKinds)[number];

export interface EventDescription {
  readonly kind: EventKind;
  readonly severity: 1 | 2 | 3;
  /** Text key and what it names. */
  readonly what: { readonly key: string; readonly vars?: Readonly<Record<string, string | number>> };
}

type Described = Pick<
  IncidentRecord,
  'source' | 'kind' | 'lap' | 'delta' | 'count' | 'otherCarNumber' | 'towed'
>;
type Fixed = readonly [kind: EventKind, severity: 1 | 2 | 3];

/**
 * For records with the source 'event'. A kind that is missing here gives null, and so no event.
 */
const told: { readonly [K in IncidentKind]?: Fixed } = {
  meatball: ['flag', 3],
  penalty: ['flag', 3],
  warning: ['flag', 3],
  dsq: ['flag', 3],
  caution: ['flag', 3],
  slow: ['slow', 2],
  dnf: ['crash', 3],
};
/**
 * For the remaining sources; 'multi' and 'contact' are handled before this table is read.
 */
const seen: { readonly [K in IncidentKind]?: Fixed } = {
  spin: ['crash', 3],
  off: ['crash', 2],
  wall: ['crash', 3],
  stopped: ['crash', 2],
  mech: ['slow', 2],
  slow: ['slow', 2],
};

/** Null for what is no event of its own. */
export function describeEvent(record: Described): EventDescription | null {
  // Without a delta a live record counts 0 points and gets severity 1; without a count a pile-up
  // is told as two cars.
  const { source, kind, lap, delta = 0, count = 2, otherCarNumber, towed } = record;
  const describe = (
    [as, severity]: Fixed,
    word: string,
    vars?: Record<string, string | number>,
  ): EventDescription => ({
    kind: as,
    severity,
    what: { key: `control.events.what.${word}`, ...(vars && { vars }) },
  });
  if (source === 'live') {
    // One point gives severity 1, two or three give 2, four or more give 3.
    return describe(['incident', delta >= 4 ? 3 : delta >= 2 ? 2 : 1], 'points', { n: delta });
  }
  if (source === 'event') {
    if (kind === 'pit') {
      // A towed car comes in as a pit record, so the tow must be told apart here.
      return towed ? describe(['tow', 2], 'towed') : describe(['pit', 1], 'pit', { n: lap });
    }
    const fixed = told[kind];
    return fixed ? describe(fixed, kind) : null;
  }
  if (kind === 'multi') return describe(['crash', 3], 'multi', { n: count });
  if (kind === 'contact') {
    return otherCarNumber
      ? describe(['crash', 3], 'contactWith', { car: otherCarNumber })
      : describe(['crash', 3], 'contact');
  }
  const fixed = seen[kind];
  return fixed ? describe(fixed, kind) : null;
}
