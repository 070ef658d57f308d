import { useEffect, useEffectEvent } from 'react';
import { pendingEditorTour } from '../../../control/tour/studioTour.ts';

/** The tour of the control window ends at the editors: whoever goes on from there is shown what is open here. */
export function useTourRequests(start: () => void): void {
  const take = useEffectEvent(() => {
    if (pendingEditorTour.consume()) start();
  });
  useEffect(() => {
    take();
    return pendingEditorTour.subscribe(take);
  }, []);
}
