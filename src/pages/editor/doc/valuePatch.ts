import type { DataTextElement } from '#common/document/format/elements.ts';
import { readFallback } from '#common/document/format/readFallback.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import { formatOptionsFor } from '#common/domain/data/formats.ts';
import type { DataPoint } from '#common/domain/data/types.ts';
import type { Patch } from '#common/lib/patched.ts';

type Value = Pick<DataTextElement, 'binding' | 'format' | 'decimals' | 'fallback'>;

/** Another live value for the text. How it was written stays as far as that suits the new one: "#" is for car numbers. */
export function valuePatch(text: DataTextElement, value: Value): Patch<DataTextElement> {
  const { binding, format, decimals, fallback } = value;
  // The same of another car.
  if (binding.scope === text.binding.scope && binding.field === text.binding.field) return { binding };
  const was = findDataPoint(text.binding.scope, text.binding.field);
  const is = findDataPoint(binding.scope, binding.field);
  const kept = was && is && isAlike(was, is);
  return {
    binding,
    format: (kept && formatOptionsFor(is).find((one) => one === text.format)) || format,
    fallback: !kept && isEmptyTime(text.fallback) ? fallback : (text.fallback ?? fallback),
    formatWords: undefined,
    ...(!kept && { prefix: undefined, suffix: undefined, decimals }),
  };
}

/** "—:—" or "0:00" stands for a time that there isn't yet. A word that somebody chose holds for any value. */
function isEmptyTime(fallback: DataTextElement['fallback']): boolean {
  const shown = readFallback(fallback);
  return shown.mode === 'text' && /^[-–—0]+[:.][-–—:.0]+$/.test(shown.text);
}

/** Places, lap times, names: a text that is none of them can be about anything. */
function isAlike(a: DataPoint, b: DataPoint): boolean {
  if (a.valueType === 'string' && !a.nameValued && !a.countryValued) return false;
  return (['valueType', 'defaultFormatter', 'nameValued', 'countryValued'] as const).every(
    (mark) => a[mark] === b[mark],
  );
}
