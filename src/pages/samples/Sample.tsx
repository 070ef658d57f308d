/*
 * Shows a component that is fetched on first use, with a loading sign until it arrives.
 */
import { type ComponentType, lazy, Suspense } from 'react';
import { Loading } from '../core/ui/Empty.tsx';
import type { SampleLoader } from './blocks.ts';

/**
 * Keyed by the loader function itself and kept outside the component, so later renders get the
 * same lazy component. A new one on each render would mount the sample afresh and lose its state.
 * Callers must therefore pass a stable function, not one written inline.
 */
const loaded = new Map<SampleLoader, ComponentType>();

export function Sample({ load }: { load: SampleLoader }) {
  let Shown = loaded.get(load);
  if (!Shown) {
    // lazy expects a module with a default export, while the loader gives the component itself.
    Shown = lazy(async () => ({ default: await load() }));
    loaded.set(load, Shown);
  }
  return (
    <Suspense fallback={<Loading />}>
      <Shown />
    </Suspense>
  );
}
