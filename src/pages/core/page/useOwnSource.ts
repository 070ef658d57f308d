import { useSyncExternalStore } from 'react';
import { hasRouteFlag } from './pageKind.ts';
import { isOwnSource, type StageBox } from './stageFit.ts';

/** The size of the graphic when this source shows it alone: the address says so, or its shape. Null for the whole picture. */
export function useOwnSource(size: StageBox | null): StageBox | null {
  const hasItsShape = useSyncExternalStore(
    onResize,
    () => size !== null && isOwnSource({ w: innerWidth, h: innerHeight }, size),
  );
  return hasItsShape || hasRouteFlag(location.hash, 'preview') ? size : null;
}

function onResize(onChange: () => void): () => void {
  addEventListener('resize', onChange);
  return () => removeEventListener('resize', onChange);
}
