/*
 * Picks the input that fits the kind of a property and shows its value in it. The component keeps
 * no value of its own: it comes in through `value`, and changes leave through `onChange`. The
 * graphic is read only to find the list that the binding picker needs.
 */
import type { ComponentPropertyKind } from '#common/document/format/document.ts';
import { assetPrefix, type GraphicElement } from '#common/document/format/elements.ts';
import type { ColourValue } from '#common/document/format/style.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Select } from '../../../core/ui/Select.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { Toggle } from '../../../core/ui/Toggle.tsx';
import { useGraphic } from '../../graphic/builder.ts';
import { ColourControl } from '../../style/ColourControl.tsx';
import { BindingPicker } from '../../values/BindingPicker.tsx';
import type { BindingKind } from '../../values/valueRows.ts';
import type { PropertyValue } from '../model/properties.ts';

interface Props {
  kind: ComponentPropertyKind;
  element: GraphicElement;
  label: string;
  /** The list in whose row the component stands. */
  repeaterId: string | undefined;
  /**
   * Undefined when neither the link nor the layer has a value, as with a fill that isn't solid.
   */
  value: PropertyValue | undefined;
  onChange: (value: PropertyValue) => void;
}

const longestText = 200;
/**
 * The keys are the values that get stored, and their order is that of the options.
 */
const logos = {
  'brand:leagueLogo': 'control.studio.frame.brand.logo.leagueLogo',
  'brand:teamLogo': 'control.studio.frame.brand.logo.teamLogo',
  'series:logo': 'control.studio.component.seriesLogo',
} as const;
/**
 * Layer types that are missing here, such as dataText, pick from the 'text' values.
 */
const valueKinds: Readonly<Partial<Record<GraphicElement['type'], BindingKind>>> = {
  image: 'image',
  flag: 'flag',
  progress: 'number',
};

export function PropertyControl({ kind, element, label, repeaterId, value, onChange }: Props) {
  const t = useTranslate();
  const list = useGraphic((draft) => {
    // Outside a list `repeaterId` is undefined and matches no element, so the picker gets no list.
    const found = draft.elements.find(({ id }) => id === repeaterId);
    return found?.type === 'repeater' ? found.list : undefined;
  });
  switch (kind) {
    case 'text':
      // Passes the text on when it is committed; a missing value shows as an empty field.
      return <TextField wide value={String(value ?? '')} maxLength={longestText} onCommit={onChange} />;
    case 'toggle':
      return (
        <Toggle
          on={value !== false}
          words={[t('control.studio.component.hidden'), t('control.studio.component.shown')]}
          label={label}
          onChange={onChange}
        />
      );
    case 'color':
      return <ColourControl value={value as ColourValue | undefined} live={false} onChange={onChange} />;
    case 'dataField':
      // A binding is an object. For an image layer with a fixed picture there is none, and no
      // picker appears.
      return typeof value === 'object' ? (
        <BindingPicker
          label={label}
          binding={value as DataBinding}
          kind={valueKinds[element.type] ?? 'text'}
          list={list}
          onPick={({ binding }) => onChange(binding)}
        />
      ) : null;
    case 'image': {
      // Without a picture as its value the select shows the league logo. That is display only:
      // nothing is stored until somebody picks.
      const source = typeof value === 'string' ? value : 'brand:leagueLogo';
      // An uploaded picture isn't among the logos, so it gets an option of its own while it is the
      // current value. Once a logo is chosen, that option goes away.
      return (
        <Select
          value={source}
          options={[
            ...Object.entries(logos).map(([logo, key]) => ({ value: logo, label: t(key) })),
            ...(source.startsWith(assetPrefix)
              ? [{ value: source, label: t('control.studio.component.uploaded') }]
              : []),
          ]}
          onChange={onChange}
        />
      );
    }
  }
}
