/*
 * Gives a callback that makes a block's elements and adds them, after fitting a single logo to the
 * shape of its picture. The sizes of the logos are loaded by an effect for each theme. Until they
 * are known, or when a picture is missing, the logo goes in with the frame that its block gave it.
 */
import { useCallback, useEffect, useState } from 'react';
import type { Size } from '#common/document/format/style.ts';
import { resolveBrandImage } from '../../core/logos/brandImages.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import { fitFrameToImage } from '../doc/place/fitFrameToImage.ts';
import type { Spot } from '../doc/place/spot.ts';
import { useBuilder } from '../graphic/builder.ts';
import { useAddElements } from '../graphic/useAddElements.ts';
import type { Block } from './blocks.ts';

/** Adds a block in the look around: a logo in its own shape, a text in the style of its neighbours. */
export function useAddBlock(): (block: Pick<Block, 'make'>, spot?: Spot) => void {
  const builder = useBuilder();
  const add = useAddElements();
  const logos = useLogoSizes();
  const t = useTranslate();
  return useCallback(
    ({ make }, spot) => {
      const made = make(t);
      const [element, ...others] = made;
      // A bound image gets its picture from data, and a block of several elements keeps its own
      // layout, so neither is reshaped.
      const isLogo = element?.type === 'image' && !element.binding && others.length === 0;
      const size = isLogo && logos.get(element.source ?? '');
      const shaped = size && {
        ...element,
        frame: fitFrameToImage(element.frame, size, builder.draft.box),
      };
      // `followsRow` comes after the spot and wins over it; a missing spot spreads to nothing.
      add(shaped ? [shaped] : made, { ...spot, followsRow: true });
    },
    [builder, add, logos, t],
  );
}

type Sizes = ReadonlyMap<string, Size>;
const noSizes: Sizes = new Map();

/** Of the logos that the theme has, by their source. */
function useLogoSizes(): Sizes {
  const { theme } = useTheme();
  const [sizes, setSizes] = useState(noSizes);
  useEffect(() => {
    // Turned off when the theme changes or the component goes, so that a late answer for the old
    // theme cannot overwrite newer sizes.
    let isCurrent = true;
    const sources = ['brand:leagueLogo', 'brand:teamLogo'];
    void Promise.all(sources.map((source) => resolveBrandImage(source, theme))).then((pictures) => {
      if (!isCurrent) return;
      // `Promise.all` keeps the order, so the index leads back to the source. Logos without a
      // picture are left out.
      const known = pictures.flatMap((picture, index) =>
        picture ? [[sources[index] ?? '', { w: picture.width, h: picture.height }] as const] : [],
      );
      setSizes(new Map(known));
    });
    return () => {
      isCurrent = false;
    };
  }, [theme]);
  return sizes;
}
