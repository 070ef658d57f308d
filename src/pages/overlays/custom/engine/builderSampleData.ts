import type { TopicPayloads } from '#common/domain/live/payloads.ts';
import { listeners } from '#common/lib/listeners.ts';
import { sampleFill } from './samples/sampleFill.ts';

let isOn = false;
const changes = listeners<void>();

/** The switch by which editors show graphics with sample data. */
export const builderSampleData = {
  isOn: () => isOn,
  set(on: boolean): void {
    if (on === isOn) return;
    isOn = on;
    changes.emit();
  },
  subscribe: changes.subscribe,
  /** With samples where the live data have gaps, while the switch is on. */
  fill: (payloads: Partial<TopicPayloads>) => (isOn ? sampleFill(payloads) : payloads),
};
