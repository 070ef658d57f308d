import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { OverlayQuickSettings } from '../../../forms/quick/OverlayQuickSettings.tsx';

/** All settings of a graphic but its place on the picture. */
export function OverlaySettings({ overlay }: { overlay: OverlayKey }) {
  return <OverlayQuickSettings overlayKey={overlay} openAll inStudio />;
}
