/*
 * Offers new quick settings for the active layer and lists the existing ones that it can join or
 * leave. Without an active layer there is only a hint and, while there is room, the key that
 * begins an own option. What is offered is worked out from the draft and the selection on each
 * render. A click sends an edit through builder.change, after which the offers and the list follow
 * from the new draft.
 */
import { controlLimits } from '#common/document/format/limits.ts';
import { nameStyles } from '#common/templates/kit/controls.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { controlWords } from '../../../forms/raceDay/controlWords.ts';
import { activeElement } from '../../doc/elements.ts';
import { type QuickKind, quickSettingFor } from '../../doc/quickSettings.ts';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';
import { useElementName } from '../../values/useElementName.ts';
import {
  addLayer,
  canTake,
  hasRoom,
  isFull,
  kindOfSetting,
  layersOf,
  offeredKinds,
  removeLayer,
  setControls,
  takesLayers,
} from './manage.ts';
import { NewOptionKey } from './OwnChoice.tsx';
import '../raceDayTexts.ts';

/** Makes settings of the selected layer, or puts it into those that are there. */
export function AddSettings() {
  const t = useTranslate();
  const builder = useBuilder();
  const nameOf = useElementName();
  const element = useGraphic((draft, { selection }) => activeElement(draft, selection));
  // True when the selection lies within a list; it narrows both the kinds offered and the settings
  // that can take the layer.
  const inRow = useGraphic((_, { selection }) => selection.listId !== undefined);
  const controls = useGraphic((draft) => draft.controls ?? []);
  if (!element)
    return (
      <Frame>
        <p className="ui-section-hint">{t('control.studio.quick.add.select')}</p>
        {hasRoom({ controls }) && <NewOptionKey />}
      </Frame>
    );

  const name = nameOf(element);
  // Whether a setting already acts on the active layer.
  const changes = (control: (typeof controls)[number]) => layersOf(control).has(element.id);
  // A kind drops out once a setting of the matching control kind acts on this layer, so the same
  // layer doesn't get two of them from here. Settings of that kind for other layers don't count.
  const kinds = offeredKinds(element, inRow).filter(
    (kind) => !controls.some((control) => control.kind === kindOfSetting(kind) && changes(control)),
  );
  // A setting that already has the layer stays listed even if canTake would refuse it; otherwise
  // the layer could not be taken out here.
  const related = controls.filter(
    (control) => takesLayers(control) && (changes(control) || canTake(control, element, inRow)),
  );
  const add = (kind: QuickKind) => {
    // The name of the layer goes into the label and can be long. No text field limits it here, so
    // it is cut to the length that ManageRow allows when renaming.
    const words = t(`control.studio.quick.add.label.${kind}`, { name }).slice(0, controlLimits.label);
    // Pairs of style id and translated name, turned into an object on the next line. They are
    // handed over with each kind alike.
    const styles = Object.keys(nameStyles).map((id) => [id, t(`control.studio.quick.nameStyle.${id}`)]);
    const more = { label: words, options: Object.fromEntries(styles) };
    // `before` is the list at the moment of the edit. The new setting goes to its end, and
    // quickSettingFor gets the same list to build it against.
    builder.change(setControls((before) => [...before, quickSettingFor(kind, element, before, more)]));
  };
  return (
    <Frame>
      <p className="ui-section-hint">{t('control.studio.quick.add.from', { name })}</p>
      {!hasRoom({ controls }) ? (
        <p className="opt-warn">{t('control.studio.quick.limitControls', { max: controlLimits.controls })}</p>
      ) : kinds.length === 0 ? (
        <p className="ui-section-hint">{t('control.studio.quick.add.none')}</p>
      ) : (
        <div className="opt-keys">
          {kinds.map((kind) => (
            <Button key={kind} size="s" icon="plus" onClick={() => add(kind)}>
              {t(`control.studio.quick.add.kind.${kind}`)}
            </Button>
          ))}
          <NewOptionKey />
        </div>
      )}
      <ul className="opt-related">
        {related.map((control) => {
          const words = { name, setting: controlWords(control.label, t), max: controlLimits.targets };
          // Being full matters only to a layer outside: it gets a sentence with the limit instead
          // of a button. A layer that is already in can still be taken out of a full setting.
          const isIn = changes(control);
          return (
            <li key={control.id}>
              {!isIn && isFull(control) ? (
                t('control.studio.quick.limitTargets', words)
              ) : (
                <button
                  type="button"
                  onClick={() =>
                    builder.change(isIn ? removeLayer(control, element.id) : addLayer(control, element))
                  }
                >
                  {t(isIn ? 'control.studio.quick.removeFrom' : 'control.studio.quick.addTo', words)}
                </button>
              )}
            </li>
          );
        })}
      </ul>
    </Frame>
  );
}

/**
 * Gives both returns of AddSettings the same heading and section, with or without a layer.
 */
function Frame({ children }: { children: React.ReactNode }) {
  const t = useTranslate();
  return (
    <section className="opt-add" aria-label={t('control.studio.quick.add.title')}>
      <h4>{t('control.studio.quick.add.title')}</h4>
      {children}
    </section>
  );
}
