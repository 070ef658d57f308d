/*
 * Gathers the looks of wipes: videos for the race states, the partners' presets and the band. It
 * only arranges cards, and the look of the tower decides which are shown.
 */
import { FormRows } from '../../../../forms/kit/FormRows.tsx';
import { pylonBandRows } from '../../../../forms/tower/pylonRows.ts';
import { anyBoardRow, takeoverPresetsRow } from '../../../../forms/tower/takeover/boardTakeoverRows.tsx';
import { StudioCard } from '../../StudioCard.tsx';
import { useTowerLook } from '../../useTowerLook.ts';
import { Elsewhere } from '../Elsewhere.tsx';
import { StateWipeTable } from './StateWipeTable.tsx';

/**
 * The same list at each render, as it is made outside the component.
 */
const presetRows = [anyBoardRow, takeoverPresetsRow];

/** How flags and partners look on the tower. */
export function WipeLooks() {
  // Without the pylon only the presets remain. The band can be set with the broadcast look alone;
  // otherwise a narrower card points to where the look is chosen.
  const { isPylon, hasTakeovers, isBroadcast } = useTowerLook();
  return (
    <>
      {isPylon && <StateWipeTable mode="video" hasSponsors={hasTakeovers} />}
      <StudioCard textKey="control.jask.wipeLooks.presets" guide="pylon-extras" wide>
        <FormRows overlayKey="leaderboard" rows={presetRows} />
      </StudioCard>
      {isPylon && (
        <StudioCard textKey="control.jask.sponsors.band" guide="pylon-extras" wide={isBroadcast}>
          {isBroadcast ? (
            <FormRows overlayKey="leaderboard" rows={pylonBandRows} />
          ) : (
            <Elsewhere textKey="control.jask.sponsors.bandOff" section="tower-look" />
          )}
        </StudioCard>
      )}
    </>
  );
}
