import { StayedOutQuickButtons } from '../../forms/raceCards/PitCycleStatus.tsx';
import { StayedOutShowDropdown } from './StayedOutShowDropdown.tsx';

/** Beside its quick cue: what the board shows, and when. */
export function StayedOutCueControls() {
  return (
    <>
      <StayedOutShowDropdown />
      <StayedOutQuickButtons />
    </>
  );
}
