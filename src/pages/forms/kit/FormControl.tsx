/*
 * Draws the control that fits a row's kind and passes its changes on. `SettingControl` reads the
 * value from a record with the row's `get` and writes with its `set`; `FormControl` beneath it
 * knows only a value and a callback, and picks the component from a table by `row.kind`. The
 * components translate the row's limits, options and texts into the props of the shared UI
 * controls.
 */
import { type ComponentType, use } from 'react';
import type { Translate } from '#common/lib/translateType.ts';
import { useFormatLocale, useTranslate } from '../../core/texts/useTranslate.ts';
import { Check } from '../../core/ui/Check.tsx';
import { ColourField } from '../../core/ui/ColourField.tsx';
import { useLabel } from '../../core/ui/lineContext.ts';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { OrderList } from '../../core/ui/OrderList.tsx';
import { RehearsalContext } from '../../core/ui/rehearsal.ts';
import { Select } from '../../core/ui/Select.tsx';
import { Slider } from '../../core/ui/Slider.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import type { ControlKind, Controls, ControlValues, RowItem, Setting } from './rows.ts';
import { useAtMostEvery } from './useAtMostEvery.ts';

/**
 * `K` ties the row, its value and the callback to one kind, so that a check row can't be given a
 * number.
 */
interface Props<K extends ControlKind> {
  row: Controls[K];
  value: ControlValues[K];
  onChange: (value: ControlValues[K]) => void;
  /** Its name, where no `Line` gives one. */
  label?: string;
  disabled?: boolean;
}

/**
 * The mapped type demands an entry for each kind, so a new kind doesn't compile until it has a
 * control here.
 */
const controls: { readonly [K in ControlKind]: ComponentType<Props<K>> } = {
  check: CheckControl,
  stepper: StepperControl,
  select: SelectControl,
  slider: SliderControl,
  text: TextControl,
  colour: ColourControl,
  order: OrderControl,
};

/** What sets a value, whatever record it is of. */
export function FormControl<K extends ControlKind>(props: Props<K>) {
  // The compiler doesn't see that `row.kind` is the same `K` as that of the props, hence the cast.
  const Control: ComponentType<Props<K>> = controls[props.row.kind as K];
  return <Control {...props} />;
}

/**
 * `R` is what the row reads from and `W` what it writes with; they can differ, as with a scene
 * config and its setters.
 */
interface SettingProps<R, W> extends Pick<Props<ControlKind>, 'label' | 'disabled'> {
  row: Setting<R, W>;
  record: R;
  /** What the row writes with. */
  to: W;
}

/** The control of a row, for the record that it reads. */
export function SettingControl<R, W>({ row, record, to, ...rest }: SettingProps<R, W>) {
  // Each kind of row takes what it gives.
  const set = row.set as (value: unknown, to: W) => void;
  // What `depends` gives is laid over the row for drawing only: `get` and `set` are still those of
  // the row as it was passed in.
  return (
    <FormControl
      {...rest}
      row={row.depends ? ({ ...row, ...row.depends(record) } as Setting<R, W>) : row}
      value={row.get(record)}
      onChange={(value) => set(value, to)}
    />
  );
}

/**
 * The row is taken out here so that it doesn't end up among the props of the toggle.
 */
function CheckControl({ row: _, value, ...rest }: Props<'check'>) {
  return <Toggle tries on={value} {...rest} />;
}

function StepperControl({ row, onChange, ...rest }: Props<'stepper'>) {
  const { min, max, step, decimals, leastDecimals, unit } = row;
  return <NumberField {...{ min, max, step, decimals, leastDecimals, unit }} onCommit={onChange} {...rest} />;
}

function SelectControl({ row, ...rest }: Props<'select'>) {
  const t = useTranslate();
  // `rest` holds the value and `onChange`, which the select takes under the same names.
  return (
    <Select
      options={row.options.map((item) => ({ value: item.value, label: itemLabel(t, item) }))}
      {...rest}
    />
  );
}

function TextControl({ row, onChange, ...rest }: Props<'text'>) {
  const t = useTranslate();
  return (
    <TextField
      maxLength={row.max}
      placeholder={row.placeholderKey && t(row.placeholderKey)}
      onCommit={onChange}
      {...rest}
    />
  );
}

function ColourControl({ row: _, onChange, ...rest }: Props<'colour'>) {
  return <ColourField onCommit={onChange} {...rest} />;
}

/** Every change goes to all pages. */
const SLIDE_MS = 100;

function SliderControl({ row, onChange, ...rest }: Props<'slider'>) {
  const locale = useFormatLocale();
  const slide = useAtMostEvery(SLIDE_MS, onChange);
  // With a rehearsal context around it, the slider reports straight to `onChange`. Otherwise its
  // moves go through the limiter, and the commit goes through `callNow`, so that the final value
  // needn't wait for its turn.
  const isOfDesign = use(RehearsalContext) !== null;
  return (
    <Slider
      min={row.min}
      max={row.max}
      step={row.step}
      format={(value) => [value.toLocaleString(locale), row.unit].filter(Boolean).join(' ')}
      {...(isOfDesign ? { onChange } : { onChange: slide.call, onCommit: slide.callNow })}
      {...rest}
    />
  );
}

/** Chosen ones in their order; below them the others, to be taken in. */
function OrderControl({ row, value: chosen, onChange, label, disabled }: Props<'order'>) {
  const t = useTranslate();
  const name = useLabel(label);
  // A chosen value that the row no longer offers is dropped from view, and the next change writes
  // the list without it. With items a, b, c and the chosen values b, x, a, the list shows b, a and
  // the checks below offer c; ticking it writes b, a, c.
  const items = chosen.flatMap((value) => row.items.find((item) => item.value === value) ?? []);
  const others = row.items.filter(({ value }) => !chosen.includes(value));
  const set = (next: readonly RowItem[]) => onChange(next.map(({ value }) => value));
  return (
    <>
      <OrderList
        label={name}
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
  // A label that is given as it stands is used untranslated; otherwise the key is looked up.
  return 'label' in item ? item.label : t(item.labelKey);
}
