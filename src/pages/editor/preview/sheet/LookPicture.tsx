/*
 * Draws one overlay as the preview settings ask for it, inside a stack of context overrides. The
 * race from the context around is first fitted to the overlay, then the scene config is filled
 * with samples where the overlay has them, then the theme is set, and OffAir draws within all of
 * that. A graphic of the look is handed to OffAir as its child; without one OffAir gets only the
 * overlay key. The order matters, since each layer reads what the ones outside it provide.
 */
import { type ReactNode, use, useMemo } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { findOverlay } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { ThemeIdOverrideContext } from '../../../core/theme/ThemeIdOverrideContext.ts';
import { useSessionThemeId } from '../../../core/theme/useSessionThemeId.ts';
import { Graphic } from '../../../overlays/custom/core/Graphic.tsx';
import { countsRaceInPoints } from '../../../overlays/custom/lists/championshipOverride.ts';
import { StandInContext } from '../../../overlays/custom/StandInContext.ts';
import { OffAir } from '../../../overlays/OverlayPicture.tsx';
import { UsualPlace } from '../../../overlays/program/overrideGate/UsualPlace.tsx';
import { OnScreen } from '../OnScreen.tsx';
import { PictureSafeAreas } from '../PictureSafeAreas.tsx';
import { raceForOverlay } from '../race/overlayMoments.ts';
import { hasSceneSamples, sceneForOverlay } from '../race/overlayScenes.ts';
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
  // Read outside SampleSettings, so it comes from the config around this picture and not from the
  // one filled with samples.
  const countsRace = useSceneValue((config) => countsRaceInPoints(config, overlayKey));
  const race = use(LiveDataOverrideContext);
  // Both are components of the module, so the choice stays the same type between renders and what
  // is drawn inside isn't mounted anew.
  const Settings = hasSceneSamples(overlayKey) ? SampleSettings : OwnSettings;
  // A race is fitted to the overlay only in the normal scenario without a chosen race clock;
  // otherwise it passes through unchanged. A new value of replays changes the key of OffAir, which
  // mounts the picture again from its start.
  return (
    <LiveDataOverrideContext value={race && isOrdinary ? raceForOverlay(race, overlayKey) : race}>
      <OnScreen>
        <Settings overlayKey={overlayKey}>
          <OffAir key={replays} overlayKey={overlayKey}>
            {graphic && (
              <StandInContext value={{ overlayKey, localYellowsOff: false, countsRace }}>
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
        </Settings>
      </OnScreen>
      {safeAreas && <PictureSafeAreas />}
    </LiveDataOverrideContext>
  );
}

interface SettingsProps {
  overlayKey: OverlayKey;
  children: ReactNode;
}

/** What belongs to one look shows in no other; its picture is always in that one. */
function OwnSettings({ overlayKey, children }: SettingsProps) {
  const around = use(ThemeIdOverrideContext);
  // The overlay's own look wins over the theme around it. Without onlyLook the same value is
  // provided again, which changes nothing.
  const themeId = findOverlay(overlayKey)?.onlyLook ?? around;
  return <ThemeIdOverrideContext value={themeId}>{children}</ThemeIdOverrideContext>;
}

/** With samples where the operator has entered nothing yet. */
function SampleSettings({ overlayKey, children }: SettingsProps) {
  const config = useSceneValue((scene) => scene);
  // This is the race that LookPicture has already fitted to the overlay, because this component
  // renders inside that provider.
  const race = use(LiveDataOverrideContext);
  const themeId = useSessionThemeId();
  // Without a race the config stays as it is. The memo keeps one object while its four inputs are
  // the same, so readers of the context don't render again for nothing.
  const filled = useMemo(
    () => (race ? sceneForOverlay(overlayKey, config, race, themeId) : config),
    [overlayKey, config, race, themeId],
  );
  return (
    <SceneConfigOverrideContext value={filled}>
      <OwnSettings overlayKey={overlayKey}>{children}</OwnSettings>
    </SceneConfigOverrideContext>
  );
}
