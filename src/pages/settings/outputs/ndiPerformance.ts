import type { NdiStatus } from '#common/domain/bridge/video.ts';

export type NdiPerformance =
  | { readonly kind: 'idle' | 'waiting' | 'ok' }
  | { readonly kind: 'behind'; readonly reason: 'prep' | 'rate'; readonly expected: number };

/** Receivers don't see so small a lack. */
const ENOUGH = 0.9;

export function isSendingNdi({ status }: Pick<NdiStatus, 'status'>): boolean {
  return status === 'running' || status === 'idle-throttled';
}

/** Whether the pictures go out as fast as the operator set it; without a receiver few are sent. */
export function ndiPerformance(
  status: Pick<
    NdiStatus,
    'status' | 'receivers' | 'framesSent' | 'sendFps' | 'processMs' | 'dropFps' | 'movingFps'
  >,
  fps: number,
): NdiPerformance {
  if (status.status !== 'running' || status.receivers === 0) return { kind: 'idle' };
  if (status.framesSent === 0) return { kind: 'waiting' };
  // A page that changes seldom has few pictures to send.
  const expected = status.dropFps > 0 ? fps : Math.min(fps, status.movingFps ?? 0);
  if (status.sendFps >= Math.floor(expected * ENOUGH)) return { kind: 'ok' };
  const isSlow = (status.processMs ?? 0) > 1000 / fps;
  return { kind: 'behind', reason: isSlow ? 'prep' : 'rate', expected };
}
