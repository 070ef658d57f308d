// The colours that the operator has chosen lately, for all fields and all windows.
import { useCallback } from 'react';
import { isColourValue } from '#common/domain/themes/colours.ts';
import { readIds } from '../storage/useStoredList.ts';
import { useStoredState } from '../storage/useStoredState.ts';

const KEY = 'qor.colours.recent';
const MOST = 12;

/** The latest first. `note` puts one in front. */
export function useRecentColours(): [colours: readonly string[], note: (colour: string) => void] {
  const [colours, set] = useStoredState(KEY, read, JSON.stringify);
  const note = useCallback(
    (colour: string) => {
      const chosen = colour.trim().toLowerCase();
      if (!isColourValue(chosen) || chosen === colours[0]) return;
      set([chosen, ...colours.filter((other) => other !== chosen)].slice(0, MOST));
    },
    [colours, set],
  );
  return [colours, note];
}

function read(stored: string | null): readonly string[] {
  return readIds(stored).filter(isColourValue).slice(0, MOST);
}
