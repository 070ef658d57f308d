import { useStoredState } from '../../core/storage/useStoredState.ts';

const KEY = 'qor.series.autoApply';
const read = (stored: string | null) => stored === '1';
const write = (on: boolean) => (on ? '1' : '0');

/** Whether the set-up of a series or league comes up with its session. */
export const useSeriesAutoApplySwitch = () => useStoredState(KEY, read, write);
