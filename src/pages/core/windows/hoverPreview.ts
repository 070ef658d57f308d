import { useStoredState } from '../storage/useStoredState.ts';

/** Whether designs show a change while the pointer rests on it; for all windows. */
export function useHoverPreview(): [on: boolean, set: (on: boolean) => void] {
  return useStoredState('qor.studio.hoverPreview.v1', isNotOff, onOrOff);
}

const isNotOff = (stored: string | null) => stored !== 'off';
const onOrOff = (on: boolean) => (on ? 'on' : 'off');
