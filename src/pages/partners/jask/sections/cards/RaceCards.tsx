import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { lazyPage } from '../../../../core/page/lazyPage.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { StudioCard } from '../../StudioCard.tsx';
import { Fold } from '../Fold.tsx';
import { OverlaySettings } from '../OverlaySettings.tsx';
import { RaceCardGrid } from './RaceCardGrid.tsx';
import '../sectionTexts.ts';

const panels: readonly OverlayKey[] = [
  ...(['driver-card', 'championship-hero', 'championship-bubble', 'championship-standings'] as const),
  ...(['ones-to-watch', 'fastest-lap', 'stayed-out', 'grid', 'position-chart', 'race-info'] as const),
  ...(['broadcast-team', 'podium', 'results'] as const),
];
const bumpers = () => import('../../../../control/media/BumpersPanel.tsx').then((m) => m.BumpersPanel);

/** What the graphics of the race show, side by side, and all their settings. */
export function RaceCards() {
  const t = useTranslate();
  const Bumpers = lazyPage(bumpers);
  return (
    <>
      <StudioCard textKey="control.jask.race.grid" guide="overlays" wide>
        <RaceCardGrid />
      </StudioCard>
      <StudioCard textKey="control.jask.race.panels" guide="overlays" wide>
        {panels.map((key) => (
          <Fold key={key} title={t(`overlay.name.${key}`)} body={() => <OverlaySettings overlay={key} />} />
        ))}
        <Fold title={t('control.jask.race.bumpers')} body={() => <Bumpers />} />
      </StudioCard>
    </>
  );
}
