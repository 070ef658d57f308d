/*
 * Offers palettes for the open look, some worked out from its league logo and some taken from the
 * presets. Both components turn their source into the same kind of choices and hand them to
 * Choices, which marks the current one, tries one out or applies it through the look editor. Logo
 * palettes arrive asynchronously and are kept in state, while presets are mapped on each render.
 */
import { useEffect, useState } from 'react';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { isSameColour } from '../../../../core/ui/canonicalColour.ts';
import { setColours } from '../../../look/edits.ts';
import { useLook, useLookEditor } from '../../../look/lookEditor.ts';
import { colourPresets } from '../../colourPresets.ts';
import '../kitTexts.ts';
import '../../brandTexts.ts';
import { logoPalettes } from './logoPalettes.ts';
import { type PaletteChoice, PaletteChoices } from './PaletteChoices.tsx';
import { withQuietColours } from './withQuietColours.ts';

/** Palettes for the open look, drawn from its league's logo. */
export function LogoPalettes() {
  const t = useTranslate();
  // An empty string becomes null too, so one test covers every look without a logo.
  const logo = useLook((look) => look.brand?.leagueLogo) || null;
  const [made, setMade] = useState<{ readonly logo: string; readonly choices: readonly PaletteChoice[] }>();
  useEffect(() => {
    if (!logo) return;
    // The cleanup clears this when the logo changes or the component goes, so a slow answer for an
    // earlier logo can't replace a newer one.
    let isWanted = true;
    // No catch is needed for a picture that can't be read: logoPalettes then answers with its
    // fallback palettes.
    void logoPalettes(logo).then((palettes) => {
      const choices = palettes.map((palette, index) => ({
        id: String(index),
        name: t('control.studio.setup.paletteN', { n: index + 1 }),
        colours: withQuietColours(palette),
      }));
      if (isWanted) setMade({ logo, choices });
    });
    return () => {
      isWanted = false;
    };
  }, [logo, t]);
  const label = t('control.studio.brand.fromLogo');
  const isReady = logo !== null && made !== undefined;
  const hint = !logo ? 'noLogo' : isReady ? 'hint' : 'working';
  return (
    <div className="kit-part">
      <b>{label}</b>
      <p className="ui-section-hint" aria-live="polite">
        {t(`control.studio.brand.fromLogo.${hint}`)}
      </p>
      {isReady && <Choices label={label} choices={made.choices} />}
    </div>
  );
}

/** Palettes that suit everybody. */
export function ReadyPalettes() {
  const t = useTranslate();
  // Presets go in as they are, without withQuietColours, so only the colours they name are
  // compared and set.
  const choices = colourPresets.map(({ id, labelKey, colors }) => ({
    id,
    name: t(labelKey),
    colours: colors,
  }));
  const label = t('control.studio.kit.readyPalettes');
  return (
    <div className="kit-part">
      <b>{label}</b>
      <Choices label={label} choices={choices} />
    </div>
  );
}

function Choices({ label, choices }: { label: string; choices: readonly PaletteChoice[] }) {
  const editor = useLookEditor();
  // A colour the look doesn't set is compared as an empty string. A palette is current when all of
  // its own colours match, whatever else the look holds.
  const now = useLook((look) => look.colors) ?? {};
  return (
    <PaletteChoices
      label={label}
      choices={choices}
      isCurrent={({ colours }) =>
        Object.entries(colours).every(([key, colour]) => isSameColour(now[key] ?? '', colour))
      }
      onApply={({ colours }) => editor.edit(setColours(colours))}
      onTry={(choice) =>
        editor.tryOut(choice && ((draft) => ({ ...draft, look: setColours(choice.colours)(draft.look) })))
      }
    />
  );
}
