/*
 * One translated sentence is built from a binding: whose value it is, which field, and what it
 * reads at this moment. The topics of the binding decide which data the sample context loads, and
 * sampleOf formats the value from that context in the given form. Where there is no value, the
 * sentence tells what the fallback would show instead.
 */
import type { TextFallback } from '#common/document/format/elements.ts';
import { readFallback } from '#common/document/format/readFallback.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { bindingTopics } from '#common/domain/data/bindingTopics.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import type { ValueForm } from '#common/domain/data/formats.ts';
import type { ListSource } from '#common/domain/data/listSource.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useTables } from '../data/customData.ts';
import { sampleOf, useSampleContext } from './samples.ts';
import { fieldName, subjectLabel } from './valueNames.ts';

interface Props {
  binding: DataBinding;
  form: ValueForm;
  fallback?: TextFallback | undefined;
  list?: ListSource | undefined;
}

/** What is bound and what it says now: "Car in picture › Gap ahead: +0.8". */
export function BindingSentence({ binding, form, fallback, list }: Props) {
  const t = useTranslate();
  const tables = useTables();
  const point = findDataPoint(binding.scope, binding.field);
  const context = useSampleContext(bindingTopics(binding), list);
  // Undefined when findDataPoint knows no such field; the sentence then ends as it does for a null
  // value. A value of 0 is not null, so it keeps its formatted text.
  const sample = point && sampleOf(binding, point, context, t, form);
  return t('control.builder.inspector.bindingSentence', {
    subject: subjectLabel(binding, t),
    field: fieldName(binding, tables, t),
    value: sample && sample.value !== null ? sample.text : withoutValue(fallback, t),
  });
}

/**
 * Hidden gets its own wording, a text fallback is quoted as it is, and no fallback or another mode
 * gives the dash.
 */
function withoutValue(fallback: TextFallback | undefined, t: Translate): string {
  const shown = fallback === undefined ? null : readFallback(fallback);
  if (shown?.mode === 'hide') return t('control.builder.inspector.sentenceHidden');
  return shown?.mode === 'text' ? shown.text : '—';
}
