/*
 * Divides by 1000 and rounds to a fixed number of decimals, two unless told otherwise; the
 * returned function changes only with the locale.
 */
import { useCallback } from 'react';
import { useFormatLocale } from '../../core/texts/useTranslate.ts';

/** Writes times in ms as people read them: "0.42". */
export function useSeconds(): (ms: number, decimals?: number) => string {
  const locale = useFormatLocale();
  return useCallback(
    (ms, decimals = 2) =>
      (ms / 1000).toLocaleString(locale, {
        minimumFractionDigits: decimals,
        maximumFractionDigits: decimals,
      }),
    [locale],
  );
}
