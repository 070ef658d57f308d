// Whose value a binding reads, as people choose it: "the car ahead", "the session", "my tables".
import type { DataBinding } from '#common/domain/data/binding.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import {
  type CarSelector,
  isSelectorType,
  newSelector,
  type SelectorType,
} from '#common/domain/data/selectors.ts';
import type { DataScope } from '#common/domain/data/types.ts';

export type CarSubject = SelectorType | 'focusedAheadClass' | 'focusedBehindClass';

/** "championshipRow": the driver of the row. "league": the operator's own tables, whatever their scope. */
export type SubjectId = CarSubject | Exclude<DataScope, 'car'> | 'championshipRow' | 'league';

/** What may have been said about a car, whichever kind of choice is made next. */
export interface CarParams {
  readonly type?: SelectorType;
  readonly position?: number;
  readonly classId?: number;
  readonly carNumber?: string;
  readonly carIdx?: number;
}

/** Null when it isn't about one car. A place or a class that was chosen before is kept. */
export function selectorForSubject(subject: SubjectId, before?: CarParams): CarSelector | null {
  if (subject === 'focusedAheadClass') return { type: 'focusedAhead', inClass: true };
  if (subject === 'focusedBehindClass') return { type: 'focusedBehind', inClass: true };
  if (!isSelectorType(subject)) return null;
  const fresh = newSelector(subject);
  const kept = Object.entries(before ?? {}).filter(([name]) => name !== 'type' && name in fresh);
  return { ...fresh, ...Object.fromEntries(kept) };
}

/** The followed car for a selector that is missing or unknown. */
export function subjectKind(selector: CarSelector | undefined): CarSubject {
  if (!selector || !isSelectorType(selector.type)) return 'focused';
  const inClass = 'inClass' in selector && selector.inClass === true;
  if (inClass && selector.type === 'focusedAhead') return 'focusedAheadClass';
  if (inClass && selector.type === 'focusedBehind') return 'focusedBehindClass';
  return selector.type;
}

/** What was bound until now, or has been chosen since. */
export interface ChosenBefore {
  readonly scope?: DataScope;
  readonly selector?: CarParams;
  readonly trigger?: string;
}

/** The place, the class and the trigger of `before` are kept where the subject has them too. */
export function bindingForSubject(subject: SubjectId, field: string, before?: ChosenBefore): DataBinding {
  const selector = selectorForSubject(subject, before?.selector);
  if (selector) return { scope: 'car', selector, field };
  switch (subject) {
    case 'trigger':
      return { scope: 'trigger', trigger: before?.trigger ?? '', field };
    case 'championship':
    case 'championshipRow': {
      if (!findDataPoint('championship', field)?.rowField) return { scope: 'championship', field };
      return { scope: 'championship', selector: championshipSelector(subject, before), field };
    }
    case 'league':
      return { scope: 'session', field };
    default:
      return { scope: subject as DataScope, field };
  }
}

/** Whoever showed the points of the leader goes on with the leader. */
function championshipSelector(
  subject: 'championship' | 'championshipRow',
  before: ChosenBefore | undefined,
): CarSelector {
  if (subject === 'championshipRow') return { type: 'row' };
  const known = before?.scope === 'championship' ? (before.selector as CarSelector | undefined) : undefined;
  return known?.type && known.type !== 'row' ? known : { type: 'focused' };
}

export function subjectOfBinding({ scope, selector }: DataBinding): SubjectId {
  if (scope === 'car') return subjectKind(selector);
  return scope === 'championship' && selector?.type === 'row' ? 'championshipRow' : scope;
}
