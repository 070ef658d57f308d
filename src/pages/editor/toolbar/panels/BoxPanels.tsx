/*
 * Panels for the box of an element: its fill, its border and its corners. They read and write
 * through `useStyleEdit`, so the length rows, paint and side controls in one panel work on the
 * same style. Border and corners also tie their side controls to the active element through
 * `useActiveId`.
 */
import { RecordRows } from '../../../forms/kit/RecordRows.tsx';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';
import { takePicture } from '../../media/takePicture.ts';
import { AltRowsToggle } from '../../rules/AltRowsToggle.tsx';
import { FillControl } from '../../style/FillControl.tsx';
import { borderRows, radiusRows } from '../../style/lengthRows.ts';
import { PaintControl } from '../../style/PaintControl.tsx';
import { BorderSides, CornerRadii } from '../../style/SidesControl.tsx';
import { useStyleEdit } from '../../style/styleEdit.ts';

export function FillPanel() {
  // Needed besides the style edit, as an imported picture goes through `takePicture`. The
  // selection is read when the file arrives, not when the panel was drawn.
  const builder = useBuilder();
  const assets = useGraphic((draft) => draft.assets) ?? [];
  return (
    <>
      <FillControl
        edit={useStyleEdit()}
        assets={assets}
        onImport={(file) => void takePicture(builder, file, 'texture', builder.get().selection)}
      />
      <AltRowsToggle />
    </>
  );
}

export function BorderPanel() {
  // One edit for the three controls below, so that they show the same style and patch the same
  // elements.
  const edit = useStyleEdit();
  return (
    <>
      <RecordRows rows={borderRows} record={edit.style} to={edit.patch} />
      <PaintControl edit={edit} kind="border" />
      <BorderSides key={useActiveId()} edit={edit} />
    </>
  );
}

export function CornersPanel() {
  const edit = useStyleEdit();
  return (
    <>
      <RecordRows rows={radiusRows} record={edit.style} to={edit.patch} />
      <CornerRadii key={useActiveId()} edit={edit} />
    </>
  );
}

/**
 * The last selected id, or undefined with nothing selected. Used as a `key` it makes React build
 * the side controls anew for another element, so their inner state does not carry over.
 */
const useActiveId = () => useGraphic((_, { selection }) => selection.ids.at(-1));
