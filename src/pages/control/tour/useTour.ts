import { createContext, useContext, useEffect, useSyncExternalStore } from 'react';
import type { TourStep } from './chapters.ts';
import { createTour, type Tour, type TourState } from './createTour.ts';

/** Of the control window; other windows have one that nobody starts. */
export const TourContext = createContext<Tour>(createTour());

export interface TourNow extends TourState, Omit<Tour, 'get' | 'subscribe'> {
  /** Questions of the first start, or the welcome. */
  readonly welcomeOpen: boolean;
  /** Null while no tour runs. */
  readonly step: TourStep | null;
  readonly total: number;
}

export function useTour(): TourNow {
  const tour = useContext(TourContext);
  const now = useSyncExternalStore(tour.subscribe, tour.get);
  return {
    ...tour,
    ...now,
    welcomeOpen: now.onboarding !== null,
    step: (now.active && now.steps[now.index]) || null,
    total: now.steps.length,
  };
}

/** While the caller is mounted, the tour brings panels of the live desk into view with this; it stays the same function. */
export function useRegisterTourFocus(focus: (panel: string | undefined) => void): void {
  const { registerFocusPanel } = useContext(TourContext);
  useEffect(() => {
    registerFocusPanel(focus);
    return () => registerFocusPanel(null);
  }, [registerFocusPanel, focus]);
}
