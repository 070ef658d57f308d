import { useCallback } from 'react';
import type { Point } from '#common/document/format/style.ts';
import { imageBudgetLeft } from '../doc/pictures.ts';
import { useBuilder } from '../graphic/builder.ts';
import { notify } from '../state/notice.ts';
import { checkImageFile } from './checkImageFile.ts';
import { titleOfFile, useAddPicture } from './useAddPicture.ts';

/** Takes a file into the graphic: where it was let go, or where there is room. */
export function useAddPictureFile(): (file: File, at?: Point) => Promise<void> {
  const builder = useBuilder();
  const add = useAddPicture();
  return useCallback(
    async (file, at) => {
      const answer = await checkImageFile(file, imageBudgetLeft(builder.draft));
      if (!answer.ok) return notify(answer.refused, answer.vars);
      add({ ...answer.image, name: titleOfFile(file), ...(at && { at }) });
    },
    [builder, add],
  );
}
