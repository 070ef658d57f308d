import { useEffect } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { useGraphic } from '../../graphic/builder.ts';
import { carries } from '../../graphic/carried.ts';
import { designs, reloadDesigns } from '../../graphic/designs.ts';
import { useStore } from '../../state/store.ts';
import { useAddPicture } from '../useAddPicture.ts';

/** A long list would hide the clips below it. */
const MOST = 24;

interface OtherPicture {
  readonly dataUrl: string;
  /** Of the graphic that carries it. */
  readonly name: string;
}

/** What was uploaded for other graphics: a logo is wanted in most of them. */
export function OtherPictures() {
  const t = useTranslate();
  const add = useAddPicture();
  const own = useGraphic((draft) => draft);
  const { drafts, published } = useStore(designs, (now) => now);
  useEffect(() => void reloadDesigns(), []);
  const pictures = picturesOf([...drafts, ...published], own);
  if (pictures.length === 0) return null;
  return (
    <PanelSection title={t('control.studio.uploads.others')}>
      <div className="md-others">
        {pictures.map(({ dataUrl, name }) => {
          const addTo = async (at?: { x: number; y: number }) => {
            const { naturalWidth: width, naturalHeight: height } = await drawn(dataUrl);
            add({ dataUrl, width: width || 240, height: height || 160, ...(at && { at }) });
          };
          return (
            <button
              key={dataUrl}
              type="button"
              title={name}
              aria-label={t('control.studio.uploads.addFrom', { name })}
              onClick={() => void addTo()}
              {...carries('picture', (at) => void addTo(at))}
            >
              <img src={dataUrl} alt="" decoding="async" draggable={false} />
            </button>
          );
        })}
      </div>
    </PanelSection>
  );
}

function picturesOf(graphics: readonly GraphicDoc[], own: GraphicDoc): readonly OtherPicture[] {
  const known = new Set(own.assets?.map(({ dataUrl }) => dataUrl));
  const others = graphics.filter(({ id }) => id !== own.id);
  const found = new Map<string, OtherPicture>();
  for (const { assets = [], name } of others) {
    for (const { dataUrl } of assets) {
      if (!known.has(dataUrl) && !found.has(dataUrl)) found.set(dataUrl, { dataUrl, name });
    }
  }
  return [...found.values()].slice(0, MOST);
}

async function drawn(src: string): Promise<HTMLImageElement> {
  const image = new Image();
  image.src = src;
  await image.decode().catch(() => {});
  return image;
}
