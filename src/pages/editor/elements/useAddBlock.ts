import { useCallback } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Size } from '#common/document/format/style.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { resolveBrandImage } from '../../core/logos/brandImages.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import type { Spot } from '../doc/place/addElements.ts';
import { fitFrameToImage } from '../doc/place/fitFrameToImage.ts';
import { useBuilder } from '../graphic/builder.ts';
import { useAddElements } from '../graphic/useAddElements.ts';
import type { Block } from './blocks.ts';

/** Adds a block in the look around: a logo in its own shape, a text in the style of its neighbours. */
export function useAddBlock(): (block: Pick<Block, 'make'>, spot?: Spot) => void {
  const builder = useBuilder();
  const add = useAddElements();
  const { theme } = useTheme();
  return useCallback(
    ({ make }, spot) => {
      const made = make();
      void brandImageBlock(made, theme, builder.draft.box).then((logo) =>
        add(logo ? [logo] : made, { ...spot, followsRow: true }),
      );
    },
    [builder, add, theme],
  );
}

/** The logo in its own shape; null for every other block, and where the theme has no such logo. */
async function brandImageBlock(
  made: readonly GraphicElement[],
  theme: ThemeState,
  box: Size,
): Promise<GraphicElement | null> {
  const [element, ...others] = made;
  if (element?.type !== 'image' || others.length > 0 || element.binding) return null;
  if (!element.source?.startsWith('brand:')) return null;
  const picture = await resolveBrandImage(element.source, theme);
  const size = picture && { w: picture.width, h: picture.height };
  return size && { ...element, frame: fitFrameToImage(element.frame, size, box) };
}
