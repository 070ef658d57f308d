import { useStoredSwitch } from '../../core/storage/useStoredSwitch.ts';

/** Whether the set-up of a series or league comes up with its session. */
export const useSeriesAutoApplySwitch = () => useStoredSwitch('qor.series.autoApply');
