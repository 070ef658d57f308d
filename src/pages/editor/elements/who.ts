/*
 * Turns the scope and selector of a binding into a choice of subject with its parameters; without
 * a binding the place decides, 'row' inside a row and 'focused' elsewhere.
 */
import type { DataBinding } from '#common/domain/data/binding.ts';
import { type CarParams, type SubjectId, subjectKind } from '../values/subjects.ts';

/** Whose values are listed: one car's, or those of the session. */
export interface WhoChoice {
  readonly who: SubjectId;
  readonly params: CarParams;
}

/** Whose value an element shows now. */
export function whoFromBinding(binding: DataBinding | undefined, inRow: boolean): WhoChoice {
  const usual = { who: inRow ? 'row' : 'focused', params: {} } as const;
  if (!binding) return usual;
  const { scope, selector } = binding;
  if (scope === 'item' || scope === 'listRow') return { who: 'row', params: {} };
  if (scope === 'focusedTelemetry') return { who: 'focused', params: {} };
  if (scope !== 'car' && !selector) return { who: 'session', params: {} };
  const who = subjectKind(selector);
  // A row selector outside any row falls back too: with inRow false it gives 'focused' and empty
  // params.
  return who === 'byCarIdx' || (who === 'row' && !inRow) ? usual : { who, params: selector ?? {} };
}
