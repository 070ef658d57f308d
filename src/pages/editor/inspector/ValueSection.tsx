/*
 * Sets how a bound value is written: its format, its decimals, the words around it and what
 * appears when it is missing. The data point behind the binding tells which formats are on offer,
 * and the format in force decides whether decimals can be chosen. The panel's hint puts the
 * present settings into a sentence. Changes go to the builder as patches, from here or from the
 * smaller field groups.
 */
import type { DataTextElement } from '#common/document/format/elements.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import { formatOptionsFor, isRaceGapFormat, type ValueFormat } from '#common/domain/data/formats.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { patchElements } from '../doc/elements.ts';
import { useBuilder } from '../graphic/builder.ts';
import { useListOfRow, useSelectedElement } from '../graphic/useSelected.ts';
import { BindingSentence } from '../values/BindingSentence.tsx';
import { FallbackFields } from './FallbackFields.tsx';
import { FormatWordsFields } from './FormatWordsFields.tsx';
import { WordsAround } from './WordsAround.tsx';
import './inspectorTexts.ts';

/** Times that are read to a tenth or more. */
const withDecimals: ReadonlySet<ValueFormat> = new Set([
  'lapTime',
  'gap',
  'raceGap',
  'raceInterval',
  'clock',
]);

/** How a live value is written, and what stands around it. */
export function ValueSection() {
  const t = useTranslate();
  const builder = useBuilder();
  const element = useSelectedElement('dataText');
  const list = useListOfRow();
  if (!element) return null;
  // Undefined decimals mean the usual number and are the empty choice in the select. 0 is a choice
  // of its own, so the test is against undefined: picking '0' stores 0, picking the empty one
  // hands on undefined.
  const { binding, format, decimals, fallback } = element;
  const point = findDataPoint(binding.scope, binding.field);
  // An unknown data point has no formats. The format select needs at least two, so it stays away
  // then.
  const formats = point ? formatOptionsFor(point) : [];
  // The element's own format comes first, then the default of the data point, then plain. It also
  // leads the options, so a stored format that the point doesn't offer can still be shown. The Set
  // drops the double: gap in force with plain and gap on offer gives gap, plain.
  const now = format ?? point?.defaultFormatter ?? 'plain';
  return (
    <PanelSection
      title={t('control.builder.value.title')}
      hint={
        <BindingSentence binding={binding} form={{ format: now, decimals }} fallback={fallback} list={list} />
      }
    >
      {formats.length > 1 && (
        <Line label={t('control.builder.value.format')} size="s">
          <Select
            value={now}
            options={[...new Set([now, ...formats])].map((value) => ({
              value,
              label: t(`control.builder.format.${value}`),
            }))}
            onChange={(next) => builder.change(patchElements({ format: next }))}
          />
        </Line>
      )}
      {withDecimals.has(now) && (
        <Line label={t('control.builder.value.decimals')} size="s">
          <Select
            value={decimals === undefined ? '' : String(decimals)}
            options={[
              { value: '', label: t('control.builder.value.decimalsUsual') },
              ...['0', '1', '2', '3'].map((value) => ({ value, label: value })),
            ]}
            onChange={(next) =>
              builder.change(patchElements({ decimals: next === '' ? undefined : Number(next) }))
            }
          />
        </Line>
      )}
      <RaceGapKey element={element} />
      <FormatWordsFields element={element} />
      <WordsAround element={element} />
      <FallbackFields
        fallback={fallback}
        onChange={(next) => builder.change(patchElements({ fallback: next }), 'fallback')}
      />
    </PanelSection>
  );
}

/** Gaps have a format of their own for races, which tells cars that are out, in the pits or laps down. */
function RaceGapKey({ element: { binding, format } }: { element: DataTextElement }) {
  const t = useTranslate();
  const builder = useBuilder();
  const point = findDataPoint(binding.scope, binding.field);
  // Undefined for an unknown data point as well as for one that offers no race format, and the
  // button is left out in both cases.
  const race = point && formatOptionsFor(point).find(isRaceGapFormat);
  // Looks at the format stored on the element, not at the point's default. Once the button has
  // stored the race format, it goes away with its hint.
  if (!race || isRaceGapFormat(format)) return null;
  return (
    <>
      <Button size="s" onClick={() => builder.change(patchElements({ format: race }))}>
        {t('control.builder.inspector.useRaceGap')}
      </Button>
      <p className="ui-section-hint">{t('control.builder.inspector.useRaceGapHint')}</p>
    </>
  );
}
