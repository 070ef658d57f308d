import type { ReactNode } from 'react';
import { previewScreens } from './menu/screens.ts';
import { usePreviewSettings } from './settings.ts';
import './preview.css';

/** Shows a canvas of 1920 × 1080 as it comes out on the screen that the operator has chosen for all previews. */
export function OnScreen({ children }: { children: ReactNode }) {
  const id = usePreviewSettings((settings) => settings.screen);
  const { softer = 1, w = 1, h = 1 } = previewScreens.find((screen) => screen.id === id) ?? {};
  if (softer === 1 && w >= h) return children;
  return (
    <div className="pv-screen" style={{ filter: softer > 1 ? `blur(${(softer - 1) / 2}px)` : undefined }}>
      {children}
      {/* Of an upright stream only the middle is left. */}
      {w < h && <i className="pv-upright" style={{ aspectRatio: `${w} / ${h}` }} />}
    </div>
  );
}
