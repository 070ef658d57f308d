// What a value shows when there is none, and the words that gaps may use.
import { isRecord } from '../../lib/isRecord.ts';
import { docLimits } from '../format/limits.ts';
import { firstError, isOneOf, isOptional, isRecordOf, isText } from './checks.ts';

/**
 * Takes a plain text or a record with a mode; leaving the fallback out is valid.
 */
export function validateFallback(fallback: unknown): string | null {
  if (fallback === undefined) return null;
  if (isText(fallback)) return isShort(fallback) ? null : 'fallback_invalid';
  // The text is optional even with mode text, so a record can be valid here and still make
  // hasFallback return false.
  const isValid =
    isRecord(fallback) &&
    isOneOf(fallback.mode, ['dash', 'text', 'hide']) &&
    isOptional(fallback.text, isShort);
  return isValid ? null : 'fallback_invalid';
}

function isShort(text: unknown): boolean {
  return isText(text) && text.length <= docLimits.text;
}

/** Whether a valid fallback says what to do; an empty text doesn't. */
export function hasFallback(fallback: unknown): boolean {
  if (!isRecord(fallback)) return isText(fallback) && fallback !== '';
  // Dash and hide need no text, so they always count. Mode text counts only with words to show.
  return fallback.mode === 'text' ? !!fallback.text : true;
}

const wordLength = 24;
const formatWords = ['leader', 'lapsDown', 'notRunning'];

export function validateFormatWords(words: unknown): string | null {
  if (words === undefined) return null;
  if (!isRecordOf(words, formatWords)) return 'format_words_invalid';
  // Walks the known keys rather than the given ones, as isRecordOf has been asked about the keys
  // already.
  return firstError(formatWords, (key) =>
    isOptional(words[key], (word) => isFormatWord(key, word)) ? null : 'format_words_invalid',
  );
}

function isFormatWord(key: string, word: unknown): boolean {
  // Tested on the untrimmed word, since trim would drop a line break at either end and let it
  // through.
  if (typeof word !== 'string' || /[\r\n\t]/.test(word)) return false;
  const trimmed = word.trim();
  // Splitting at the placeholder gives one piece more than there are placeholders, so 2 means
  // exactly one: '+{n} laps' passes, '+laps' gives 1 and '{n}/{n}' gives 3.
  const hasPlace = key !== 'lapsDown' || trimmed.split('{n}').length === 2;
  // Length is measured without the outer spaces, so 24 letters with a space on each side still
  // pass.
  return trimmed !== '' && trimmed.length <= wordLength && hasPlace;
}
