import { useMemo } from 'react';
import { useFormatLocale } from '../../../core/texts/useTranslate.ts';

/** Writes times in ms as people read them: "0.42". `least`: a shorter one may end earlier, "8" in place of "8.0". */
export function useSeconds(decimals: number, least: number = decimals): (ms: number) => string {
  const locale = useFormatLocale();
  return useMemo(() => {
    const format = new Intl.NumberFormat(locale, {
      minimumFractionDigits: least,
      maximumFractionDigits: decimals,
    });
    return (ms) => format.format(ms / 1000);
  }, [locale, decimals, least]);
}
