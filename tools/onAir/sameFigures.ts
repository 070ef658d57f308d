// Whether all that tells one figure of a car tells the same.
import type { FigureOf } from './figureOf.ts';
import type { ShownFact } from './shownFacts.ts';

/** A graphic that takes new values now and then is right with any of the latest. */
const LATEST_MS = 3000;
/** A busy machine reads a page seldom. */
const LATEST_READS = 4;
/** What has gone from a page contradicts nothing. */
const GONE_MS = 600;

type Value = string | number;
interface Reading {
  readonly at: number;
  readonly value: Value;
  readonly text: string;
}

export interface Contradiction {
  readonly figure: string;
  readonly carNumber: string;
  /** Graphic → its text. */
  readonly told: readonly [ShownFact, ShownFact];
}

export class SameFigures {
  /** Figure and car → who tells it → what it was lately. */
  readonly #told = new Map<string, Map<string, { fact: ShownFact; readings: Reading[] }>>();

  /** How many texts could be compared, and which of them contradict each other. */
  read(
    facts: readonly ShownFact[],
    figureOf: FigureOf,
    at: number,
  ): { compared: number; contradictions: Contradiction[] } {
    for (const fact of facts) this.#note(fact, figureOf(fact), at);
    let compared = 0;
    const contradictions: Contradiction[] = [];
    for (const [key, tellers] of this.#told) {
      const [figure = '', carNumber = ''] = key.split('|');
      const present = [...tellers.values()].filter(
        ({ readings }) => at - (readings.at(-1)?.at ?? 0) < GONE_MS,
      );
      const [first, ...others] = present;
      for (const other of others) {
        compared += 1;
        if (!first || agree(first.readings, other.readings)) continue;
        contradictions.push({ figure, carNumber, told: [first.fact, other.fact] });
      }
    }
    return { compared, contradictions };
  }

  #note(fact: ShownFact, figure: string | undefined, at: number): void {
    const value = figure === undefined ? null : readValue(fact.text);
    if (value === null) return;
    const key = `${figure}|${fact.carNumber}`;
    const tellers = this.#told.get(key) ?? new Map();
    this.#told.set(key, tellers);
    const teller = `${fact.overlay} ${fact.slot}`;
    const known: Reading[] = tellers.get(teller)?.readings ?? [];
    const readings = known.filter(
      (one, index) => at - one.at < LATEST_MS || index > known.length - LATEST_READS,
    );
    tellers.set(teller, { fact, readings: [...readings, { at, value, text: fact.text }] });
  }
}

function agree(some: readonly Reading[], others: readonly Reading[]): boolean {
  // A gap that runs away is as far apart on two pages as it has run lately.
  const run = Math.max(changeOf(some), changeOf(others));
  return some.some((one) => others.some((other) => isSame(one, other, run)));
}

function isSame(one: Reading, other: Reading, run: number): boolean {
  if (typeof one.value !== 'number' || typeof other.value !== 'number') return one.value === other.value;
  const slack = one.text.startsWith('+') ? Math.max(0.2, 0.03 * one.value, run) : 0.0011;
  return Math.abs(one.value - other.value) <= slack;
}

function changeOf(readings: readonly Reading[]): number {
  const numbers = readings.flatMap(({ value }) => (typeof value === 'number' ? [value] : []));
  return numbers.length > 0 ? Math.max(...numbers) - Math.min(...numbers) : 0;
}

/** Seconds, "2 laps", or the words; null for words that each graphic has of its own. */
function readValue(text: string): Value | null {
  const laps = /^\+(\d+) ?l(aps?)?$/i.exec(text)?.[1];
  if (laps) return `${laps} laps`;
  const time = /^[+P]?(?:(\d+):)?(\d+(?:\.\d+)?)$/.exec(text);
  if (time) return 60 * Number(time[1] ?? 0) + Number(time[2]);
  return /^(—|-|leader|dsq|tow|dnf|out|.*no time)?$/i.test(text) ? null : text.toLowerCase();
}
