import { lastFile } from '../../core/ui/useFileReading.ts';
import type { Edit } from '../doc/edit.ts';
import { patchElements, type Selection } from '../doc/elements.ts';
import { type PicturePlace, showPicture, sparePicture } from '../doc/pictureEdits.ts';
import type { BuilderController } from '../graphic/builder.ts';
import { readPicture } from './readPicture.ts';

/** Of the pictures that are chosen for one place the last one counts, wherever each was chosen. */
export function lastPicture<T>(
  docId: string,
  { ids }: Selection,
  place: PicturePlace,
  reading: Promise<T>,
): Promise<T> {
  return lastFile([docId, JSON.stringify(place), ...ids].join(' '), reading);
}

/** Shows the file in the element that was selected when it was asked for, whatever is selected by then. */
export async function takePicture(
  builder: BuilderController,
  file: File,
  place: PicturePlace,
  selection: Selection,
): Promise<void> {
  const { draft } = builder;
  const reading = readPicture(file, draft, sparePicture(draft, selection, place));
  const image = await lastPicture(draft.id, selection, place, reading);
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
