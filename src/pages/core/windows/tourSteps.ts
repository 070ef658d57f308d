// Steps of the guided tour that operators take by doing the thing itself.
import { listeners } from '#common/lib/listeners.ts';

export type TourStepId =
  | 'setup-browser'
  | 'setup-theme'
  | 'setup-roster'
  | 'overlays-toggle'
  | 'overlays-pin'
  | 'overlays-hideoff'
  | 'overlays-gear';

const done = listeners<TourStepId>();

/** For the tour: what the operator has just done. */
export const onTourStepDone = done.subscribe;

/** Nothing happens while no tour runs. */
export function completeTourStep(id: TourStepId): void {
  done.emit(id);
}
