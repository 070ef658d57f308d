// What the service and the thread that sends say to each other.
import type { NdiStatus } from '#common/domain/bridge/video.ts';
import type { NdiSettings } from '#common/domain/settings.ts';
import type { FrameRect } from './frameRect.ts';

export type Slot = 0 | 1;

export type ToNdiWorker =
  | { readonly type: 'init' | 'settings'; readonly settings: NdiSettings }
  | {
      readonly type: 'frame';
      /** As large as the whole picture; the region's pixels stand at its start, row after row. It moves to the thread. */
      readonly buf: ArrayBuffer;
      readonly width: number;
      readonly height: number;
      readonly rect: FrameRect;
      readonly slot: Slot;
    }
  | { readonly type: 'stop' };

export interface NdiStats extends Required<Pick<NdiStatus, 'receivers' | 'framesSent' | 'kernel'>> {
  readonly width: number;
  readonly height: number;
  /** Milliseconds for each picture since the last statistics; null when there was none. */
  readonly processMs: number | null;
  readonly sendMs: number | null;
  readonly changedPct: number | null;
}

export type FromNdiWorker =
  | { readonly type: 'status'; readonly status: NdiStatus['status']; readonly detail?: string }
  | ({ readonly type: 'stats' } & NdiStats)
  | { readonly type: 'slot-returned'; readonly slot: Slot; readonly buf: ArrayBuffer }
  | { readonly type: 'log'; readonly message: string; readonly detail?: string }
  | { readonly type: 'stopped' };

export interface NdiWorkerData {
  /** "js" does without the fast kernel. */
  readonly kernel: string;
}
