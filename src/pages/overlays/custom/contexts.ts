// What a graphic tells the elements below it.
import { createContext } from 'react';
import type { RepeaterPopout } from '#common/document/format/elements.ts';
import type { PopoutStat } from '#common/domain/columns/surfaces.ts';
import type { BoundValue } from '#common/domain/data/binding.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { TowerClassView } from '#common/domain/scene/towerClassView.ts';
import type { BindingContext, ListItemRow, PlaceChanges } from '#common/race/dataPoints/context.ts';
import type { FiredTriggers } from './triggerStates.ts';

export const GraphicIdContext = createContext('');
/** Off: everything stands still, at rest. */
export const MotionSwitchContext = createContext(true);
/** Milliseconds between the entrances of one element and the next. */
export const StaggerStepContext = createContext(0);
/** What waits for a trigger shows all the time. */
export const AlwaysShowContext = createContext(false);

/** Values of the session that only pages know. */
export const DerivedValuesContext = createContext<BindingContext['derived']>(null);
/** The last events of which a derived value tells the newest, the oldest first; by the value that counts them. */
export const EventBurstsContext = createContext<Readonly<
  Record<string, readonly { readonly id: number; readonly values: Readonly<Record<string, BoundValue>> }[]>
> | null>(null);
export const TriggerStateContext = createContext<FiredTriggers | null>(null);
/** The car that is followed; null: none is; undefined: the focused car. */
export const FollowTargetContext = createContext<
  { readonly carNumber: string; readonly carIdx?: number | undefined } | null | undefined
>(undefined);
export const PlaceChangesContext = createContext<{
  get(): PlaceChanges | null;
  subscribe(onChange: () => void): () => void;
} | null>(null);

/** The text tells of a lap that was deleted. */
export const DeletedLapContext = createContext(false);

export const RowItemContext = createContext<ListItemRow | null>(null);
/** Its index, for the car as it is at any time: the row's elements aren't drawn again whenever something of it changes. */
export const RowCarContext = createContext<StandingsCar | number | null>(null);
/** Counted from 1. */
export const RowNumberContext = createContext<number | null>(null);

/** By element id; elements that the sequence doesn't name are always there. */
export const SequenceContext = createContext<{
  phases: ReadonlyMap<string, 'entering' | 'shown' | 'exiting'>;
  targeted: ReadonlySet<string>;
} | null>(null);

/** Parts that the operator switched off in the built-in overlay that a design stands in for. */
export const SuppressedPartsContext = createContext<Readonly<
  Record<'fields' | 'types' | 'i18nKeys' | 'sources', ReadonlySet<string>>
> | null>(null);

/** The row stands among cars of several classes, in one order for all. */
export const MixedFieldContext = createContext(false);

/** What a list takes over from the settings of the timing tower. */
export const LeaderboardFollowContext = createContext<{
  popout: { cfg: RepeaterPopout; stat: PopoutStat | null; exiting: boolean } | null;
  maxRows: number | null;
  groupByClass: boolean;
  classView: TowerClassView | null;
} | null>(null);
