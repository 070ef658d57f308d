/*
 * Lays out one section of the studio as four cards that embed settings editors or link to one. It
 * keeps no state itself: the theme, the look of the tower and the live session decide which parts
 * are drawn, and the embedded forms and editors take the input. The pylon rows and the number art
 * rows both belong to the `leaderboard` overlay.
 */
import { studioTheme } from '#common/domain/scene/studioPlaces.ts';
import { jaskTourAnchors } from '../../../control/tour/jaskTour.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { Banner } from '../../../core/ui/Banner.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { hasControlPage, openControlPage } from '../../../core/windows/controlNavigation.ts';
import { FormRows } from '../../../forms/kit/FormRows.tsx';
import { numberArtRows } from '../../../forms/tower/numberArt/numberArtRows.ts';
import { pylonSeriesRows } from '../../../forms/tower/pylonRows.ts';
import { SeriesEditor } from '../../../settings/setups/SeriesEditor.tsx';
import { ThemesGallery } from '../../../settings/themes/ThemesGallery.tsx';
import { isStudioLook } from '../recommendedLook.ts';
import { StudioCard } from '../StudioCard.tsx';
import { useTowerLook } from '../useTowerLook.ts';

/** How the league looks: theme, series, teams, numbers. */
export function BrandSection() {
  const t = useTranslate();
  const { theme } = useTheme();
  // Decides over the series rows of the pylon alone; the number art rows below are shown with any
  // tower.
  const { isPylon } = useTowerLook();
  // An id of 0 counts as no series, and so does a session topic that has no value yet: `?? false`
  // then shows the note in place of the series editor.
  const hasSeries = useTopic('session', ({ seriesId }) => seriesId > 0) ?? false;
  // Another look than the studio's only adds a warning above the gallery; the other cards stay
  // usable with it.
  return (
    <>
      <StudioCard textKey="control.jask.brand.theme" guide="themes-language" settings="themes" wide>
        {!isStudioLook(theme) && <Banner level="warn" fact={t('control.jask.brand.otherLook')} />}
        <ThemesGallery recommended={studioTheme} />
      </StudioCard>
      <StudioCard textKey="control.jask.brand.series" settings="league-classes">
        {isPylon && <FormRows overlayKey="leaderboard" rows={pylonSeriesRows} />}
        {hasSeries ? <SeriesEditor /> : <p className="jask-small">{t('control.jask.brand.seriesNoId')}</p>}
      </StudioCard>
      <StudioCard textKey="control.jask.brand.teamColours">
        {hasControlPage('theme-editor') && (
          <span className="jask-keys start">
            <Button icon="external-link" onClick={() => openControlPage('theme-editor')}>
              {t('control.jask.brand.openEditor')}
            </Button>
          </span>
        )}
      </StudioCard>
      <StudioCard
        textKey="control.jask.brand.numberArt"
        guide="pylon-extras"
        wide
        anchor={jaskTourAnchors.numberArt}
      >
        <FormRows overlayKey="leaderboard" rows={numberArtRows} />
      </StudioCard>
    </>
  );
}
