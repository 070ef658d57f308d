/*
 * Puts the grid that compares the cards on top, and below it a folded card for each overlay in
 * `panels`, with the bumpers last. Each body is passed as a function, which leaves it to
 * FoldedCard when to build the settings inside.
 */
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { lazyPage } from '../../../../core/page/lazyPage.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { StudioCard } from '../../StudioCard.tsx';
import { FoldedCard } from '../FoldedCard.tsx';
import { OverlaySettings } from '../OverlaySettings.tsx';
import { RaceCardGrid } from './RaceCardGrid.tsx';
import '../sectionTexts.ts';

/** Each with what it is about. */
const panels = {
  'driver-card': 'driverCard',
  'championship-hero': 'chase',
  'championship-bubble': 'chase',
  'championship-standings': 'chase',
  'ones-to-watch': 'spotlight',
  'fastest-lap': 'fastestLaps',
  'stayed-out': 'pitStops',
  grid: 'grid',
  'position-chart': 'chart',
  'race-info': 'raceInfo',
  'broadcast-team': 'crew',
  podium: 'finish',
  results: 'finish',
} as const satisfies { readonly [K in OverlayKey]?: string };
/**
 * Object.keys returns plain strings, so the cast gives back the key type that `panels[key]` needs.
 * These keys keep the order in which they are written, so the table above also sets the order on
 * the page.
 */
const panelKeys = Object.keys(panels) as readonly (keyof typeof panels)[];
/**
 * The module is fetched only when this is called. The `then` picks the named export, so the
 * promise yields the component itself.
 */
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
        {panelKeys.map((key) => (
          <FoldedCard
            key={key}
            title={t(`overlay.name.${key}`)}
            summary={t(`control.jask.race.about.${panels[key]}`)}
            body={() => <OverlaySettings overlay={key} />}
          />
        ))}
        <FoldedCard
          title={t('control.jask.race.bumpers')}
          summary={t('control.jask.race.about.bumpers')}
          body={() => <Bumpers />}
        />
      </StudioCard>
    </>
  );
}
