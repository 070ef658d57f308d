/*
 * Edits the look's colours one by one, with the base theme's colour as the placeholder where the
 * look has none. A row's field sets or tries its own colour, and the row that last had the focus
 * becomes the target for the recent colours listed below. Both ways meet in set and tryColour, so
 * a recent colour is stored and tried just as a typed one. Resetting a row removes its colour, and
 * the last button removes them all.
 */
import './brandTexts.ts';
import './brand.css';
import { type CSSProperties, useState } from 'react';
import { type ThemeColourKey, themeColourTokens } from '#common/domain/themes/colours.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { resolveThemeColours } from '../../core/theme/resolveThemeColours.ts';
import { ColourField } from '../../core/ui/ColourField.tsx';
import { ConfirmButton } from '../../core/ui/ConfirmButton.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { ResetKey } from '../../core/ui/ResetKey.tsx';
import { useRecentColours } from '../../core/ui/recentColours.ts';
import { useChoicePreview } from '../../core/ui/useChoicePreview.ts';
import '../../core/texts/themeColours/themeColourTexts.ts';
import { useLook, useLookEditor } from '../look/lookEditor.ts';
import { setLookColour } from './setLookColour.ts';

/**
 * The rows follow the order of themeColourTokens, so a token added there gets a row here; its
 * label needs a text under the same key.
 */
const keys = themeColourTokens.map(({ key }) => key);

/** The eight colours that all graphics draw with. */
export function LookColours() {
  const t = useTranslate();
  return (
    <PanelSection title={t('control.themes.colours')} hint={t('control.te.coloursHint')}>
      <AllColours />
    </PanelSection>
  );
}

/** The same, for a place that has a title. */
export function AllColours() {
  const t = useTranslate();
  const editor = useLookEditor();
  // The list of recent colours, and the function that adds one to it.
  const [recent, note] = useRecentColours();
  const colours = useLook((look) => look.colors ?? {});
  // Resolved with an empty set of own colours, so the result is what the base theme gives by
  // itself. Passing in the look's colours would make the placeholder repeat the value it stands in
  // for.
  const ofBase = resolveThemeColours(
    {},
    useLook((look) => look.base),
  );
  /** The one that a recent colour goes to. */
  const [target, setTarget] = useState<ThemeColourKey>('accent');
  // An undefined colour removes the look's own one, so the row falls back to its placeholder. The
  // key also serves as the mark of the edit.
  const set = (key: ThemeColourKey, colour: string | undefined) => {
    editor.edit(setLookColour(key, colour), key);
    // A reset has no colour to remember, and a trial doesn't pass through here, so just colours
    // that were really set become recent.
    if (colour) note(colour);
  };
  // Puts the colour into a copy of the draft and leaves the look itself as it is. Null ends the
  // trial. It uses the same setLookColour as the real edit, so the two can't give different
  // results.
  const tryColour = (key: ThemeColourKey, colour: string | null) =>
    editor.tryOut(
      colour === null ? null : (draft) => ({ ...draft, look: setLookColour(key, colour)(draft.look) }),
    );
  // The swatches name just a colour; where it goes is read from target. After focusing the panel
  // row, a press on a swatch sets panel, and before any row has had the focus it sets accent.
  const { bind } = useChoicePreview<string>({
    onApply: (hex) => set(target, hex),
    onTry: (hex) => tryColour(target, hex),
  });
  const label = (key: ThemeColourKey) => t(`control.themes.colour.${key}`);
  return (
    <>
      {keys.map((key) => (
        // biome-ignore lint/a11y/noStaticElementInteractions: it only notes in which line somebody is.
        <div key={key} className={`bd-line ${key === target ? 'aim' : ''}`} onFocus={() => setTarget(key)}>
          <span className="ui-cut">{label(key)}</span>
          <ColourField
            label={label(key)}
            value={colours[key] ?? ''}
            placeholder={ofBase[key]}
            onCommit={(colour) => set(key, colour || undefined)}
            onTry={(colour) => tryColour(key, colour)}
          />
          {colours[key] && <ResetKey label={label(key)} onReset={() => set(key, undefined)} />}
        </div>
      ))}
      {recent.length > 0 && (
        <div className="bd-recent">
          <span>{t('control.te.recentTo', { slot: label(target) })}</span>
          {recent.map((hex) => {
            // Names both the colour and the row it would go to, so the label changes with the
            // target. The swatch has no text, so this is all a screen reader gets.
            const name = t('control.te.recentApply', { hex, slot: label(target) });
            return (
              <button
                key={hex}
                type="button"
                className="bd-swatch"
                style={{ '--c': hex } as CSSProperties}
                aria-label={name}
                title={name}
                {...bind(hex, name, hex)}
              />
            );
          })}
        </div>
      )}
      {keys.some((key) => colours[key]) && (
        <div className="bd-end">
          <ConfirmButton
            kind="key"
            size="s"
            icon="arrow-back-up"
            words={t('control.themes.colourResetAll')}
            onConfirm={() => editor.edit({ colors: {} })}
          />
        </div>
      )}
    </>
  );
}
