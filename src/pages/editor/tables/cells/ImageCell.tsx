/*
 * Draws a picture cell: the picture or a dash, a key to pick a file, and a key to clear. A picked
 * file goes through useTablePicture, which hands a fitting one to onChange as a data URL, so the
 * new picture arrives here through value.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { FileButton } from '../../../core/ui/FileButton.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import type { CellProps } from './CellEditor.tsx';
import { useTablePicture } from './useTablePicture.ts';

/** A picture from a file, small enough for a table. */
export function ImageCell({ value, onChange, place, label }: CellProps) {
  const t = useTranslate();
  const { isReading, hasFailed, choose, stop } = useTablePicture(onChange);
  // Null, undefined, an empty string and a number all count as no picture.
  const source = typeof value === 'string' && value !== '' ? value : null;
  const clear = () => {
    stop();
    // The clear key also stands in an empty cell while a file is being read. There is nothing
    // stored to take away then, so onChange isn't called.
    if (source) onChange(null);
  };
  return (
    <span className="mydata-image">
      {source ? <img src={source} alt={label} /> : <span className="empty">—</span>}
      <span className="mydata-image-keys">
        <FileButton
          accept="image/*"
          size="s"
          kind="quiet"
          icon="photo-up"
          data-cell={place}
          label={`${label}: ${t('control.myData.chooseImage')}`}
          title={t('control.myData.editor.svgNote')}
          busy={isReading}
          onPick={([file]) => void choose(file)}
        />
        {(source || isReading) && (
          <Button
            size="s"
            kind="quiet"
            icon="x"
            label={`${label}: ${t('control.myData.clear')}`}
            title={t('control.myData.clear')}
            onClick={clear}
          />
        )}
      </span>
      {hasFailed && <Message floats={place !== undefined}>{t('control.myData.imageFailed')}</Message>}
    </span>
  );
}
