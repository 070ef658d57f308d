import { use } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { Graphic } from '../../../overlays/custom/core/Graphic.tsx';
import { StandInContext } from '../../../overlays/custom/StandInContext.ts';
import { OffAir } from '../../../overlays/OverlayPicture.tsx';
import { UsualPlace } from '../../../overlays/program/overrideGate/UsualPlace.tsx';
import { OnScreen } from '../OnScreen.tsx';
import { raceForOverlay } from '../race/overlayMoments.ts';
import { SafeAreas } from '../SafeAreas.tsx';
import { usePreviewSettings } from '../settings.ts';

interface Props {
  overlayKey: OverlayKey;
  /** What the look puts in its place. */
  graphic?: GraphicDoc | undefined;
}

/** An overlay on the canvas around it, as the preview menu asks for it. */
export function LookPicture({ overlayKey, graphic }: Props) {
  const { replays, showsExit, reducedMotion, safeAreas, isOrdinary } = usePreviewSettings((settings) => ({
    replays: settings.replays,
    showsExit: settings.showsExit,
    reducedMotion: settings.reducedMotion,
    safeAreas: settings.safeAreas,
    // What the operator has chosen to see holds for all overlays.
    isOrdinary: settings.scenario === 'normal' && !settings.raceClock,
  }));
  const race = use(LiveDataOverrideContext);
  return (
    <LiveDataOverrideContext value={race && isOrdinary ? raceForOverlay(race, overlayKey) : race}>
      <OnScreen>
        <OffAir key={replays} overlayKey={overlayKey}>
          {graphic && (
            <StandInContext value={{ overlayKey, localYellowsOff: false }}>
              <UsualPlace overlayKey={overlayKey}>
                <Graphic
                  def={graphic}
                  previewExit={showsExit}
                  {...(reducedMotion && { motion: 'reduced' as const })}
                />
              </UsualPlace>
            </StandInContext>
          )}
        </OffAir>
      </OnScreen>
      {safeAreas && <SafeAreas />}
    </LiveDataOverrideContext>
  );
}
