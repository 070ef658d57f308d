import { type RegionId, regions } from '#common/domain/regions.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { pictureAround } from '../doc/place/screenPlace.ts';
import { useGraphic } from '../graphic/builder.ts';
import { canvasShows } from '../graphic/canvasShows.ts';
import { useCanvasView } from '../graphic/canvasView.ts';
import { useStore } from '../state/store.ts';

/** The areas that graphics take turns in, with their names; that of this graphic stands out. */
export function RegionAreas() {
  const t = useTranslate();
  const { scale } = useCanvasView();
  const picture = useGraphic(pictureAround);
  const own = useGraphic((draft) => draft.region?.region);
  const isAsked = useStore(canvasShows, (shows) => shows.regions);
  if (!isAsked) return null;
  const { w: wholeW, h: wholeH } = regions.fullScreen;
  const [scaleX, scaleY] = [(picture.w / wholeW) * scale, (picture.h / wholeH) * scale];
  // The whole picture needs no line, unless it is the graphic's own area.
  const ids = (Object.keys(regions) as RegionId[]).filter((id) => id !== 'fullScreen' || id === own);
  return ids.map((id) => {
    const { x, y, w, h } = regions[id];
    const place = {
      left: picture.x * scale + x * scaleX,
      top: picture.y * scale + y * scaleY,
      width: w * scaleX,
      height: h * scaleY,
    };
    return (
      <div key={id} className="cv-region" data-own={id === own || undefined} style={place}>
        <span>{t(`control.studio.region.area.${id}`)}</span>
      </div>
    );
  });
}
