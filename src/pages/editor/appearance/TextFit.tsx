/*
 * Sets what a text does when it outgrows its frame, and the limits that go with it: the smallest
 * size when shrinking and the number of lines. Changing the fit also adjusts those limits, so that
 * none is left over that no longer applies. The lines that a text takes at that moment are
 * measured with the text ruler before they are fixed.
 */
import { type GraphicElement, textFits } from '#common/document/format/elements.ts';
import { docLimits } from '#common/document/format/limits.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { DEFAULT_TEXT_PX } from '../../overlays/custom/look/textMeasure.ts';
import { type ElementPatch, patchElements } from '../doc/elements.ts';
import { linesOf } from '../doc/place/textLines.ts';
import { type AnyText, resolvedStyle } from '../doc/place/textRoles.ts';
import type { TextRuler } from '../doc/place/textRuler.ts';
import { useBuilder } from '../graphic/builder.ts';
import { useTextRuler } from '../graphic/textRuler.ts';
import { useSelected } from '../graphic/useSelected.ts';
import { useBrandKit } from '../look/brandKit.ts';
import './appearanceTexts.ts';

/** What happens to a text that is longer than its frame. */
export function FitLine({ fit = 'clip' }: Pick<AnyText, 'fit'>) {
  const t = useTranslate();
  const builder = useBuilder();
  // Needed by `fitted` to count the lines when a text gets its first fit.
  const texts = useTextRuler();
  return (
    <Line label={t('control.builder.fit')} size="s">
      <Select
        value={fit}
        options={textFits.map((value) => ({ value, label: t(`control.builder.fit.${value}`) }))}
        onChange={(next) => builder.change(patchElements((element) => fitted(element, next, texts)))}
      />
    </Line>
  );
}

/**
 * Builds the patch for one element, as each may need another: its type and its present fit decide
 * what happens to `maxLines`.
 */
function fitted(element: GraphicElement, fit: (typeof textFits)[number], texts: TextRuler): ElementPatch {
  // 'clip' is the default and is stored as undefined. The least size means something only when
  // shrinking, so any other choice clears it; for 'shrink' the spread of false adds nothing and
  // the size is kept.
  const fits = {
    fit: fit === 'clip' ? undefined : fit,
    ...(fit !== 'shrink' && { minFontPx: undefined }),
  };
  // Other types keep their `maxLines` untouched, whichever fit is chosen.
  if (element.type !== 'text') return fits;
  // Without a fit it breaks as it needs to, and keeps these lines when it gets one.
  if (fit === 'clip') return { ...fits, maxLines: undefined };
  // Measured only on the way from no fit to one: a text that runs over 3 lines gets `maxLines` 3.
  // Going from one fit to another keeps the number, which may have been set by hand.
  return element.fit ? fits : { ...fits, maxLines: linesOf(element, texts) };
}

/** How far it shrinks, and how many lines it may take. */
export function TextFit() {
  const t = useTranslate();
  const builder = useBuilder();
  const { textStyles } = useBrandKit();
  const [element] = useSelected().elements;
  // Also covers an empty selection, where the type is undefined.
  if (element?.type !== 'text' && element?.type !== 'dataText') return null;
  // No `maxLines` reads as 1, and the field writes 1 back as undefined. A plain text shows that
  // field only once it has a fit; a `dataText` shows it regardless.
  const { fit, minFontPx, maxLines = 1, style } = element;
  const { smallestFontPx } = docLimits;
  // The size in effect, including the look's text style, is the upper bound for the least size. If
  // it lies below the smallest allowed size, that one is used instead, so the maximum can't fall
  // under the minimum.
  const { fontSize = DEFAULT_TEXT_PX } = resolvedStyle(style, textStyles);
  return (
    <>
      <FitLine fit={fit} />
      {fit === 'shrink' && (
        <Line label={t('control.builder.fit.least')} size="s">
          <NumberField
            unit="px"
            value={minFontPx ?? smallestFontPx}
            min={smallestFontPx}
            max={Math.max(smallestFontPx, fontSize)}
            onCommit={(px) => builder.change(patchElements({ minFontPx: px }), 'minFontPx')}
          />
        </Line>
      )}
      {(element.type === 'dataText' || fit) && (
        <Line label={t('control.builder.fit.lines')} size="s">
          <NumberField
            value={maxLines}
            min={1}
            max={docLimits.maxLines}
            onCommit={(lines) =>
              builder.change(patchElements({ maxLines: lines > 1 ? lines : undefined }), 'maxLines')
            }
          />
        </Line>
      )}
    </>
  );
}
