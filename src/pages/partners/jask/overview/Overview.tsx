/*
 * Shows the tiles with the state of the show's settings and, below them, a card whose button
 * starts the studio's chapter of the tour. The tiles come ready-made from useStatusTiles; the tour
 * card is left out in a pop-out window.
 */
import { JASK_CHAPTER } from '../../../control/tour/jaskTour.ts';
import { useTour } from '../../../control/tour/useTour.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { SettingsTiles } from '../../../core/ui/SettingsCard.tsx';
import { StudioCard } from '../StudioCard.tsx';
import { useStudio } from '../StudioContext.ts';
import { useStatusTiles } from './useStatusTiles.ts';

/** How the show is set up, at a glance. */
export function Overview() {
  const t = useTranslate();
  const { isPopout } = useStudio();
  const { start } = useTour();
  // useStatusTiles is a hook called inside the JSX. It has to stay outside the isPopout condition,
  // so that the hooks keep their order.
  return (
    <>
      <StudioCard textKey="control.jask.overview" wide>
        <SettingsTiles prefix="jask" tiles={useStatusTiles()} />
      </StudioCard>
      {!isPopout && (
        <StudioCard textKey="control.jask.tourCard" wide>
          <span className="jask-keys start">
            <Button icon="route" onClick={() => start(JASK_CHAPTER)}>
              {t('control.jask.tour')}
            </Button>
          </span>
        </StudioCard>
      )}
    </>
  );
}
