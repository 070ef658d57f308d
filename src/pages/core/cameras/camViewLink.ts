// The address under which the video relay shows a camera.
import { deployment } from '#common/domain/deployment.ts';
import { isStreamId, MOCK_STREAM_ID } from '#common/domain/scene/cameras/cameraIds.ts';
import type { CamLink } from '#common/domain/scene/cameras/link.ts';
import { appUrlWithHubPort } from '../live/hubAddress.ts';
import { isCamUsable } from './crewCams.ts';

export interface CamView {
  /** "mock": the built-in test picture, a page of our own. */
  readonly kind: 'mock' | 'relay';
  readonly url: string;
}

interface ViewOptions {
  readonly muted?: boolean;
  /** The relay counts quality downwards: 0 is the best. */
  readonly qualityCap?: number;
}

/** What a link may add to its address. */
const allowedParams: Readonly<Record<string, RegExp>> = {
  quality: /^[0-2]$/,
  bitrate: /^\d{1,5}$/,
  scale: /^\d{1,3}$/,
  buffer: /^\d{1,4}$/,
  codec: /^(?:h264|vp8|vp9|av1)$/,
  room: /^[A-Za-z0-9_-]{1,64}$/,
  password: /^[A-Za-z0-9_-]{1,64}$/,
};

/** Null for a camera that the relay doesn't bring. */
export function camViewLink(
  link: CamLink | null | undefined,
  { muted = true, qualityCap }: ViewOptions = {},
  relay = deployment.videoRelayOrigin,
): CamView | null {
  if (!isCamUsable(link) || link.source === 'local') return null;
  const { streamId, params } = link;
  if (streamId === MOCK_STREAM_ID) return { kind: 'mock', url: testCameraUrl() };
  if (!relay || !isStreamId(streamId)) return null;
  const query = new URLSearchParams({ view: streamId, cleanoutput: '1', autoplay: '1' });
  if (muted) query.set('noaudio', '1');
  for (const [name, value] of new URLSearchParams(params)) {
    if (Object.hasOwn(allowedParams, name) && allowedParams[name]?.test(value)) query.set(name, value);
  }
  if (qualityCap !== undefined && Number(query.get('quality') ?? 0) < qualityCap) {
    query.set('quality', String(qualityCap));
  }
  return { kind: 'relay', url: `${relay}/?${query}` };
}

/**
 * A browser leaves a frame empty whose address, up to the "#", two pages around it have: in the preview these are the
 * program and the operator's window.
 */
function testCameraUrl(): string {
  const url = new URL(appUrlWithHubPort('#/mock/cam'));
  url.searchParams.set('cam', 'test');
  return url.href;
}

/** The link names a stream, and nothing is set up that could bring its picture. */
export function lacksVideoRelay(
  link: CamLink | null | undefined,
  relay = deployment.videoRelayOrigin,
): boolean {
  return !relay && isCamUsable(link) && link.source !== 'local' && link.streamId !== MOCK_STREAM_ID;
}

/** The stream in a link that somebody has copied from the relay's page; null for any other text. */
export function streamIdOfLink(text: string, relay = deployment.videoRelayOrigin): string | null {
  const address = parseUrl(text.trim());
  const host = (url: URL | null) => url?.hostname.replace(/^www\./, '');
  if (!address || !relay || host(address) !== host(parseUrl(relay))) return null;
  const ids = ['view', 'v', 'push'].map((name) => address.searchParams.get(name));
  return ids.find(isStreamId) ?? null;
}

function parseUrl(text: string): URL | null {
  try {
    return new URL(text);
  } catch {
    return null;
  }
}
