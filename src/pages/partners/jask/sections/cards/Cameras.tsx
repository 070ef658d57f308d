/*
 * Brings together the crew's cameras and the choice of whom the camera cards show. The first card
 * sets the crew list beside the booth-cams form; the second hands two row lists to CamCardPair.
 * Two Elsewhere elements name the sections `drivers` and `cam-look`, so the operator is pointed
 * there for what this section leaves out.
 */
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { boothCamsRows } from '../../../../forms/cameras/boothCamsRows.tsx';
import { CrewListSettings } from '../../../../forms/cameras/CrewListSettings.tsx';
import { camCardWhoRows } from '../../../../forms/cameras/camCardRows.tsx';
import { FormRows } from '../../../../forms/kit/FormRows.tsx';
import { StudioCard } from '../../StudioCard.tsx';
import { Elsewhere } from '../Elsewhere.tsx';
import { CamCardPair } from './CamCardPair.tsx';
import '../sectionTexts.ts';
import '../sections.css';

/**
 * Index 0 belongs to `driver-cam-card` and index 1 to `driver-cam-card-2`, as CamCardPair reads
 * them by position.
 */
const who = [camCardWhoRows(1), camCardWhoRows(2)] as const;

/** Who speaks, and whom the camera graphics show. */
export function Cameras() {
  const t = useTranslate();
  return (
    <>
      <Elsewhere textKey="control.jask.cams.driversMoved" section="drivers" />
      <StudioCard textKey="control.jask.cams.crew" guide="pylon-extras" wide>
        <div className="jask-pair">
          <div className="form-rows">
            <h4 className="form-head">{t('control.jask.cams.crewList')}</h4>
            <CrewListSettings />
          </div>
          <div className="form-rows">
            <h4 className="form-head">{t('overlay.name.booth-cams')}</h4>
            <FormRows overlayKey="booth-cams" rows={boothCamsRows} />
          </div>
        </div>
      </StudioCard>
      <StudioCard textKey="control.jask.cams.who" wide>
        <CamCardPair rows={who} />
        <Elsewhere textKey="control.jask.cams.lookMoved" section="cam-look" />
      </StudioCard>
    </>
  );
}
