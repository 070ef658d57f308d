import { useCallback } from 'react';
import type { Point } from '#common/document/format/style.ts';
import { useBuilder } from '../graphic/builder.ts';
import { readPicture } from './readPicture.ts';
import { titleOfFile, useAddPicture } from './useAddPicture.ts';

/** Takes a file into the graphic: where it was let go, or where there is room. */
export function useAddPictureFile(): (file: File, at?: Point) => Promise<void> {
  const builder = useBuilder();
  const add = useAddPicture();
  return useCallback(
    async (file, at) => {
      const image = await readPicture(file, builder.draft);
      if (image) add({ ...image, name: titleOfFile(file), ...(at && { at }) });
    },
    [builder, add],
  );
}
