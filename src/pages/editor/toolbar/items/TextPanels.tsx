/*
 * Panels for a selected text that shows data: how its value is written, and what it says when
 * there is none. The formats on offer follow from the data point the text is bound to, while the
 * fallback is edited on its own.
 */
import { findDataPoint } from '#common/domain/data/find.ts';
import { formatOptionsFor } from '#common/domain/data/formats.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { patchElements } from '../../doc/elements.ts';
import { useBuilder } from '../../graphic/builder.ts';
import { useSelectedElement } from '../../graphic/useSelected.ts';
import { FallbackFields } from '../../inspector/FallbackFields.tsx';
import { FormatWordsFields } from '../../inspector/FormatWordsFields.tsx';
import { WordsAround } from '../../inspector/WordsAround.tsx';
import { EditChips } from './EditChips.tsx';
import './itemTexts.ts';

export function FormatPanel() {
  const t = useTranslate();
  const element = useSelectedElement('dataText');
  if (!element) return null;
  const point = findDataPoint(element.binding.scope, element.binding.field);
  // The text's own format wins, then the default of its data point, then "plain".
  const now = element.format ?? point?.defaultFormatter ?? 'plain';
  // The current format is added so that it can be shown as chosen even if the data point does not
  // offer it. The set drops it when it is there already. Without a data point it is the sole
  // entry, and the chips stay away, as one choice is none.
  const formats = new Set([...(point ? formatOptionsFor(point) : []), now]);
  return (
    <>
      {formats.size > 1 && (
        <EditChips
          label={t('control.studio.toolbar.format')}
          values={[...formats]}
          value={now}
          nameOf={(format) => t(`control.builder.format.${format}`)}
          edit={(format) => patchElements({ format })}
        />
      )}
      <WordsAround element={element} />
      <FormatWordsFields element={element} />
    </>
  );
}

export function EmptyPanel() {
  const builder = useBuilder();
  const element = useSelectedElement('dataText');
  return (
    element && (
      <FallbackFields
        fallback={element.fallback}
        onChange={(fallback) => builder.change(patchElements({ fallback }), 'fallback')}
      />
    )
  );
}
