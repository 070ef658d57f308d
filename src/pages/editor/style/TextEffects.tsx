/*
 * Edits the three effects of letters: gradient, outline and shadow. An effect is on when its field
 * is in the style, so there is no separate flag: the toggle writes a usual value or removes the
 * field, and the controls below appear with it. Edits go to `patch` with a mark that tells which
 * setting changed, and colours and gradients can be tried first where `tryOut` is given.
 */
import { styleLimits } from '#common/document/format/limits.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { RecordRows } from '../../forms/kit/RecordRows.tsx';
import { ColourControl } from './ColourControl.tsx';
import { GradientEditor } from './GradientEditor.tsx';
import { usualGradient } from './paint.ts';
import { shadowRows } from './shadowRows.ts';
import type { StyleEdit } from './styleEdit.ts';
import './styleTexts.ts';

/**
 * What an effect starts with when it is switched on. `satisfies` checks the values against the
 * style but keeps the exact keys, from which `Effect` is made; a new entry here can be toggled at
 * once.
 */
const usual = {
  textGradient: usualGradient,
  textStroke: { width: 2, color: { raw: '#000000' } },
  textShadow: { x: 0, y: 2, blur: 4, color: { raw: 'rgba(0,0,0,0.6)' } },
} satisfies Partial<StyleSpec>;
type Effect = keyof typeof usual;

/** What letters can have: several colours, an outline, a shadow. */
export function TextEffects({ edit: { style, patch, tryOut } }: { edit: StyleEdit }) {
  const t = useTranslate();
  // These also decide which controls are drawn, so the controls below can rely on their object
  // being there.
  const { textGradient, textStroke, textShadow } = style;
  // Switching off discards the settings. An outline set to 5 wide that is turned off and on again
  // comes back at 2, from `usual`.
  const toggle = (effect: Effect, labelKey: string) => (
    <Line label={t(labelKey)} size="s">
      <Toggle
        tries
        on={style[effect] !== undefined}
        onChange={(on) => patch({ [effect]: on ? usual[effect] : undefined })}
      />
    </Line>
  );
  // Outline and shadow are written as whole objects: the present one is spread and one setting
  // replaced. Changing the width from 2 to 3 sends the colour along; a patch with the width alone
  // would be an outline without a colour. Width and colour have different marks, so they stay
  // separate steps.
  return (
    <>
      {toggle('textGradient', 'control.builder.style.textGradient')}
      {textGradient && (
        <GradientEditor
          gradient={textGradient}
          onChange={(next, mark) => patch({ textGradient: next }, mark)}
          onTry={tryOut && ((next) => tryOut(next && { textGradient: next }))}
        />
      )}
      {toggle('textStroke', 'control.builder.style.stroke')}
      {textStroke && (
        <>
          <Line label={t('control.builder.style.strokeWidth')} size="s">
            <NumberField
              plain
              value={textStroke.width}
              min={styleLimits.textStroke[0]}
              max={styleLimits.textStroke[1]}
              decimals={2}
              leastDecimals={0}
              unit="px"
              onCommit={(width) => patch({ textStroke: { ...textStroke, width } }, 'strokeWidth')}
            />
          </Line>
          <Line label={t('control.builder.style.strokeColour')} size="s">
            <ColourControl
              value={textStroke.color}
              onChange={(color) => patch({ textStroke: { ...textStroke, color } }, 'strokeColour')}
              onTry={tryOut && ((color) => tryOut(color && { textStroke: { ...textStroke, color } }))}
            />
          </Line>
        </>
      )}
      {toggle('textShadow', 'control.builder.style.textShadow')}
      {textShadow && (
        <>
          <RecordRows
            rows={shadowRows}
            record={textShadow}
            to={(change, mark) => patch({ textShadow: { ...textShadow, ...change } }, mark)}
          />
          <Line label={t('control.builder.style.shadowColour')} size="s">
            <ColourControl
              value={textShadow.color}
              onChange={(color) => patch({ textShadow: { ...textShadow, color } }, 'shadowColour')}
              onTry={tryOut && ((color) => tryOut(color && { textShadow: { ...textShadow, color } }))}
            />
          </Line>
        </>
      )}
    </>
  );
}
