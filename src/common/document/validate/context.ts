// What a check knows of the document around the part it looks at.
import type { DataBinding } from '../../domain/data/binding.ts';
import { type Fields, isRecord } from '../../lib/isRecord.ts';

export interface TriggerRefs {
  /** By trigger id: the name of each value that it keeps, and what fills it. */
  readonly snapshots: ReadonlyMap<string, ReadonlyMap<string, DataBinding>>;
  /** Those that fire for single cars. */
  readonly carScoped: ReadonlySet<string>;
}

/** Grows while the document is checked; all checks of a document share one. */
export interface DocCounts {
  elements: number;
  /** Each in every row. */
  drawnElements: number;
  bindings: number;
  backdropBlurs: number;
  filterBlurs: number;
  keyframes: number;
  /** Characters of path data. */
  vectorData: number;
  cameraFrames: number;
  clips: number;
}

export interface DocContext {
  readonly assetIds: ReadonlySet<unknown>;
  readonly language: string;
  readonly triggers: TriggerRefs;
  readonly counts: DocCounts;
  readonly warnings: Set<string>;
  /** Values that have passed a long test. */
  readonly known: Set<unknown>;

  // Where the checked part stands:
  readonly inRow: boolean;
  /** What fills the rows around it; of lists within lists the innermost. */
  readonly list?: unknown;
  /** Stacks around it. */
  readonly stackDepth: number;
  /** Lists and stacks around it. */
  readonly depth: number;
  /** How often the lists around it draw it. */
  readonly copies: number;
}

const noTriggers: TriggerRefs = { snapshots: new Map(), carScoped: new Set() };

/** For the top level of a document, with all counts at 0. */
export function docContext({ assets, language }: Fields, triggers = noTriggers): DocContext {
  const assetIds = Array.isArray(assets) ? assets.map((asset) => (isRecord(asset) ? asset.id : null)) : [];
  return {
    assetIds: new Set(assetIds),
    language: typeof language === 'string' ? language : 'en',
    triggers,
    counts: {
      elements: 0,
      drawnElements: 0,
      bindings: 0,
      backdropBlurs: 0,
      filterBlurs: 0,
      keyframes: 0,
      vectorData: 0,
      cameraFrames: 0,
      clips: 0,
    },
    warnings: new Set(),
    known: new Set(),
    inRow: false,
    stackDepth: 0,
    depth: 0,
    copies: 1,
  };
}

/**
 * Runs a test only once for each value that passes it. For tests that read much and don't ask where the value stands:
 * quick controls have the same elements checked hundreds of times.
 */
export function passesOnce(
  { known }: DocContext,
  value: unknown,
  test: (value: unknown) => boolean,
): boolean {
  if (known.has(value)) return true;
  const passes = test(value);
  if (passes) known.add(value);
  return passes;
}

/** For the elements in the rows of a list. */
export function rowContext(context: DocContext, list: unknown, rowCount = 1): DocContext {
  const copies = context.copies * rowCount;
  return { ...context, inRow: true, list, stackDepth: 0, depth: context.depth + 1, copies };
}
