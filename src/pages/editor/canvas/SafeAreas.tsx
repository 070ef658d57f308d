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
  const { w, h } = useGraphic((draft) => draft.box);
  const isAsked = useStore(canvasShows, ({ safeAreas }) => safeAreas);
  const isPreviewed = usePreviewSettings(({ safeAreas }) => safeAreas);
  if (!isAsked && !isPreviewed) return null;
  const inset = (share: number) => ({
    left: share * w * scale,
    top: share * h * scale,
    width: (1 - 2 * share) * w * scale,
    height: (1 - 2 * share) * h * scale,
  });
  return (
    <>
      <i className="cv-safe" style={inset(ACTION_SAFE)} />
      <i className="cv-safe cv-safe-titles" style={inset(TITLE_SAFE)} />
      <i className="cv-middle" style={{ left: (w * scale) / 2, top: 0, width: 1, height: h * scale }} />
      <i className="cv-middle" style={{ left: 0, top: (h * scale) / 2, width: w * scale, height: 1 }} />
    </>
  );
}
