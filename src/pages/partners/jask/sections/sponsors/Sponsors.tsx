/*
 * Puts together the sponsors section: library, wipes, takeover timer, rehearsal, card videos and
 * strap. It holds no state and writes nothing itself; the cards and form rows do that. The look of
 * the tower decides which of them appear, and short pointers lead to settings that are found in
 * other sections.
 */
import { jaskTourAnchors } from '../../../../control/tour/jaskTour.ts';
import { FormRows } from '../../../../forms/kit/FormRows.tsx';
import { quickSettingsOf } from '../../../../forms/quick/quickSettingsTable.ts';
import '../../../../forms/quick/quickSettingsTexts.ts';
import { SponsorLibrarySettings } from '../../../../forms/sponsors/SponsorLibrarySettings.tsx';
import { sponsorStrapRows } from '../../../../forms/sponsors/sponsorsRows.ts';
import { anyBoardRow, takeoverTimerRows } from '../../../../forms/tower/takeover/boardTakeoverRows.tsx';
import { StudioCard } from '../../StudioCard.tsx';
import { useTowerLook } from '../../useTowerLook.ts';
import { Elsewhere } from '../Elsewhere.tsx';
import { AirBoard } from '../race/AirBoard.tsx';
import { CardVideoCard } from './CardVideo.tsx';
import { RehearseCard } from './RehearseCard.tsx';
import { StateWipeTable } from './StateWipeTable.tsx';

/**
 * The row lists are built once when the module loads, so the forms get the same arrays at each
 * render.
 */
const timerRows = [anyBoardRow, ...takeoverTimerRows];
const strap = ['sponsors'] as const;
/**
 * The quick settings come first, the strap's further rows after them.
 */
const strapRows = [...quickSettingsOf('sponsors'), ...sponsorStrapRows];

/** Who pays for the show, and where and when they are shown. */
export function Sponsors() {
  // The table of wipes needs the pylon, the rehearsal card needs takeovers. Library, timer, card
  // videos and strap are there with any look. hasTakeovers also tells the table whether to offer
  // its sponsor columns.
  const { isPylon, hasTakeovers } = useTowerLook();
  return (
    <>
      <StudioCard
        textKey="control.jask.sponsors.library"
        guide="sponsors"
        wide
        anchor={jaskTourAnchors.sponsors}
      >
        <SponsorLibrarySettings />
      </StudioCard>
      {isPylon && <StateWipeTable mode="setup" hasSponsors={hasTakeovers} />}
      <StudioCard textKey="control.jask.sponsors.timer" guide="pylon-extras" wide>
        <FormRows overlayKey="leaderboard" rows={timerRows} />
        <Elsewhere textKey="control.jask.sponsors.piecesMoved" section="wipe-looks" />
        <Elsewhere textKey="control.jask.sponsors.liveMoved" section="sponsor-wipes" />
      </StudioCard>
      {hasTakeovers && <RehearseCard />}
      <CardVideoCard />
      <StudioCard textKey="control.jask.sponsors.bug" guide="sponsors" wide>
        <AirBoard keys={strap} />
        <FormRows overlayKey="sponsors" rows={strapRows} />
      </StudioCard>
      <Elsewhere textKey="control.jask.sponsors.driversMoved" section="drivers" />
    </>
  );
}
