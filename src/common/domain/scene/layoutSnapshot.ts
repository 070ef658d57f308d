import { layout } from './layout.ts';
import { bool, filledText, list, map, record, same, type ValueOf } from './section.ts';
import { sequences } from './sequences.ts';

const snapshot = record({
  features: map(bool(false), { max: 200 }),
  layout: map(layout.of, { max: 200 }),
  moves: list(sequences.of.fields.moves.of, { max: 200 }),
  commands: list(filledText(200), { by: same, max: 50 }),
  /** Switched on, but not shown: a grid that had run through. */
  resting: list(filledText(200), { by: same, max: 200 }),
});

/** What a fired sequence changed, as it was before: ending the sequence puts it back. */
export type LayoutSnapshot = ValueOf<typeof snapshot>;

/** Null for what is no record. */
export function normaliseLayoutSnapshot(value: unknown): LayoutSnapshot | null {
  return snapshot.parse(value) ?? null;
}
