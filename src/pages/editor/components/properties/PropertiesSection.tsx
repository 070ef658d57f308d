/*
 * Lists the properties of a component, each with a control and a button to remove it, and ends
 * with the form for adding one. What is listed comes from the spec, while the value comes from the
 * link of the group or, when nothing is set there, from the layer itself. Setting and removing go
 * to the builder as edits that name the group and the property.
 */
import type { ElementGroup } from '#common/document/format/document.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { groupMembers } from '../../doc/groups.ts';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';
import type { SavedTemplate } from '../../graphic/myTemplates.ts';
import { removeProperty, setProperty } from '../model/edits.ts';
import { propertyNow } from '../model/properties.ts';
import { specOf } from '../model/spec.ts';
import { AddProperty } from './AddProperty.tsx';
import { PropertyControl } from './PropertyControl.tsx';

interface Props {
  /**
   * Without a record, only a spec that the group carries itself can be listed.
   */
  group: ElementGroup;
  record: SavedTemplate | undefined;
}

/** What can be set about the component without its layers. */
export function PropertiesSection({ group, record }: Props) {
  const t = useTranslate();
  const builder = useBuilder();
  const members = useGraphic((draft) => groupMembers(draft, group));
  const properties = specOf(group, record)?.properties ?? [];
  // The way leads from the property to its first target, from there to the slot, and from the slot
  // to the layer. A property with several targets therefore gets one line, and its first layer
  // supplies the value shown. If the slot or the layer is gone, the line is dropped.
  const shown = properties.flatMap((property) => {
    const slot = group.component?.slots.find(({ slotId }) => slotId === property.targets[0]?.slotId);
    const element = members.find(({ id }) => id === slot?.elementId);
    return element ? [{ property, element }] : [];
  });
  // The hint depends on `properties`, not on `shown`, so it stays away even when all lines were
  // dropped. In each line a set value of false wins over the layer, because `??` passes over only
  // null and undefined.
  return (
    <PanelSection
      title={t('control.studio.component.properties')}
      hint={properties.length === 0 && t('control.studio.component.propertiesHint')}
    >
      {shown.map(({ property: { id, label, kind }, element }) => (
        <Line
          key={id}
          size="s"
          label={label}
          tip={t(`control.studio.component.kind.${kind}`)}
          className="cmp-property"
        >
          <PropertyControl
            kind={kind}
            element={element}
            label={label}
            repeaterId={group.repeaterId}
            value={group.component?.props?.[id] ?? propertyNow(element, kind)}
            onChange={(value) =>
              builder.change(setProperty(group.id, record, id, value), `property ${group.id} ${id}`)
            }
          />
          <Button
            size="s"
            kind="quiet"
            icon="x"
            label={t('control.studio.component.removeProperty', { name: label })}
            onClick={() => builder.change(removeProperty(group.id, record, id))}
          />
        </Line>
      ))}
      <AddProperty group={group} record={record} members={members} />
    </PanelSection>
  );
}
