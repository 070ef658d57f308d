/*
 * Offers a button that shrinks an image's frame to the proportions of its picture. The picture's
 * size is found asynchronously, from the document's own asset or from a brand image, and kept in
 * state together with the key it belongs to. Each render compares that size with the frame, and
 * the button goes away once they agree.
 */
import { useEffect, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { assetPrefix, type ImageElement } from '#common/document/format/elements.ts';
import type { Frame, Size } from '#common/document/format/style.ts';
import { resolveBrandImage } from '../../core/logos/brandImages.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import { Button } from '../../core/ui/Button.tsx';
import { setFrames } from '../doc/arrange.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import './inspectorTexts.ts';

/** Gives the frame the shape of the picture in it; only while the two differ. */
export function FitBoxKey({ element }: { element: ImageElement }) {
  const t = useTranslate();
  const builder = useBuilder();
  const size = usePictureSize(element);
  // Null while the size is not known as well as when the frame already fits; both hide the button.
  const fitted = size && fitFrame(element.frame, size);
  if (!fitted || element.locked) return null;
  return (
    <Button
      size="s"
      title={t('control.builder.inspector.fitBoxHint')}
      onClick={() => builder.change(setFrames(new Map([[element.id, fitted]])))}
    >
      {t('control.builder.inspector.fitBox')}
    </Button>
  );
}

/** The largest frame of the picture's shape within the present one, around the same middle. Null: it has that shape. */
function fitFrame({ x, y, w, h }: Frame, picture: Size): Frame | null {
  // The smaller ratio keeps the result inside the frame. A frame of 200 by 100 at 0, 0 with a
  // picture of 400 by 400 gives the scale 0.25, a size of 100 by 100 and the new corner 50, 0.
  const scale = Math.min(w / picture.w, h / picture.h);
  const size = {
    w: Math.max(1, Math.round(picture.w * scale)),
    h: Math.max(1, Math.round(picture.h * scale)),
  };
  // Sides are rounded to whole numbers, so a fitted frame may miss the exact shape by a fraction.
  // Without this tolerance the button could stay after its own click.
  if (Math.abs(size.w - w) <= 1 && Math.abs(size.h - h) <= 1) return null;
  return { x: Math.round(x + (w - size.w) / 2), y: Math.round(y + (h - size.h) / 2), ...size };
}

/** Null for pictures that come and go with the race. */
function usePictureSize({ source = '' }: ImageElement): Size | null {
  const { theme } = useTheme();
  const dataUrl = useGraphic((draft) => assetOf(draft, source));
  const [known, setKnown] = useState<{ readonly of: string; readonly size: Size } | null>(null);
  // Tells which picture a size belongs to: the asset's data when it was found, else the source
  // itself.
  const of = dataUrl ?? source;
  useEffect(() => {
    let isGone = false;
    const reading = dataUrl ? sizeOf(dataUrl) : resolveBrandImage(source, theme).then(asSize);
    void reading.then((size) => {
      if (!isGone) setKnown(size && { of, size });
    });
    // A slow answer for an earlier picture must not replace the size of the present one.
    return () => {
      isGone = true;
    };
  }, [of, dataUrl, source, theme]);
  // After a change of picture the state still holds the former size until the new one is read; the
  // comparison keeps it from being used.
  return known?.of === of ? known.size : null;
}

/**
 * Undefined for a source without the asset prefix and also for an id that the document does not
 * hold. The caller then asks for a brand image instead.
 */
function assetOf({ assets = [] }: GraphicDoc, source: string): string | undefined {
  if (!source.startsWith(assetPrefix)) return undefined;
  return assets.find(({ id }) => id === source.slice(assetPrefix.length))?.dataUrl;
}

/**
 * A picture that cannot be decoded gives null instead of a rejected promise.
 */
async function sizeOf(address: string): Promise<Size | null> {
  const image = new Image();
  image.src = address;
  return image.decode().then(
    () => asSize({ width: image.naturalWidth, height: image.naturalHeight }),
    () => null,
  );
}

/**
 * A side of zero would make fitFrame divide by zero, so such a picture counts as one without a
 * size.
 */
function asSize(image: { readonly width: number; readonly height: number } | null): Size | null {
  return image && image.width > 0 && image.height > 0 ? { w: image.width, h: image.height } : null;
}
