/*
 * Offers the kinds of column that can be added to a table, one key for each, and tells the owner
 * through onAdd which was pressed. It changes nothing in the table itself.
 */
import { customDataLimits } from '#common/document/data/customDataLimits.ts';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import type { CustomFieldType } from '#common/domain/data/customFields.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import type { IconName } from '../../../core/ui/icons.ts';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import '../tablesTexts.ts';
import { typeLabel } from '../../data/dataWords.ts';

/**
 * The keys stand in this order, and the first one takes the keyboard.
 */
const types: readonly (readonly [CustomFieldType, IconName])[] = [
  ['number', 'number'],
  ['text', 'text-size'],
  ['boolean', 'checkbox'],
  ['color', 'color-swatch'],
  ['image', 'photo'],
];

interface Props {
  table: CustomDataCollection;
  /**
   * A calculated column is no field type of its own, so it comes as a separate word.
   */
  onAdd: (type: CustomFieldType | 'calculated') => void;
}

export function AddColumnPanel({ table, onAdd }: Props) {
  const t = useTranslate();
  // A table that already holds more than the limit counts as full, too: the keys are disabled and
  // the hint says why.
  const isFull = table.fields.length >= customDataLimits.fields;
  const max = { max: customDataLimits.fields };
  return (
    <PanelSection
      className="mydata-panel"
      title={t('control.myData.addColumn.title')}
      hint={t(isFull ? 'control.myData.addColumn.full' : 'control.myData.addColumn.help', max)}
    >
      <div className="mydata-kinds">
        {types.map(([type, icon], index) => (
          <Button
            key={type}
            ref={index === 0 ? focusOnce : undefined}
            icon={icon}
            disabled={isFull}
            onClick={() => onAdd(type)}
          >
            {typeLabel({ type: type }, t)}
          </Button>
        ))}
        <Button icon="math-function" disabled={isFull} onClick={() => onAdd('calculated')}>
          {t('control.myData.addColumn.calculated')}
        </Button>
      </div>
    </PanelSection>
  );
}

/**
 * It stands outside the component so that it stays the same function. React calls a ref again when
 * its function changes, so one written in the JSX would pull the focus back at each drawing. Null
 * comes when the button goes.
 */
function focusOnce(button: HTMLButtonElement | null): void {
  button?.focus();
}
