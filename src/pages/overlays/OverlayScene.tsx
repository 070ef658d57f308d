import type { ReactNode } from 'react';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { OverlayFrame } from '../core/frame/OverlayFrame.tsx';
import { SceneErrorBoundary } from '../core/frame/SceneErrorBoundary.tsx';
import { useTopic } from '../core/live/topicHooks.ts';
import { lazyPage } from '../core/page/lazyPage.ts';
import { sceneAndPageOverrides } from '../core/theme/sceneAndPageOverrides.ts';
import { overlayTable, overrideGateLoader } from './overlayTable.ts';

interface Props {
  overlayKey: OverlayKey;
  /** What the log calls the page that it stands on. */
  source: string;
  interactive?: boolean;
}

/** A built-in overlay as it goes on air: in its frame, alone with its errors, or as the design that the theme puts there. */
export function OverlayScene({ overlayKey, source, interactive = false }: Props) {
  return (
    <OverlayFrame overlayKey={overlayKey} interactive={interactive}>
      <SceneErrorBoundary label={`scene ${overlayKey}`} source={source}>
        <OverrideGate overlayKey={overlayKey}>
          <Overlay overlayKey={overlayKey} />
        </OverrideGate>
      </SceneErrorBoundary>
    </OverlayFrame>
  );
}

/** Inside the boundary, so that a part of the page that can't be fetched takes nothing else off air. */
function Overlay({ overlayKey }: { overlayKey: OverlayKey }) {
  const Page = lazyPage(overlayTable[overlayKey]);
  return <Page />;
}

function OverrideGate({ overlayKey, children }: { overlayKey: OverlayKey; children: ReactNode }) {
  const hasDesign = useTopic('session', ({ theme }) => Boolean(sceneAndPageOverrides(theme)[overlayKey]));
  if (!hasDesign) return children;
  const Gate = lazyPage(overrideGateLoader);
  return <Gate sceneKey={overlayKey}>{children}</Gate>;
}
