// Clips are made one at a time. When one is cut short, those behind it are not made either: the operator needs the replay.
import { useSyncExternalStore } from 'react';
import { listeners } from '#common/lib/listeners.ts';
import { type CaptureContext, type CaptureRequest, type CaptureResult, captureClip } from './captureClip.ts';

export interface CaptureStatus {
  /** What is made now; null = nothing. */
  readonly running: string | null;
  /** How many wait. */
  readonly queued: number;
  /** The last clip could not be saved; goes with the next one. */
  readonly failed: string | null;
}

let status: CaptureStatus = { running: null, queued: 0, failed: null };
const changes = listeners<void>();
let epoch = 0;
let tail: Promise<unknown> = Promise.resolve();

export function enqueueClipCapture(request: CaptureRequest, context: CaptureContext): Promise<CaptureResult> {
  const asked = epoch;
  show({ queued: status.queued + 1 });
  const result = tail.then(async (): Promise<CaptureResult> => {
    const isWanted = epoch === asked;
    show({ queued: status.queued - 1, ...(isWanted && { running: request.label, failed: null }) });
    if (!isWanted) return 'aborted';
    try {
      const made = await captureClip(request, context);
      if (made === 'aborted') epoch++;
      return made;
    } catch (error) {
      console.error('[clips] capture failed:', error);
      epoch++;
      show({ failed: request.label });
      return 'aborted';
    } finally {
      show({ running: null });
    }
  });
  tail = result;
  return result;
}

function show(changed: Partial<CaptureStatus>): void {
  status = { ...status, ...changed };
  changes.emit();
}

export function useCaptureStatus(): CaptureStatus {
  return useSyncExternalStore(changes.subscribe, () => status);
}
