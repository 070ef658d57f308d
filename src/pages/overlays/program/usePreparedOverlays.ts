import { useEffect } from 'react';
import { overlayRegistry } from '#common/domain/overlays/registry.ts';
import { preparePage } from '../../core/boot/lazyPage.ts';
import { useSessionThemeId } from '../../core/theme/useSessionThemeId.ts';
import { overlayTable } from '../overlayTable.ts';
import { findLook } from '../timing/tower/contracts.ts';

/** What is on air comes first. */
const START_MS = 1000;

/** Has the code of every overlay at hand before the operator switches it on. */
export function usePreparedOverlays(): void {
  const themeId = useSessionThemeId();
  useEffect(() => {
    let isLeaving = false;
    const prepare = async () => {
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
}
