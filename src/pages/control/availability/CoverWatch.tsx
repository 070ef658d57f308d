/*
 * Takes the keys of the latest cover check, works out which of the operator's own graphics to look
 * at, and mounts the lazily loaded notice for them. The check ends through endCoverCheck: when the
 * notice is done, or straight away when there is nothing to look at.
 */
import equal from 'fast-deep-equal';
import { useEffect, useSyncExternalStore } from 'react';
import { graphicIdOfKey } from '#common/domain/overlays/lookup.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { SceneErrorBoundary } from '../../core/frame/SceneErrorBoundary.tsx';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { endCoverCheck, latestCoverCheck, onCoverCheck } from './coverCheck.ts';

const loadNotice = () => import('../../editor/checks/onScreen/CoverNotice.tsx').then((m) => m.CoverNotice);

/**
 * Tells which of the operator's own graphics lie over others, a moment after a key was pressed here: the show doesn't wait
 * for it.
 */
export function CoverWatch() {
  const keys = useSyncExternalStore(onCoverCheck, latestCoverCheck);
  const ownOn = useSceneValue(ownGraphicsOn, equal);
  const own = keys.filter((key) => graphicIdOfKey(key) !== null).slice(0, 1);
  const asked = own.length > 0 ? own : keys;
  const ownIds = own.flatMap((key) => graphicIdOfKey(key) ?? []);
  // If one of the pressed keys is an own graphic, only the first such is checked. Otherwise the
  // own graphics that are on are checked, and the notice also gets the keys as pressed.
  const docIds = ownIds.length > 0 || keys.length === 0 ? ownIds : ownOn;
  const hasNothing = keys.length > 0 && docIds.length === 0;
  // Ending the check acts on the store that this component reads, so it belongs in an effect and
  // not in the render.
  useEffect(() => {
    if (hasNothing) endCoverCheck(latestCoverCheck());
  }, [hasNothing]);
  if (docIds.length === 0) return null;
  const Notice = lazyPage(loadNotice);
  return (
    <SceneErrorBoundary label="cover notice" source="control-window">
      <Notice
        key={asked.join()}
        docIds={docIds}
        onDone={() => endCoverCheck(asked)}
        {...(own.length === 0 && { pressed: keys })}
      />
    </SceneErrorBoundary>
  );
}

function ownGraphicsOn(config: SceneConfig): readonly string[] {
  return Object.keys(config.features).flatMap((key) =>
    isOverlayOn(config, key) ? (graphicIdOfKey(key) ?? []) : [],
  );
}
