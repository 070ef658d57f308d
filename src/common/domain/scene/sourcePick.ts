import { counter, type Field, int, orNull, record, required } from './section.ts';

/** Counted from 0 within a subsession. */
export function sessionNumber() {
  return int(0, 0, 1000);
}

/** A finished session that a board shows instead of the live one. It holds for that subsession only. */
export interface SourcePick {
  readonly subSessionId: number;
  readonly sessionNum: number;
}

export function sourcePick(): Field<SourcePick | null> {
  return orNull(record({ subSessionId: required(counter()), sessionNum: required(sessionNumber()) }));
}
