/*
 * Draws a cell that is edited as text, with a swatch beside it for a colour. Each letter goes
 * through typedCell and on to onChange, while the letters themselves are held in typed until the
 * field loses focus or Escape restores the old value. useCellEditMode adds the keys and mouse
 * presses of a sheet.
 */
import { type CSSProperties, useState } from 'react';
import { isCustomCellValue } from '#common/document/data/cells.ts';
import { customDataLimits } from '#common/document/data/customDataLimits.ts';
import { useDecimalComma } from '../../../core/texts/useTranslate.ts';
import type { CellProps } from './CellEditor.tsx';
import { cellText, typedCell } from './cellText.ts';
import { useCellEditMode } from './useCellEditMode.ts';

/** Stores each letter. While somebody types, his own text stands there: "1." is on its way to "1.05". */
export function TextCell({ field, value, onChange, placeholder, place, label }: CellProps) {
  const decimalComma = useDecimalComma();
  // Null while nobody types: the stored value is then written by cellText.
  const [typed, setTyped] = useState<string | null>(null);
  const text = cellText(value, decimalComma);
  const mode = useCellEditMode({
    isInSheet: place !== undefined,
    value,
    restore(before) {
      setTyped(null);
      onChange(before);
    },
  });
  const isColour = field.type === 'color';
  const isWrong = !isCustomCellValue(field.type, value ?? null);
  const input = (
    <input
      type="text"
      dir="auto"
      className={isWrong ? 'bad' : ''}
      aria-label={label}
      aria-invalid={isWrong || undefined}
      data-cell={place}
      maxLength={customDataLimits.textLength}
      spellCheck={false}
      autoComplete="off"
      placeholder={placeholder ?? (isColour ? '#336699' : '—')}
      value={typed ?? text}
      {...mode}
      onChange={(event) => {
        const next = event.target.value;
        // This handler stands after the spread of mode and replaces its onChange. Without this
        // call Escape would not know that there is something to restore.
        mode.onChange();
        setTyped(next);
        onChange(typedCell(field, next, decimalComma));
      }}
      onBlur={() => setTyped(null)}
    />
  );
  if (!isColour) return input;
  // A wrong or empty colour hides the swatch but keeps its room, so the field doesn't shift.
  const seen = isWrong || !text ? undefined : text;
  return (
    <span className="mydata-colour">
      <i
        className="ui-swatch"
        style={(seen ? { '--swatch': seen } : { visibility: 'hidden' }) as CSSProperties}
      />
      {input}
    </span>
  );
}
