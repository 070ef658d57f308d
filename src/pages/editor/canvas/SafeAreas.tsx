/*
 * Draws guide lines over the picture while either the canvas settings or the preview settings ask
 * for them. The rectangle of the picture comes in pixels of the graphic and is multiplied by the
 * canvas scale here, so lines follow the zoom while the middle lines stay one screen pixel thick.
 */
import { pictureAround } from '../doc/place/screenPlace.ts';
import { useGraphic } from '../graphic/builder.ts';
import { canvasShows } from '../graphic/canvasShows.ts';
import { useCanvasView } from '../graphic/canvasView.ts';
import { usePreviewSettings } from '../preview/settings.ts';
import { useStore } from '../state/store.ts';

/** Of the picture, on each side: what must be seen, and what must be read, on every screen. */
const ACTION_SAFE = 0.035;
const TITLE_SAFE = 0.05;

/** Both frames, and the middle lines. */
export function SafeAreas() {
  const { scale } = useCanvasView();
  const { x, y, w, h } = useGraphic(pictureAround);
  const isAsked = useStore(canvasShows, ({ safeAreas }) => safeAreas);
  const isPreviewed = usePreviewSettings(({ safeAreas }) => safeAreas);
  // Stands below the hooks, as React needs the same hooks on every render.
  if (!isAsked && !isPreviewed) return null;
  // With a share of 0.05, a picture 1920 wide at x 0 gets a frame from 96 that is 1728 wide,
  // before scaling.
  const inset = (share: number) => ({
    left: (x + share * w) * scale,
    top: (y + share * h) * scale,
    width: (1 - 2 * share) * w * scale,
    height: (1 - 2 * share) * h * scale,
  });
  return (
    <>
      <i className="cv-safe" style={inset(ACTION_SAFE)} />
      <i className="cv-safe cv-safe-titles" style={inset(TITLE_SAFE)} />
      <i
        className="cv-middle"
        style={{ left: (x + w / 2) * scale, top: y * scale, width: 1, height: h * scale }}
      />
      <i
        className="cv-middle"
        style={{ left: x * scale, top: (y + h / 2) * scale, width: w * scale, height: 1 }}
      />
    </>
  );
}
