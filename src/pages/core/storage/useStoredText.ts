import { useStoredState } from './useStoredState.ts';

/** A text that the browser keeps; null while there is none. */
export function useStoredText(key: string): [text: string | null, set: (text: string | null) => void] {
  return useStoredState(key, textOrNull, textOrEmpty);
}

const textOrNull = (stored: string | null) => stored || null;
const textOrEmpty = (text: string | null) => text ?? '';
