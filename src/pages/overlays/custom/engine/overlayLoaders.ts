import type { ComponentType } from 'react';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';

type Loaders = { readonly [K in OverlayKey]?: () => Promise<ComponentType> };

let loaders: Loaders = {};

/** Told by the table of overlays instead of read from it: some overlays hold graphics, and graphics hold overlays. */
export function provideOverlays(all: Loaders): void {
  loaders = all;
}

export function overlayLoader(key: OverlayKey) {
  return loaders[key];
}
