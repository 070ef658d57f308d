/*
 * Compares what the control window says of each graphic with the share of it that can be read on
 * the program page, joined by key. A graphic gives one doubt at most, as the first check that
 * fails ends its turn.
 */
import type { SeenGraphic } from './reallySeen.ts';
import type { SaidOfGraphic } from './saidOfGraphics.ts';

export interface Doubt {
  readonly kind: string;
  readonly what: string;
}

/** Of what a graphic shows. Between the two people can disagree. */
const READABLE = 0.85;
const UNREADABLE = 0.5;

/** Where the control window says of a graphic what viewers don't see. */
export function doubtsOf(said: readonly SaidOfGraphic[], seen: readonly SeenGraphic[]): readonly Doubt[] {
  const shareOf = new Map(seen.map((one) => [one.key, one]));
  const labels = new Map(said.map(({ key, label }) => [label, key]));
  return said.flatMap(({ key, lamp, words }): Doubt[] => {
    // One that the page doesn't have counts as wholly unseen, so it is doubted if its lamp says
    // air.
    const { share = 0, under = null } = shareOf.get(key) ?? {};
    const percent = `${Math.round(100 * share)} %`;
    if (lamp === 'air' && share < UNREADABLE)
      return [{ kind: `${key} isn't seen under ${under}`, what: `"${words}", seen ${percent}` }];
    if (lamp !== 'air' && share >= READABLE)
      return [{ kind: `${key} is seen, said ${lamp}`, what: `"${words}"` }];
    // The words name the other graphic by its label, which is turned back into a key.
    const [, by] = /(?:Hidden by|Takes turns with) (.+)/.exec(words) ?? [];
    const other = by && labels.get(by);
    if (other && (shareOf.get(other)?.share ?? 0) === 0)
      return [{ kind: `${key}: ${other} isn't seen itself`, what: `"${words}"` }];
    return [];
  });
}
