import { useEffect, useMemo } from 'react';
import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { usePublishedGraphics } from '../../../overlays/custom/usePublishedGraphics.ts';
import { designs, reloadDesigns } from '../../graphic/designs.ts';
import { useLook } from '../../look/lookEditor.ts';
import { useStore } from '../../state/store.ts';
import { type SceneRow, sceneRows } from './sceneRows.ts';

/** All graphics of the open look, and what it does to them. */
export function useSceneRows(): readonly SceneRow[] {
  const t = useTranslate();
  const look = useLook((now) => now);
  const { ready, drafts, published } = useStore(designs, (all) => all);
  // One may have come in a pack with its look, without a project here.
  const onAir = usePublishedGraphics();
  useEffect(() => {
    if (!ready) void reloadDesigns();
  }, [ready]);
  return useMemo(() => {
    const known = ready && onAir ? new Set([...drafts, ...published, ...onAir].map(({ id }) => id)) : null;
    return sceneRows(look, known, (key) => overlayDisplayName(key, undefined, t) ?? key);
  }, [look, ready, drafts, published, onAir, t]);
}
