import { StayedOutShowDropdown } from '../../../control/board/StayedOutShowDropdown.tsx';
import { StayedOutQuickButtons } from './PitCycleStatus.tsx';

/** Beside its quick cue: what the board shows, and when. */
export function StayedOutCueControls() {
  return (
    <>
      <StayedOutShowDropdown />
      <StayedOutQuickButtons />
    </>
  );
}
