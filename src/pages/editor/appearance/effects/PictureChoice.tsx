/*
 * Lets one of the pictures in the graphic be picked, or a new one uploaded. A press on a listed
 * picture reports its id through `onPick`, and the caller decides what to do with it. An upload
 * doesn't take that way: the file goes to `takePicture` together with `place` and the selection at
 * that moment.
 */
import { type CSSProperties, useRef } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { FileButton } from '../../../core/ui/FileButton.tsx';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';
import { takePicture } from '../../media/takePicture.ts';
import '../appearanceTexts.ts';
import '../appearance.css';

interface Props {
  label: string;
  /** The id of the one that is shown. */
  value: string | undefined;
  /**
   * Called only for pictures already in the list, not after an upload.
   */
  onPick: (assetId: string) => void;
  /** Where a new one is shown. */
  place: 'textImage' | 'mask';
}

/** One of the pictures that the graphic carries, or a new one. */
export function PictureChoice({ label, value, onPick, place }: Props) {
  const t = useTranslate();
  const builder = useBuilder();
  // `assets` may be absent from the draft. With none, the group is left out and only the upload
  // button remains.
  const assets = useGraphic((draft) => draft.assets) ?? [];
  const group = useRef<HTMLFieldSetElement>(null);
  // The hook gets the ref of the group and returns props that are spread onto the fieldset, so the
  // arrow keys work across the grid of buttons.
  const keys = useArrowKeys(group, 'grid');
  return (
    <>
      {assets.length > 0 && (
        <fieldset ref={group} className="ap-pictures" aria-label={label} {...keys}>
          {assets.map(({ id, dataUrl }, index) => {
            // The label is the position in the list, counted from 1, so it can change when the
            // list of assets does; the id is what identifies a picture.
            const name = t('control.builder.visual.useImage', { n: index + 1 });
            return (
              <button
                key={id}
                type="button"
                className={id === value ? 'on' : ''}
                style={{ '--picture': `url("${dataUrl}")` } as CSSProperties}
                aria-label={name}
                aria-pressed={id === value}
                title={name}
                onClick={() => onPick(id)}
              />
            );
          })}
        </fieldset>
      )}
      <FileButton
        size="s"
        icon="upload"
        accept="image/*"
        onPick={([file]) => void takePicture(builder, file, place, builder.get().selection)}
      >
        {t('control.builder.visual.uploadImage')}
      </FileButton>
    </>
  );
}
