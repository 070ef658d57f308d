/*
 * Edits the alpha of a colour and what is mixed into it, and hands back a whole new colour value
 * each time. The caller holds the value; the one thing kept here is whether a colour of one's own
 * was asked for as the mix. Both sliders work in percent while the value stores shares, so numbers
 * are converted on the way in and out. Trying goes through the same conversion as committing, and
 * null passes through untouched to end it.
 */
import { useState } from 'react';
import type { ColourValue } from '#common/document/format/style.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { ColourField } from '../../core/ui/ColourField.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { roundTo } from '../../core/ui/roundTo.ts';
import { Select } from '../../core/ui/Select.tsx';
import { Slider } from '../../core/ui/Slider.tsx';
import { type MixMode, mixModeOf, mixModes, withAlpha, withMixMode } from './colourValue.ts';
import './styleTexts.ts';
import './style.css';

interface Props {
  value: ColourValue;
  onChange: (value: ColourValue) => void;
  /** Shows a colour without choosing it; null ends that. */
  onTry?: (value: ColourValue | null) => void;
}

/**
 * Shares are shown with one decimal of a percent, which is why the way back keeps three decimals:
 * 12.5 % is stored as 0.125 and shown as 12.5 again.
 */
const percentOf = (share: number) => roundTo(share * 100, 1);

/** How much of a colour shows, and what is mixed into it. */
export function ColourStrength(props: Props) {
  return (
    <div className="sty-part sty-strength">
      <Alpha {...props} />
      <Mix {...props} />
    </div>
  );
}

function Alpha({ value, onChange, onTry }: Props) {
  const t = useTranslate();
  // Builds on the current value, so the mix stays with it while the alpha moves. A value without
  // alpha counts as 1 and shows as 100 %.
  const faded = (percent: number) => withAlpha(value, roundTo(percent / 100, 3));
  return (
    <Line label={t('control.builder.style.colourAlpha')} size="s">
      <Slider
        value={percentOf(value.alpha ?? 1)}
        min={0}
        max={100}
        unit="%"
        decimals={1}
        onTry={onTry && ((percent) => onTry(percent === null ? null : faded(percent)))}
        onCommit={(percent) => onChange(faded(percent))}
      />
    </Line>
  );
}

/** What is mixed into it: black, white or a colour of one's own. */
function Mix({ value, onChange, onTry }: Props) {
  const t = useTranslate();
  const { mix } = value;
  // Remembers the choice of custom for as long as this stays mounted. The value alone goes through
  // mixModeOf, which may name another mode for the very same colour, and the field for one's own
  // colour would then close while it is in use.
  const [isCustom, setCustom] = useState(false);
  const mode = mix && isCustom ? 'custom' : mixModeOf(value);
  // The slider shows how much is mixed in, the value stores the opposite share: 30 % becomes an
  // amount of 0.7, and 1 - 0.7 is shown as 30 % again. Without a mix the value goes back
  // unchanged.
  const mixed = (percent: number): ColourValue =>
    mix ? { ...value, mix: { ...mix, amount: roundTo(1 - percent / 100, 3) } } : value;
  // Both have to happen together: the flag decides which mode is shown, the new value whether
  // there is a mix at all. Any mode but custom clears the flag, so that the value decides again.
  const setMode = (next: MixMode) => {
    setCustom(next === 'custom');
    onChange(withMixMode(value, next));
  };
  return (
    <>
      <Line label={t('control.studio.colour.mix')} size="s">
        <Select
          value={mode}
          options={mixModes.map((one) => ({ value: one, label: t(`control.studio.colour.mix.${one}`) }))}
          onChange={setMode}
        />
      </Line>
      {mix && mode === 'custom' && (
        <Line label={t('control.studio.colour.mixWith')} size="s">
          <ColourField
            value={mix.with}
            onCommit={(other) => other && onChange({ ...value, mix: { ...mix, with: other } })}
          />
        </Line>
      )}
      {mix && (
        <Line label={t('control.studio.colour.mixAmount')} size="s">
          <Slider
            value={percentOf(1 - mix.amount)}
            min={0}
            max={100}
            unit="%"
            decimals={1}
            onTry={onTry && ((percent) => onTry(percent === null ? null : mixed(percent)))}
            onCommit={(percent) => onChange(mixed(percent))}
          />
        </Line>
      )}
    </>
  );
}
