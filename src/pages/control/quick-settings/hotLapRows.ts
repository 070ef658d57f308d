import type { FormRow } from '../../settings/forms/kit/rows.ts';

/** Without the caller there are no hot laps to show. */
export const hotLapRows: readonly FormRow[] = [
  {
    kind: 'check',
    labelKey: 'control.ob.cfg.callHotLaps',
    get: ({ showcaller }) => showcaller.enabled,
    set: (enabled, { setShowcaller }) => setShowcaller({ enabled }),
  },
];
