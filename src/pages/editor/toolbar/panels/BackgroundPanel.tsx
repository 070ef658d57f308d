/*
 * Edits the fill of the graphic's background, or offers to add one while there is none. The
 * background is an element of the document, but it need not be selected: the panel builds a
 * selection of its own and aims its changes, try-outs and imported pictures at that.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { addBackground, backgroundOf } from '../../doc/background.ts';
import { patchStyle } from '../../doc/elements.ts';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';
import { takePicture } from '../../media/takePicture.ts';
import { FillControl } from '../../style/FillControl.tsx';

/** What lies behind the whole graphic. */
export function BackgroundPanel() {
  const t = useTranslate();
  const builder = useBuilder();
  const background = useGraphic(backgroundOf);
  const assets = useGraphic((draft) => draft.assets) ?? [];
  // After `addBackground` the draft has a background, and the panel shows the fill control
  // instead.
  if (!background) {
    return (
      <div className="tb-panel">
        <p>{t('control.studio.toolbar.backgroundHint')}</p>
        <Button icon="plus" onClick={() => builder.change(addBackground)}>
          {t('control.studio.toolbar.addBackground')}
        </Button>
      </div>
    );
  }
  // Takes the place of the selection that the builder hands to an edit. Without it a patch would
  // land on whatever is selected on the canvas.
  const selection = { ids: [background.id] };
  return (
    <FillControl
      edit={{
        style: background.style ?? {},
        // The builder calls the edit with the document alone in use here; the selection comes from
        // above. In `tryOut` a null patch is passed on as null, which ends the preview.
        patch: (patch, mark) => void builder.change((doc) => patchStyle(patch)(doc, selection), mark),
        tryOut: (patch) => builder.tryOut(patch && ((doc) => patchStyle(patch)(doc, selection))),
      }}
      assets={assets}
      onImport={(file) => void takePicture(builder, file, 'texture', selection)}
    />
  );
}
