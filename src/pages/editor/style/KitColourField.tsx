/*
 * Picks a colour as text, either freely or, where studio access holds the user to the brand, from
 * swatches. The swatches come from the caller's tokens if there are any, otherwise from the brand
 * colours. Choosing and trying run through the shared choice preview, which commits the text of
 * the chosen swatch. A value that matches no swatch is kept and gets a note.
 */
import { useRef } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { ColourField, type ColourToken } from '../../core/ui/ColourField.tsx';
import { isSameColour } from '../../core/ui/canonicalColour.ts';
import { useLabel } from '../../core/ui/lineContext.ts';
import { type Swatch, Swatches } from '../../core/ui/Swatches.tsx';
import { useArrowKeys } from '../../core/ui/useArrowKeys.ts';
import { useChoicePreview } from '../../core/ui/useChoicePreview.ts';
import { studioAccess } from '../api/studioAccess.ts';
import { useStore } from '../state/store.ts';
import { useBrandColours } from './brandColours.ts';
import './styleTexts.ts';
import './style.css';

interface Props {
  label?: string;
  /** A colour as CSS, or the value of a token. */
  value: string;
  onCommit: (value: string) => void;
  /**
   * Shows a value without committing it; null ends that.
   */
  onTry?: (value: string | null) => void;
  tokens?: readonly ColourToken[];
  transparent?: boolean;
  placeholder?: string;
}

/** A colour as text. Whoever may not leave the brand chooses among its colours. */
export function KitColourField(props: Props) {
  const isBrandOnly = useStore(studioAccess, ({ brandControls }) => brandControls);
  return isBrandOnly ? <KitColours {...props} /> : <ColourField {...props} />;
}

/**
 * Of the remaining props the label alone is used here; transparent and placeholder matter to the
 * free ColourField.
 */
function KitColours({ value, onCommit, onTry, tokens, ...props }: Props) {
  const t = useTranslate();
  const label = useLabel(props.label);
  const group = useRef<HTMLDivElement>(null);
  const brand = useBrandColours();
  // Plain equality comes first because the value of a token need not be a colour that can be
  // compared. The second test finds a colour that is written in another way.
  const isCurrent = (choice: string) => choice === value || isSameColour(choice, value);
  const preview = useChoicePreview<string>({ onApply: onCommit, onTry, isCurrent });
  // With tokens, the token's value is committed and its colour is just what the swatch shows.
  // Without them the brand colour itself is committed, not its key, so the text doesn't name the
  // slot it came from. An empty token list still counts as given and leaves no swatches.
  const swatches: readonly Swatch<string>[] = tokens
    ? tokens.map((token) => ({
        key: token.value,
        choice: token.value,
        colour: token.colour,
        name: token.label,
      }))
    : brand.map(({ key, colour }) => ({
        key,
        choice: colour,
        colour,
        name: t(`control.themes.colour.${key}`),
      }));
  // An empty value means that nothing is chosen yet, so it doesn't count as a colour from outside
  // the brand.
  const isOther = value !== '' && !swatches.some(({ choice }) => isCurrent(choice));
  return (
    <div ref={group} className="sty-part" {...useArrowKeys(group, 'grid')}>
      <Swatches label={label} swatches={swatches} isCurrent={isCurrent} preview={preview} />
      {isOther && <p>{t('control.studioAccess.brand.offKitColour')}</p>}
    </div>
  );
}
