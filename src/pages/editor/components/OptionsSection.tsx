/*
 * Shows a component's looks as chips, and lets somebody choose, add, overwrite or remove one.
 * Nothing about the looks is kept here: the list comes from `specOf`, the chosen one from the
 * group, and each action is an edit handed to the builder, after which both are read anew. The
 * name being typed is the one piece of local state.
 */
import { useState } from 'react';
import type { ElementGroup } from '#common/document/format/document.ts';
import { componentLimits } from '#common/document/format/limits.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Chip } from '../../core/ui/Chip.tsx';
import { Group } from '../../core/ui/Group.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { useBuilder } from '../graphic/builder.ts';
import type { SavedTemplate } from '../graphic/myTemplates.ts';
import { chooseOption, removeOption, saveOption } from './model/edits.ts';
import { specOf } from './model/spec.ts';

interface Props {
  group: ElementGroup;
  /**
   * The saved version that goes with the group; the edits below need it beside the group's id.
   */
  record: SavedTemplate;
}

/** Named looks of the component, one of which it shows here. */
export function OptionsSection({ group, record }: Props) {
  const t = useTranslate();
  const builder = useBuilder();
  const [name, setName] = useState('');
  // A component without a spec or without looks gives an empty list, which leaves just the normal
  // chip.
  const options = specOf(group, record)?.variants ?? [];
  // Undefined means the normal look. It isn't an entry of `options`, so it has no button to remove
  // it.
  const chosen = group.component?.variant;
  // Called without an id, it goes back to the normal look.
  const choose = (id?: string) => {
    // Pressing the chip that is already on makes no edit.
    if (id !== chosen) builder.change(chooseOption(group.id, record, id));
  };
  return (
    <PanelSection
      title={t('control.studio.component.options')}
      hint={t('control.studio.component.optionsHint')}
    >
      <Group label={t('control.studio.component.options')}>
        <Chip on={chosen === undefined} onPress={() => choose()}>
          {t('control.studio.component.normal')}
        </Chip>
        {options.map(({ id, label }) => (
          <span key={id} className="cmp-option">
            <Chip on={id === chosen} onPress={() => choose(id)}>
              {label}
            </Chip>
            <Button
              size="s"
              kind="quiet"
              icon="x"
              label={t('control.studio.component.removeOption', { name: label })}
              onClick={() => builder.change(removeOption(group.id, record, id))}
            />
          </span>
        ))}
      </Group>
      <form
        className="cmp-new"
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and load the page anew.
          event.preventDefault();
          // A name of spaces alone is turned away here too, since Enter can submit the form. The
          // field is emptied only once the builder took the change, so a refused name stays to be
          // corrected. No id is passed, unlike in the button that updates the chosen look: that
          // one gives the id and leaves the name empty.
          if (name.trim() && builder.change(saveOption(group.id, record, name))) setName('');
        }}
      >
        <TextField
          label={t('control.studio.component.optionName')}
          placeholder={t('control.studio.component.optionName')}
          value={name}
          onChange={setName}
          maxLength={componentLimits.label}
          size="s"
          wide
        />
        <Button size="s" type="submit" disabled={!name.trim()}>
          {t('control.studio.component.saveLook')}
        </Button>
      </form>
      {chosen !== undefined && (
        <Button size="s" onClick={() => builder.change(saveOption(group.id, record, '', chosen))}>
          {t('control.studio.component.updateLook')}
        </Button>
      )}
    </PanelSection>
  );
}
