import { useSyncExternalStore } from 'react';
import { graphicIdOfKey } from '#common/domain/overlays/lookup.ts';
import { SceneErrorBoundary } from '../../core/frame/SceneErrorBoundary.tsx';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { endCoverCheck, latestCoverCheck, onCoverCheck } from './coverCheck.ts';

const loadNotice = () => import('../../editor/checks/onScreen/CoverNotice.tsx').then((m) => m.CoverNotice);

/** Tells what an operator's own graphic lies over, a moment after its key was pressed here: the show doesn't wait for it. */
export function CoverWatch() {
  const key = useSyncExternalStore(onCoverCheck, latestCoverCheck);
  const docId = key && graphicIdOfKey(key);
  if (!docId) return null;
  const Notice = lazyPage(loadNotice);
  return (
    <SceneErrorBoundary label="cover notice" source="control-window">
      <Notice key={docId} docId={docId} onDone={endCoverCheck} />
    </SceneErrorBoundary>
  );
}
