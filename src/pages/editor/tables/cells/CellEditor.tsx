import type { CustomCellValue, CustomDataField } from '#common/document/data/types.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { ImageCell } from './ImageCell.tsx';
import { TextCell } from './TextCell.tsx';
import '../tablesTexts.ts';
import { truthLabel } from '../../data/dataWords.ts';

export interface CellProps {
  field: CustomDataField;
  value: CustomCellValue | undefined;
  /** Undefined takes the cell away, as if nobody had ever typed into it. */
  onChange: (value: CustomCellValue | undefined) => void;
  placeholder?: string | undefined;
  /** Where it stands in a sheet: "4:2". Its keys then go from cell to cell. */
  place?: string;
  label: string;
}

/** One value of a row, to be changed where it stands. */
export function CellEditor(props: CellProps) {
  const { field } = props;
  if (field.type === 'boolean') return <ChoiceCell {...props} />;
  return field.type === 'image' ? <ImageCell {...props} /> : <TextCell {...props} />;
}

const choices = new Map<string, boolean | null>([
  ['', null],
  ['true', true],
  ['false', false],
]);

function ChoiceCell({ value, onChange, place, label }: CellProps) {
  const t = useTranslate();
  const isSet = typeof value === 'boolean';
  return (
    <select
      className={`mydata-choice ${isSet ? '' : 'empty'}`}
      aria-label={label}
      data-cell={place}
      value={isSet ? String(value) : ''}
      onChange={(event) => onChange(choices.get(event.target.value) ?? null)}
    >
      <option value="">—</option>
      <option value="true">{truthLabel(true, t)}</option>
      <option value="false">{truthLabel(false, t)}</option>
    </select>
  );
}
