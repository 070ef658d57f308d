/*
 * Draws the fold-out form that turns one thing about a layer into a property of the component.
 * Layer, kind and name are local state, but layer and kind are checked against the current members
 * on each render, so an outdated choice falls back to a possible one before it reaches the edit.
 * The button hands `addProperty` to the builder, and the form learns from the result whether to
 * empty the name.
 */
import { useState } from 'react';
import type { ComponentPropertyKind, ElementGroup } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { componentLimits } from '#common/document/format/limits.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Disclosure } from '../../../core/ui/Disclosure.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { useBuilder } from '../../graphic/builder.ts';
import type { SavedTemplate } from '../../graphic/myTemplates.ts';
import { useElementName } from '../../values/useElementName.ts';
import { addProperty } from '../model/edits.ts';
import { propertyKindsOf } from '../model/properties.ts';

interface Props {
  group: ElementGroup;
  record: SavedTemplate | undefined;
  members: readonly GraphicElement[];
}

export function AddProperty({ group, record, members }: Props) {
  const t = useTranslate();
  const builder = useBuilder();
  const nameOf = useElementName();
  const [isOpen, setOpen] = useState(false);
  const [layer, setLayer] = useState('');
  const [wanted, setWanted] = useState<ComponentPropertyKind>('text');
  const [name, setName] = useState('');
  // The empty start value matches no layer, so the first member is taken. The same happens when
  // the chosen layer has left the group.
  const element = members.find(({ id }) => id === layer) ?? members[0];
  // This return has to stay below the hooks, since their number must not change between renders.
  if (!element) return null;
  const kinds = propertyKindsOf(element.type);
  // `wanted` itself isn't overwritten. With 'text' wanted, an image layer shows 'image', and going
  // back to a text layer shows 'text' again.
  const kind = kinds.includes(wanted) ? wanted : (kinds[0] ?? 'toggle');
  const add = () => {
    // An empty name means the name of the layer, which the field already shows as its placeholder.
    const label = name === '' ? nameOf(element) : name;
    // After a change that didn't go through, the typed name stays for another try.
    if (builder.change(addProperty(group.id, record, { elementId: element.id, kind, label }))) setName('');
  };
  return (
    <Disclosure title={t('control.studio.component.makeProperty')} open={isOpen} onToggle={setOpen}>
      <Line size="s" label={t('control.studio.component.layer')}>
        <Select
          value={element.id}
          options={members.map((member) => ({ value: member.id, label: nameOf(member) }))}
          onChange={setLayer}
        />
      </Line>
      <Line size="s" label={t('control.studio.component.kind')}>
        <Select
          value={kind}
          options={kinds.map((value) => ({ value, label: t(`control.studio.component.kind.${value}`) }))}
          onChange={setWanted}
        />
      </Line>
      <Line size="s" label={t('control.studio.component.propertyName')}>
        <TextField
          wide
          value={name}
          placeholder={nameOf(element)}
          onChange={setName}
          maxLength={componentLimits.label}
        />
      </Line>
      <Button size="s" icon="plus" onClick={add}>
        {t('control.studio.component.add')}
      </Button>
    </Disclosure>
  );
}
