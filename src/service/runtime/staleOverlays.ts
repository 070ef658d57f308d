// Takes old standings off the air when the telemetry doesn't come back: OBS keeps showing whatever a page shows.
import type { SourceStatus } from '../sim/types.ts';
import { STALE_OVERLAYS_MS } from './constants.ts';

export interface StaleOverlays {
  /** Waits anew, or no longer. */
  onStatus(status: SourceStatus): void;
  cancel(): void;
}

export function watchStaleOverlays(clear: (reason: string) => void): StaleOverlays {
  let timer: NodeJS.Timeout | undefined;
  const cancel = () => {
    clearTimeout(timer);
    timer = undefined;
  };
  return {
    cancel,
    onStatus(status) {
      cancel();
      if (status === 'connected') return;
      const reason =
        status === 'searching' ? 'sim closed > 5 min' : 'no telemetry > 5 min (session likely abandoned)';
      timer = setTimeout(clear, STALE_OVERLAYS_MS, reason);
    },
  };
}
