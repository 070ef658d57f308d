/*
 * Offers pictures from the user's other graphics for reuse in the open one. The list of designs is
 * reloaded when the panel appears, and the pictures are gathered from its drafts and published
 * graphics, leaving out the open graphic. A click adds a picture, and the carry handler adds it at
 * the position it receives. With nothing to offer the section isn't drawn.
 */
import { useEffect, useMemo } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { useGraphic } from '../../graphic/builder.ts';
import { carries } from '../../graphic/carried.ts';
import { designs, reloadDesigns } from '../../graphic/designs.ts';
import { useStore } from '../../state/store.ts';
import { useAddKnownPicture } from '../useAddKnownPicture.ts';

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
  const add = useAddKnownPicture();
  const id = useGraphic((draft) => draft.id);
  const own = useGraphic((draft) => draft.assets);
  const { drafts, published } = useStore(designs, (now) => now);
  // Runs once per mount. `void` discards the result, since an effect may return nothing but a
  // cleanup function.
  useEffect(() => void reloadDesigns(), []);
  const pictures = useMemo(
    () =>
      picturesOf(
        [...drafts, ...published].filter((graphic) => graphic.id !== id),
        own,
      ),
    [drafts, published, id, own],
  );
  if (pictures.length === 0) return null;
  return (
    <PanelSection title={t('control.studio.uploads.others')}>
      <div className="md-others">
        {pictures.map(({ dataUrl, name }) => (
          <button
            key={dataUrl}
            type="button"
            title={name}
            aria-label={t('control.studio.uploads.addFrom', { name })}
            onClick={() => void add({ dataUrl })}
            {...carries('picture', (at) => void add({ dataUrl, at }))}
          >
            <img src={dataUrl} alt="" decoding="async" draggable={false} />
          </button>
        ))}
      </div>
    </PanelSection>
  );
}

/** Each once, without those that this graphic carries itself. */
function picturesOf(others: readonly GraphicDoc[], own: GraphicDoc['assets']): readonly OtherPicture[] {
  // A graphic without assets gives an empty set, so nothing is held back on its account.
  const known = new Set(own?.map(({ dataUrl }) => dataUrl));
  const found = new Map<string, OtherPicture>();
  for (const { assets = [], name } of others) {
    for (const { dataUrl } of assets) {
      // The first graphic that carries a picture gives it its name. Drafts are passed in before
      // published ones, so a draft's name wins when both carry it.
      if (!known.has(dataUrl) && !found.has(dataUrl)) found.set(dataUrl, { dataUrl, name });
    }
  }
  // A Map keeps the order of insertion, so the cut leaves the pictures found first.
  return [...found.values()].slice(0, MOST);
}
