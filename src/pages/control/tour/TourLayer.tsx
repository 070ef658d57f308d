import { OnboardingCard } from './OnboardingCard.tsx';
import { TourHub } from './TourHub.tsx';
import { TourSpotlight } from './TourSpotlight.tsx';
import { useTour } from './useTour.ts';
import './tourTexts.ts';
import './tour.css';

/** What of the tour stands over the control window now. */
export function TourLayer() {
  const { step, hubOpen, onboarding } = useTour();
  // A question that must be answered comes first.
  if (onboarding) return <OnboardingCard {...onboarding} />;
  if (hubOpen) return <TourHub />;
  return step && <TourSpotlight key={step.id} step={step} />;
}
