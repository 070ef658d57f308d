/*
 * Shows each entry of colourPresets as a button that gives the look a whole set of colours at
 * once. Trying and choosing go through useTriedChoices, with setColours as the edit for both, and
 * bind supplies the button's handlers.
 */
import './brandTexts.ts';
import './brand.css';
import type { CSSProperties } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { useTriedChoices } from '../../core/ui/rehearsal.ts';
import { setColours } from '../look/edits.ts';
import { useLookEditor } from '../look/lookEditor.ts';
import { type ColourPreset, colourPresets } from './colourPresets.ts';

/** Colours that suit each other, for who doesn't want to choose eight. */
export function ColourPresets() {
  const t = useTranslate();
  return (
    <PanelSection
      tourAnchor="te-brand"
      title={t('control.te.presetsGroup')}
      hint={t('control.te.presetsGroupHint')}
    >
      <div className="bd-presets">
        {colourPresets.map((preset) => (
          <LookPreset key={preset.id} preset={preset} />
        ))}
      </div>
    </PanelSection>
  );
}

/**
 * Just these four are drawn as swatches, in this order, while a press hands over all colours of
 * the preset.
 */
const shown = ['panel', 'accent', 'accent2', 'text'] as const;

function LookPreset({ preset: { labelKey, colors } }: { preset: ColourPreset }) {
  const t = useTranslate();
  const editor = useLookEditor();
  // The colours themselves are the choice that bind passes on, so the edit needs no lookup of the
  // preset by id.
  const { bind } = useTriedChoices((colours: typeof colors) => editor.edit(setColours(colours)), true);
  return (
    <button type="button" className="bd-preset" {...bind(colors, labelKey)}>
      <span className="bd-four">
        {shown.map((key) => (
          <i key={key} style={{ '--c': colors[key] } as CSSProperties} />
        ))}
      </span>
      <span className="ui-cut">{t(labelKey)}</span>
    </button>
  );
}
