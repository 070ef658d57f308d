import type { PicturePlace } from '../../doc/pictureEdits.ts';
import type { BuilderController } from '../../graphic/builder.ts';
import { pictureTypes } from '../../media/checkImageFile.ts';
import { takePicture } from '../../media/takePicture.ts';

/** Asks for a file and shows it in the element that is selected now, whatever is selected by then. */
export function choosePicture(builder: BuilderController, place: PicturePlace): void {
  const { selection } = builder.get();
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = pictureTypes;
  input.addEventListener('change', () => {
    const [file] = input.files ?? [];
    if (file) void takePicture(builder, file, place, selection);
  });
  input.click();
}
