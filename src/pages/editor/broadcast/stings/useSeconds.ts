import { useFormatLocale } from '../../../core/texts/useTranslate.ts';

/** Writes times in ms as people read them: "0.4". */
export function useSeconds(): (ms: number) => string {
  const locale = useFormatLocale();
  return (ms) => (ms / 1000).toLocaleString(locale, { minimumFractionDigits: 1, maximumFractionDigits: 1 });
}
