import type { Translate } from '#common/lib/translateType.ts';
import { useSceneConfig } from '../../core/scene/useSceneConfig.ts';
import { useFormatLocale, useTranslate } from '../../core/texts/useTranslate.ts';
import { Check } from '../../core/ui/Check.tsx';
import { ColourField } from '../../core/ui/ColourField.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { OrderList } from '../../core/ui/OrderList.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { Slider } from '../../core/ui/Slider.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import type { OrderRow, RowItem, SliderRow, ValueRow } from './rows.ts';
import { useAtMostEvery } from './useAtMostEvery.ts';

interface Props<R extends ValueRow = ValueRow> {
  row: R;
  label: string;
  disabled: boolean;
}

/** What sets the value of a row. */
export function FormControl({ row, label, disabled }: Props) {
  const t = useTranslate();
  const { config, setters } = useSceneConfig();
  switch (row.kind) {
    case 'check':
      return (
        <Toggle
          label={label}
          on={row.get(config)}
          disabled={disabled}
          onChange={(on) => row.set(on, setters)}
        />
      );
    case 'stepper':
      return (
        <NumberField
          label={label}
          value={row.get(config)}
          min={row.min}
          max={typeof row.max === 'function' ? row.max(config) : row.max}
          step={row.step}
          decimals={row.decimals}
          unit={row.unit}
          disabled={disabled}
          onCommit={(value) => row.set(value, setters)}
        />
      );
    case 'select':
      return (
        <Select
          label={label}
          value={row.get(config)}
          options={row.options.map((item) => ({ value: item.value, label: itemLabel(t, item) }))}
          disabled={disabled}
          onChange={(value) => row.set(value, setters)}
        />
      );
    case 'text':
      return (
        <TextField
          label={label}
          value={row.get(config)}
          maxLength={row.max}
          placeholder={row.placeholderKey && t(row.placeholderKey)}
          disabled={disabled}
          onCommit={(text) => row.set(text, setters)}
        />
      );
    case 'colour':
      return (
        <ColourField
          label={label}
          value={row.get(config)}
          disabled={disabled}
          onCommit={(colour) => row.set(colour, setters)}
        />
      );
    case 'slider':
      return <SliderControl row={row} label={label} disabled={disabled} />;
    case 'order':
      return <OrderControl row={row} label={label} disabled={disabled} />;
  }
}

/** Every change goes to all pages. */
const SLIDE_MS = 100;

function SliderControl({ row, label, disabled }: Props<SliderRow>) {
  const { config, setters } = useSceneConfig();
  const locale = useFormatLocale();
  const slide = useAtMostEvery(SLIDE_MS, (value: number) => row.set(value, setters));
  return (
    <Slider
      label={label}
      value={row.get(config)}
      min={row.min}
      max={row.max}
      step={row.step}
      format={(value) => [value.toLocaleString(locale), row.unit].filter(Boolean).join(' ')}
      disabled={disabled}
      onChange={slide.call}
      onCommit={slide.callNow}
    />
  );
}

/** Chosen ones in their order; below them the others, to be taken in. */
function OrderControl({ row, label, disabled }: Props<OrderRow>) {
  const t = useTranslate();
  const { config, setters } = useSceneConfig();
  const chosen = row.get(config);
  const items = chosen.flatMap((value) => row.items.find((item) => item.value === value) ?? []);
  const others = row.items.filter(({ value }) => !chosen.includes(value));
  const set = (next: readonly (typeof items)[number][]) =>
    row.set(
      next.map(({ value }) => value),
      setters,
    );
  return (
    <>
      <OrderList
        label={label}
        items={items}
        keyOf={(item) => item.value}
        nameOf={(item) => itemLabel(t, item)}
        onMove={set}
        onRemove={(removed) => set(items.filter((item) => item !== removed))}
      />
      <div className="ui-checks">
        {others.map((item) => (
          <Check key={item.value} checked={false} disabled={disabled} onChange={() => set([...items, item])}>
            {itemLabel(t, item)}
          </Check>
        ))}
      </div>
    </>
  );
}

function itemLabel(t: Translate, item: RowItem): string {
  return 'label' in item ? item.label : t(item.labelKey);
}
