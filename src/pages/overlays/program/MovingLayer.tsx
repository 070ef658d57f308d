import { type ReactNode, use, useMemo, useRef, useState } from 'react';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { LayerGoneContext, LayerOffContext, PartsLeaveContext } from '../../core/frame/LayerOffContext.ts';
import { ShowingOverlaysContext } from '../../core/frame/ShowingOverlaysContext.ts';
import { SceneConfigOverrideContext } from '../../core/scene/SceneConfigOverrideContext.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useLayerMotion } from './useLayerMotion.ts';
import './program.css';

interface Props {
  /** Of a built-in overlay or of a custom graphic. */
  overlayKey: string;
  isGraphic: boolean;
  shown: boolean;
  /** Stays mounted while it is off: it counts on, and is there at once. */
  keep?: boolean;
  children: ReactNode;
}

/** Brings one overlay on and off air, as the operator has set it. */
export function MovingLayer({ overlayKey, isGraphic, shown, keep = false, children }: Props) {
  const layer = useRef<HTMLDivElement>(null);
  const own = useSceneValue((config) => config.overlayTransitions[overlayKey]);
  const usual = useSceneValue((config) => config.defaultTransition);
  // What somebody has designed as the way out of a graphic goes before what holds for all overlays.
  const partsLeave = !shown && isGraphic && (own ?? { mode: 'cut' }).mode === 'cut';
  const gone = useLayerMotion(layer, shown, own ?? usual, partsLeave);
  const before = useSceneBefore(shown);
  const scene = use(SceneConfigOverrideContext);
  if (gone && !keep) return null;
  return (
    <div
      ref={layer}
      className="ovl-anim"
      aria-hidden={!shown || undefined}
      style={gone ? { display: 'none' } : undefined}
    >
      <OffAir off={!shown} gone={gone}>
        <SceneConfigOverrideContext value={shown || gone || isGraphic ? scene : (before ?? scene)}>
          <PartsLeaveContext value={partsLeave}>{children}</PartsLeaveContext>
        </SceneConfigOverrideContext>
      </OffAir>
    </div>
  );
}

/**
 * The configuration while the overlay was last shown; null while it is. It leaves as it stood: what leaves with it would
 * change its words on the way.
 */
function useSceneBefore(shown: boolean): SceneConfig | null {
  const now = useSceneValue((config) => (shown ? config : null));
  const [last, setLast] = useState(now);
  if (now && now !== last) setLast(now);
  return now ? null : last;
}

const unheard = () => {};

/** An overlay that is off takes the screen from nobody. */
function OffAir({ off, gone, children }: { off: boolean; gone: boolean; children: ReactNode }) {
  const page = use(ShowingOverlaysContext);
  const showing = useMemo(() => (off ? { ...page, report: unheard } : page), [off, page]);
  return (
    <LayerOffContext value={off}>
      <LayerGoneContext value={gone}>
        <ShowingOverlaysContext value={showing}>{children}</ShowingOverlaysContext>
      </LayerGoneContext>
    </LayerOffContext>
  );
}
