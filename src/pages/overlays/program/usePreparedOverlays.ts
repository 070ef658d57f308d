import { useEffect, useState } from 'react';
import { overlayRegistry } from '#common/domain/overlays/registry.ts';
import { preparePage } from '../../core/boot/lazyPage.ts';
import { useSessionThemeId } from '../../core/theme/useSessionThemeId.ts';
import { overlayTable } from '../overlayTable.ts';
import { findLook } from '../timing/tower/contracts.ts';

/** What is on air comes first, also on a busy machine. */
const START_MS = 1500;

/**
 * Has the code of every overlay at hand before the operator switches it on. Answers whether what is on air has had its
 * time to come.
 */
export function usePreparedOverlays(): boolean {
  const themeId = useSessionThemeId();
  const [hasStarted, setStarted] = useState(false);
  useEffect(() => {
    let isLeaving = false;
    const prepare = async () => {
      setStarted(true);
      const loaders = overlayRegistry.flatMap(({ key }) => [overlayTable[key], findLook(key, themeId)]);
      for (const load of loaders) {
        if (isLeaving) return;
        // One that can't be had now is asked for again when it is shown.
        if (load) await preparePage(load).catch(() => {});
      }
    };
    const start = setTimeout(prepare, START_MS);
    return () => {
      isLeaving = true;
      clearTimeout(start);
    };
  }, [themeId]);
  return hasStarted;
}
