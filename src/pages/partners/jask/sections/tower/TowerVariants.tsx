/*
 * Offers the rows for the tower's head and for its results, each in its own card, and shows
 * TowerOff in their place when the look is no pylon. It holds no state of its own; the editing is
 * left to FormRows.
 */
import { FormRows } from '../../../../forms/kit/FormRows.tsx';
import { pylonResultsRows } from '../../../../forms/tower/pylonCardRows.ts';
import { pylonHeadLineRows, pylonWordRows } from '../../../../forms/tower/pylonRows.ts';
import { StudioCard } from '../../StudioCard.tsx';
import { TowerOff } from '../../shell/TowerOff.tsx';
import { useTowerLook } from '../../useTowerLook.ts';
import '../sectionTexts.ts';

/**
 * Put together outside the component, so FormRows gets the same array on each render.
 */
const headRows = [...pylonHeadLineRows, pylonWordRows];

/** How the tower changes as the race goes on. */
export function TowerVariants() {
  const { isPylon } = useTowerLook();
  if (!isPylon) return <TowerOff />;
  return (
    <>
      <StudioCard textKey="control.jask.variants.head" guide="pylon-extras">
        <FormRows overlayKey="leaderboard" rows={headRows} />
      </StudioCard>
      <StudioCard textKey="control.jask.variants.results" guide="pylon-extras">
        <FormRows overlayKey="leaderboard" rows={pylonResultsRows} />
      </StudioCard>
    </>
  );
}
