import { lastFile } from '../../core/ui/useFileReading.ts';
import type { Edit } from '../doc/edit.ts';
import { patchElements, type Selection } from '../doc/elements.ts';
import { type PicturePlace, showPicture } from '../doc/pictureEdits.ts';
import type { BuilderController } from '../graphic/builder.ts';
import { readPicture } from './readPicture.ts';

/** Shows the file in the element that was selected when it was asked for, whatever is selected by then. */
export async function takePicture(
  builder: BuilderController,
  file: File,
  place: PicturePlace,
  selection: Selection,
): Promise<void> {
  const target = [builder.draft.id, place, ...selection.ids].join(' ');
  const image = await lastFile(target, readPicture(file, builder.draft));
  if (!image) return;
  const show = showPicture(image.dataUrl, place);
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
