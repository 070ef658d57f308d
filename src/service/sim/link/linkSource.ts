/*
 * Lets the owner push race states and statuses in from outside, while the base class stores them
 * and tells the listeners; `stop` only drops the listeners, and the last state stays readable.
 */
import type { SimState } from '#common/domain/live/simState.ts';
import { LiveSource } from '../liveSource.ts';
import type { LinkTelemetrySource, SourceStatus } from '../types.ts';

export class LinkSource extends LiveSource implements LinkTelemetrySource {
  start(): void {}

  stop(): void {
    this.forgetListeners();
  }

  feed(state: SimState): void {
    this.publish(state);
  }

  override setStatus(status: SourceStatus): void {
    super.setStatus(status);
  }
}
