import type { Edit } from '../../doc/edit.ts';
import type { Selection } from '../../doc/elements.ts';
import { patchElements } from '../../doc/elements.ts';
import { type PicturePlace, showPicture } from '../../doc/pictureEdits.ts';
import { imageBudgetLeft } from '../../doc/pictures.ts';
import type { BuilderController } from '../../graphic/builder.ts';
import { checkImageFile } from '../../media/checkImageFile.ts';
import { notify } from '../../state/notice.ts';

/** Asks for a file and shows it in the element that is selected now, whatever is selected by then. */
export function choosePicture(builder: BuilderController, place: PicturePlace): void {
  const { selection } = builder.get();
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = 'image/png,image/jpeg,image/webp';
  input.addEventListener('change', () => {
    const [file] = input.files ?? [];
    if (file) void takePicture(builder, file, place, selection);
  });
  input.click();
}

export async function takePicture(
  builder: BuilderController,
  file: File,
  place: PicturePlace,
  selection: Selection,
): Promise<void> {
  const answer = await checkImageFile(file, imageBudgetLeft(builder.draft));
  if (!answer.ok) return notify(answer.refused);
  const show = showPicture(answer.image.dataUrl, place);
  builder.change((doc) => onlyDoc(show, doc, selection, place));
}

/** A picture in the place of a clip stands still. */
function onlyDoc(
  show: Edit,
  doc: Parameters<Edit>[0],
  selection: Selection,
  place: PicturePlace,
): ReturnType<Edit> {
  const shown = show(doc, selection);
  if (place !== 'image' || !('elements' in shown)) return shown;
  const active = { ...selection, ids: selection.ids.slice(-1) };
  return patchElements({ animation: undefined })(shown, active);
}
