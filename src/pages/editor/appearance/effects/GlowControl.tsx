/*
 * Switches the glow of an element on and off and sets its size and paint. A glow consists of two
 * style fields: `glow` with colour and blur, and an optional `glowGradient` beside it.
 * `EffectToggle` creates or removes them, and the slider and `PaintChoice` appear only while
 * `glow` is there. They always write a whole `glow`, copying the part they don't change.
 */
import { styleLimits } from '#common/document/format/limits.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { EffectSlider } from '../../style/EffectSlider.tsx';
import { PaintChoice } from '../../style/PaintChoice.tsx';
import { gradientOrNone } from '../../style/paint.ts';
import type { StyleEdit } from '../../style/styleEdit.ts';
import { EffectToggle } from './EffectToggle.tsx';
import '../appearanceTexts.ts';

/**
 * What switching on starts with. Switching off clears `glowGradient` too, so no gradient stays
 * behind without its glow.
 */
const usualGlow: NonNullable<StyleSpec['glow']> = { color: { token: 'accent', alpha: 0.7 }, blur: 16 };

/** A soft light around the shape of the element. */
export function GlowControl({ edit }: { edit: StyleEdit }) {
  const t = useTranslate();
  const { style, patch, tryOut } = edit;
  // The two are kept in step: choosing a gradient also copies the colour of its first stop into
  // `glow.color`, and without a stop the colour stays as it was. Choosing a plain colour changes
  // `glow` alone in the value built here.
  const { glow, glowGradient } = style;
  // The ends of the size slider, in pixels.
  const [least, most] = styleLimits.glowBlur;
  return (
    <>
      <EffectToggle
        labelKey="control.builder.style.glow"
        on={glow !== undefined}
        onChange={(on) => patch(on ? { glow: usualGlow } : { glow: undefined, glowGradient: undefined })}
      />
      {glow && (
        <>
          <EffectSlider
            label={t('control.builder.style.glowSize')}
            value={glow.blur}
            min={least}
            max={most}
            step={1}
            unit="px"
            onCommit={(blur) => patch({ glow: { ...glow, blur }, glowGradient }, 'glowSize')}
            onTry={(blur) => tryOut?.(blur === null ? null : { glow: { ...glow, blur }, glowGradient })}
          />
          <PaintChoice
            edit={edit}
            label={t('control.builder.style.glowPaint')}
            colourLabel={t('control.builder.style.glowColour')}
            colour={glow.color}
            gradient={gradientOrNone(glowGradient)}
            asColour={(color) => ({ glow: { ...glow, color } })}
            asGradient={(gradient) => ({
              glowGradient: gradient ?? undefined,
              // Counts where gradients can't be drawn.
              glow: { ...glow, color: gradient?.stops[0]?.color ?? glow.color },
            })}
            mark="glow"
          />
        </>
      )}
    </>
  );
}
