import { useSyncExternalStore } from 'react';
import { hasRouteFlag } from './pageKind.ts';
import { isOwnSource, type StageBox } from './stageFit.ts';

/**
 * The size of the graphic when this source shows it alone: the address says so, or its shape. Null for the whole picture.
 * `former`: the size that sources of earlier shows may have.
 */
export function useOwnSource(size: StageBox | null, former = size): StageBox | null {
  const hasItsShape = useSyncExternalStore(onResize, () =>
    [size, former].some((one) => one !== null && isOwnSource({ w: innerWidth, h: innerHeight }, one)),
  );
  return hasItsShape || hasRouteFlag(location.hash, 'preview') ? size : null;
}

function onResize(onChange: () => void): () => void {
  addEventListener('resize', onChange);
  return () => removeEventListener('resize', onChange);
}
