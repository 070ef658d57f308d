import { useCallback } from 'react';
import type { ImageElement } from '#common/document/format/elements.ts';
import { docLimits } from '#common/document/format/limits.ts';
import type { Point, Size } from '#common/document/format/style.ts';
import { addPicture } from '../doc/pictureEdits.ts';
import { seenOf } from '../doc/place/screenPlace.ts';
import { fillWaitingPicture, waitingPicture } from '../doc/quickSettings.ts';
import { useBuilder } from '../graphic/builder.ts';
import { canvasPlace } from '../graphic/canvasPlace.ts';
import { revealSelected } from '../graphic/useAddElements.ts';

interface NewPicture {
  readonly dataUrl: string;
  /** Of the picture itself, px. */
  readonly width: number;
  readonly height: number;
  readonly name?: string;
  /** The clip that plays over it. */
  readonly animation?: NonNullable<ImageElement['animation']>;
  /** Where it was let go; without it, it goes where the graphic waits for a picture, or into what is seen. */
  readonly at?: Point;
}

/** The one way for pictures from outside into the open graphic. False when it can't come in; the reason is shown. */
export function useAddPicture(): (picture: NewPicture) => boolean {
  const builder = useBuilder();
  return useCallback(
    ({ dataUrl, name, animation, at, ...picture }) => {
      const waiting = at || animation ? null : waitingPicture(builder.draft);
      if (waiting) return builder.change(fillWaitingPicture(waiting, dataUrl));
      const more = { ...(name && { name }), ...(animation && { animation }) };
      const spot = at ? { at } : canvasPlace.get();
      const isAdded = builder.change(
        addPicture(dataUrl, firstSize(picture, seenOf(builder.draft)), more, spot),
      );
      if (isAdded && !at) revealSelected(builder);
      return isAdded;
    },
    [builder],
  );
}

/** Larger pictures begin at that size; they can be enlarged. */
const LARGEST: Size = { w: 480, h: 270 };

function firstSize({ width, height }: Pick<NewPicture, 'width' | 'height'>, box: Size): Size {
  const scale = Math.min(1, Math.min(LARGEST.w, box.w) / width, Math.min(LARGEST.h, box.h) / height);
  return { w: Math.max(1, Math.round(width * scale)), h: Math.max(1, Math.round(height * scale)) };
}

/** What a layer is called that comes from that file. */
export function titleOfFile({ name }: File): string {
  return name
    .replace(/\.[^.]*$/, '')
    .trim()
    .slice(0, docLimits.elementName);
}
