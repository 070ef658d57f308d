/*
 * Shows the quick settings of the graphic being edited, and lets the user switch each one's live
 * use, remove it, or add a text as a new one. The list, the free texts and the room left are all
 * read from the graphic through `useGraphic`, and the component holds no state of its own. Changes
 * go as edits from `manage.ts` to `builder.change`.
 */
import type { GraphicDoc } from '#common/document/format/document.ts';
import { controlLimits } from '#common/document/format/limits.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Check } from '../../../core/ui/Check.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { controlWords } from '../../../forms/raceDay/controlWords.ts';
import { liveFieldControls } from '../../../overlays/custom/live/liveFields.ts';
import { quickSettingFor } from '../../doc/quickSettings.ts';
import { elementName, ownName } from '../../doc/typeInfo.ts';
import { walkElements } from '../../doc/walk.ts';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';
import { hasRoom, layersOf, patchControl, removeControl, setControls } from '../settings/manage.ts';
import '../raceDayTexts.ts';

/** Texts that nobody can change live yet. */
function freeTexts(draft: GraphicDoc) {
  // Only settings of kind `text` take a text off the offer; one that merely has a toggle or a
  // colour setting can still be added.
  const taken = new Set(
    (draft.controls ?? []).flatMap((control) => (control.kind === 'text' ? [...layersOf(control)] : [])),
  );
  // Returning the element or an empty list filters and narrows the type in one step. The walk
  // gives nested elements as well.
  return walkElements(draft).flatMap(({ element }) =>
    element.type === 'text' && !taken.has(element.id) ? element : [],
  );
}

/** Which quick settings the operator has during a show. */
export function LiveList() {
  const t = useTranslate();
  const builder = useBuilder();
  const controls = useGraphic(liveFieldControls);
  const texts = useGraphic(freeTexts);
  const canAdd = useGraphic(hasRoom);
  const add = (id: string) => {
    const element = texts.find((text) => text.id === id);
    // The prompt at the top of the select has an empty value, which matches no text and so adds
    // nothing.
    if (!element) return;
    // The layer's own name if it has one, otherwise the word for the kind, cut to the length a
    // label may have.
    const label = (ownName(element) ?? t('control.raceDay.live.kind.text')).slice(0, controlLimits.label);
    // The setting is built inside the edit, from the list as it is when the edit runs, and goes to
    // the end.
    builder.change(setControls((before) => [...before, quickSettingFor('text', element, before, { label })]));
  };
  // Either the warning or the select appears, never both; with room left but no free text there is
  // neither. The select's value stays empty, so it shows the prompt again after each pick, and the
  // picked text leaves the offer because a setting now has it.
  return (
    <PanelSection title={t('control.raceDay.live.title')} hint={t('control.raceDay.live.hint')}>
      {controls.length === 0 && <p>{t('control.raceDay.live.none')}</p>}
      <ul className="opt-live">
        {controls.map(({ id, label, kind, live }) => {
          // A setting is live unless `live` is false, so ticking the box clears the field instead
          // of storing true. Removing takes only the setting out of the list; its layers stay as
          // they are.
          const name = controlWords(label, t);
          return (
            <li key={id}>
              <span className="ui-cut">{name}</span>
              <small>{t(`control.raceDay.live.kind.${kind}`)}</small>
              <fieldset aria-label={name} title={t('control.raceDay.live.liveHint')}>
                <Check
                  checked={live !== false}
                  onChange={(on) => builder.change(patchControl(id, { live: on ? undefined : false }))}
                >
                  {t('control.raceDay.live.live')}
                </Check>
              </fieldset>
              <Button
                kind="quiet"
                size="s"
                icon="x"
                label={`${name}: ${t('control.raceDay.live.remove')}`}
                title={t('control.raceDay.live.removeHint')}
                onClick={() => builder.change(removeControl(id))}
              />
            </li>
          );
        })}
      </ul>
      {!canAdd && <p className="opt-warn">{t('control.raceDay.live.full', { n: controlLimits.controls })}</p>}
      {canAdd && texts.length > 0 && (
        <Line label={t('control.raceDay.live.addText')} size="s">
          <Select
            value=""
            options={[
              { value: '', label: t('control.raceDay.live.addTextPick') },
              ...texts.map((element) => ({ value: element.id, label: elementName(element, t) })),
            ]}
            onChange={add}
          />
        </Line>
      )}
    </PanelSection>
  );
}
