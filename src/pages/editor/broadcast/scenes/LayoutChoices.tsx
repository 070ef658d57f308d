/*
 * Lists the other styles of a graphic as rows of buttons and writes the chosen one into the look.
 * The variants depend on the overlay and on the look's base, and each gets a group of its own.
 * Inside a group, trying and applying take separate ways: a try passes through editor.tryOut, a
 * press through editor.edit, after which onChosen lets the caller close what the list stands in.
 */
import { useRef } from 'react';
import type { StyleVariant } from '#common/domain/scene/styleVariants.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Icon } from '../../../core/ui/Icon.tsx';
import { PreviewPill } from '../../../core/ui/Swatches.tsx';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import { useChoicePreview } from '../../../core/ui/useChoicePreview.ts';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import { carriedVariant, setVariant, variantsOf } from './variants.ts';
import './sceneTexts.ts';
import './scenes.css';

/** Other styles of a graphic: each shows under the pointer. */
export function LayoutChoices({ overlayKey, onChosen }: { overlayKey: string; onChosen: () => void }) {
  const base = useLook((look) => look.base);
  return variantsOf(overlayKey, base).map((variant) => (
    <Choices key={variant.id} variant={variant} onChosen={onChosen} />
  ));
}

/**
 * Wrapped in an object so that the choice whose value is null can be told from the null that onTry
 * gets when nothing is tried.
 */
interface Choice {
  readonly value: string | null;
}

function Choices({ variant, onChosen }: { variant: StyleVariant; onChosen: () => void }) {
  const t = useTranslate();
  const editor = useLookEditor();
  const list = useRef<HTMLFieldSetElement>(null);
  const carried = useLook((look) => carriedVariant(look, variant));
  const { bind, tried } = useChoicePreview<Choice>({
    isCurrent: ({ value }) => value === carried,
    onApply: ({ value }) => {
      editor.edit(setVariant(variant.id, value));
      onChosen();
    },
    // Uses the same setVariant as onApply, so what shows under the pointer is what a press would
    // write. Only the draft's look is replaced; its other fields are copied.
    onTry: (choice) =>
      editor.tryOut(
        choice && ((draft) => ({ ...draft, look: setVariant(variant.id, choice.value)(draft.look) })),
      ),
  });
  // Null comes first and names no option of the variant: two options make three rows.
  const names = [null, ...variant.options].map((value) => ({
    value,
    name: t(value === null ? 'control.studio.part.layoutSettings' : variantKey(variant, value)),
  }));
  return (
    <div className="sc-choices">
      <fieldset ref={list} aria-label={t('control.studio.part.layout')} {...useArrowKeys(list, 'column')}>
        {names.map(({ value, name }) => (
          <button
            key={value ?? ''}
            type="button"
            className={`ui-row ${value === carried ? 'sel' : ''}`}
            aria-pressed={value === carried}
            {...bind({ value }, name, value ?? 'settings')}
          >
            <span className="ui-row-text">{name}</span>
            {value === carried && <Icon name="check" />}
          </button>
        ))}
      </fieldset>
      <PreviewPill name={tried} />
    </div>
  );
}

/**
 * The variant "a" with the value "b" reads the text "control.te.variant.a.b", so a new option
 * needs a text under that key.
 */
export function variantKey({ id }: StyleVariant, value: string): string {
  return `control.te.variant.${id}.${value}`;
}
