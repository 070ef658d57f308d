/*
 * Holds one tour object in state and hands it down by context. Start requests from the bridge,
 * finished steps and the questions of a first start all end in calls on that object. The lazily
 * loaded layer is rendered once a tour, the hub or a question is open.
 */
import { type ReactNode, useEffect, useState, useSyncExternalStore } from 'react';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { onTourStepDone } from '../../core/windows/tourSteps.ts';
import { createTour, type Tour } from './createTour.ts';
import { openOnboardingSteps } from './onboarding.ts';
import { TourContext } from './useTour.ts';

/** Around the control window: its tour, and what a first start asks and shows. */
export function TourProvider({ children }: { children: ReactNode }) {
  const [tour] = useState(createTour);
  useEffect(() => onTourStepDone(tour.completeStep), [tour]);
  useEffect(
    () =>
      getBridge().onTourStart?.(({ chapter = 'hub' }) => {
        if (chapter === 'welcome') tour.openWelcome();
        else if (chapter === 'hub') tour.openHub();
        else tour.start(chapter);
      }),
    [tour],
  );
  // The steps arrive asynchronously, so the flag drops an answer that comes after unmounting. If a
  // question is already open by then, `ask` leaves it alone.
  useEffect(() => {
    let isMounted = true;
    void openOnboardingSteps(getBridge()).then((steps) => {
      if (isMounted) tour.ask(steps);
    });
    return () => {
      isMounted = false;
    };
  }, [tour]);
  return (
    <TourContext value={tour}>
      {children}
      <Layer tour={tour} />
    </TourContext>
  );
}

const TourLayer = lazyPage(() => import('./TourLayer.tsx').then((m) => m.TourLayer));

/** Most starts never need its code. */
function Layer({ tour }: { tour: Tour }) {
  const { active, hubOpen, onboarding } = useSyncExternalStore(tour.subscribe, tour.get);
  return active || hubOpen || onboarding ? <TourLayer /> : null;
}
