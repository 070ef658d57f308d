import type { GraphicDoc } from '#common/document/format/document.ts';
import { imageBudgetLeft } from '../doc/pictures.ts';
import { notice, notify } from '../state/notice.ts';
import { checkImageFile, type ImageAnswer } from './checkImageFile.ts';

const fitting = 'control.builder.image.fitting';
/** Most pictures are there by then. */
const PATIENCE_MS = 700;

/** The file as the graphic can carry it, maybe in the place of another. Null: it can't, and the reason is shown. */
export async function readPicture(
  file: File,
  draft: GraphicDoc,
  replacedId?: string,
): Promise<Extract<ImageAnswer, { ok: true }>['image'] | null> {
  const timer = setTimeout(() => notify(fitting), PATIENCE_MS);
  const answer = await checkImageFile(file, imageBudgetLeft(draft, replacedId));
  clearTimeout(timer);
  if (!answer.ok) {
    notify(answer.refused, answer.vars);
    return null;
  }
  if (notice.get()?.key === fitting) notify(null);
  return answer.image;
}
