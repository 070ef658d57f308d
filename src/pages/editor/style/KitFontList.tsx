/*
 * Lists the fonts a user held to the brand may choose, with the theme's font as the first entry.
 * The brand kit says which ids are allowed, and the options supply their labels. A click applies
 * the font at once, with no trial beforehand. A font from outside the kit stays set until another
 * is chosen, and a note points it out.
 */
import { useRef } from 'react';
import { fontStack } from '#common/domain/themes/fonts.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useLabel } from '../../core/ui/lineContext.ts';
import { useArrowKeys } from '../../core/ui/useArrowKeys.ts';
import { useBrandKit } from '../look/brandKit.ts';
import './styleTexts.ts';
import './style.css';

interface Props {
  label?: string;
  /** None: the font of the theme. */
  value: string | undefined;
  options: readonly { readonly id: string; readonly label: string; readonly custom: boolean }[];
  onChange: (fontId: string | undefined) => void;
}

/** The fonts of the brand, for those who may not leave it. */
export function KitFontList({ value, options, onChange, ...props }: Props) {
  const t = useTranslate();
  const label = useLabel(props.label);
  const group = useRef<HTMLFieldSetElement>(null);
  const { fontId, numberFontId, textStyles } = useBrandKit();
  // A set, because the same font may serve as main font, number font and in several text styles
  // but should be listed once.
  const kit = new Set([fontId, numberFontId, ...textStyles.map(({ fontId: id }) => id)]);
  // Filtering the options keeps their order. A font of the kit that isn't among the options
  // doesn't appear.
  const fonts = options.filter(({ id }) => kit.has(id));
  // Tested against the kit and not against the list shown, so a kit font that the options lack
  // gets no note. Undefined is the theme's font and belongs to the choices.
  const isOther = value !== undefined && !kit.has(value);
  return (
    <div className="sty-part">
      <fieldset ref={group} aria-label={label} className="sty-fonts" {...useArrowKeys(group, 'column')}>
        {[{ id: undefined, name: t('control.builder.style.fontTheme') }, ...fonts.map(nameOf)].map(
          ({ id, name }) => (
            <button
              key={id ?? ''}
              type="button"
              className={`ui-row ${id === value ? 'sel' : ''}`}
              aria-pressed={id === value}
              style={{ fontFamily: fontStack(id ?? fontId) }}
              onClick={() => onChange(id)}
            >
              <span className="ui-row-text">{name}</span>
            </button>
          ),
        )}
      </fieldset>
      <p>{t('control.studioAccess.brand.fontHint')}</p>
      {isOther && <p>{t('control.studioAccess.brand.offKitFont')}</p>}
    </div>
  );

  // Can stand below the return because function declarations are hoisted. Custom fonts get their
  // name wrapped in a text that marks them as such.
  function nameOf({ id, label: font, custom }: Props['options'][number]) {
    return { id, name: custom ? t('control.themes.fontCustomOption', { name: font }) : font };
  }
}
