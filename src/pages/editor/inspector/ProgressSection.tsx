/*
 * Edits what a progress bar shows: the bound number, the direction, the range it runs through and
 * the fallback share. A sample value is resolved from the binding and ends up, with the resulting
 * percentage, in a line at the bottom. Most choices go straight to the builder as patches, but the
 * two ends of the range are first held as typed text. They reach the document together, once they
 * form a valid range and the pair is left, Enter is pressed or the fields disappear.
 */
import { useEffect, useRef, useState } from 'react';
import type { ProgressElement, ProgressRange } from '#common/document/format/elements.ts';
import { progressRangeValid } from '#common/document/validate/validateElement.ts';
import { bindingTopics } from '#common/domain/data/bindingTopics.ts';
import { parseCustomFieldKey } from '#common/domain/data/customFields.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import { patched } from '#common/lib/patched.ts';
import { resolveDataPoint } from '#common/race/dataPoints/resolveDataPoint.ts';
import { readNumber, writeNumber } from '../../core/texts/numbers.ts';
import { useDecimalComma, useFormatLocale, useTranslate } from '../../core/texts/useTranslate.ts';
import { Check } from '../../core/ui/Check.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { progressPercent } from '../../overlays/custom/elements/ProgressElement.tsx';
import { changeElements, patchElements } from '../doc/elements.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { useListOfRow, useSelectedElement } from '../graphic/useSelected.ts';
import { BindingPicker } from '../values/BindingPicker.tsx';
import { fieldRange } from '../values/fieldRange.ts';
import { useSampleContext } from '../values/samples.ts';
import './inspectorTexts.ts';

/** What fills the bar, from where to where. */
export function ProgressSection() {
  const t = useTranslate();
  const builder = useBuilder();
  const element = useSelectedElement('progress');
  const list = useListOfRow();
  // The hook has to run on every render, even with no progress element selected, so it gets an
  // empty topic list then. The early return may stand only after it.
  const context = useSampleContext(element ? bindingTopics(element.binding) : [], list);
  if (!element) return null;
  // The fallback is a share from 0 to 1 here and a whole percentage in its field: 0.35 shows as
  // 35, and typing 40 stores 0.4. Typing 0 hands on undefined, which reads as 0 again.
  const { binding, range, fallback, orientation = 'horizontal' } = element;
  const point = findDataPoint(binding.scope, binding.field);
  const sample = resolveDataPoint(binding, context);
  const useRange = (isOn: boolean) => {
    // Ticking the check starts from the range that suits the data point and its present sample. An
    // unknown point, or one without such a range, starts with 0 to 1.
    const usual = (point && fieldRange(point, sample, context)) ?? { min: 0, max: 1 };
    builder.change(patchElements({ range: isOn ? { ...usual, missing: 'fallback' } : undefined }));
  };
  return (
    <PanelSection title={t('control.builder.inspector.content')}>
      <Line label={t('control.builder.text.value')} size="s">
        <BindingPicker
          label={t('control.builder.text.value')}
          binding={binding}
          list={list}
          kind="number"
          onPick={(picked) => builder.change(patchElements({ binding: picked.binding, range: picked.range }))}
        />
      </Line>
      <Line label={t('control.builder.inspector.orientation')} size="s">
        <Select
          value={orientation}
          options={[
            { value: 'horizontal', label: t('control.builder.inspector.horizontal') },
            { value: 'vertical', label: t('control.builder.inspector.vertical') },
          ]}
          onChange={(next) => builder.change(patchElements({ orientation: next }))}
        />
      </Line>
      <Check checked={range !== undefined} onChange={useRange}>
        {t('control.builder.progress.useRange')}
      </Check>
      <p className="ui-section-hint">
        {t(range ? 'control.builder.progress.rangeHelp' : 'control.builder.progress.legacyHelp')}
      </p>
      {range && <RangeFields key={element.id} element={element} range={range} />}
      {range?.missing !== 'hide' && (
        <Line label={t('control.builder.inspector.progressFallback')} size="s">
          <NumberField
            plain
            unit="%"
            min={0}
            max={100}
            step={5}
            value={Math.round((fallback ?? 0) * 100)}
            onCommit={(percent) =>
              builder.change(
                patchElements({ fallback: percent === 0 ? undefined : percent / 100 }),
                'fallback',
              )
            }
          />
        </Line>
      )}
      <SampleLine element={element} sample={sample} percent={progressPercent(element, context)} />
    </PanelSection>
  );
}

/** Both ends are stored together: one alone may be wrong until the other is typed. */
function RangeFields({ element, range }: { element: ProgressElement; range: ProgressRange }) {
  const t = useTranslate();
  const builder = useBuilder();
  // Kept along with the element's id, so that a commit after the selection has moved on still
  // looks in the list where the element was edited.
  const listId = useGraphic((_, { selection }) => selection.listId);
  const [typed, setTyped] = useState<{ readonly min: string; readonly max: string } | null>(null);
  const decimalComma = useDecimalComma();
  // Until the first keystroke the stored numbers are shown. That keystroke copies both sides: with
  // 0 and 100 stored, typing 5 as the lower end gives the texts 5 and 100.
  const shown = typed ?? {
    min: writeNumber(range.min, decimalComma),
    max: writeNumber(range.max, decimalComma),
  };
  // Text that can't be read as a number becomes NaN instead of falling back to the stored end, so
  // the check judges what stands in the fields.
  const next = {
    ...range,
    min: readNumber(shown.min, decimalComma) ?? Number.NaN,
    max: readNumber(shown.max, decimalComma) ?? Number.NaN,
  };
  const isValid = progressRangeValid(next);
  // Does nothing without typed text, so leaving the fields after Enter doesn't store the range
  // twice. Invalid text stays in the fields, marked as wrong, and the document keeps its last
  // valid range.
  const commit = () => {
    if (!typed || !isValid) return;
    // Dropping the text lets the fields show the stored numbers again, written in the usual way.
    setTyped(null);
    // Another element may be selected by now.
    builder.change((doc) =>
      changeElements(doc, { ids: [element.id], ...(listId !== undefined && { listId }) }, (one) =>
        patched(one, { range: next }),
      ),
    );
  };
  // The cleanup below is created once, on the first render, when nothing was typed. Calling that
  // render's commit would lose the input, so it goes through this ref to the newest one.
  const latest = useRef(commit);
  useEffect(() => {
    // Without a dependency list this runs after each render, which keeps the ref in step with the
    // typed text.
    latest.current = commit;
  });
  // The fields go without being left when something else is selected by a key.
  useEffect(() => () => latest.current(), []);
  const field = (side: 'min' | 'max') => (
    <span className="ui-input">
      <span className={`ui-well s ${isValid ? '' : 'bad'}`}>
        <input
          aria-label={t(`control.builder.progress.${side}`)}
          aria-invalid={!isValid || undefined}
          inputMode="decimal"
          value={shown[side]}
          onChange={({ target }) => setTyped({ ...shown, [side]: target.value })}
          onKeyDown={({ key }) => {
            if (key === 'Enter') commit();
            // Escape returns to the stored range, and leaving the fields afterwards finds nothing
            // to commit.
            if (key === 'Escape') setTyped(null);
          }}
        />
      </span>
    </span>
  );
  return (
    <>
      <Line label={t('control.builder.progress.range')} size="s">
        {/* biome-ignore lint/a11y/noStaticElementInteractions: it hears when both fields are left. */}
        <span
          className="ins-pair"
          onBlur={({ currentTarget, relatedTarget }) => {
            // Blur bubbles up from both inputs, and relatedTarget is what gets the focus next.
            // Going from one end to the other stays inside the span and stores nothing yet. If
            // nothing gets the focus it is null, which counts as outside.
            if (!currentTarget.contains(relatedTarget)) commit();
          }}
        >
          {field('min')}
          {field('max')}
        </span>
      </Line>
      {!isValid && <Message>{t('control.builder.progress.invalid')}</Message>}
      <Line label={t('control.builder.progress.missing')} size="s">
        <Select
          value={range.missing ?? 'fallback'}
          options={[
            { value: 'fallback', label: t('control.builder.progress.showFallback') },
            { value: 'hide', label: t('control.builder.progress.hide') },
          ]}
          onChange={(missing) => builder.change(patchElements({ range: { ...range, missing } }))}
        />
      </Line>
    </>
  );
}

interface SampleProps {
  element: ProgressElement;
  sample: unknown;
  percent: number | null;
}

function SampleLine({ element, sample, percent }: SampleProps) {
  const t = useTranslate();
  const locale = useFormatLocale();
  // A sample can be of another type or missing. Whatever isn't a finite number is shown as a dash,
  // while the result beside it still comes from percent.
  const isNumber = typeof sample === 'number' && Number.isFinite(sample);
  // Six significant digits keep long fractions short: 1234.5678 becomes 1,234.57 in an English
  // locale.
  const value = isNumber ? sample.toLocaleString(locale, { maximumSignificantDigits: 6 }) : '—';
  // Only null means that the bar is hidden; 0 is a real result and is written as a percentage. The
  // narrow no-break space keeps the number and its sign on one line.
  const result = percent === null ? t('control.builder.progress.hidden') : `${percent}\u202f%`;
  return (
    <>
      <p className="ui-section-hint">{t('control.builder.progress.sample', { value, result })}</p>
      {parseCustomFieldKey(element.binding.field) && (
        <p className="ui-section-hint">{t('control.builder.progress.customDraft')}</p>
      )}
    </>
  );
}
