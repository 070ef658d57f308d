import { useEffect, useRef } from 'react';
import { fontStack } from '#common/domain/themes/fonts.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { loadFont } from '../../core/theme/loadFont.ts';
import { useLabel } from '../../core/ui/lineContext.ts';
import { PreviewPill } from '../../core/ui/Swatches.tsx';
import { useArrowKeys } from '../../core/ui/useArrowKeys.ts';
import { useChoicePreview } from '../../core/ui/useChoicePreview.ts';
import { studioAccess } from '../api/studioAccess.ts';
import { useStore } from '../state/store.ts';
import { KitFontList } from './KitFontList.tsx';
import '../brand/brandTexts.ts';
import './styleTexts.ts';
import './style.css';

interface Props {
  label?: string;
  /** None: the font of the theme. */
  value: string | undefined;
  options: readonly { readonly id: string; readonly label: string; readonly custom: boolean }[];
  onChange: (fontId: string | undefined) => void;
  /** Shows a font without choosing it; null ends that. */
  onTry?: (choice: { readonly fontId: string | undefined } | null) => void;
}

interface ListProps extends Props {
  /** What choosing none of them is called; null where one has to be chosen. */
  usual?: string | null;
}

/** The fonts that may be chosen here: all, or those of the brand for who may not leave it. */
export function FontChoice(props: Props) {
  const isBrandOnly = useStore(studioAccess, ({ brandControls }) => brandControls);
  return isBrandOnly ? <KitFontList {...props} /> : <FontList {...props} />;
}

/** All fonts, each written in itself. */
export function FontList({ value, options, onChange, onTry, usual, ...props }: ListProps) {
  const t = useTranslate();
  const label = useLabel(props.label);
  const list = useRef<HTMLFieldSetElement>(null);
  const ids = options.map(({ id }) => id).join();
  useEffect(() => {
    // Whatever can't be had is written in the next font of its stack.
    for (const id of ids.split(',')) if (id) loadFont(id).catch(() => {});
  }, [ids]);
  const { bind, tried } = useChoicePreview<{ readonly fontId: string | undefined }>({
    onApply: ({ fontId }) => onChange(fontId),
    onTry,
    isCurrent: ({ fontId }) => fontId === value,
  });
  useEffect(() => {
    const [box, chosen] = [list.current, list.current?.querySelector('.sel')];
    // The list alone: what it stands in stays where it is.
    if (box && chosen) box.scrollTop += chosen.getBoundingClientRect().top - box.getBoundingClientRect().top;
  }, []);
  const fonts = [
    ...(usual === null ? [] : [{ id: undefined, name: usual ?? t('control.builder.style.fontTheme') }]),
    ...options.map(({ id, label: font, custom }) => ({
      id,
      name: custom ? t('control.themes.fontCustomOption', { name: font }) : font,
    })),
  ];
  return (
    <div className="sty-part">
      <fieldset ref={list} aria-label={label} className="sty-fonts" {...useArrowKeys(list, 'column')}>
        {fonts.map(({ id, name }) => (
          <button
            key={id ?? ''}
            type="button"
            className={`ui-row ${id === value ? 'sel' : ''}`}
            aria-pressed={id === value}
            style={id === undefined ? undefined : { fontFamily: fontStack(id) }}
            {...bind({ fontId: id }, name, id ?? 'theme')}
          >
            <span className="ui-row-text">{name}</span>
          </button>
        ))}
      </fieldset>
      <PreviewPill name={tried} />
    </div>
  );
}
