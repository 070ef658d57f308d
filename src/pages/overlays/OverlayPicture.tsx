import { type ReactNode, use } from 'react';
import { isOverlayCueKey } from '#common/domain/control/cues.ts';
import type { TopicPayloads } from '#common/domain/live/payloads.ts';
import { findOverlay, isFullStage } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { ForcedOverlay } from '../core/frame/ForcedOverlay.tsx';
import { layoutBoxStyle } from '../core/frame/layoutBoxStyle.ts';
import { SceneErrorBoundary } from '../core/frame/SceneErrorBoundary.tsx';
import { FrameCueContext, idleCue, type OverlayCueState } from '../core/frame/useOverlayCue.ts';
import { LiveDataOverrideContext } from '../core/live/LiveDataOverrideContext.ts';
import { lazyPage } from '../core/page/lazyPage.ts';
import { ThemeIdOverrideContext } from '../core/theme/ThemeIdOverrideContext.ts';
import { Surroundings } from './custom/engine/EmbeddedOverlay.tsx';
import { OnlyShown } from './OnlyShown.tsx';
import { overlayTable } from './overlayTable.ts';
import { PictureFrame } from './PictureFrame.tsx';

interface Props {
  overlayKey: OverlayKey;
  label: string;
  /** The graphic alone, without its place on the picture. */
  zoomed?: boolean;
  /** In place of the theme around it. */
  themeId?: string;
  /** In place of the race around it. */
  payloads?: Partial<TopicPayloads>;
}

/** A built-in overlay in an operator's window: it shows at once, and is on air nowhere. */
export function OverlayPicture({ overlayKey, label, zoomed = false, themeId, payloads }: Props) {
  const entry = findOverlay(overlayKey);
  const theme = use(ThemeIdOverrideContext);
  const race = use(LiveDataOverrideContext);
  return (
    <PictureFrame label={label} zoomed={zoomed && !(entry && isFullStage(entry))}>
      <ThemeIdOverrideContext value={themeId ?? theme}>
        <LiveDataOverrideContext value={payloads ?? race}>
          <OffAir overlayKey={overlayKey} />
        </LiveDataOverrideContext>
      </ThemeIdOverrideContext>
    </PictureFrame>
  );
}

const calledUp: OverlayCueState = { on: true, held: true, shot: 0 };

interface OffAirProps {
  overlayKey: OverlayKey;
  /** What stands in for the overlay. */
  children?: ReactNode;
}

/** The overlay in its usual place on the canvas around it, with all that it has around it on its own page. */
export function OffAir({ overlayKey, children }: OffAirProps) {
  const box = defaultSceneConfig.layout[overlayKey] ?? {};
  const scaleY = box.scaleY ?? box.scale ?? 1;
  return (
    <OnlyShown>
      <Surroundings scene={overlayKey} offset={{ y: box.y ?? 0, scaleY }}>
        <div className="picture-overlay" style={layoutBoxStyle(box)}>
          <SceneErrorBoundary label={`picture of ${overlayKey}`} source="overlay-picture">
            <FrameCueContext value={isOverlayCueKey(overlayKey) ? calledUp : idleCue}>
              <ForcedOverlay overlayKey={overlayKey}>
                {children ?? <Overlay overlayKey={overlayKey} />}
              </ForcedOverlay>
            </FrameCueContext>
          </SceneErrorBoundary>
        </div>
      </Surroundings>
    </OnlyShown>
  );
}

/** As it is drawn anywhere, without what stands around it on air. */
export function Overlay({ overlayKey }: { overlayKey: OverlayKey }) {
  const load = overlayTable[overlayKey];
  const Page = load && lazyPage(load);
  return Page && <Page />;
}
