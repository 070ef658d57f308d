// What the output service knows of whatever takes its pictures.
import type { NdiStatus } from '#common/domain/bridge/video.ts';
import type { NdiSettings } from '#common/domain/settings.ts';
import type { FrameRect } from './frameRect.ts';

/** One picture of the page. */
export interface PaintFrame {
  readonly width: number;
  readonly height: number;
  /** What changed since the picture before; null for all of it. */
  readonly dirty: FrameRect | null;
  /**
   * The region's pixels, row after row: blue, green, red, opacity, the colours multiplied by their opacity. Only until
   * the next read.
   */
  read(rect: FrameRect): Uint8Array;
}

export type NdiStatusListener = (status: NdiStatus) => void;

export interface NdiSink {
  /** Resolves when it runs or has failed; the status says which. */
  start(settings: NdiSettings): Promise<void>;
  stop(): Promise<void>;
  updateSettings(settings: NdiSettings): void;
  submitPaint(paint: PaintFrame): void;
  getStatus(): NdiStatus;
  on(event: 'status', listener: NdiStatusListener): void;
  off(event: 'status', listener: NdiStatusListener): void;
}

/** It sends, whether anybody receives it or not. */
export function isUp(status: NdiStatus['status']): boolean {
  return status === 'running' || status === 'idle-throttled';
}
