import { isStreamId } from '#common/domain/scene/cameras/cameraIds.ts';
import type { CamLink } from '#common/domain/scene/cameras/link.ts';
import { streamIdOfLink } from '../../core/cameras/camViewLink.ts';

/** The stream that is meant by a typed id or a pasted link; null when it can be neither. */
export function readStream(text: string): string | null {
  const id = streamIdOfLink(text) ?? text.trim();
  return id === '' || isStreamId(id) ? id : null;
}

/** The link with another stream. A USB camera of the same person stays; null when nothing is left. */
export function withStream(link: CamLink | undefined, streamId: string, params: string): CamLink | null {
  const { local, source } = link ?? {};
  if (!streamId && !local) return null;
  const query = params.trim();
  return { streamId, ...(query && { params: query }), ...(source && { source }), ...(local && { local }) };
}

/** The list with another choice at one place: no gaps, and nobody twice. */
export function withPick<T>(picks: readonly T[], index: number, pick: T | null): T[] {
  const next: (T | null)[] = [...picks];
  next[index] = pick;
  return [...new Set(next.filter((one) => one !== null && one !== undefined))];
}
