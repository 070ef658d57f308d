// Numbers and times as each language writes them.
import type { Language } from './translate.ts';

const locales: Readonly<Record<string, string>> = { de: 'de-DE', es: 'es-ES', 'pt-BR': 'pt-BR' };

/** British English for everything else, so that days come before months. */
export function formatLocale(language: Language | undefined): string {
  return locales[language ?? 'en'] ?? 'en-GB';
}

/** Building one takes longer than all that it then writes in a frame. */
const numberFormats = new Map<string, Intl.NumberFormat>();

/** With exactly so many decimals. */
export function formatFixed(locale: string, value: number, digits = 0): string {
  const key = `${locale} ${digits}`;
  const known = numberFormats.get(key);
  const format =
    known ??
    new Intl.NumberFormat(locale, {
      minimumFractionDigits: digits,
      maximumFractionDigits: digits,
      // Spanish would write 9000 without a point and 10.000 with one.
      useGrouping: true,
    });
  if (!known) numberFormats.set(key, format);
  return format.format(value);
}

/** "C 3.66", as the simulator writes it, with the decimal sign of the language. Empty without one. */
export function formatLicence(locale: string, licence: string | null | undefined): string {
  const sign = formatFixed(locale, 0.5, 1).charAt(1);
  return (licence ?? '').trim().replace(/(?<=\d)\.(?=\d)/, sign);
}

const clock = { hour: '2-digit', minute: '2-digit' } as const;

/** "09:05". Times are wall-clock milliseconds or dates. */
export function formatClock(locale: string, time: number | Date): string {
  return new Date(time).toLocaleTimeString(locale, clock);
}

/** The clock for today, with the day for other days; empty for no time. */
export function formatWhen(locale: string, time: number | Date, now: number | Date = Date.now()): string {
  const when = new Date(time);
  if (!Number.isFinite(when.getTime())) return '';
  if (when.toDateString() === new Date(now).toDateString()) return formatClock(locale, when);
  return when.toLocaleString(locale, { day: 'numeric', month: 'short', ...clock });
}
