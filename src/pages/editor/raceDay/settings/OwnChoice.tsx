/*
 * Lets somebody build a choice by changing the graphic itself. NewOptionKey puts the draft as it
 * is into the shared store newOption; the user then edits the graphic, and NewOptionCard hands
 * that earlier draft to keepOption, which gives the edit to apply. The pencil in OptionNames
 * begins the same round for an option that exists. The store outlives these components, so both
 * keeping and stopping have to empty it.
 */
import { useState } from 'react';
import type { QuickControl } from '#common/document/format/document.ts';
import { controlLimits } from '#common/document/format/limits.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Fold } from '../../../core/ui/Fold.tsx';
import { scrollerOf } from '../../../core/ui/scrollerOf.ts';
import { TextField } from '../../../core/ui/TextField.tsx';
import { controlWords } from '../../../forms/raceDay/controlWords.ts';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';
import { useStore } from '../../state/store.ts';
import { nameFieldId, patchControl } from './manage.ts';
import { keepOption, newOption } from './ownChoice.ts';
import { chooseOption } from './settingEdits.ts';
import '../raceDayTexts.ts';

/** `onEnd` hears the field with the name of what was made; nothing when nothing was. */
interface CardProps {
  onEnd: (fieldId?: string) => void;
}

/** Stands there from the moment that somebody begins an option until it is kept. */
export function NewOptionCard({ onEnd }: CardProps) {
  const t = useTranslate();
  const builder = useBuilder();
  const id = useGraphic((draft) => draft.id);
  // A beginning belongs to one graphic. In another one the card stays away, but the store is left
  // alone, so the card is there again when the first graphic is.
  const begun = useStore(newOption, (one) => (one?.before.id === id ? one : null));
  if (!begun) return null;
  const words = {
    label: t('control.studio.quick.own.label'),
    // A function, because the number is filled in by whoever uses these words and not here.
    option: (n: number) => t('control.studio.quick.own.option', { n }),
  };
  const keep = () => {
    // When the builder takes no change, the card stays and the beginning remains in the store, so
    // the user can go on editing and keep it later.
    if (!builder.change(keepOption(begun, words))) return;
    newOption.set(null);
    // Read after the change, so that what was just kept is in the list.
    const controls = builder.draft.controls ?? [];
    // An option for an existing choice is found by its controlId, and the field of the option now
    // chosen is reported. A new choice has no controlId, so nothing matches and the last setting
    // in the list is taken for it.
    const control = controls.find(({ id }) => id === begun.controlId);
    if (control?.kind === 'choice') onEnd(nameFieldId(control.id, control.value));
    else onEnd(nameFieldId(controls.at(-1)?.id));
  };
  return (
    <div ref={keepPlaces} className="opt-new" role="status">
      <p>{t('control.studio.quick.own.change', { rules: t('control.studio.toolbar.rules') })}</p>
      <div className="opt-keys">
        <Button size="s" icon="check" onClick={keep}>
          {t('control.studio.quick.own.keep')}
        </Button>
        <Button
          size="s"
          kind="quiet"
          onClick={() => {
            // Only the beginning is forgotten. What was changed in the graphic meanwhile stays in
            // the draft.
            newOption.set(null);
            onEnd();
          }}
        >
          {t('control.studio.quick.own.stop')}
        </Button>
      </div>
    </div>
  );
}

/** What somebody has scrolled to stays where it is when the card comes or goes above it. */
function keepPlaces(card: HTMLElement | null) {
  if (!card) return;
  const scroller = scrollerOf(card);
  // offsetHeight leaves out the margin, so the one below is added: a card 80 high with a margin of
  // 12 pushes the rest down by 92.
  const room = card.offsetHeight + Number.parseFloat(getComputedStyle(card).marginBottom);
  // At the very top nothing is scrolled, so that the card itself comes into view. Further down,
  // say at 200 with a room of 92, the position moves to 292.
  const height = scroller.scrollTop > 0 ? room : 0;
  scroller.scrollTop += height;
  // React runs this when the card goes. It takes back the amount measured at the start, which is 0
  // if nothing was moved. As the function lies outside the component, it stays the same from
  // render to render and React doesn't run it again each time.
  return () => {
    scroller.scrollTop -= height;
  };
}

/** Begins a choice, or another option of one. */
export function NewOptionKey({ controlId }: { controlId?: string }) {
  // Without a controlId the stored object has no such key at all, which stands for a new choice.
  const t = useTranslate();
  const builder = useBuilder();
  return (
    <Button
      size="s"
      icon="plus"
      onClick={() => newOption.set({ before: builder.draft, ...(controlId !== undefined && { controlId }) })}
    >
      {t(controlId === undefined ? 'control.studio.quick.own.add' : 'control.studio.quick.own.addOption')}
    </Button>
  );
}

type Choice = QuickControl & { readonly kind: 'choice' };

/** More of them make the settings below hard to find. */
const MOST_OPEN = 3;

/** Its options, to be named, changed and taken out. */
export function ManageOptions({ control }: { control: Choice }) {
  const t = useTranslate();
  const { id, options } = control;
  // Whoever is at work on one finds it open, and it stays open with one more.
  const [folds] = useState(() => options.length > MOST_OPEN && newOption.get()?.controlId !== id);
  const names = <OptionNames control={control} />;
  // Settled when the component mounts: 3 options lie open and 4 are folded, unless an option of
  // this very choice is under way.
  if (!folds) return names;
  return (
    <Fold title={t('control.studio.quick.own.options')} note={options.length}>
      {names}
    </Fold>
  );
}

/**
 * A choice keeps at least two options here: with two left, the key to take one out is not drawn.
 * At the upper limit the key for another one goes as well.
 */
function OptionNames({ control }: { control: Choice }) {
  const t = useTranslate();
  const builder = useBuilder();
  const { id, options, value } = control;
  const store = (next: typeof options) => {
    // Taking out the chosen option must not leave its id behind as the value. With a, b and c and
    // b chosen, removing b stores a and c and clears the value; removing c leaves b chosen.
    const isOffered = next.some((option) => option.id === value);
    builder.change(patchControl(id, { options: next, ...(!isOffered && { value: undefined }) }));
  };
  return (
    <div className="opt-names">
      {options.map((option, index) => {
        const name = controlWords(option.label, t);
        return (
          <div key={option.id} className="opt-manage">
            <TextField
              wide
              size="s"
              id={nameFieldId(id, option.id)}
              label={t('control.studio.quick.own.optionName', { n: index + 1 })}
              value={name}
              maxLength={controlLimits.label}
              onCommit={(text) => {
                // A name of nothing but spaces is ignored. Otherwise the option is replaced at its
                // own index in a copy of the list and keeps its id, so the chosen value still
                // fits.
                const label = text.trim();
                if (label) store(options.with(index, { ...option, label }));
              }}
            />
            <Button
              kind="quiet"
              size="s"
              icon="pencil"
              label={`${name}: ${t('control.studio.quick.own.changeOption')}`}
              onClick={() => {
                // The option is put on first, so that the draft stored next already shows it. The
                // other way round, the starting point would be the look of the option chosen
                // before.
                builder.change(chooseOption(control, option.id));
                newOption.set({ before: builder.draft, controlId: id, optionId: option.id });
              }}
            />
            {options.length > 2 && (
              <Button
                kind="quiet"
                size="s"
                icon="x"
                label={`${name}: ${t('control.studio.quick.remove')}`}
                onClick={() => store(options.toSpliced(index, 1))}
              />
            )}
          </div>
        );
      })}
      {options.length < controlLimits.options && <NewOptionKey controlId={id} />}
    </div>
  );
}
