// The operator's tables as one league's file keeps them, and how they are changed.
import type { CustomDataCollection, LiveCustomData } from './types.ts';

export interface CustomDataState {
  readonly schemaVersion: 4;
  /** Goes up by one with every change. */
  readonly revision: number;
  /** What editors and feeds change. */
  readonly draft: readonly CustomDataCollection[];
  /** What the broadcast shows. */
  readonly live: LiveCustomData;
  /** What it showed before the last commit or restore. */
  readonly previous: LiveCustomData | null;
}

/** `expectedRevision`: the one that the sender last saw. */
export type CustomDataAction =
  | { type: 'stage'; expectedRevision: number; collections: readonly CustomDataCollection[] }
  | { type: 'commit' | 'restore'; expectedRevision: number };

export type CustomDataResult = { ok: true; state: CustomDataState } | CustomDataRefusal;

/** `path` leads to the fault in tables that are not valid. */
export type CustomDataRefusal = { ok: false; error: string; path?: string };
