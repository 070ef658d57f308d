/*
 * Adds a popup of the chosen preset to the triggers of the open graphic. The edit is offered to
 * addWith first, which can put more into the same change; if that is missing or returns false, the
 * builder gets the bare edit. onAdd hears the new id only if one of them succeeded.
 */
import { useState } from 'react';
import { docLimits } from '#common/document/format/limits.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Select } from '../../core/ui/Select.tsx';
import type { Edit } from '../doc/edit.ts';
import { newPopup, popupIdFrom, popupPresets } from '../doc/popupPresets.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import './popupTexts.ts';

interface Props {
  onAdd: (id: string) => void;
  /** What comes with the new popup. False when it has no room: then the popup comes alone. */
  addWith?: (add: Edit, id: string) => boolean;
}

/** A popup without a card: layers that wait for it are chosen or made afterwards. */
export function AddPopup({ onAdd, addWith }: Props) {
  const t = useTranslate();
  const builder = useBuilder();
  const ids = useGraphic((draft) => draft.triggers?.map(({ id }) => id)) ?? [];
  const [preset, choose] = useState(popupPresets[0] ?? 'flag');
  if (ids.length >= docLimits.triggers)
    return <p className="rul-note">{t('control.builder.trigger.cap', { max: docLimits.triggers })}</p>;
  const add = () => {
    const id = popupIdFrom(t(`control.builder.popup.name.${preset}`), ids);
    // Reads the triggers from the doc that it is given, not from the last render, so it can be
    // part of a larger change.
    const edit: Edit = (doc) => ({ ...doc, triggers: [...(doc.triggers ?? []), newPopup(preset, id)] });
    // The builder must not run after addWith has succeeded, or the popup would be added twice.
    if (addWith?.(edit, id) || builder.change(edit)) onAdd(id);
  };
  return (
    <div className="pop-add">
      <Select
        size="s"
        label={t('control.builder.trigger.addWhen')}
        value={preset}
        options={popupPresets.map((value) => ({ value, label: t(`control.builder.popup.preset.${value}`) }))}
        onChange={choose}
      />
      <Button size="s" icon="plus" onClick={add}>
        {t('control.builder.trigger.add')}
      </Button>
    </div>
  );
}
