/*
 * Lays out two wide cards of settings: the look of the two driver camera cards as a pair, and
 * below it the rows of the camera wall.
 */
import { camCardLookRows } from '../../../../forms/cameras/camCardRows.tsx';
import { camWallRows } from '../../../../forms/cameras/camWallRows.tsx';
import { FormRows } from '../../../../forms/kit/FormRows.tsx';
import { StudioCard } from '../../StudioCard.tsx';
import { CamCardPair } from './CamCardPair.tsx';
import '../sectionTexts.ts';
import '../sections.css';

/**
 * Card 1 comes first because CamCardPair matches by position. Built once at load, not at each
 * render.
 */
const looks = [camCardLookRows(1), camCardLookRows(2)] as const;

/** How the graphics with drivers' cameras are drawn. */
export function CamLook() {
  return (
    <>
      <StudioCard textKey="control.jask.camLook.cards" wide>
        <CamCardPair rows={looks} />
      </StudioCard>
      <StudioCard textKey="control.jask.camLook.wall" wide>
        <FormRows overlayKey="driver-cam-wall" rows={camWallRows} />
      </StudioCard>
    </>
  );
}
