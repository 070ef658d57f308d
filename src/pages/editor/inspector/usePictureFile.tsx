import { type ReactNode, useRef } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { assetPrefix } from '#common/document/format/elements.ts';
import type { Edited } from '../doc/edit.ts';
import type { Selection } from '../doc/elements.ts';
import { type PicturePlace, sparePicture, withoutSpare } from '../doc/pictureEdits.ts';
import { withPicture } from '../doc/pictures.ts';
import { useBuilder } from '../graphic/builder.ts';
import { pictureTypes } from '../media/checkImageFile.ts';
import { readPicture } from '../media/readPicture.ts';
import { lastPicture } from '../media/takePicture.ts';

interface Wanted {
  readonly place: PicturePlace;
  readonly show: (doc: GraphicDoc, selection: Selection, source: string) => Edited;
}

/**
 * Asks for a picture, stores it in the graphic and gives it its place there. `chooser` must stand somewhere on the page.
 */
export function usePictureFile(): { chooser: ReactNode; ask: (wanted: Wanted) => void } {
  const builder = useBuilder();
  const input = useRef<HTMLInputElement>(null);
  const asked = useRef<Wanted>(null);
  const pick = async (file: File) => {
    const wanted = asked.current;
    if (!wanted) return;
    const { selection } = builder.get();
    const { draft } = builder;
    const spare = sparePicture(draft, selection, wanted.place);
    const reading = readPicture(file, draft, spare);
    const image = await lastPicture(draft.id, selection, wanted.place, reading);
    if (!image) return;
    // It goes where it was asked for, whatever is selected by now.
    builder.change((doc) => {
      const { doc: next, assetId } = withPicture(doc, image.dataUrl);
      const shown = wanted.show(next, selection, assetPrefix + assetId);
      return 'elements' in shown ? withoutSpare(shown, spare) : shown;
    });
  };
  return {
    chooser: (
      <input
        ref={input}
        hidden
        type="file"
        accept={pictureTypes}
        onChange={({ target }) => {
          const [file] = target.files ?? [];
          if (file) void pick(file);
          // The same file can be chosen again.
          target.value = '';
        }}
      />
    ),
    ask(wanted) {
      asked.current = wanted;
      input.current?.click();
    },
  };
}
