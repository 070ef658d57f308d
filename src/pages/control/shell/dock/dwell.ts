/*
 * Creates the one tracker that the dock's modules share, and flushes it when the page is left.
 */
import { trackUsage } from '../../../core/windows/trackUsage.ts';
import { dockPanels } from '../../registry.ts';
import { dockPresets } from './dockPresets.ts';
import { panelDwellTracker } from './panelDwellTracker.ts';

/** This window's. */
export const dwell = panelDwellTracker({
  panelIds: dockPanels.map(({ id }) => id),
  presetIds: Object.keys(dockPresets),
  track: trackUsage,
  // Unlike the time of day, it never runs backwards.
  now: () => performance.now(),
});
addEventListener('pagehide', dwell.flush);
